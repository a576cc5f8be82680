/*
 * Checks in which order scenes, overlays and children enter, finish entering, leave and are
 * destroyed as the director runs, pushes and pops them. Page writes each of these events to a log
 * shared with the fixture, and take hands out what has gathered since the last call, so an
 * expected string is also a claim about what did not happen. Later tests change the scene or the
 * tree from inside such callbacks. The last one does so at random, a million times, together with
 * timers, actions and touches, and then checks that the scheduler is empty.
 */
#include "engine/Director.h"

#include "engine/Layer.h"
#include "engine/core/Log.h"
#include "engine/time/Actions.h"
#include "tests/support/Stage.h"

namespace {

class DirectorTest : public StageTest {
protected:
    // Logs + for entering, ! for having entered, - for leaving and ~ for its destruction. It keeps
    // a reference to the log, which therefore has to outlive every page.
    struct Page : Layer {
        Page(std::string& log, std::string name) : m_log(log), m_name(std::move(name)) {}
        ~Page() override { m_log += "~" + m_name + ' '; }
        void onEnter() override { m_log += m_name + "+ "; }
        void onEnterFinished() override { m_log += m_name + "! "; }
        void onExit() override { m_log += m_name + "- "; }
        std::string& m_log;
        std::string m_name;
    };
    Ref<Page> page(std::string name) { return make<Page>(log, std::move(name)); }
};

TEST_F(DirectorTest, sceneEntersAtTheStartOfAFadeAndTheOldOneLeavesAtItsEnd) {
    director.run(page("a"));
    EXPECT_EQ(take(), "a+ a! ");
    director.run(page("b"), 0.2);
    EXPECT_EQ(take(), "b+ ");
    pass(0.1);
    EXPECT_EQ(take(), "");
    pass(0.2);
    // 0.3 seconds have passed, so the fade of 0.2 is over: the old scene leaves, the new one has
    // fully entered, and only then is the old one destroyed.
    EXPECT_EQ(take(), "a- b! ~a ");
    director.push(page("c"));
    // There is no ~b, since a pushed scene keeps the one below it for the pop.
    EXPECT_EQ(take(), "b- c+ c! ");
    director.pop();
    EXPECT_EQ(take(), "c- b+ b! ");
    // The last scene cannot be popped.
    director.pop();
    EXPECT_EQ(director.sceneCount(), 1);
}

TEST_F(DirectorTest, overlaySurvivesSceneChangesAndChildrenEnterFirst) {
    Ref<Page> overlay = page("overlay");
    overlay->addChild(page("child"));
    director.setOverlay(overlay);
    director.run(page("a"));
    director.run(page("b"));
    // Entering goes from the child up to its parent, but the end of entering is told to the parent
    // first. The change from a to b causes no event for the overlay.
    EXPECT_EQ(take(), "child+ overlay+ overlay! child! a+ a! a- b+ b! ");
    EXPECT_TRUE(overlay->isActive());
}

TEST_F(DirectorTest, whoIsTakenAwayByItsEnteringChildHearsNothing) {
    struct Bouncer : Node {
        // Children enter before their parent, so the panel is gone before its own turn. It must
        // then hear neither + nor -, as it never entered.
        void onEnter() override { parent()->removeFromParent(); }
    };
    const Ref<Page> panel = page("panel");
    panel->addChild(make<Bouncer>());
    director.run(make<Node>());
    director.runningScene()->addChild(panel);
    EXPECT_EQ(take(), "");
    EXPECT_FALSE(panel->isOnStage());
}

TEST_F(DirectorTest, aSceneMayLeadToAnotherWhileItComesOrGoes) {
    struct Signpost : Page {
        using Page::Page;
        void onEnter() override { Page::onEnter(), go(entering); }
        void onExit() override { Page::onExit(), go(leaving); }
        static void go(Ref<Node>& next) {
            // The member is emptied before run is called, so a scene that enters or leaves again
            // does not lead on a second time.
            if (const Ref<Node> scene = std::exchange(next, nullptr)) Director::instance().run(scene);
        }
        Ref<Node> entering, leaving;
    };
    const Ref<Signpost> post = make<Signpost>(log, "post");
    post->leaving = page("b");
    director.run(post);
    director.run(page("a"));
    // Leaving post runs b while the change to a is still under way. The later request wins, and a
    // never enters.
    EXPECT_EQ(take(), "post+ post! post- b+ b! ");
    const Ref<Page> last = page("c");
    post->entering = last;
    director.run(post);
    EXPECT_FALSE(post->isOnStage());
    EXPECT_EQ(director.runningScene(), last.get());
    // Running the scene that already runs must not take it off the stage.
    director.run(last);
    EXPECT_TRUE(last->isOnStage() && last->isActive());
    EXPECT_EQ(director.sceneCount(), 1);
}

// Nodes may change the tree, the clock and the touches from inside any callback.
TEST_F(DirectorTest, survivesAMillionChangesFromInsideCallbacks) {
    setLogSink([](LogLevel, std::string_view) {});
    unsigned state = 12345;
    const auto random = [&](int below) {
        state = state * 1664525u + 1013904223u;
        return static_cast<int>((state >> 8) % static_cast<unsigned>(below));
    };
    Ref<Node> scene = make<Node>();
    director.run(scene);
    // Weak, so that the list keeps no node alive and dead entries turn up as they would in a game.
    // The first entry is the scene and is never replaced.
    std::vector<Weak<Node>> nodes{scene};
    int changes = 0, inFrame = 0, alive = 0;
    const auto anyNode = [&]() -> Ref<Node> {
        // Eight picks may all hit dead nodes; the scene then stands in, so a change has a living
        // node to work on.
        for (int i = 0; i < 8; ++i)
            if (const Weak<Node>& node = nodes[random(static_cast<int>(nodes.size()))]) return node.get();
        return scene;
    };
    std::function<void()> change = [&] {
        if (++inFrame > 300) return;  // Else they breed without end.
        ++changes;
        const Ref<Node> node = anyNode();
        // With just three names, timers on the same node often meet under one name.
        const std::string timer(1, static_cast<char>('a' + random(3)));
        switch (random(12)) {
            case 0:
            case 1: {
                struct Busy : Node {
                    std::function<void()>& change;
                    int countdown;
                    int& alive;
                    Busy(std::function<void()>& c, int n, int& a) : change(c), countdown(n), alive(a) {
                        ++alive;
                        setTouchEnabled(true);
                    }
                    ~Busy() override { --alive; }
                    void act() {
                        // Counted down before the call, because change may come back to this same
                        // node. The count starts at 0 to 3, which limits how deep nodes entering
                        // within nodes can go.
                        if (countdown-- > 0) change();
                    }
                    void onEnter() override { act(); }
                    void onExit() override { act(); }
                    bool touchBegan(Touch&) override { return act(), true; }
                    void touchMoved(Touch&) override { act(); }
                };
                Ref<Node> child = make<Busy>(change, random(4), alive);
                if (nodes.size() < 400)
                    nodes.emplace_back(child);
                else
                    nodes[1 + random(399)] = child;
                node->addChild(child, random(5) - 2, random(4));
                break;
            }
            case 2:
                if (node != scene.get()) node->removeFromParent();
                break;
            case 3:
                // The other node may be this one or lie below it, so addChild is also asked for
                // rings in the tree.
                if (node != scene.get() && !scene->isBelow(*node)) anyNode()->addChild(node);
                break;
            case 4:
                node->every(0.01 * random(5), timer, change);
                break;
            case 5:
                node->once(0.01 * random(5), timer, change);
                break;
            case 6:
                node->stopTimer(timer);
                break;
            case 7:
                // The wait may be 0 seconds, so some of these loops take no time for a round.
                node->run(act::forever(act::sequence({act::wait(0.01 * random(3)), act::call(change)})));
                break;
            case 8:
                // The change may already have removed this node, or stopped its actions, before
                // the last step is due.
                node->run(act::sequence({act::moveBy(0.02, {1, 1}), act::call(change), act::remove()}));
                break;
            case 9:
                node->stopActions();
                break;
            case 10:
                node->setZ(random(9) - 4);
                node->setTouchPriority(random(3));
                break;
            default:
                node->setPaused(random(4) == 0);
                break;
        }
    };
    for (int frame = 0; changes < 1'000'000 && frame < 2'000'000; ++frame) {
        inFrame = 0;
        // These 20 and the cap of 300 set the pace: a million changes take between 3334 and 50000
        // frames.
        for (int i = 0; i < 20; ++i) change();
        // Kind and finger are drawn independently, so a finger may move or lift without having
        // come down.
        touch(static_cast<FingerEvent::Kind>(random(4)), {0, 0}, random(2));
        director.step(0.016);
        // Keeps the tree from growing until frames become slow. The exits this causes may add new
        // nodes, again within the cap.
        if (director.scheduler().taskCount() > 1000 || alive > 300) scene->removeAllChildren();
    }
    EXPECT_GE(changes, 1'000'000);
    inFrame = 1000;  // Let nobody breed any more.
    // The nodes hold references to change and alive, which are destroyed before scene when the
    // test returns, so they have to go now. The scene may have been picked too and needs its own
    // timers and actions stopped.
    scene->removeAllChildren();
    scene->stopActions();
    scene->stopTimers();
    director.touches().cancelAll();
    pass(0.1);
    EXPECT_EQ(director.scheduler().taskCount(), 0);
    setLogSink(nullptr);
}

}  // namespace
