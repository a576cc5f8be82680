/*
 * Timers and actions run while the clock is moved by hand, and their log or the node's position is
 * compared with moments worked out beforehand. Several cases repeat at 10, 60 and 1000 frames a
 * second: at 10 many events fall into one frame and must still come in the order of their moments.
 * Resting and real time on a parent reach what runs on its children. SetUp puts the shared node on
 * the stage, without which its time would stand still.
 */
#include "engine/time/Scheduler.h"

#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "tests/support/Stage.h"

namespace {

class SchedulerTest : public StageTest {
protected:
    void SetUp() override { director.run(node); }
    auto say(std::string word) {
        return [this, word] { log += word + ' '; };
    }
    Ref<Node> node = make<Node>();
};

// The frame rate changes how smooth it looks, never what happens or in which order.
TEST_F(SchedulerTest, orderIsThatOfTheClockAtAnyFrameRate) {
    for (const int rate : {10, 60, 1000}) {
        log.clear();
        // The moments are a at 0.1, b at 0.11, tick at 0.2, c at 0.25, d at 0.31, and at 0.4 tick
        // before last. b2 counts from the moment of b and not from the end of its frame: 0.11 +
        // 0.03 = 0.14, still ahead of the first tick.
        node->once(0.31, "d", say("d"));
        node->run(act::sequence({act::wait(0.1), act::call(say("a")), act::wait(0.15), act::call(say("c"))}));
        node->every(0.2, "tick", say("tick"));
        node->once(0.11, "b", [this] {
            log += "b ";
            node->once(0.03, "b2", say("b2"));
        });
        node->once(0.4, "last", [this] {
            log += "last ";
            node->stopTimer("tick");
        });
        pass(1, rate);
        EXPECT_EQ(log, "a b b2 tick c d tick last ") << rate;
    }
}

// Also when a node rests in the middle of a frame.
TEST_F(SchedulerTest, restCountsToTheMomentAtAnyFrameRate) {
    for (const int rate : {10, 60, 1000}) {
        log.clear();
        Ref<Node> child = make<Node>();
        node->addChild(child);
        child->once(0.5, "timer", say("timer"));
        child->run(act::sequence({act::wait(0.52), act::call(say("action"))}));
        // The child rests from 0.25 to 0.45, so its 0.5 becomes 0.7 and its 0.52 becomes 0.72. The
        // parent's timers at 0.69, 0.71 and 0.73 enclose these two moments.
        node->once(0.25, "rest", [&] { child->setPaused(true); });
        node->once(0.45, "go on", [&] { child->setPaused(false); });
        node->once(0.69, "before", say("before"));
        node->once(0.71, "between", say("between"));
        node->once(0.73, "after", say("after"));
        pass(1, rate);
        EXPECT_EQ(log, "before timer between action after ") << rate;
    }
}

TEST_F(SchedulerTest, hoursLoseNothing) {
    int ticks = 0;
    node->every(3600, "hour", [&] { ++ticks; });
    node->setRotation(10);
    node->run(act::spin(0.8));
    pass(20 * 3600 + 0.4, 10);
    EXPECT_EQ(ticks, 20);
    // 72,000 s are 90,000 whole turns of 0.8 s. The last 0.4 s make half a turn, from 10 to 190
    // degrees.
    EXPECT_NEAR(node->rotation(), 190, 0.1);
}

TEST_F(SchedulerTest, intervalsBelowAFrameCatchUp) {
    int calls = 0;
    node->every(0.015, "fast", [&] { ++calls; });
    pass(1.5, 10);
    // 1.5 / 0.015 = 100 calls, though there are just 15 frames.
    EXPECT_EQ(calls, 100);
}

TEST_F(SchedulerTest, timeLeftOverGoesIntoTheNextStep) {
    node->run(act::sequence({act::moveBy(0.25, {100, 0}), act::moveBy(0.25, {0, 100})}));
    pass(0.3, 10);
    EXPECT_NEAR(node->position().x, 100, 1e-3);
    // The first move leaves over 0.05 s, a fifth of the second: 100 / 5 = 20.
    EXPECT_NEAR(node->position().y, 20, 1e-3);
}

TEST_F(SchedulerTest, nothingCanHoldUpTheClock) {
    int passes = 0, steps = 0;
    // Repeating what takes no time would go on for ever within one frame if the next round were
    // not put off to the next frame. The five here come to that in different ways: a bare call, a
    // wait of 0, an action that is done early, a wait far below a frame, and a timer that starts
    // itself again.
    node->run(act::forever(act::call([&] { ++passes; })));
    node->run(act::forever(act::sequence({act::wait(0), act::call([&] { ++steps; })})));
    // Whatever length it has, it says by itself that it is done.
    struct Done : TimedAction {
        Done() : TimedAction(1) {}
        Ref<Action> copy() const override { return make<Done>(); }
        void step(float) override {}
        bool isDone() const override { return true; }
    };
    node->run(act::forever(make<Done>()));
    node->run(act::forever(act::wait(1e-12)));
    std::function<void()> again = [&] { node->nextFrame("again", again); };
    again();
    for (int frame = 1; frame <= 5; ++frame) {
        director.step(0.1);
        EXPECT_EQ(passes, frame);
        EXPECT_EQ(steps, frame);
    }
}

TEST_F(SchedulerTest, restsOffTheStageAndGoesOnAfterwards) {
    Ref<Node> child = make<Node>();
    int ticks = 0;
    child->every(1, "tick", [&] { ++ticks; });
    child->run(act::moveTo(1, {100, 0}));
    pass(5);  // It waits for its first entry.
    node->addChild(child);
    pass(0.5);
    // Detaching keeps the timer and the movement at half a second, unlike removeFromParent below,
    // which ends them.
    const Ref<Node> resting = child->detach();
    pass(5);
    EXPECT_NEAR(child->position().x, 50, 2);
    node->addChild(resting);
    // 0.5 + 0.45 = 0.95 falls short of the tick at 1, and the 0.1 after it goes past.
    pass(0.45);
    EXPECT_EQ(ticks, 0);
    pass(0.1);
    EXPECT_EQ(ticks, 1);
    EXPECT_FALSE(child->isActing());

    node->setPaused(true);
    pass(5);
    EXPECT_EQ(ticks, 1);
    node->setPaused(false);
    pass(1);
    EXPECT_EQ(ticks, 2);

    child->removeFromParent();
    node->addChild(child);
    pass(3);
    EXPECT_EQ(ticks, 2) << "removing ends what ran";
}

TEST_F(SchedulerTest, timerIsKnownByItsNameAndEndsWithItsOwner) {
    node->once(0.1, "greet", say("old"));
    // The same name on the same node replaces the first timer, so old is not heard.
    node->once(0.2, "greet", say("new"));
    Ref<Object> manager = make<Object>();
    director.scheduler().start(*manager, {.name = "tick", .interval = 0.1},
                               [this](double) { log += "tick "; });
    pass(0.25);
    // The scheduler doesn't keep the manager alive, so this destroys it, and its timer goes with
    // it.
    manager = nullptr;
    pass(1);
    EXPECT_EQ(log, "tick new tick ");
    EXPECT_EQ(director.scheduler().taskCount(), 0);
}

TEST_F(SchedulerTest, speedServesFastPlay) {
    director.scheduler().setSpeed(2);
    node->run(act::moveBy(1, {100, 0}));
    pass(0.25);
    EXPECT_NEAR(node->position().x, 50, 1);
}

// Whatever the stage's speed and the frame rate; in one order with all the rest.
TEST_F(SchedulerTest, someKeepRealTimeThroughFastPlay) {
    for (const int rate : {10, 60, 1000}) {
        log.clear();
        Ref<Node> message = make<Node>(), words = make<Node>();
        message->keepRealTime();
        message->addChild(words);
        node->addChild(message);
        words->run(act::sequence({act::wait(1.4), act::call(say("read"))}));
        message->every(0.52, "glance", say("glance"));
        node->every(2, "fight", say("fight"));
        // At double speed the stage's first 2 s are over after 1 s, when the speed becomes 4. The
        // next 2 then take half a second, so fight comes at 1 and 1.5. The message counts real
        // seconds: glance at 0.52, 1.04 and 1.56, read at 1.4.
        node->once(2, "faster", [&] { director.scheduler().setSpeed(4); });
        director.scheduler().setSpeed(2);
        pass(1.7, rate);
        EXPECT_EQ(log, "glance fight glance read fight glance ") << rate;
        node->removeAllChildren();
        node->stopTimers();
    }
}

// Its time neither jumps nor stops when it moves over, also while it rests.
TEST_F(SchedulerTest, movingIntoRealTimeLosesNothing) {
    director.scheduler().setSpeed(3);
    Ref<Node> real = make<Node>(), moving = make<Node>();
    real->keepRealTime();
    node->addChild(real);
    node->addChild(moving);
    moving->run(act::moveBy(10, {1000, 0}));
    pass(1);
    EXPECT_NEAR(moving->position().x, 300, 1);
    real->addChild(moving);
    pass(1);
    EXPECT_NEAR(moving->position().x, 400, 1);
    moving->setPaused(true);
    pass(1);
    node->addChild(moving);
    moving->setPaused(false);
    pass(1);
    // Three seconds of the stage made 300, one real second 100, the rest nothing, and three more
    // of the stage 300 again.
    EXPECT_NEAR(moving->position().x, 700, 1);
}

TEST_F(SchedulerTest, stoppingInsideItsOwnCallEndsASequence) {
    // The call stops the very sequence that is still running it, and the step after it must not
    // follow.
    node->run(act::sequence({act::call([this] { node->stopActions(); }), act::call(say("never"))}));
    pass(0.1);
    EXPECT_EQ(log, "");
    EXPECT_FALSE(node->isActing());
}

struct Course {
    const char* name;
    Ref<Action> action;
    double at;
    Vec2 place;
};

TEST_F(SchedulerTest, movesEndWhereTheyShould) {
    // Of the two waits in together the shorter ends at 0.1, but the sequence goes on at 0.5, so at
    // 0.4 the node has not been placed yet. In mid-air two jumps share 1 s, and 0.25 is the top of
    // the first: a quarter of 40 along and 30 up.
    const Course courses[] = {
        {"place at once", act::moveTo(0, {5, 6}), 0.1, {5, 6}},
        {"a null step is skipped", act::sequence({nullptr, act::moveTo(0.1, {7, 8})}), 0.2, {7, 8}},
        {"two movements add up",
         act::together({act::moveBy(1, {10, 0}), act::moveBy(1, {0, 10})}),
         1,
         {10, 10}},
        {"together waits for the longest",
         act::sequence({act::together({act::wait(0.5), act::wait(0.1)}), act::place({1, 1})}),
         0.4,
         {0, 0}},
        {"a jump lands", act::jumpBy(0.5, {40, 0}, 30, 2), 0.6, {40, 0}},
        {"in mid-air", act::jumpBy(1, {40, 0}, 30, 2), 0.25, {10, 30}},
        {"an easing leads beyond the end",
         act::moveTo(1, {100, 0})->ease(ease::backOut),
         0.6,
         {100 * ease::backOut(0.6f, 0), 0}},
        {"a shake comes home", act::shake(0.3, 10, 10), 0.4, {0, 0}},
        {"repeat", act::repeat(3, act::moveBy(0.1, {1, 0})), 1, {3, 0}},
        {"a copy does the same",
         act::sequence({act::wait(0.1), act::moveBy(0.1, {2, 2})})->copy(),
         0.3,
         {2, 2}},
    };
    for (const Course& course : courses) {
        // One node serves for all courses, and some are looked at before they end, so the last one
        // has to be stopped first.
        node->stopActions();
        node->setPosition(0, 0);
        node->run(course.action);
        pass(course.at, 100);
        EXPECT_NEAR(node->position().x, course.place.x, 0.02) << course.name;
        EXPECT_NEAR(node->position().y, course.place.y, 0.02) << course.name;
    }
}

// A frame may be drawn between the call that starts it and its first step.
TEST_F(SchedulerTest, whatFadesInIsNotSeenBefore) {
    node->run(act::fadeIn(0.4));
    EXPECT_EQ(node->opacity(), 0);
    pass(0.5);
    EXPECT_EQ(node->opacity(), 255);
}

}  // namespace
