/*
 * Touches are sent to nodes that log what they hear: their name with + for begun, ~ for moved, -
 * for ended and x for cancelled. The log thus shows who was asked, in which order, and who had
 * lost the touch by then. A Pad takes a touch that lies inside its 100 by 100, and one that
 * swallows keeps it from those after it. Some cases look at time as well: a tap that comes too
 * soon after something has opened is held back.
 */
#include "engine/input/Touch.h"

#include "engine/input/Menu.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"
#include "tests/support/Stage.h"

namespace {

using Kind = FingerEvent::Kind;

class TouchTest : public StageTest {
protected:
    struct Pad : Node {
        Pad(std::string& log, std::string name, int priority, bool swallows)
            : m_log(log), m_name(std::move(name)) {
            setSize({100, 100});
            setTouchPriority(priority);
            setSwallowsTouches(swallows);
            setTouchEnabled(true);
        }
        bool touchBegan(Touch& touch) override {
            if (!isInside(touch)) return false;
            m_log += m_name + "+ ";
            // This runs in the middle of the dispatch, so that a case can remove nodes or switch
            // them off while others still wait for their turn.
            if (onBegan) onBegan();
            return true;
        }
        void touchMoved(Touch&) override { m_log += m_name + "~ "; }
        void touchEnded(Touch&) override { m_log += m_name + "- "; }
        void touchCancelled(Touch&) override { m_log += m_name + "x "; }
        std::function<void()> onBegan;
        std::string& m_log;
        std::string m_name;
    };
    Ref<Pad> pad(std::string name, int priority, bool swallows = false) {
        Ref<Pad> pad = make<Pad>(log, std::move(name), priority, swallows);
        scene->addChild(pad);
        return pad;
    }
    void SetUp() override { director.run(scene); }

    Ref<Node> scene = make<Node>();
};

TEST_F(TouchTest, lowerPriorityFirstThenWhatIsDrawnOnTop) {
    pad("low", 0);
    const Ref<Pad> back = pad("back", -128);
    pad("front", -128);
    pad("first", -200)->setZ(-1);
    // z decides among nodes of equal priority: first lies at -1 and still leads by its -200. A
    // child is asked before its parent, even one at -1.
    back->addChild(make<Pad>(log, "latest", -128, false), -1);
    tap({50, 50});
    EXPECT_EQ(take(), "first+ front+ latest+ back+ low+ first- front- latest- back- low- ");
    back->setZ(1);
    director.setOverlay(make<Pad>(log, "overlay", -128, false));
    touch(Kind::Began, {50, 50});
    EXPECT_EQ(take(), "first+ overlay+ latest+ back+ front+ low+ ");
}

TEST_F(TouchTest, swallowedTouchGoesNoFurther) {
    pad("below", 0);
    const Ref<Pad> lid = pad("lid", -1, true);
    tap({50, 50});
    EXPECT_EQ(take(), "lid+ lid- ");
    lid->removeFromParent();
    tap({50, 50});
    EXPECT_EQ(take(), "below+ below- ");
}

TEST_F(TouchTest, aDialogDoesNotBuryWhatStandsOnIt) {
    struct Dialog : Pad {
        using Pad::Pad;
        bool liftsTouches() const override { return lifts; }
        bool lifts = true;
    };
    const Ref<Dialog> dialog = make<Dialog>(log, "dialog", -9000, true);
    const Ref<Node> panel = make<Node>();
    dialog->addChild(panel);
    // By priority alone the dialog at -9000 would be asked before the button at -128 and swallow
    // the touch. Because it lifts touches, what stands on it comes first.
    panel->addChild(make<Pad>(log, "button", -128, false));
    scene->addChild(dialog);
    tap({50, 50});
    EXPECT_EQ(take(), "button+ dialog+ button- dialog- ");
    panel->addChild(make<Pad>(log, "cell", -128, false));
    dialog->setTouchPriority(-10000);
    tap({50, 50});
    EXPECT_EQ(take(), "cell+ button+ dialog+ cell- button- dialog- ");
    dialog->lifts = false;
    dialog->setTouchPriority(-10001);
    tap({50, 50});
    EXPECT_EQ(take(), "dialog+ dialog- ");
}

TEST_F(TouchTest, whoLeavesInTheMeantimeHearsNoMore) {
    const Ref<Pad> late = pad("late", 1);
    const Ref<Pad> first = pad("first", 0);
    // late is next in line for this very touch when it is taken away.
    first->onBegan = [&] { late->removeFromParent(); };
    touch(Kind::Began, {50, 50});
    first->removeFromParent();
    touch(Kind::Moved, {60, 60});
    touch(Kind::Ended, {60, 60});
    EXPECT_EQ(take(), "first+ ");
}

TEST_F(TouchTest, whoTakesOneLastTouchAndLeavesHearsNoMore) {
    const Ref<Pad> once = pad("once", 0);
    once->onBegan = [&] { once->setTouchEnabled(false); };
    touch(Kind::Began, {50, 50});
    touch(Kind::Moved, {60, 60});
    // Though switched off, the pad still heard the movement of the touch it had taken. Leaving the
    // stage ends that, so the end goes unheard.
    const Ref<Node> away = once->detach();
    touch(Kind::Ended, {60, 60});
    EXPECT_EQ(take(), "once+ once~ ");
}

TEST_F(TouchTest, backgroundCancelsAndFingersAreTheirOwn) {
    pad("pad", 0);
    director.touches().dispatch({{Kind::Began, 1, {10, 10}}, {Kind::Began, 2, {20, 20}}});
    // Finger 1 ends here and finger 2 stays down for cancelAll, after which its own end finds no
    // listener.
    touch(Kind::Ended, {10, 10}, 1);
    director.touches().cancelAll();
    touch(Kind::Ended, {20, 20}, 2);
    EXPECT_EQ(take(), "pad+ pad+ pad- padx ");
}

TEST_F(TouchTest, aDoubleTapIsNotForWhatItsFirstHalfOpened) {
    enum Opened { Nothing, Dialog, Page };
    struct Case {
        std::vector<double> pauses;
        Vec2 place;
        const char* heard;
        Opened opened = Nothing;  // The game only waited for an answer.
    };
    pad("pad", 0);
    constexpr double Opening = 0.7;  // However long that takes.
    // The pauses count from the first tap. After 0.15 s a tap close by is taken for the second
    // half of a double tap and dropped; after 0.4 s, or 49 units away, it is heard. If nothing
    // opened, a further tap at 0.3 is heard too. If a dialog or a page did open, that one is held
    // back as well.
    for (const auto& [pauses, place, heard, opened] : {Case{{0.15}, {55, 50}, ""},
                                                       {{0.4}, {50, 50}, "pad+ pad- "},
                                                       {{0.15}, {50, 99}, "pad+ pad- "},
                                                       {{0.15, 0.3}, {50, 50}, "", Dialog},
                                                       {{0.15, 0.3}, {50, 50}, "", Page},
                                                       {{0.15, 0.3}, {50, 50}, "pad+ pad- "},
                                                       {{0.15, 0.6}, {50, 50}, "pad+ pad- "}}) {
        tap({50, 50});
        const Ref<Pad> cover = pad("cover", -1, true);
        director.touches().overtake();
        if (opened != Dialog) cover->removeFromParent();
        if (opened == Page) {  // The one below lives on, and this one waits for an answer of its own.
            const Ref<Node> page = make<Node>();
            page->addChild(make<Pad>(log, "page", 0, false));
            director.push(page);
            director.touches().overtake();
        }
        take();
        pass(Opening);
        for (const double pause : pauses) {
            // The touch is handled 0.7 s after the first tap but carries the moment when the
            // finger came down: with a pause of 0.15 that is 0.55 s ago.
            const double at = Clock::steady() - Opening + pause;
            director.touches().dispatch({{Kind::Began, 1, place, at}, {Kind::Ended, 1, place, at}});
        }
        EXPECT_EQ(take(), heard) << pauses.back() << " s, " << place.y;
        if (opened == Dialog) cover->removeFromParent();
        director.pop();
        // This keeps the last tap of one round from being the first half of a double tap in the
        // next.
        pass(1);
    }
}

TEST_F(TouchTest, nobodyTapsWhatALongFrameHasNotShownYet) {
    pad("pad", 0)->onBegan = [&] {
        pad("opened", -1, true);
        director.touches().overtake();
    };
    tap({50, 50});
    take();
    // At the second tap 0.7 s have gone by, more than the 0.4 that suffice after a double tap, and
    // it is still held back until another frame has been stepped.
    for (const double frame : {0.1, 0.6}) {  // It grows in the first, and only then is painted whole.
        director.step(frame);
        tap({50, 50});
        EXPECT_EQ(take(), "") << frame;
    }
    director.step(0.1);
    tap({50, 50});
    EXPECT_EQ(take(), "opened+ opened- ");
}

TEST_F(TouchTest, menuActivatesWhatTheFingerLeavesFrom) {
    Ref<Menu> menu = make<Menu>();
    scene->addChild(menu);
    const auto item = [&](std::string name, float x) {
        Ref<Node> face = make<Node>();
        face->setSize({80, 40});
        Ref<MenuItem> button = make<MenuItem>(face);
        button->setPosition(x, 0);
        button->setHandler([this, name](MenuItem&) { log += name + ' '; });
        menu->addChild(button);
        return button;
    };
    const Ref<MenuItem> left = item("left", -100), right = item("right", 100);
    // The menu is centred on the stage at (640, 360), so items 100 to each side have their middle
    // at 540 and 740.
    const Vec2 onLeft{540, 360}, onRight{740, 360};
    const Ref<Label> name = make<Label>("left");
    name->setPosition(40, -12);
    left->addChild(name);
    // The tap at y = 325 lies below the picture, which ends at 340. The label stands 12 below that
    // edge, at 328, and counts as part of the item.
    tap(onLeft - Vec2{0, 35});  // On its name, below its picture.
    touch(Kind::Began, onLeft);
    EXPECT_TRUE(left->isSelected());
    touch(Kind::Moved, onRight);
    touch(Kind::Ended, onRight);
    touch(Kind::Began, onRight);  // Switched off under the finger it lets go, and works again afterwards.
    menu->setTouchEnabled(false);
    EXPECT_FALSE(right->isSelected());
    touch(Kind::Ended, onRight);
    menu->setTouchEnabled(true);
    tap(onLeft);
    right->setEnabled(false);
    tap(onRight);
    scene->setVisible(false);
    tap(onLeft);
    EXPECT_EQ(take(), "left right left ");
}

}  // namespace
