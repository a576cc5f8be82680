/*
 * Greets the player on the ship and sends them on to a drift, the special areas or the dice board.
 * Entering for the first time starts the greeting, the lesson that follows it and a timer; the
 * timer keeps calling revalidate(), which decides from the server's time windows which ways,
 * stores and clock are shown. Apart from the drift button, the menu handlers answer only while
 * isFree() holds. enterDrift() then chooses between the map last visited and the list of areas.
 */
#include "Classes/Modules/Adventure/Drift/Areas/VWDriftEntry.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Story/Greeting.h"

const ViewBindings<VWDriftEntry> VWDriftEntry::bindings = {
    {"m_pNodeSP", &VWDriftEntry::m_pNodeSP},
    {"m_pNodeChess", &VWDriftEntry::m_pNodeChess},
    {"m_pNodeGreeting", &VWDriftEntry::m_pNodeGreeting},
    {"m_pSpriteKeeper", &VWDriftEntry::m_pSpriteKeeper},
    {"m_pSpriteLight", &VWDriftEntry::m_pSpriteLight},
    {"m_pMenuItemDrift", &VWDriftEntry::m_pMenuItemDrift},
    {"m_pMenuItemSP", &VWDriftEntry::m_pMenuItemSP},
    {"m_pMenuItemRule", &VWDriftEntry::m_pMenuItemRule},
    {"m_pMenuItemSPExchange", &VWDriftEntry::m_pMenuItemSPExchange},
    {"m_pMenuItemChessExchange", &VWDriftEntry::m_pMenuItemChessExchange},
    {"m_pLabelRemain", &VWDriftEntry::m_pLabelRemain},
    {"onMenuDrift", &VWDriftEntry::onMenuDrift},
    {"onMenuSP", &VWDriftEntry::onMenuSP},
    {"onMenuSPExchange", &VWDriftEntry::onMenuSPExchange},
    {"onMenuChess", &VWDriftEntry::onMenuChess},
    {"onMenuChessExchange", &VWDriftEntry::onMenuChessExchange},
    {"onMenuRule", &VWDriftEntry::onMenuRule},
    {"onMenuRuleChess", &VWDriftEntry::onMenuRuleChess},
    {"onMenuClose", &VWDriftEntry::onMenuClose, silent},
};

// Coming back to the board stops at the isFirstEntry() check, so sound, greeting, timer and lesson
// are not set up a second time.
void VWDriftEntry::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    at(m_pSpriteKeeper).picture(VWTutorialNPC::imageOfNPC());
    greet(m_pNodeGreeting, MConfig::greetingOfDrift());
    at(m_pSpriteLight).run(act::blink(0.5, 128));
    everySecond(*this, [this] { revalidate(); });
    // The lesson waits until the greeting stands. Where there is nothing to teach, teach() returns
    // false and keeper and greeting stay as they are.
    once(GreetingStands, "lesson", [this] {
        if (!Lesson::teach("ship", this, m_guide)) return;
        at(m_pNodeGreeting).visible(false);  // She steps forward, with something else to say.
        at(m_pSpriteKeeper).visible(false);
    });
}

void VWDriftEntry::exit() {
    at(m_pNodeGreeting).visible(false);
    SlidingBoard::exit();
}

// With neither bosses nor boards the special way is still shown, but not ready, so a place is
// never left without a way. With boards alone it gives way to them.
void VWDriftEntry::revalidate() {
    const bool hasBosses = MSPBoss::instance()->isAvailable(), hasBoards = MChess::instance()->isAvailable();
    at(m_pNodeSP).visible(hasBosses || !hasBoards);
    at(m_pMenuItemSP).ready(hasBosses);
    at(m_pMenuItemRule).visible(hasBosses);
    at(m_pNodeChess).visible(hasBoards);

    // Of two stores the board's time is shown, unless it has no end in sight.
    int left = -1;
    // The board's store comes second on purpose, as the later one overwrites `left`. If the
    // bosses' store has 3600 seconds left and the board's 600, 600 is shown; if the board's window
    // is a standing one, 3600 remains. -1 means no clock at all, which also puts out the light.
    for (const auto& [button, window] : {std::pair{m_pMenuItemSPExchange, MSPBoss::timeOfExchange()},
                                         std::pair{m_pMenuItemChessExchange, MChess::timeOfStore()}}) {
        const JsonValue status = ServerClock::getTimeStatus(window);
        at(button).visible(status["status"].asInt() == 1);
        if (button->isVisible() && !Period::isStanding(window)) left = status["end"].asInt();
    }
    at(m_pLabelRemain).text(MTool::toStringTime(left)).parent().visible(left >= 0);
    at(m_pSpriteLight).visible(left >= 0);
    // Each store stands below its way. The board's moves up with its board, before the bosses' one.
    Node& bossStore = *m_pMenuItemSPExchange->parent();
    // Reads the visibility set above, so it must come after the loop. The bosses' store can
    // outlast the bosses: its parent then stays for the exchange button alone, with the higher z.
    bossStore.setVisible(m_pNodeSP->isVisible() || m_pMenuItemSPExchange->isVisible());
    bossStore.setZ(m_pNodeSP->isVisible() ? 1 : 3);
}

// The lesson blocks the handlers that ask this; enterDrift() checks the sliding by itself, because
// the drift button has to answer during the lesson.
bool VWDriftEntry::isFree() const { return !Lessons::Drift.isDue() && !isSlidingAway(); }

// Back to the map where the player last was, if it is of that kind and still to be had.
void VWDriftEntry::enterDrift(bool special) {
    if (isSlidingAway()) return;
    const std::string area = PlayerSettings::getStringForKey("drift");
    // While the lesson is due the remembered map is passed over, and the player gets the list of
    // areas. The same happens when the remembered area is of the other kind or has closed since.
    if (isFree() && MDrift::isSPDrift(area) == special && MDrift::isOpen(area))
        MDrift::showMap(area, "", false);
    else
        MDrift::instance()->showView(JsonValue::object({{"SP", special}}), nullptr);
}

void VWDriftEntry::onMenuSP() {
    if (isFree()) MSPBoss::instance()->isAvailable() ? enterDrift(true) : toast("活动未开启");
}

void VWDriftEntry::onMenuSPExchange() {
    if (isFree()) MSPBoss::getStore([] { goHome("drift"); });
}

void VWDriftEntry::onMenuChess() {
    if (isFree()) MChess::instance()->showView();
}

void VWDriftEntry::onMenuChessExchange() {
    if (isFree()) MChess::showStore([] { goHome("drift"); });
}

void VWDriftEntry::onMenuRule() {
    if (isFree()) MSPBoss::showRule();
}

void VWDriftEntry::onMenuRuleChess() {
    if (isFree()) MChess::showRule();
}

void VWDriftEntry::onMenuClose() {
    if (isFree()) exit();
}
