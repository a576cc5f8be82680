/*
 * Runs the arena's page: it draws the player's figures from MArena, asks for the opponents and
 * leads on to the other boards. The first entry sets up what lasts (following the model, the
 * ticking cooldown, the effects), and each entry redraws the figures and asks again. The answer
 * goes through loadFighterData, which builds the strip of opponents once and from then on only
 * refreshes it. Whether m_fighters exists also decides if the purchase of challenges is offered,
 * and m_guide is shared by the lesson's steps and stopped when the player moves on.
 */
#include "Classes/Modules/Competition/Arena/VArenaMain.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/Modules/Competition/Arena/ArenaRules.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Arena/VArenaBoss.h"
#include "Classes/Modules/Competition/Arena/VArenaFighter.h"
#include "Classes/Modules/Competition/Arena/VWArenaAward.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/Duels/VWDuelLog.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

const ViewBindings<VArenaMain> VArenaMain::bindings = {
    {"m_Player_Lv", &VArenaMain::m_Player_Lv},
    {"m_Player_Rank", &VArenaMain::m_Player_Rank},
    {"m_Player_Score", &VArenaMain::m_Player_Score},
    {"m_Player_Diamond", &VArenaMain::m_Player_Diamond},
    {"m_Challenge_LeftTimes", &VArenaMain::m_Challenge_LeftTimes},
    {"m_Challenge_CooldownTime", &VArenaMain::m_Challenge_CooldownTime},
    {"m_Challenge_Already", &VArenaMain::m_Challenge_Already},
    {"m_pNodeList", &VArenaMain::m_pNodeList},
    {"m_pNodeEmpty", &VArenaMain::m_pNodeEmpty},
    {"m_pNodeBuy", &VArenaMain::m_pNodeBuy},
    {"m_pNodeCd", &VArenaMain::m_pNodeCd},
    {"m_pNodeGlow", &VArenaMain::m_pNodeGlow},
    {"m_pMenuItemTeam", &VArenaMain::m_pMenuItemTeam},
    {"m_pMenuItemBoss", &VArenaMain::m_pMenuItemBoss},
    {"m_pSpriteTrialArenaLight", &VArenaMain::m_pSpriteTrialArenaLight},
    {"onMenuBack", &VArenaMain::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuRank", &VArenaMain::onMenuRank},
    {"onMenuRecord", &VArenaMain::onMenuRecord},
    {"onMenuChange", &VArenaMain::onMenuChange},
    {"onMenuReset", &VArenaMain::onMenuReset},
    {"onMenuBuy", &VArenaMain::onMenuBuy},
    {"onMenuTeam", &VArenaMain::onMenuTeam},
    {"onMenuBoss", &VArenaMain::onMenuBoss},
    {"onMenuRule", &VArenaMain::onMenuRule},
    {"onMenuAward", &VArenaMain::onMenuAward},
    {"onMenuTrial", &VArenaMain::onMenuTrial},
};

void VArenaMain::onEnter() {
    VScene::onEnter();
    // Only once, since open registers the model's listener and the timer; doing so on each return
    // to the page would stack them up.
    if (isFirstEntry()) open();
    loadUIData();
    keepAsking(*this, [this] { ask(); });
    // The opponents are not counted as known yet, so only the lesson's first step can start here;
    // loadFighterData calls again for the second.
    teach(false);
}

void VArenaMain::open() {
    followModel([this] { loadUIData(); });
    everySecond(*this, [this] { showCooldown(); });
    playEffect(m_pNodeGlow, {.folder = "download/animates/button/",
                             .name = "challenge",
                             .blend = LightBlend,
                             .pause = 0.2,
                             .loops = true});

    // The key is set as soon as the page opens, so the light blinks on the first visit only,
    // whether or not the trial arena is then entered.
    const bool isFirstVisit = !PlayerSettings::getBoolForKey("show_trial_arena");
    at(m_pSpriteTrialArenaLight).visible(isFirstVisit).run(act::blink());
    if (isFirstVisit) PlayerSettings::setBoolForKey("show_trial_arena", true);

    // The page may be opened with the outcome of a fight in its value. The rest of this method is
    // for a return from the boss; any other request leaves here, so further set-up belongs above
    // this line.
    if (value()["request"][0].textView() != "Arena.boss_fight") return;
    // Only a win of exactly 1 shows the winner's board; any other value shows the loser's. The
    // high zOrder keeps it above the rest of the page.
    if (const auto gain =
            VWGain::createFromCCB(value()["win"].asInt() == 1 ? VWGain::ArenaWon : VWGain::ArenaLost))
        gain->addTo(this, value()["award"], {.zOrder = 1'000'000});
}

void VArenaMain::ask() {
    // This is the same child that loadFighterData hands to showEmpty once the answer has come.
    awaitList(at(m_pNodeEmpty, 0).node());
    MArena::requestArenaInfo({this, [](VArenaMain& page) { page.loadFighterData(); }});
}

void VArenaMain::loadFighterData() {
    // The hourly score follows trueRank, the rank that is paid, which may differ from the one
    // written on the card.
    const auto earnings = [](const Rival& rival) {
        return MLanguage::getString("积分 ") +
               MLanguage::getString("%1%/小时", {arenaRules::scoreOfRank(rival.trueRank)});
    };
    // Offer is what lets the board show its challenge button; the same rival opened as Ladder
    // could only be looked at.
    const auto preview = [this](const Rival& rival) {
        m_guide.stop();
        VArenaFighter::showFighterDetail(rival, VArenaFighter::Offer);
    };
    // The strip holds the function MArena::fighters and not a copy of its result, so a later
    // answer needs no new table: revalidating makes it read the current opponents.
    if (m_fighters)
        m_fighters->revalidate(false);
    else
        m_fighters =
            listRivals(m_pNodeList,
                       {.rivals = MArena::fighters, .note = earnings, .chosen = preview, .offersOwn = true});
    // The outer node is hidden as soon as there are opponents, so its child can be set to the
    // empty sign in either case.
    at(m_pNodeEmpty).visible(MArena::fighters().empty());
    showEmpty(at(m_pNodeEmpty, 0).node(), true);
    at(m_pMenuItemBoss).visible(true);
    // Must come after m_fighters is set, because teach dereferences it when told that the fighters
    // are known.
    teach(true);
}

void VArenaMain::loadUIData() {
    at(m_Player_Lv).text(MFormation::strengthOfFormation(MFormation::ArenaTeam));
    // A rank of 0 or less stands for no rank and is written as dashes.
    at(m_Player_Rank).text(MArena::rank() > 0 ? std::to_string(MArena::rank()) : "---");
    at(m_Player_Score).text(MArena::arenaScore());
    at(m_Player_Diamond).text(MPlayerData::gold());
    at(m_Challenge_LeftTimes)
        .text(formatText("%1%/%2%", {MArena::challengesLeft(), MArena::challengesPerDay()}));
    // Until the first answer m_fighters is null, which keeps the button away while the count of
    // challenges left may not be known yet.
    at(m_pNodeBuy).visible(m_fighters && MArena::challengesLeft() <= 0);

    // One left is enough: the wording, its style, the button's picture and the glow all follow
    // this flag and so cannot contradict each other.
    const bool bossWaits = MArena::bossChallengesLeft() >= 1;
    at(m_Challenge_Already)
        .text(MLanguage::getString(bossWaits ? "今日可挑战" : "今日已挑战"))
        .style(bossWaits ? "good" : "muted");
    at(m_pMenuItemBoss).picture(bossWaits ? "text/an_wzjx.png" : "text/an_wzjx2.png");
    at(m_pNodeGlow).visible(bossWaits);
    showCooldown();
}

// Called each second and from loadUIData. The node still shows at 0 and goes only when the time
// left is negative; from exactly one hour upwards the text is in hours and minutes, below that in
// minutes and seconds.
void VArenaMain::showCooldown() {
    const long left = MArena::cooldownLeft();
    at(m_pNodeCd).visible(left >= 0);
    at(m_Challenge_CooldownTime)
        .text(left >= durations::hour ? MTool::toStringHourMinute(left) : MTool::toStringMinuteSecond(left));
}

// First to the lineup; back from there, to the last opponent.
void VArenaMain::teach(bool knowsFighters) {
    // Counted from 0, so this is the fifth card.
    constexpr int LastOpponent = 4;
    if (!Lessons::Arena.isDue()) return;
    // Before the lineup is done, only the call from onEnter teaches, so the answer with the
    // opponents does not start that step again. Afterwards only the call from loadFighterData
    // does, and buttonOfRival may still return null if that card is not there, in which case
    // nothing is taught.
    if (!Lessons::Arena.isInPhase(Lessons::LinedUp)) {
        if (!knowsFighters) Lesson::teach("arena", this, m_guide);
    } else if (Node* button = knowsFighters ? buttonOfRival(*m_fighters, LastOpponent) : nullptr) {
        Lesson::teach("arena_opponent", button, m_guide);
    }
}

void VArenaMain::onMenuBack() { goHome("arena"); }
void VArenaMain::onMenuRank() { MArena::showArenaRank(); }
void VArenaMain::onMenuRecord() { VWDuelLog::showOn(this, MArena::log()); }
void VArenaMain::onMenuChange() { MArena::showArenaChange(); }
void VArenaMain::onMenuRule() { MArena::showRule(); }
void VArenaMain::onMenuTrial() { MTrialArena::instance()->showView(); }

void VArenaMain::onMenuReset() {
    // The cooldown may end under the question.
    const auto reset = [](const ForView<>& paid) {
        // Checked when the answer to the question arrives, not when it is asked: with nothing left
        // to wait for, no reset is requested and the player is only told so.
        MArena::cooldownLeft() > 0 ? MArena::requestArenaCd(paid) : toast("冷却已经结束");
    };
    spendDiamonds({.price = arenaRules::PriceOfReset,
                   .question = "确定要消耗50钻石来重置吗？",
                   .place = "競技場",
                   .reason = "競技場重置挑冷卻時間",
                   .showsBalance = false},
                  reset);
}

void VArenaMain::onMenuBuy() {
    // Read once, so that the price in the question and the one handed to spendDiamonds are the
    // same number.
    const int price = MArena::costOfChallenges();
    spendDiamonds({.price = price,
                   .question = MLanguage::getString("确定要消耗%1%钻石来增加次数吗？", {price}),
                   .place = "競技場",
                   .reason = "競技場增加挑戰次數",
                   .showsBalance = false},
                  MArena::requestBuyAtt);
}

void VArenaMain::onMenuTeam() {
    // The guide is stopped before leaving, as the lesson's first step ends at the lineup that
    // opens here.
    m_guide.stop();
    MFormation::instance()->showView(JsonValue::object({{"team", MFormation::ArenaTeam}}), nullptr);
}

void VArenaMain::onMenuBoss() {
    if (const auto board = VArenaBoss::createFromCCB()) board->addTo(this, {}, {.zOrder = 101});
}

void VArenaMain::onMenuAward() { showDialog<VWArenaAward>(); }
