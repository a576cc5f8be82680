/*
 * Shows the top of a guard battle and, between bosses, runs the choice of what comes next. During
 * a fight it draws the boss's bar and the score meters. GuardChecked leads to onChecked, which
 * sets the status to Waiting, opens the outcome with its price and starts a countdown.
 * onNextDefend ends the wait, whether called by a touch, by auto fight or by the offer of more
 * points; leaving or running out of time posts Exit. The Waiting status guards these paths, so a
 * late or repeated call does nothing.
 */
#include "Classes/Battle/Panels/Guild/BattleDefendTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Field/Units/BufferIcon.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Battle/Panels/Guild/GuardPrice.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<BattleDefendTop> BattleDefendTop::bindings = {
    BattleTop::bindings,
    {
        {"m_BossNameLabel", &BattleDefendTop::m_BossNameLabel},
        {"m_BossHp", &BattleDefendTop::m_BossHp},
        {"m_WuXingNode", &BattleDefendTop::m_WuXingNode},
        {"m_BufPannel", &BattleDefendTop::m_BufPannel},
        {"m_BeatBossLabel", &BattleDefendTop::m_BeatBossLabel},
        {"m_GuildRankSp", &BattleDefendTop::m_GuildRankSp},
        {"m_MemberMenu", &BattleDefendTop::m_MemberMenu},
        {"m_ContinueNode", &BattleDefendTop::m_ContinueNode},
        {"m_pLabelOutcome", &BattleDefendTop::m_pLabelOutcome},
        {"m_GuildTimeLabel", &BattleDefendTop::m_GuildTimeLabel},
        {"m_pLabelPrice", &BattleDefendTop::m_pLabelPrice},
        {"m_NextDefendBossMenu", &BattleDefendTop::m_NextDefendBossMenu},
        {"m_NextDefendMenu", &BattleDefendTop::m_NextDefendMenu},
        {"m_AutoNextTip", &BattleDefendTop::m_AutoNextTip},
        {"m_AutoReviveTip", &BattleDefendTop::m_AutoReviveTip},
        {"onNextDefend", &BattleDefendTop::onNextDefend},
        {"onExitBattle", &BattleDefendTop::onExitBattle},
        {"onGuildMember", &BattleDefendTop::onGuildMember},
        {"onGuildRank", &BattleDefendTop::onGuildRank},
    }};

namespace {

constexpr double BarsGlide = 3;

bool isTrial() { return theBattle().getBattlePattern() == Battle_Pattern::TrialDefend; }
bool isBetweenBosses() { return theBattle().getStatus() == FightStatus::Waiting; }
void leaveGuard() { BattleEvent::Exit.post(); }

}  // namespace

BattleDefendTop::BattleDefendTop() {
    addChild(m_meters);
    // The points come on top of the combo in the manager's score: with a combo of 500, 40 points
    // make the meter climb to 540.
    m_events.on(BattleEvent::GuardPoints,
                [this](int points) { m_meters->climbTo(theBattle().getGuardScore().combo + points); });
    m_events.on(BattleEvent::GuardChecked, [this](int win) { onChecked(win == 1); });
    m_events.on(BattleEvent::GuildRank, [this](int rank) { setClanRank(rank); });
}

void BattleDefendTop::onLoaded() {
    BattleTop::onLoaded();
    m_meters->updateBP(0);
    at(m_MemberMenu).visible(!isTrial());
    at(m_GuildRankSp).visible(MGuild::isGuardScehdued(m_guard));
}

void BattleDefendTop::onWaveCame() {
    BattleTop::onWaveCame();
    // Lifts the lock that onChecked set for the wait.
    lockSpeed(false);
    const GuardScore score = theBattle().getGuardScore();
    m_meters->showGuild(isTrial() ? MPlayerData::name() : MPlayerData::clan_name(), score.guildPoints);
    m_meters->setCombo(score.combo);
    m_meters->updateBP(BarsGlide);
    setClanRank(score.rank);
    showBossesBeaten(score.bossesBeaten);
}

void BattleDefendTop::showBossesBeaten(int count) {
    at(m_BeatBossLabel).text(MLanguage::getString("击败BOSS") + std::to_string(count));
}

void BattleDefendTop::setClanRank(int rank) {
    constexpr int LowestWithBadge = 5;
    // Ranks 0 to 5 have their own badge; 6 or -1 falls back to badge 0.
    const int badge = rank >= 0 && rank <= LowestWithBadge ? rank : 0;
    at(m_GuildRankSp, MenuItem::Normal).picture("ui/guild/pman_" + std::to_string(badge) + ".png");
}

void BattleDefendTop::updateNewHero(BattleHero& boss) {
    // The fighter at position 1 always takes the bar. Another gets it only while m_boss is empty,
    // and gives it up when the one at position 1 comes.
    if (boss.getTeamPos() != 1 && m_boss) return;  // Its followers have no bar.
    m_boss = &boss;
    at(m_BossNameLabel).text(MMonster::nameOfId(boss.getID()));
    at(m_WuXingNode).picture(HeroBar::pictureOfNature(boss.unit().style));
    updateStatus();
}

void BattleDefendTop::updateStatus() {
    if (!m_boss) return;
    fillBar(m_BossHp, m_boss->state().hp, m_boss->state().hpMax, 0.2);
    BufferIcon::fillSlots(m_BufPannel, *m_boss);
}

void BattleDefendTop::onChecked(bool isWon) {
    constexpr int PatienceSeconds = 300;
    m_isBossBeaten = isWon;
    m_meters->completeCombo();
    // Set before onAutoChosen is called below, which acts only in this status.
    theBattle().setStatus(FightStatus::Waiting);
    // The wait is counted in real seconds.
    lockSpeed(true);
    BattleManager::cleanBattleSpeed();
    // A lost trial has no next fight, so it ends with this message and the choice never opens.
    if (isTrial() && !isWon) return tell("我方全体阵亡，公会BOSS体验结束!", leaveGuard);

    // The server's count comes with the next boss.
    if (isWon) showBossesBeaten(theBattle().getGuardScore().bossesBeaten + 1);
    // A trial is free. Otherwise the price depends on the outcome, and checkBp asks the same
    // function, so the price shown is also the one tested.
    const int price = isTrial() ? 0 : guardPrice::after(isWon);
    at(m_ContinueNode).visible(true);
    at(m_pLabelOutcome).text(MLanguage::getString(isWon ? "BOSS已被击败" : "BOSS还没有倒下"));
    at(m_pLabelPrice).text(MLanguage::getString(price > 0 ? "消耗战力 %1%" : "不消耗战力", {price}));
    showChoice(isWon ? m_NextDefendBossMenu : m_NextDefendMenu);
    m_secondsLeft = PatienceSeconds;
    // The first call shows the full time at once; the timer makes the later ones.
    tick();
    every(1, "countdown", [this] { tick(); });
    // Auto fight that was on before the boss fell gets the same path as one switched on during the
    // wait.
    if (theBattle().getAutoBattle()) onAutoChosen();
}

// Shows one of the four and hides the others, so the note of auto fight also takes the button
// away.
void BattleDefendTop::showChoice(const Node* shown) {
    for (Node* choice :
         std::initializer_list<Node*>{m_NextDefendBossMenu, m_NextDefendMenu, m_AutoNextTip, m_AutoReviveTip})
        at(choice).visible(choice == shown);
}

void BattleDefendTop::tick() {
    at(m_GuildTimeLabel).text(formatPrintf("%02d:%02d", {m_secondsLeft / 60, m_secondsLeft % 60}));
    // 300 shows as 05:00. The test reads the value before it is lowered, so the call that shows
    // 00:00 is the one that leaves.
    if (m_secondsLeft-- > 0) return;
    stopTimer("countdown");
    leaveGuard();
}

void BattleDefendTop::onAutoChosen() {
    // checkBp stands last because it can open an offer, which must not appear outside the wait or
    // after a lost trial.
    if (!isBetweenBosses() || (isTrial() && !m_isBossBeaten) || !checkBp()) return;
    Sprite* note = m_isBossBeaten ? m_AutoNextTip : m_AutoReviveTip;
    showChoice(note);
    at(note).run(act::sequence({act::fadeTo(0.25, 120), act::wait(0.1), act::fadeTo(0.25, 255)}));
    // As long as the note's fades: 0.25 + 0.1 + 0.25 = 0.6. onNextDefend tests everything again,
    // in case the wait has ended meanwhile.
    once(0.6, "auto", [this] { onNextDefend(); });
}

bool BattleDefendTop::checkBp() {
    const int price = guardPrice::after(m_isBossBeaten);
    if (isTrial() || PlayerPoints::BP() >= price) return true;
    // With 30 points and a price of 50 the caller gets false and stops. The offer's callback
    // refreshes the meter and enters onNextDefend anew, where status and points are checked once
    // more.
    guardPrice::offerMore(price, {this, [](BattleDefendTop& top) {
                                      top.m_meters->updateBP(BarsGlide);
                                      top.onNextDefend();
                                  }});
    return false;
}

void BattleDefendTop::onNextDefend() {
    if (!isBetweenBosses() || !checkBp()) return;
    // Ends the wait before the event goes out, so a second touch or a late callback stops at the
    // test above.
    theBattle().setStatus(FightStatus::Starting);
    at(m_ContinueNode).visible(false);
    // Drops the countdown and a pending auto start; a countdown left running would leave the guard
    // in the middle of the next fight.
    stopTimers();
    BattleEvent::NextFight.post();
}

void BattleDefendTop::onExitBattle() {
    // Between bosses no fight is under way, so it leaves without a question.
    if (isBetweenBosses()) return leaveGuard();
    // Meanwhile the fight waits, or auto fight would pay for the next.
    BattleEvent::Pause.post();
    ask({.body = isTrial() ? "是否结束公会BOSS体验？" : "您是否真的要退出公会战？退出后将损失开战时的战力"},
        [](bool leaves) { (leaves ? BattleEvent::Exit : BattleEvent::Resume).post(); });
}

void BattleDefendTop::onGuildMember() { MGuild::showGuardMembers(m_guard); }

void BattleDefendTop::onGuildRank() {
    // The rank goes out as an event and comes back through the constructor's listener, so
    // setClanRank is reached the same way as for other posts of GuildRank.
    MGuild::showGuardRanking(m_guard,
                             {this, [](BattleDefendTop&, int rank) { BattleEvent::GuildRank.post(rank); }});
}
