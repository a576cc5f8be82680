/*
 * Declares a modal dialog that is given its whole log on creation and has no method to change it
 * later.
 */
#pragma once

#include "Classes/Modules/Social/Farm/FarmWater.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Who has watered whose farm.
class VWFarmHelpLog : public VWidget {
public:
    static Ref<VWFarmHelpLog> createFromCCB(const std::vector<FarmWater::Entry>& log);
    static const ViewBindings<VWFarmHelpLog> bindings;

    VWFarmHelpLog() : VWidget(modalDialog()) {}

private:
    Ref<Node> m_pNodeList;
};
