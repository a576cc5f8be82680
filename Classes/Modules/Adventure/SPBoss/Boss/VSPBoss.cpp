/*
 * Runs the page of one super boss, read anew through "boss_id" at each use. After the first entry
 * the server is asked again at most a minute apart while the boss is at large, and the page is
 * redrawn every second from the data held. Both ways end in revalidate(), which hands a changed
 * status to showStatus(). m_shownStatus and m_toldAt decide together whether an escape is
 * believed, and the shown status in turn governs further requests and the letting go when the
 * scene is replaced.
 */
#include "Classes/Modules/Adventure/SPBoss/Boss/VSPBoss.h"

#include <algorithm>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/BossMeters.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"
#include "engine/time/Actions.h"

const ViewBindings<VSPBoss> VSPBoss::bindings = {
    {"m_pBoss", &VSPBoss::m_pBoss},
    {"m_pWSPBossHP", &VSPBoss::m_pWSPBossHP},
    {"m_pNodeExtraAward", &VSPBoss::m_pNodeExtraAward},
    {"m_pNodeStatus", &VSPBoss::m_pNodeStatus},
    {"m_pNodeTimer", &VSPBoss::m_pNodeTimer},
    {"m_pSpriteStamp", &VSPBoss::m_pSpriteStamp},
    {"m_pLabelSpecialPoint", &VSPBoss::m_pLabelSpecialPoint},
    {"m_pLabelRank", &VSPBoss::m_pLabelRank},
    {"m_pLabelEscapeRemain", &VSPBoss::m_pLabelEscapeRemain},
    {"m_pLabelCombo", &VSPBoss::m_pLabelCombo},
    {"m_pLabelComboRemain", &VSPBoss::m_pLabelComboRemain},
    {"m_pLabelSPGain", &VSPBoss::m_pLabelSPGain},
    {"m_pLabelSPCost", &VSPBoss::m_pLabelSPCost},
    {"m_pLabelShare", &VSPBoss::m_pLabelShare},
    {"m_pMenuItemStart", &VSPBoss::m_pMenuItemStart},
    {"m_pMenuItemShare", &VSPBoss::m_pMenuItemShare},
    {"m_pMenuItemReport", &VSPBoss::m_pMenuItemReport},
    {"onMenuStart", &VSPBoss::onMenuStart, PressSound{"enter.mp3"}},
    {"onMenuShare", &VSPBoss::onMenuShare},
    {"onMenuRank", &VSPBoss::onMenuRank},
    {"onMenuReuslt", &VSPBoss::onMenuReuslt},
    {"onMenuReport", &VSPBoss::onMenuReport},
    {"onMenuSituation", &VSPBoss::onMenuSituation},
    {"onMenuDrift", &VSPBoss::onMenuDrift},
    {"onMenuBack", &VSPBoss::onMenuBack, PressSound{"higher.mp3"}},
};

VSPBoss::VSPBoss() = default;
VSPBoss::~VSPBoss() = default;

void VSPBoss::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    if (const std::string monster = boss().monster(); !monster.empty())
        m_pBoss->setBoss(monster, boss().level());
    else
        m_pBoss->setVisible(false);
    at(m_pLabelRank).parent().visible(boss().isOwn());
    VWButton::layOn(m_pMenuItemStart, "kszd");
    askAgain(
        *this,
        [this] {
            if (knownStatus() == SuperBoss::Escaped) return;  // For good, also where the server only refuses.
            MSPBoss::getBoss(boss().id, {this, [](VSPBoss& page) {
                                             // Runs after a refusal too, since getBoss() reports
                                             // both outcomes. Moving m_toldAt up to the expiry or
                                             // beyond is what lets knownStatus() believe an
                                             // escape.
                                             page.m_toldAt = ServerClock::nowTime();
                                             page.revalidate();
                                         }});
        },
        [this](long asked) { return nextNews(asked); });
    everySecond(*this, [this] { revalidate(); });
}

// That takes it out of the reports.
void VSPBoss::onSceneWillBeReplaced() {
    // The shown status counts here, not boss().status(): a boss whose escape is still a guess may
    // have been beaten, and letting it go would drop its report.
    if (m_shownStatus == SuperBoss::Escaped) MSPBoss::letGo(boss().id);
}

// Others wound it meanwhile, and may beat it in its last minute.
long VSPBoss::nextNews(long asked) const {
    constexpr long Minute = 60;
    // Asks a minute after the last request, but no later than the expiry: with the end at 1000,
    // asking at 970 gives min(1030, 1000) = 1000, and asking at 1000 gives 0, for no further
    // request. A boss no longer at large gives 0 at once.
    const long end = boss().timeOfExpiring();
    return m_shownStatus >= SuperBoss::Killed || asked >= end ? 0 : std::min(asked + Minute, end);
}

SuperBoss::Status VSPBoss::knownStatus() const {
    // With the end at 1000 and the last word at 990, Escaped at 1001 is a guess, so the status
    // shown before stays; an answer at 1002 sets m_toldAt to 1002 and Escaped stands. Before the
    // first drawing m_shownStatus is -1, which is no status, and the boss's own is taken.
    const bool isGuess = boss().status() == SuperBoss::Escaped && m_toldAt < boss().timeOfExpiring();
    return isGuess && m_shownStatus >= 0 ? SuperBoss::Status(m_shownStatus) : boss().status();
}

void VSPBoss::revalidate() {
    const SuperBoss shown = boss();
    const long left = ServerClock::durationBefore(shown.timeOfExpiring());
    const SuperBoss::Status status = knownStatus();
    // Only a change reaches showStatus(), or the stamp's blinking would start over every second.
    // The initial -1 makes the first call count as a change.
    if (std::exchange(m_shownStatus, status) != status) showStatus(status);
    m_pWSPBossHP->show(shown.hp(), shown.hpMax());
    m_pNodeExtraAward->show(shown.awardOfExtra(), Element::Money);
    at(m_pLabelSpecialPoint).text(MSPBoss::specialPoint());
    at(m_pLabelRank).text(MSPBoss::textOfRank());
    // Whole minutes, rounded down: 150 seconds give "2", 59 give "<1", and no time left gives "-".
    at(m_pLabelEscapeRemain).text(left >= 60 ? std::to_string(left / 60) : left > 0 ? "<1" : "-");
    at(m_pLabelCombo).text(shown.combo());
    at(m_pLabelComboRemain)
        .text(MTool::toStringMinuteSecond(ServerClock::durationBefore(shown.timeOfCombo())));
    at(m_pLabelSPGain).text(shown.SPGain());
    showShortage(at(m_pLabelSPCost).text(shown.SPCost()), MSPBoss::SP() < shown.SPCost(),
                 shown.isOwn() ? FigureColor : GoodColor);
    at(m_pMenuItemShare).visible(shown.isOwn()).ready(!shown.isShared());
    at(m_pLabelShare).text(MLanguage::getString(shown.isShared() ? "已求助" : "求助"));
    showDot(at(m_pMenuItemReport), MSPBoss::hasRequest());
}

void VSPBoss::showStatus(SuperBoss::Status status) {
    const bool isAtLarge = status < SuperBoss::Killed;
    // Child 0 stands for the statuses at large, and those from Killed on take the children from 1:
    // Killed gives 0 + 1 = 1, the next status 2.
    at(m_pNodeStatus).onlyChild(isAtLarge ? 0 : status - SuperBoss::Killed + 1);
    at(m_pNodeTimer).visible(isAtLarge);
    at(m_pNodeExtraAward).visible(isAtLarge);
    at(m_pLabelSPGain).parent().visible(status == SuperBoss::Killed || status == SuperBoss::Escaped);
    m_pBoss->setBeaten(!isAtLarge);
    at(m_pSpriteStamp)
        .stop()
        .opacity(255)
        .visible(status != SuperBoss::Untouched && status != SuperBoss::Gone);
    at(m_pSpriteStamp)
        .picture(isAtLarge                     ? "text/qhcg_5.png"
                 : status == SuperBoss::Killed ? "text/qhcg_7.png"
                                               : "text/qhcg_8.png");
    if (isAtLarge) at(m_pSpriteStamp).run(act::blink());
}

void VSPBoss::onMenuStart() {
    // The boss's row is fetched before each attack, since others may have killed it after the last
    // news; if it is no longer at large, the page is redrawn and no fight begins.
    MSPBoss::getBossInfo(
        boss().id, {this, [](VSPBoss& page, bool isReady) { isReady ? page.attack() : page.revalidate(); }});
}

void VSPBoss::attack() {
    if (MSPBoss::SP() < boss().SPCost()) return MBag::offerMore(Pool::SP);
    JsonValue way = value();
    way.set("from", "boss");
    MFriend::getAssistants({&MSPBoss::BossFight, way});
}

void VSPBoss::onMenuShare() {
    if (boss().isShared()) return toast("求助已发送");
    MSPBoss::shareBoss({this, [](VSPBoss& page) { page.revalidate(); }});
}

void VSPBoss::showReports(int tab) {
    MSPBoss::showReport(
        JsonValue::object({{"tab", tab}, {"area", value()["area"]}, {"subArea", value()["subArea"]}}));
}

void VSPBoss::onMenuRank() { MSPBoss::showRank(JsonValue::object({{"boss", value()}})); }

void VSPBoss::onMenuReuslt() { showReports(MSPBoss::OwnReports); }

void VSPBoss::onMenuReport() {
    showReports(MSPBoss::hasRequest() ? MSPBoss::GuildReports : value()["tab"].asInt());
}

void VSPBoss::onMenuSituation() { MSPBoss::showSituation(boss().id); }

void VSPBoss::onMenuDrift() {
    leaveBy([this] { MDrift::returnTo(value()); });
}

void VSPBoss::onMenuBack() {
    // A boss opened from the reports, or found by somebody else, leads back to the report tab; the
    // player's own leads to the drift.
    value()["from"].textView() == "report" || !boss().isOwn() ? showReports(value()["tab"].asInt())
                                                              : onMenuDrift();
}
