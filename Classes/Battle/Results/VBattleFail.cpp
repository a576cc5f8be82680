/*
 * Runs the page after a defeat: three cards of advice on getting stronger, a tip for the stage, a
 * tutorial hint, and the offer to revive. The first entry loads the cards and starts the timer,
 * while ratings and offer are renewed on each entry, because the player may come back from a page
 * that a card opened. The cards are numbered against the advice, so adviceOfCard stands between
 * the two wherever MBeStrong is asked. Reviving only posts an event for the battle.
 */
#include "Classes/Battle/Results/VBattleFail.h"

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Prices/Spending.h"

namespace {

// The tags of a card's children, counted from 0, so their order has to match battle_advice.ccbi.
enum AdviceTag { AdvicePicture, AdviceTitle, AdviceBar, AdviceVerdict, AdviceButton };
constexpr int adviceCards = 3;
constexpr int unratedScore = 30;

// The most urgent advice stands on the last card.
int adviceOfCard(int card) { return adviceCards - 1 - card; }

}  // namespace

// Names the lowest of the three ratings: "bf_001" for the third, "bf_002" for the second, "bf_003"
// for the first. So 50, 30, 40 gives "bf_002" and 30, 50, 40 gives "bf_003". If second and third
// share the lowest, or all are equal, the third is named. If the first shares it with just one
// other, as in 30, 30, 50, there is no summary.
const char* VBattleFail::summaryOf(std::array<int, 3> ratings) {
    const auto [first, second, third] = ratings;
    if (first >= second && first >= third) return second >= third ? "bf_001" : "bf_002";
    if (first > second) return "bf_002";
    if (first == second || first == third) return nullptr;
    return third < first ? "bf_001" : "bf_003";
}

void VBattleFail::onEnter() {
    VWidget::onEnter();
    const Outcome lost = outcome();
    if (isFirstEntry()) {
        // The cards get their index as tag, by which showAdvice and showFixedAdvice find them
        // again.
        for (int i = 0; i < adviceCards; ++i)
            m_pNodeAdvice->addChild(SceneFile::load("battle_advice.ccbi"), 0, i);
        m_titleSpPvp->setVisible(lost.isDuel());
        m_titleSpNormal->setVisible(!lost.isDuel());
        showTipLabel();
        showGuideTip();
        MSound::playBackgroundMusic("lose_s.mp3", false);
        MSound::playCalmMusicAfterwards();
        // Started once, as each entry would otherwise add another timer. It keeps the offer and
        // the gold shown up to date while the page is open.
        everySecond(*this, [this] { showRevive(); });
    }
    // A page that an advice led to may have changed all of these.
    MBeStrong::getNeedDo(lost.teamScores(), lost.team());
    showAdvice();
    // Comes after showAdvice, since it overwrites some of what that set and relies on the rest.
    if (lost.kind() == Battle_Pattern::TrialFight || lost.kind() == Battle_Pattern::GuildVersus)
        showFixedAdvice();
    showRevive();
}

void VBattleFail::showTipLabel() {
    const Outcome lost = outcome();
    // Limited time is asked first, so such a stage gets its own strategy even if its kind is
    // Campaign. Without a tip the label's parent is hidden as well.
    const std::string tip = lost.isLimited() ? MLevel::getLimitStageStrategy(lost.stage())
                            : lost.kind() == Battle_Pattern::Campaign ? MLevel::getStageStrategy(lost.stage())
                                                                      : "";
    at(m_TipLabel2).text(tip).parent().visible(!tip.empty());
}

void VBattleFail::showGuideTip() {
    if (outcome().kind() != Battle_Pattern::Campaign) return;
    const bool isForge = ForgeGuide::isStartForcing_forge(outcome().stage());
    const int step = MTutorial::triggerStep();
    // The forge guide applies at any step, the other two hints only at steps 1 and 2.
    if (!isForge && step != 1 && step != 2) return;

    const char* text = isForge ? "英雄都是从失败中成长的，没关系，回城看看我给你送了份礼物"
                       : step == 1 ? "战斗失败引导2"
                                   : "战斗失败引导3";
    // Holds a copy of isForge, because it runs long after this method has returned.
    const auto understood = [=, this] {
        m_guide.stop();
        if (isForge) goHome();
    };
    m_guide.start(
        {{.delay = 0,
          .speech = VWTutorialNPC::createFromCCB(
              MLanguage::getString(text),
              {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN, .text = {440, 510}, .then = understood})}});
    // Reached only if a hint was shown. The leader's id goes along for the forge guide alone.
    MTutorial::reportDefeat(isForge ? outcome().leaderId() : "");
}

void VBattleFail::showAdvice() {
    std::array<int, adviceCards> ratings;
    for (int i = 0; i < adviceCards; ++i) {
        const int advice = adviceOfCard(i);
        // Stored before unused cards are skipped, so that summaryOf never gets an unset rating.
        ratings[i] = MBeStrong::getScoreByIdx(advice);
        // With two pieces of advice, card 0 is hidden and cards 1 and 2 show advice 1 and 0.
        const At card = at(m_pNodeAdvice, i).visible(advice < MBeStrong::getCanDoNum());
        if (advice >= MBeStrong::getCanDoNum()) continue;
        card.child(AdvicePicture).picture(MBeStrong::getImagePathByIndex(advice));
        card.child(AdviceTitle).text(MBeStrong::getTitleByIdx(advice));
        card.child(AdviceBar).percent(ratings[i]);
        card.child(AdviceVerdict).text(MBeStrong::getScoreDescByIdx(advice));
        card.child(AdviceButton).pressed([=, this] { follow(advice); });
    }
    const char* summary = summaryOf(ratings);
    // A summary compares three ratings, so it needs three usable cards. Otherwise the label keeps
    // the text it had.
    if (summary && MBeStrong::getCanDoNum() >= adviceCards)
        m_pLabelX->setText(MLanguage::getStringServer(summary));
}

// The lineups of these battles are not rated.
void VBattleFail::showFixedAdvice() {
    const bool isWar = outcome().kind() == Battle_Pattern::GuildVersus;
    const std::pair<const char*, const char*> faces[] = {{"text/bq/bq_008.png", "提升装备"},
                                                         {"text/bq/bq_001.png", "调整阵容"}};
    // There are two fixed faces, so the first card goes and cards 1 and 2 take faces 0 and 1.
    at(m_pNodeAdvice, 0).visible(false);
    for (int i = 1; i < adviceCards; ++i) {
        // Shows the card even if showAdvice has just hidden it for want of advice.
        const At card = at(m_pNodeAdvice, i).visible(true);
        card.child(AdvicePicture).picture(faces[i - 1].first);
        card.child(AdviceBar).percent(unratedScore);
        card.child(AdviceVerdict).text(MLanguage::getString(isWar ? "霸业战提示" : "有待提高"));
        // A button that stays enabled uses the handler that showAdvice gave it. In a guild war
        // both are disabled.
        const bool leadsOn = !isWar && adviceOfCard(i) < MBeStrong::getCanDoNum();
        // A card that leads somewhere keeps the title that says where.
        if (!leadsOn) card.child(AdviceTitle).text(MLanguage::getString(faces[i - 1].second));
        card.child(AdviceButton).enabled(leadsOn);
    }
    m_pLabelX->setText(isWar ? MLanguage::getString("霸业战失败提示") : MLanguage::getStringServer("bf_001"));
}

// Most advice leads away from the battle, and with it goes the offer to rise again.
void VBattleFail::follow(int advice) {
    // Asks first only if there is an offer to lose and the advice really leads away; otherwise it
    // goes there directly.
    if (!mayRevive() || !MBeStrong::leadsAway(advice)) return MBeStrong::turnByIndex(advice);
    confirm("离开战斗后不能再复活，是否前往？", [advice] { MBeStrong::turnByIndex(advice); });
}

void VBattleFail::showRevive() {
    const Outcome lost = outcome();
    // Exactly one of the two nodes is visible, both decided by mayRevive.
    m_pReviveNode->setVisible(mayRevive());
    m_pNodeLeave->setVisible(!mayRevive());
    at(m_pMoneyLabel).text(MPlayerData::gold());
    const bool isFree = lost.freeRevives() > 0;
    // The same label tells the free revives left, or the price once there are none.
    m_pReviveLabel->setText(formatPrintf(MLanguage::getString(isFree ? "免费复活战斗次数" : "复活战斗次数"),
                                         {isFree ? lost.freeRevives() : lost.reviveCost()}));
    // Tags on the way down from m_pReviveNode to the price: child 0, its child 0, then child 4.
    enum { Buttons = 0, Revive = 0, Price = 4 };
    showPrice(at(m_pReviveNode, Buttons, Revive, Price),
              {.type = Element::Gold, .count = isFree ? 0 : lost.reviveCost()});
}

void VBattleFail::onCostRevive() {
    // Only checks that the diamonds are there; nothing is paid here. With a free revive left the
    // cost to check is 0.
    if (hasDiamonds(outcome().reviveCost())) BattleEvent::Revive.post();
}

// Declining the revive and leaving are two names in the scene file for one method.
const ViewBindings<VBattleFail> VBattleFail::bindings = {
    {"m_titleSpNormal", &VBattleFail::m_titleSpNormal},
    {"m_titleSpPvp", &VBattleFail::m_titleSpPvp},
    {"m_pNodeAdvice", &VBattleFail::m_pNodeAdvice},
    {"m_pReviveNode", &VBattleFail::m_pReviveNode},
    {"m_pNodeLeave", &VBattleFail::m_pNodeLeave},
    {"m_TipLabel2", &VBattleFail::m_TipLabel2},
    {"m_pLabelX", &VBattleFail::m_pLabelX},
    {"m_pReviveLabel", &VBattleFail::m_pReviveLabel},
    {"m_pMoneyLabel", &VBattleFail::m_pMoneyLabel},
    {"onCostRevive", &VBattleFail::onCostRevive},
    {"onCancelRevive", &VBattleFail::onMenuLeave},
    {"onMenuLeave", &VBattleFail::onMenuLeave},
};
