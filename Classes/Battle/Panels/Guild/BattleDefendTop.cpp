#include "Classes/Battle/Panels/Guild/BattleDefendTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Field/Units/BufferIcon.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Modules/Bag/VWBagUse.h"
#include "Classes/Modules/Drift/MDrift.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/Monster/MMonster.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<BattleDefendTop> BattleDefendTop::bindings = {
    {"m_BossNameLabel", &BattleDefendTop::m_BossNameLabel},
    {"m_BossHp", &BattleDefendTop::m_BossHp},
    {"m_WuXingNode", &BattleDefendTop::m_WuXingNode},
    {"m_BufPannel", &BattleDefendTop::m_BufPannel},
    {"m_BeatBossLabel", &BattleDefendTop::m_BeatBossLabel},
    {"m_GuildRankSp", &BattleDefendTop::m_GuildRankSp},
    {"m_MemberMenu", &BattleDefendTop::m_MemberMenu},
    {"m_ContinueNode", &BattleDefendTop::m_ContinueNode},
    {"m_pNodeChoices", &BattleDefendTop::m_pNodeChoices},
    {"m_GuildTimeLabel", &BattleDefendTop::m_GuildTimeLabel},
    {"onNextDefend", &BattleDefendTop::onNextDefend},
    {"onExitBattle", &BattleDefendTop::onExitBattle},
    {"onGuildMember", &BattleDefendTop::onGuildMember},
    {"onGuildRank", &BattleDefendTop::onGuildRank},
};

namespace {

// The children of m_pNodeChoices.
enum GuardChoice { NextBoss = 1, SameBoss, AutoNextBoss, AutoSameBoss };

BattleManager& guardBattle() { return *BattleManager::sharedManager(); }
bool isTrial() { return guardBattle().getBattlePattern() == Battle_Pattern::TrialDefend; }
void leaveGuard() { BattleEvent::Exit.post(); }

void goDrifting() {
    guardBattle().cleanAllOfBattleEnd();
    const std::string area = MPlayerData::getStringForKey("drift");
    if (!area.empty() && MDrift::isAvailable(area) && MDrift::isOpen(area))
        MDrift::showMap(area, "", false);
    else
        MDrift::instance()->showView(nullptr, nullptr);
}

}  // namespace

BattleDefendTop::BattleDefendTop() {
    m_events.on(BattleEvent::GuardPoints,
                [this](int points) { m_meters->climbTo(guardBattle().getGuardScore().combo + points); });
    m_events.on(BattleEvent::GuardChecked, [this](int win) { onChecked(win == 1); });
    m_events.on(BattleEvent::GuildRank, [this](int rank) { setClanRank(rank); });
}

void BattleDefendTop::onLoaded() {
    addChild(m_meters, -1);
    m_meters->updateBP(0);
    at(m_MemberMenu).visible(!isTrial());
}

void BattleDefendTop::onWaveCame() {
    const GuardScore score = guardBattle().getGuardScore();
    m_meters->showGuild(isTrial() ? MPlayerData::name() : MPlayerData::clan_name(), score.guildPoints);
    m_meters->setCombo(score.combo);
    m_meters->updateBP(3);
    setClanRank(score.rank);
    at(m_BeatBossLabel).text(MLanguage::getString("击败BOSS") + " " + std::to_string(score.bossesBeaten));
}

void BattleDefendTop::setClanRank(int rank) {
    at(m_GuildRankSp).picture("ui/guild/pman_" + std::to_string(rank >= 0 && rank <= 5 ? rank : 0) + ".png");
}

void BattleDefendTop::updateNewHero(BattleHero& boss) {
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

// ---- Between two fights

void BattleDefendTop::onChecked(bool isWon) {
    constexpr int Patience = 300;
    m_isBossBeaten = isWon;
    m_meters->completeCombo();
    guardBattle().setStatus(FightStatus::Waiting);
    BattleManager::cleanBattleSpeed();
    if (isTrial() && !isWon) return tell("我方全体阵亡，公会BOSS体验结束!", leaveGuard);

    m_ContinueNode->setVisible(true);
    showChoice(isWon ? NextBoss : SameBoss);
    m_secondsLeft = Patience;
    tick();
    every(1, "countdown", [this] { tick(); });
    if (guardBattle().getAutoBattle()) autoFightNextBoss();
}

void BattleDefendTop::showChoice(int tag) { at(m_pNodeChoices).onlyChild(tag); }

void BattleDefendTop::tick() {
    at(m_GuildTimeLabel).text(formatPrintf("%02d:%02d", {m_secondsLeft / 60, m_secondsLeft % 60}));
    if (m_secondsLeft-- > 0) return;
    stopTimer("countdown");
    leaveGuard();
}

void BattleDefendTop::autoFightNextBoss() {
    if (guardBattle().getStatus() != FightStatus::Waiting || !m_ContinueNode->isVisible()) return;
    if (!hasEnoughBp()) return offerPool();
    const int note = m_isBossBeaten ? AutoNextBoss : AutoSameBoss;
    showChoice(note);
    if (Node* sign = at(m_pNodeChoices, note).node())
        sign->run(act::sequence({act::fadeTo(0.25, 120), act::wait(0.1), act::fadeTo(0.25, 255)}));
    once(0.6, "auto", [this] { onNextDefend(); });
}

void BattleDefendTop::onNextDefend() {
    if (guardBattle().getStatus() != FightStatus::Waiting) return;
    if (!hasEnoughBp()) return offerPool();
    guardBattle().setStatus(FightStatus::Starting);
    m_ContinueNode->setVisible(false);
    stopTimers();
    BattleEvent::NextFight.post();
}

// ---- Battle points: the player's own, else the guild's pool, else an item, else more from drifting

int BattleDefendTop::neededBp() const {
    return m_isBossBeaten ? MPlayerData::DefendNextBossBP() : MPlayerData::DefendReviveTeamBP();
}

bool BattleDefendTop::hasEnoughBp() const { return isTrial() || MPlayerData::BP() >= neededBp(); }

void BattleDefendTop::offerPool() {
    if (neededBp() > MPlayerData::BP() + MGuild::BPPool()) return offerDrugs();
    ask({.body = "当前战力不足，是否领取公共战力？"},
        ForView<bool>(this, [](BattleDefendTop& top, bool takes) {
            if (!takes) return top.offerDrugs();
            MGuild::getBPPool({&top, [](BattleDefendTop& asker) { asker.goOnWithNewBp(); }});
        }));
}

void BattleDefendTop::offerDrugs() {
    if (!MBag::hasBPDrug()) return offerDrift();
    VWBagUse::offer(Pool::BP,
                    {.used = {this, [](BattleDefendTop& top, const auto&...) { top.goOnWithNewBp(); }},
                     .canceled = {this, [](BattleDefendTop&) { leaveGuard(); }}});
}

void BattleDefendTop::offerDrift() {
    ask({.body = "当前战力不足", .ok = "前往漂流"},
        ForView<bool>(this, [](BattleDefendTop&, bool goes) { goes ? goDrifting() : leaveGuard(); }));
}

void BattleDefendTop::goOnWithNewBp() {
    m_meters->updateBP(3);
    onNextDefend();
}

void BattleDefendTop::onExitBattle() {
    if (guardBattle().getStatus() == FightStatus::Waiting) return leaveGuard();
    confirm(isTrial() ? "是否结束公会BOSS体验？" : "您是否真的要退出公会战？退出后将损失开战时的战力",
            leaveGuard);
}

void BattleDefendTop::onGuildMember() { notYet("公会成员积分"); }

void BattleDefendTop::onGuildRank() { notYet("公会排名"); }
