/*
 * Drives a page turner with fingers and button presses and reads what it reports from a log: the
 * page number for each turn and a dot once it has come to rest. Four pages are numbered from 0, so
 * "123." means three turns and one rest. The fixture opens a page, drags and lets go; simulated
 * time runs only while `pass` is called.
 */
#include "Classes/Modules/Heroes/Formation/PageTurner.h"

#include "tests/support/Stage.h"

namespace {

using Finger = FingerEvent::Kind;

struct PageTurnerTest : StageTest {
    void open(int page) {
        const Ref<Node> scene = make<Node>();
        scene->addChild(sheet);
        turner =
            make<PageTurner>(PageTurner::Form{.sheet = sheet,
                                              .area = {0, 100, 1280, 500},
                                              .count = 4,
                                              .page = page,
                                              .turned = [this] { log += std::to_string(turner->page()); },
                                              .settled = [this] { log += "."; }});
        scene->addChild(turner);
        director.run(scene);
        pass(0.1);
    }
    // A negative way drags to the left, towards the next page.
    void dragBy(float way, double seconds) {
        touch(Finger::Began, {640, 360});
        pass(seconds);
        touch(Finger::Moved, {640 + way, 360});
    }
    // The finger is lifted where it began, so a turn must come from the last move and not from the
    // place of lifting. Three seconds are enough for a whole row of turns to end.
    void letGo() {
        touch(Finger::Ended, {640, 360});
        pass(3);
    }

    Ref<Node> sheet = make<Node>();
    Ref<PageTurner> turner;
};

TEST(PageTurning, speedDecidesUnlessTheDragWasLongAndSlow) {
    // After a short drag 1600 turns the page, even against the way dragged, but 1500 doesn't.
    // After a long one, 700, the distance decides up to a speed of 999, and from 1000 on the speed
    // does.
    const struct {
        float distance, speed;
        int step;
    } cases[] = {{-100, -1600, 1}, {100, 1600, -1},  {-600, -1500, 0}, {100, -1600, 1}, {-700, -200, 1},
                 {-700, 999, 1},   {-700, 1200, -1}, {700, 0, -1},     {700, -1000, 1}};
    for (const auto& [distance, speed, step] : cases)
        EXPECT_EQ(PageTurner::stepOfDrag(distance, speed), step) << distance << " at " << speed;
}

TEST_F(PageTurnerTest, theEndsResistAndSpringBack) {
    open(0);
    dragBy(50, 0.1);
    // Before the first page the sheet follows by a fifth of the finger's way: 50 gives 10.
    EXPECT_FLOAT_EQ(sheet->position().x, 10);
    letGo();
    EXPECT_EQ(take(), ".");
    EXPECT_EQ(sheet->position().x, 0);
}

TEST_F(PageTurnerTest, aMoveWithoutTimeIsNoFlick) {
    open(1);
    // No time passes between touch and move, so there is no speed to divide out. The same way in
    // 0.05 s is a speed of 2000 and turns the page.
    dragBy(-100, 0);
    letGo();
    EXPECT_EQ(take(), ".");
    dragBy(-100, 0.05);
    letGo();
    EXPECT_EQ(take(), "2.");
}

TEST_F(PageTurnerTest, aSwipeBetweenTwoFramesIsAsFastAsTheFinger) {
    open(1);
    for (const auto& [way, seconds, heard] :
         {std::tuple(-100.f, 0.06, "2."), std::tuple(-100.f, 0.2, "."), std::tuple(-20.f, 0.0001, ".")}) {
        const Vec2 from{640, 360}, to{640 + way, 360};
        // All three events arrive in one frame, so the speed has to come from their own times: 100
        // in 0.06 s is about 1667 and turns, 100 in 0.2 s is 500 and doesn't. The tiny move in
        // 0.0001 s must not pass for a flick.
        director.touches().dispatch({{Finger::Began, 1, from, 5},
                                     {Finger::Moved, 1, to, 5 + seconds},
                                     {Finger::Ended, 1, to, 5 + seconds}});
        pass(3);
        EXPECT_EQ(take(), heard) << way << " in " << seconds << " s";
    }
}

TEST_F(PageTurnerTest, pressesDuringATurnWaitAndStopAtTheLastPage) {
    open(0);
    // Three of the six presses reach the last page, and the rest are dropped. If they were kept,
    // the step back below would be undone.
    for (int press = 0; press < 6; ++press) turner->turn(1);
    pass(3);
    EXPECT_EQ(take(), "123.");
    turner->turn(-1);
    pass(3);
    EXPECT_EQ(take(), "2.") << "nothing is left waiting";
}

TEST_F(PageTurnerTest, aFingerCannotStopATurnHalfWay) {
    open(0);
    turner->turn(1);
    pass(0.1);
    // The drag starts during the turn and is ignored, though it would be fast enough to turn back.
    // The sheet stands at 0 again afterwards, whichever page is open.
    dragBy(300, 0.05);
    letGo();
    EXPECT_EQ(take(), "1.");
    EXPECT_EQ(sheet->position().x, 0);
}

TEST_F(PageTurnerTest, aDroppedDragTurnsNothingAndTheNextOneDoes) {
    open(1);
    dragBy(-100, 0.05);
    turner->dropDrag();
    letGo();
    // After a dropped drag not even the dot is reported.
    EXPECT_EQ(take(), "");
    dragBy(-100, 0.05);
    letGo();
    EXPECT_EQ(take(), "2.");
}

}  // namespace
