/*
 * Declares the expedition page and the data it keeps between refreshes. m_party and m_route are
 * copies taken from the model by revalidate, m_state is the state last shown, and m_result
 * overrides the model while it is set. The show methods draw from these members, so they are to be
 * called after revalidate has filled them.
 */
#pragma once

#include <optional>

#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class CCHierarchiesSprite;

// An expedition from the choice of heroes and route to its result.
class VExploration : public VScene {
public:
    // The values index the table of looks in the source file; a new state needs a row at the same
    // position there.
    enum State { Choosing, Ready, UnderWay, TimeUp, Result };

    static Ref<VExploration> createFromCCB() { return loadView<VExploration>("tansuo"); }
    static const ViewBindings<VExploration> bindings;

    VExploration();
    ~VExploration() override;
    void onEnter() override;
    std::string music() const override { return Music::Spirits; }

private:
    State stateOfModel() const;
    void revalidate();
    void showState();
    void showParty();
    void showRoute();
    void showTime();
    void moveFigure();
    void playResult(const ExplorationResult& result);
    void showAwards();

    bool hasFreeHeroes() const;
    void onMenuAutomatic();
    void onMenuHeroes();
    void onMenuRoute();
    void onMenuDepart();
    void onMenuLook();
    void onMenuCollect();
    void onMenuJiasu();
    void onMenuGiveup();
    void onMenuRule();
    void onMenuBack();

    // Empty until the first showState, so that the first state always counts as a change and sets
    // the figure in motion.
    std::optional<State> m_state;
    std::optional<ExplorationResult> m_result;  // Until it is collected; party and route stay with it.
    MExploration::Keys m_party;
    std::string m_route;
    Ref<CCHierarchiesSprite> m_figure;
    Ref<Node> m_pNodeWalker, m_pNodeFigure, m_pMenuItemLook, m_pNodeParty, m_pLabelNoParty, m_pNodeSections,
        m_pNodeNoRoute;
    Ref<Node> m_pNodeChoosing, m_pNodeRunning, m_pSelectRoute, m_pMenuItemRoute, m_pMenuJiasu, m_pMenuGiveup;
    Ref<Node> m_pMenuItemDepart, m_pMenuItemCollect, m_pNodeResult, m_pNodeAwards, m_pNodeNoAwards,
        m_pLabelHome;
    Ref<Label> m_pLabelStatus, m_pLabelRoute, m_pLabelPower, m_pLabelZhandouli, m_pLabelDaojishi,
        m_pLabelTSditu;
    Weak<Node> m_partyGlow, m_departGlow;
    Guide m_guide;
};
