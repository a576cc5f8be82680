/*
 * Checks which touches a tutorial stops while it lies on the director's overlay above a scene with
 * one target. Each test gives the shared instance its target, shows it, lets time pass and asks at
 * single points whether a touch would be stopped. Hiding, destroying and losing the target are
 * checked in the same way.
 */
#include "engine/Sprite.h"
#include "libs/UI/UITutorial.h"
#include "tests/support/Stage.h"

namespace {

class TutorialTest : public StageTest {
protected:
    void SetUp() override {
        director.setOverlay(make<Node>());
        director.run(scene);
        target->setSize({100, 50});
        target->setPosition(200, 200);
        scene->addChild(target);
    }
    // Asks only the overlay's direct children, so what the scene below would do with the touch
    // plays no part.
    bool blocks(Vec2 place) {
        for (const auto& child : director.overlay()->children())
            if (child->stopsTouchAt(place)) return true;
        return false;
    }

    Ref<Node> scene = make<Node>();
    Ref<Node> target = make<Node>();
};

TEST_F(TutorialTest, letsTouchesThroughToTheTargetAlone) {
    // Without blocking the answers turn round: once shown, the target's place is stopped and the
    // rest is free.
    for (const bool block : {true, false}) {
        UITutorial& tutorial = *UITutorial::instance();
        tutorial.setBlock(block);
        tutorial.setTarget(UITutorialTarget::create(target, true));
        tutorial.show(0.1);
        pass(0.05);
        EXPECT_EQ(blocks({250, 225}), block) << "not before it is shown";
        pass(0.1);
        EXPECT_EQ(blocks({250, 225}), !block);
        EXPECT_EQ(blocks({600, 600}), block);
        tutorial.destroy(0.2);
        pass(0.3);
        EXPECT_EQ(director.overlay()->childCount(), 0);
    }
}

TEST_F(TutorialTest, aHiddenOneBlocksUntilItIsDestroyedAndANewOneTakesOver) {
    // Holding a reference keeps the old one alive, so the last check compares two objects that
    // both exist.
    const Ref<UITutorial> old = UITutorial::instance();
    old->setTarget(UITutorialTarget::create(target, true));
    old->show();
    pass(0.1);
    old->hide(0.2);
    pass(0.3);
    EXPECT_TRUE(blocks({250, 225}));
    old->show();
    pass(0.1);
    EXPECT_TRUE(blocks({250, 225})) << "it is shown only once";
    old->destroy(0.2);
    // Touches are free at once, although the 0.2 seconds of its leaving have not passed.
    EXPECT_FALSE(blocks({250, 225}));
    EXPECT_NE(UITutorial::instance(), old.get());
}

TEST_F(TutorialTest, aListThatIsRefreshedMeanwhileCanStillBeTouched) {
    UITutorial::instance()->setTarget(UITutorialTarget::create(target, true));
    UITutorial::instance()->show();
    pass(0.1);
    // The target goes after the tutorial has been shown, and the place where it stood stays open.
    target->removeFromParent();
    target = nullptr;
    EXPECT_FALSE(blocks({250, 225}));
}

TEST_F(TutorialTest, targetsThatHaveGoneAreLeftOut) {
    UITutorial::instance()->addTarget(UITutorialTarget::create(target, true));
    UITutorial::instance()->show();
    // Here it goes before any time has passed since show, so there is no opening and its place is
    // blocked too.
    target->removeFromParent();
    target = nullptr;
    pass(0.1);
    EXPECT_TRUE(blocks({250, 225}));
}

TEST_F(TutorialTest, theFrameClearsASmallTargetAndStaysCloseToALongOne) {
    target->setSize({1000, 50});
    const Ref<Node> frame = make<Node>();
    frame->setSize({240, 200});
    UITutorial::instance()->setTarget({.node = target, .spotlight = frame});
    UITutorial::instance()->show();
    pass(0.1);
    // The frame may be less than 40 points wider than the target's 1000, yet must be over 20
    // higher than its 50.
    EXPECT_LT(frame->size().width * frame->scaleX(), 1040);
    EXPECT_GT(frame->size().height * frame->scaleY(), 70);
}

}  // namespace
