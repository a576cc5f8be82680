#pragma once

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What a stage asks and gives, and the way into its battle or its sweep.
// Parameters: "type", "world", "scene" and "stage", which go on into the battle; "from": "MGuildMission"
// leads back there.
class VLevelDetails : public VWidget {
public:
    static Ref<VLevelDetails> createFromCCB() { return loadView<VLevelDetails>("level_stage_tc.ccbi"); }

    void onEnter() override;

    VLevelDetails() : VWidget(modalDialog(-129)) {}
    static const ViewBindings<VLevelDetails> bindings;

private:
    bool isLimited() const;
    void initAllData();
    void showTutorial();
    void onMenuStart();
    void onMenuOne();
    void onMenuTen();
    void menuClose();

    Ref<Label> m_pLabelName, m_pLabelDes, m_pLabelExp, m_pLabelWjExp, m_pLabelTjCombat, m_pLabelLimit,
        m_pLabelCost;
    Ref<Node> m_pNodeStars, m_pNodeDrops, m_pNodeSweeps;
    Ref<MenuItem> m_pMenuItemStart;
    MLevel::Stage m_stage;
    Guide m_guide;
};
