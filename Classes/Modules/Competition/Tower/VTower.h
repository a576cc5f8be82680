/*
 * Declares a page whose handlers share three pieces of state: the floor in view, the visit that
 * opened the page, and whether a walk is under way. Handlers read the floor when they run, so
 * answers that arrive late act on the one in view by then.
 */
#pragma once

#include "Classes/Modules/Competition/Tower/Floor/TowerStorey.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/ViewBase/VScene.h"

// One floor of the tower, with all that can be done there. Whatever concerns a lord first asks the server who
// that is by now.
class VTower : public VScene {
public:
    static Ref<VTower> createFromCCB(const TowerVisit& visit = {});
    static const ViewBindings<VTower> bindings;

    void onLoaded();
    void onEnter() override;

private:
    std::string music() const override { return "tower.mp3"; }

    void ask();
    void arrive();
    void tower_init();
    void showActions();
    void showHours();
    void enterNextFloorAni(int floor, bool byChannel);
    void walkTo(int floor, MTower::Way way);
    // The action takes no arguments, so it reads m_floor itself.
    void afterUpdate(void (VTower::*action)());
    void rob();
    void challengeLord();
    void attackLord(bool robs);
    void becomeNewLayer();
    void showRules();
    void openRules(int floor);

    void onMenuBack();
    // Neither way checks its range; showActions hides the button where the way is closed.
    void onMenuEnterFloor() { walkTo(m_floor + 1, MTower::OnFoot); }
    void onMenuEnterFloorLast() { walkTo(m_floor - 1, MTower::Down); }
    void onMenuBuy();
    void onMenuDevilList();
    void onMenuDirectChannel();
    void onMenuBattleLog();
    void onMenuCumulativeReward();
    void onMenuChallengeBOSS();
    void onMenuSetRule() { afterUpdate(&VTower::showRules); }
    void onMenuRob();
    void onMenuChallengeLayer();
    void onMenuChallage_TM();

    Ref<Node> m_pNodeStorey, m_pNodeFloor, m_pNodeEmpty, m_pNodeEarnings, m_pNodeTotals, m_pNodeLoot,
        m_pNodeBuyHint;
    Ref<Node> m_pMenuItemChallengeLayer, m_pMenuItemSetRule, m_pMenuItemRob, m_pMenuItemChallengeBOSS;
    Ref<Node> m_pMenuItemGuardian, m_pMenuItemEnterFloor, m_pMenuItemEnterFloorLast;
    Ref<Label> m_pLableFloor, m_pLableTimes, m_pLabelTower_begin, m_pLabelCountdown, m_pLabelOccupy,
        m_pLabelSign;
    Ref<TowerStorey> m_storey;
    // Read at the first answer, and again by onMenuBack to choose where to return.
    TowerVisit m_visit;
    int m_floor = 0;  // 0 until the server has answered.
    // True from the start of the way out until the new floor is set; tower_init draws no floor
    // meanwhile.
    bool m_isLeavingFloor = false;
};
