/*
 * Declares the dialog of a single stage. It is created with a visit, which names the stage and its
 * kind, and a way back, which it hands on when it closes or sweeps. The stage's data is looked up
 * on the first entry, not on construction.
 */
#pragma once

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What a stage asks and gives, and the way into its battle or its sweep.
class VLevelDetails : public VWidget {
public:
    static Ref<VLevelDetails> createFromCCB(const StageVisit& visit = {}, const WayBack& back = {}) {
        return loadView<VLevelDetails>("level_stage_tc.ccbi", visit, back);
    }

    void onEnter() override;

    explicit VLevelDetails(const StageVisit& visit = {}, WayBack back = {})
        : VWidget(modalDialog(-129)), m_visit(visit), m_back(std::move(back)) {}
    static const ViewBindings<VLevelDetails> bindings;

private:
    bool opensLater() const;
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
    StageVisit m_visit;
    WayBack m_back;  // To what made way for it.
    // Default-built until onEnter has looked it up, so nothing may read it earlier.
    MLevel::Stage m_stage;
    Guide m_guide;
};
