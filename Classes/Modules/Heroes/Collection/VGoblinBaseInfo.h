#pragma once

#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Spirits/VWGoblinFacts.h"

// A type of spirit in the handbook, {"id"}, at its best. Nothing can be done to it.
class VGoblinBaseInfo : public VScene {
public:
    static Ref<VGoblinBaseInfo> createFromCCB() { return loadView<VGoblinBaseInfo>("goblin_tj"); }

    void onEnter() override;
    std::string music() const override { return Music::Spirits; }

    static const ViewBindings<VGoblinBaseInfo> bindings;

private:
    void onMenuBack();

    Ref<Sprite> m_pNodeBg, m_pNodePage;
    Ref<VWGoblinFacts> m_pFacts;
};
