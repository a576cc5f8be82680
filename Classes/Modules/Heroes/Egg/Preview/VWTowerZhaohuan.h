#pragma once

#include "Classes/Modules/Heroes/Egg/Preview/VPreviewDetail.h"

// The featured heroes of the summons for prestige, over that page.
class VWTowerZhaohuan : public VPreviewDetail {
public:
    static Ref<VWTowerZhaohuan> createFromCCB() { return loadView<VWTowerZhaohuan>("zhaohuan_2_new"); }
    VWTowerZhaohuan() { m_place = MEgg::Place::Tower; }
    static const ViewBindings<VWTowerZhaohuan> bindings;
};
