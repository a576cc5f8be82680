/*
 * Shows one floor of the tower and carries out what the player does there. Entering the page asks
 * the server, and arrive picks the floor to show; from then on tower_init redraws the page from
 * the model on each change and each second. Walking sends a request, plays the way out, changes
 * m_floor and plays the way in, and redrawing rests meanwhile. Robbing, challenging and setting
 * rules first check what is known, then refresh the floor through afterUpdate, and check again
 * with the new facts before a dialog or a fight opens.
 */
#include "Classes/Modules/Competition/Tower/VTower.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Duels/VWDuelLog.h"
#include "Classes/Modules/Competition/Tower/Floor/FloorDialogs.h"
#include "Classes/Modules/Competition/Tower/Floor/VWTowerRuleSet.h"
#include "Classes/Modules/Competition/Tower/Lists/VWTowerDevillist.h"
#include "Classes/Modules/Competition/Tower/Lists/VWTowerDirectChannel.h"
#include "Classes/Modules/Competition/Tower/Tokens.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"

// Two names, onMenuChallengeBOSS and onMenuChallageBOSS_TM, lead to the same handler.
const ViewBindings<VTower> VTower::bindings = {
    {"m_pNodeStorey", &VTower::m_pNodeStorey},
    {"m_pNodeFloor", &VTower::m_pNodeFloor},
    {"m_pNodeEmpty", &VTower::m_pNodeEmpty},
    {"m_pNodeEarnings", &VTower::m_pNodeEarnings},
    {"m_pNodeTotals", &VTower::m_pNodeTotals},
    {"m_pNodeLoot", &VTower::m_pNodeLoot},
    {"m_pNodeBuyHint", &VTower::m_pNodeBuyHint},
    {"m_pMenuItemChallengeLayer", &VTower::m_pMenuItemChallengeLayer},
    {"m_pMenuItemSetRule", &VTower::m_pMenuItemSetRule},
    {"m_pMenuItemRob", &VTower::m_pMenuItemRob},
    {"m_pMenuItemChallengeBOSS", &VTower::m_pMenuItemChallengeBOSS},
    {"m_pMenuItemGuardian", &VTower::m_pMenuItemGuardian},
    {"m_pMenuItemEnterFloor", &VTower::m_pMenuItemEnterFloor},
    {"m_pMenuItemEnterFloorLast", &VTower::m_pMenuItemEnterFloorLast},
    {"m_pLableFloor", &VTower::m_pLableFloor},
    {"m_pLableTimes", &VTower::m_pLableTimes},
    {"m_pLabelTower_begin", &VTower::m_pLabelTower_begin},
    {"m_pLabelCountdown", &VTower::m_pLabelCountdown},
    {"m_pLabelOccupy", &VTower::m_pLabelOccupy},
    {"m_pLabelSign", &VTower::m_pLabelSign},
    {"onMenuBack", &VTower::onMenuBack, silent},
    {"onMenuEnterFloor", &VTower::onMenuEnterFloor, silent},
    {"onMenuEnterFloorLast", &VTower::onMenuEnterFloorLast, silent},
    {"onMenuBuy", &VTower::onMenuBuy},
    {"onMenuDevilList", &VTower::onMenuDevilList},
    {"onMenuDirectChannel", &VTower::onMenuDirectChannel},
    {"onMenuBattleLog", &VTower::onMenuBattleLog},
    {"onMenuCumulativeReward", &VTower::onMenuCumulativeReward},
    {"onMenuChallengeBOSS", &VTower::onMenuChallengeBOSS},
    {"onMenuChallageBOSS_TM", &VTower::onMenuChallengeBOSS},
    {"onMenuSetRule", &VTower::onMenuSetRule},
    {"onMenuRob", &VTower::onMenuRob},
    {"onMenuChallengeLayer", &VTower::onMenuChallengeLayer},
    {"onMenuChallage_TM", &VTower::onMenuChallage_TM},
};

Ref<VTower> VTower::createFromCCB(const TowerVisit& visit) {
    const Ref<VTower> page = loadView<VTower>("tower");
    // The visit is set only after loadView has returned, so code that runs during loading must not
    // read m_visit.
    if (page) page->m_visit = visit;
    return page;
}

void VTower::onLoaded() {
    m_storey = TowerStorey::createFromCCB();
    if (m_pNodeStorey) m_pNodeStorey->addChild(m_storey);
    for (Node* way : {m_pMenuItemEnterFloor.get(), m_pMenuItemEnterFloorLast.get()}) letShine(way);
    at(m_pNodeBuyHint).run(act::blink(1, 150));
}

void VTower::onEnter() {
    VScene::onEnter();
    // Without a storey the page stays idle, because tower_init uses m_storey unchecked.
    if (!m_storey) return;
    // Asking is started on each entry, while the model listener and the timer below are set up on
    // the first one only.
    keepAsking(*this, [this] { ask(); });
    if (!isFirstEntry()) return;
    followModel([this] { tower_init(); });
    everySecond(*this, [this] { tower_init(); });
    if (PlayerSettings::getBoolForKey("is_tower_rule")) return;
    // Marked before the delay, so a player who opens something else meanwhile does not get the
    // rules from this page on a later visit either.
    PlayerSettings::setBoolForKey("is_tower_rule", true);
    // After half a second, but not over what the player has opened meanwhile.
    once(0.2, "rules", [this] { ifStillHere(*this, [] { VWRule::showRule(4); }); });
}

void VTower::ask() {
    // The waiting sign is for the first answer alone; later ones refresh a page that already shows
    // a floor.
    if (m_floor == 0) awaitList(m_pNodeEmpty);
    MTower::tower_enter({this, [](VTower& page) { page.arrive(); }});
}

void VTower::arrive() {
    // Who has climbed nothing yet counts as being on floor 1.
    const int climbed = std::max(MTower::get_climb_floor_Oftower(), 1), held = MTower::get_occupy_floor();
    // Taken before m_floor is set below. Later answers must not repeat the toast or open the
    // dialogs again.
    const bool isFirst = m_floor == 0;
    showEmpty(m_pNodeEmpty, false);
    // A visit made to free a hero goes to the held floor, which is 0 if there is none and is then
    // replaced by the climbed one. With 12 climbed and 20 held, floors up to 13 and floor 20 are
    // kept, but 14 turns into 12.
    if (isFirst) m_floor = m_visit.frees ? held : m_visit.floor;
    // The floor that they hold may lie above those that they have climbed anew.
    if (m_floor < 1 || (m_floor > climbed + 1 && m_floor != held)) m_floor = climbed;
    tower_init();
    if (!isFirst) return;
    // Who holds no floor still finds the lineup there, to take a hero out of it.
    if (m_visit.frees && held == 0) return openRules(0);
    if (m_visit.hasSetRule) toast("设定成功");
    // The floor may have been corrected above, so the rules open only if it is the held one. The
    // handler asks the server once more before it shows them.
    if (m_visit.opensRules && m_floor == held) onMenuSetRule();
}

// Runs again and again, from the timer, the model, arrive and the end of a walk, so it may only
// set what is shown and must not start anything that should happen once.
void VTower::tower_init() {
    m_storey->updateDayTime();
    at(m_pNodeFloor).visible(m_floor > 0);
    // During a walk the old floor must stay as it is, or the buttons that enterNextFloorAni has
    // hidden would come back.
    if (m_floor == 0 || m_isLeavingFloor) return;
    const int held = MTower::get_occupy_floor();
    MTower::setLastFloor(m_floor);
    m_storey->show(m_floor);
    at(m_pLableFloor).text(nameOfFloor(m_floor));
    at(m_pLableTimes).text(formatText("x %1%", {MTower::get_num_Oftower()}));
    at(m_pNodeBuyHint).visible(MTower::get_num_Oftower() <= 7);
    // The title depends on holding any floor at all, not on the floor in view.
    at(m_pNodeEarnings, 0).text(MLanguage::getString(held > 0 ? "层主奖励" : "停留奖励"));
    showTowerAward(at(m_pNodeEarnings), MTower::earnings());
    showTowerAward(at(m_pNodeTotals), MTower::get_prestige_oftower(), MTower::get_total_award_gold());
    // Reminds the player of the floor they hold while they look at another.
    at(m_pLabelOccupy)
        .visible(held > 0 && held != m_floor)
        .text(formatPrintf(MLanguage::getString("%dF层主"), {held}));
    showActions();
    showHours();
}

void VTower::showActions() {
    // One state decides on all the buttons. Guarded offers the boss, Own the rule, Free the taking
    // of the floor; Robbable offers both robbing and challenging, and Protected shows a challenge
    // that is not ready.
    const MTower::FloorState state = MTower::stateOf(m_floor);
    const bool isGuarded = state == MTower::Guarded, mayFight = MTower::is_tower_can_battle();
    at(m_pMenuItemGuardian).visible(isGuarded);
    at(m_pMenuItemChallengeBOSS).visible(isGuarded).ready(mayFight);
    at(m_pMenuItemSetRule).visible(state == MTower::Own);
    at(m_pMenuItemRob).visible(state == MTower::Robbable).ready(!MTower::ishasRobed_anyfloor(m_floor));
    at(m_pMenuItemChallengeLayer)
        .visible(!isGuarded && state != MTower::Own)
        .ready(mayFight && state != MTower::Protected)
        .child(0)
        .text(MLanguage::getString(state == MTower::Free ? "成为层主" : "挑战层主"));
    letShine(at(m_pLabelSign)
                 .visible(!isGuarded && state != MTower::Own && state != MTower::Protected)
                 .text(MLanguage::getString(state == MTower::Free       ? "点击占领"
                                            : state == MTower::Robbable ? "点击掠夺"
                                                                        : "点击挑战")));
    at(m_pMenuItemEnterFloor).visible(!isGuarded && m_floor < MTower::get_max_floors());
    // The way down is missing on floor 1 and on multiples of ten: from 21 one can go down to 20,
    // but not from 20 to 19.
    at(m_pMenuItemEnterFloorLast).visible(m_floor != 1 && m_floor % 10 != 0);
}

void VTower::showHours() {
    const JsonValue& hours = GameTerms::tower_begin();
    at(m_pLabelTower_begin)
        .visible(hours.size() >= 2)
        .text(formatPrintf(MLanguage::getString("每天%s至%s可以进行爬塔"),
                           {hours[0].asText(), hours[1].asText()}));

    // Loot is shown when three things hold: it is robbing time, the floor has a lord, and the
    // player has climbed at least this far.
    const bool isRobbing = MTower::isTowerRobbedTime() && !MTower::lordOf(m_floor).uid.empty() &&
                           m_floor <= MTower::get_climb_floor_Oftower();
    const MTower::Award award = MTower::get_lord_award_by_floor(m_floor);
    showTowerAward(at(m_pNodeLoot).visible(isRobbing),
                   {towerRules::loot(award.prestige), towerRules::loot(award.gold)});
    const long left =
        isRobbing ? MTower::remained_time_of_rob() : MTower::is_tower_can_battle_remained_time();
    // The robbing countdown stays visible even at 0. The other one appears in the last half hour
    // of climbing, since the time left is given as 0 before that.
    at(m_pLabelCountdown)
        .visible(isRobbing || left > 0)
        .text(MLanguage::getString(isRobbing ? "掠夺剩余时间" : "爬塔剩余时间") + "  " +
              MTool::toStringTime(left));
}

void VTower::walkTo(int floor, MTower::Way way) {
    // The page moves once the server has answered, not at the touch. Any way other than OnFoot,
    // going down included, is played as a walk by channel.
    MTower::tower_enter_floor(
        floor, way, {this, [=](VTower& page) { page.enterNextFloorAni(floor, way != MTower::OnFoot); }});
}

void VTower::enterNextFloorAni(int floor, bool byChannel) {
    // Sets the flag and reads its old value in one step, so a second answer that comes in during a
    // walk is dropped.
    if (std::exchange(m_isLeavingFloor, true)) return;
    at(m_pMenuItemEnterFloor).visible(false);
    at(m_pMenuItemEnterFloorLast).visible(false);
    at(m_pLabelSign).visible(false);
    // Held weakly, because the block may be gone by the time the walk ends.
    const Weak<Node> lock = blockTouches(*this);
    m_storey->walkOut(byChannel);
    once(TowerStorey::WalkOutSeconds, "walk", [=, this] {
        // The floor changes only when the way out has been played; until then m_floor still names
        // the one being left.
        m_floor = floor;
        // Must come before tower_init, which returns early while the flag is set.
        m_isLeavingFloor = false;
        tower_init();
        // The block for the way in is put up before the first one is removed, so no touch slips
        // through between them.
        blockTouchesFor(*this, m_storey->walkIn(byChannel));
        if (lock) lock->removeFromParent();
    });
}

void VTower::afterUpdate(void (VTower::*action)()) {
    // The action runs with the answer, when the model knows the floor's present lord. It has to
    // check its conditions anew, as they may have changed since the touch.
    MTower::tower_tower_update(m_floor, {this, [action](VTower& page) { (page.*action)(); }});
}

void VTower::showRules() {
    // The player may have lost the floor since the button was drawn.
    m_floor == MTower::get_occupy_floor() ? openRules(m_floor) : toast("该层的层主已经变化");
}

void VTower::openRules(int floor) { addDialog<VWTowerRuleSet>(*this, {}, floor); }

void VTower::rob() {
    if (MTower::lordOf(m_floor).uid.empty()) return toast("该层的层主已经变化");
    // A lord with a rule leads to a dialog first; without one the fight opens directly. Unlike
    // challengeLord, this path does not look at the tokens.
    if (!MTower::lordOf(m_floor).rule.empty()) return VWTowerChallengebox::showFor(m_floor);
    attackLord(true);
}

void VTower::challengeLord() {
    // The order of the checks matters: a floor without a lord needs neither tokens nor a lineup
    // that fits a rule, so it is dealt with first.
    const FloorLord lord = MTower::lordOf(m_floor);
    if (lord.uid.empty()) {
        const int held = MTower::get_occupy_floor();
        if (held == 0) return becomeNewLayer();
        // Taking this floor gives up the one already held, so the player is asked before.
        return confirm(formatPrintf(MLanguage::getString("是否放弃%d层层主，成为%d层层主"), {held, m_floor}),
                       {this, [](VTower& page) { page.becomeNewLayer(); }});
    }
    // Checked a second time after onMenuChallengeLayer, since a new lord may have come with the
    // update.
    if (MTower::get_Tower_wudi_Time(m_floor) >= 1) return toast("保护时间");
    if (!lord.rule.empty()) return VWTowerChallengebox::showFor(m_floor);
    if (MTower::get_num_Oftower() <= 0) return offerTokens(1, {}, "增加一个战令");
    attackLord(false);
}

void VTower::attackLord(bool robs) {
    // Robbing and challenging are the same fight; the "rob" flag tells them apart.
    MLevel::showAttack({&MTower::LordFight, JsonValue::object({{"floor", m_floor}, {"rob", robs}})});
}

void VTower::becomeNewLayer() {
    // The arrival is played with the answer, not before it.
    MTower::tower_owner_fight(m_floor, {this, [](VTower& page) { page.m_storey->playArrival(); }});
}

// Goes back to where the visit came from: the hero bag if a hero was to be freed, otherwise the
// arena.
void VTower::onMenuBack() { m_visit.frees ? MHero::instance()->showHeroBag() : goHome("arena"); }

void VTower::onMenuBuy() { showDialog<VWTowerBuy>(); }

void VTower::onMenuDevilList() { addDialog<VWTowerDevillist>(*this); }

void VTower::onMenuDirectChannel() {
    // The dialog reports the floor reached. Unlike walkTo, the page sends no request here and just
    // plays the walk.
    const ForView<int> entered{this, [](VTower& page, int floor) { page.enterNextFloorAni(floor, true); }};
    addDialog<VWTowerDirectChannel>(*this, {}, m_floor, entered);
}

void VTower::onMenuBattleLog() {
    const std::vector<DuelReport> log = MTower::get_battle_log_Oftower();
    log.empty() ? toast("暂无战斗记录") : VWDuelLog::showOn(this, log);
}

void VTower::onMenuCumulativeReward() { MEgg::showSummon(MEgg::Place::Tower); }

void VTower::onMenuChallengeBOSS() {
    MTower::is_tower_can_battle() ? VWTowerChallengeBoss::showFor(m_floor) : toast("休战时间");
}

void VTower::onMenuRob() {
    // Checked before the server is asked, which spares a request for a floor already robbed.
    MTower::ishasRobed_anyfloor(m_floor) ? toast("您已抢过该层") : afterUpdate(&VTower::rob);
}

void VTower::onMenuChallengeLayer() {
    if (!MTower::is_tower_can_battle()) return toast("休战时间");
    if (MTower::get_Tower_wudi_Time(m_floor) >= 1) return toast("保护时间");
    afterUpdate(&VTower::challengeLord);
}

// A touch on the lord's place.
void VTower::onMenuChallage_TM() {
    // Touching one's own floor does nothing. Where robbing and challenging are both on offer, the
    // touch means robbing.
    const MTower::FloorState state = MTower::stateOf(m_floor);
    if (state == MTower::Guarded) return toast("先战胜守层BOSS才有资格挑战层主");
    if (state != MTower::Own) state == MTower::Robbable ? onMenuRob() : onMenuChallengeLayer();
}
