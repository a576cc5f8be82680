/*
 * Sets up the hot spring page and keeps it running, apart from the chat itself. The first entry
 * dresses the scene, starts a refresh of the points that repeats each second, builds the chat,
 * enters the room and lastly tries the tutorial. The input line and the row of attachments share
 * one place, so showing one hides the other. The ways out by button go through
 * MBathhouse::leaveBathhouse(), which ends the stay and then opens the next page.
 */
#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/BathhousePoints.h"
#include "Classes/Modules/Social/Bathhouse/Chat/VWBathhouseFriends.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/input/EditBox.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/scrolling/UIChat.h"

namespace {

// Tags by which the parts of a pool are found among its children. They count from 0 in this order,
// so a new one in the middle would shift those after it.
enum SpringPoolTag { PoolBar, PoolFigure, ExtraBar, ExtraFigure, PoolTips };

// Bar and figure get the same pair of numbers: 30 points of 120 read "30/120". The second pair
// sets what the stay has brought against energyOfBathhouse().
void showSpringPool(At pool, int points, int most, int extra) {
    const auto show = [pool](int bar, int figure, int part, int whole) {
        fillBar(pool.child(bar).as<Bar>(), part, whole, 0.5);
        pool.child(figure).text(formatText("%1%/%2%", {part, whole}));
    };
    show(PoolBar, PoolFigure, points, most);
    show(ExtraBar, ExtraFigure, extra, BathhousePoints::energyOfBathhouse());
}

void explainSpringPool(Node* pool, const char* words, int seconds) {
    showWhileHeld(pool, at(pool, PoolTips).text(MLanguage::getString(words, {seconds})).node());
}

}  // namespace

VBathhouse::VBathhouse() = default;
VBathhouse::~VBathhouse() = default;

void VBathhouse::onEnter() {
    VScene::onEnter();
    // Pickers are pushed as scenes over this one, and coming back from them enters it again.
    // Without this check the effects, the tabs and the room would be set up a second time.
    if (!isFirstEntry()) return;
    const auto play = [this](const char* name, Vec2 place, double pause = 0) {
        playEffect(m_pNodeBg, {.folder = "download/animates/farm/",
                               .name = name,
                               .place = place,
                               .pause = pause,
                               .loops = true});
    };
    // Chosen once on entry, so a page left open past nightfall keeps the look it began with.
    if (ServerClock::isNight())
        play("spring_stars", {980, 668});  // Above the moon.
    else
        at(m_pSpriteGround).picture("ui/grounds/spring_day.png");
    for (const Vec2 place : {Vec2{160, 170}, {640, 150}, {1100, 170}}) play("springs", place);
    play("soap", {160, 180}, 5);
    explainSpringPool(m_pNodeAP, "每%1%秒额外回复1点体力", BathhousePoints::intervalOfBathhouseAPRecover());
    explainSpringPool(m_pNodeDP, "每%1%秒额外回复1点精力", BathhousePoints::intervalOfBathhouseDPRecover());
    everySecond(*this, [this] { showPoints(); });

    // The tabs and the list must exist before the room is entered, because its events end in
    // loadMessages(), which uses both.
    setUpChat();
    enterRoom();
    teach();
}

// Takes the player out of the chat room when another scene replaces this one. It doesn't mark the
// stay as over; leaveBathhouse() does that.
void VBathhouse::onSceneWillBeReplaced() { MBathhouse::room().leave(); }

void VBathhouse::showPoints() {
    const JsonValue stamina = BathhousePoints::calcBathhhouseAP(),
                    energy = BathhousePoints::calcBathhhouseDP();
    // Without stamina neither pool is touched, and the last figures stay.
    if (stamina.isNull()) return;
    showSpringPool(m_pNodeAP.get(), stamina["ap"].asInt(), PlayerPoints::APMax(),
                   stamina["bathhouse_ap"].asInt());
    showSpringPool(m_pNodeDP.get(), energy["dp"].asInt(), PlayerPoints::DPMax(),
                   energy["bathhouse_dp"].asInt());
}

void VBathhouse::teach() {
    using Npc = VWTutorialNPC;
    // Once the tutorial has ended, takeTry() isn't even called, since the first condition settles
    // it.
    if (MTutorial::isBathhouseEnd() || !Lessons::Spring.takeTry("spring")) return;
    // The attachments must be visible before the guide moves on, as its next step lights them up.
    // The tutorial is reported as finished here already, so that doesn't depend on the second
    // step.
    const auto toAttachments = [this] {
        showAttachments(true);
        m_guide.next();
        MTutorial::finishTutorial("chat_end");
    };
    m_guide.start({
        {.lit = m_pNodePoints.get(),
         .speech = guideSays("yd_lt_2",
                             {.npc = Npc::POS_NPC_RIGHT_DOWN, .text = {640, 520}, .then = toAttachments})},
        {.lit = m_pNodeElement.get(),
         .speech = guideSays("yd_lt_3", {.npc = {170, 256},
                                         .text = {900, 540},
                                         .then = [this] { m_guide.stop(), showAttachments(false); }})},
    });
}

void VBathhouse::onMenuFriend() {
    // The page holds the panel weakly: it can refresh the list while the panel stands and finds
    // nothing once it is gone.
    const auto friends =
        VWBathhouseFriends::createFromCCB({this, std::mem_fn(&VBathhouse::beginPrivateChat)});
    friends->addTo(this);
    m_friends = friends.get();
}

// They take the place of the input line.
void VBathhouse::showAttachments(bool shown) {
    m_pNodeElement->setVisible(shown);
    m_pEditBox->setVisible(!shown);
}

void VBathhouse::onMenuElement() { showAttachments(!m_pNodeElement->isVisible()); }
void VBathhouse::onMenuBack() { MBathhouse::leaveBathhouse(wayBack()); }

// Passing a way of its own keeps leaveBathhouse() from falling back on the kitchen door.
void VBathhouse::onMenuCity() {
    MBathhouse::leaveBathhouse([] { goHome(); });
}
