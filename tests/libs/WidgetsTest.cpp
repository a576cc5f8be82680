/*
 * Plays widgets on a stage without a player: touches and passing time go in, and what comes out is
 * read from the log or from a node's position and text. Handlers append to the log and take()
 * hands it over and empties it, so each expectation covers only what happened since the one
 * before. Nodes must hang in the scene that SetUp starts before they get touches or time.
 */
#include "engine/Sprite.h"
#include "engine/time/Actions.h"
#include "libs/UI/CCLabelCountTo.h"
#include "libs/UI/CCShake.h"
#include "libs/UI/UICheckBoxExt.h"
#include "libs/UI/UIMarquee.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITouchableItem.h"
#include "tests/support/Stage.h"

namespace {

class WidgetsTest : public StageTest {
protected:
    // The members are built before SetUp runs, so the scene exists by the time the director gets
    // it.
    void SetUp() override { director.run(scene); }
    static Ref<Node> block(float width) {
        Ref<Node> node = make<Node>();
        node->setSize({width, 20});
        return node;
    }

    Ref<Node> scene = make<Node>();
};

TEST_F(WidgetsTest, aButtonWithoutAMenuActsLikeOneInAMenu) {
    const auto button = [&](const char* name) {
        const Ref<UIMenuItemImage> item = UIMenuItemImage::create(block(200));
        item->setHandler([this, name](MenuItem&) { log += name; });
        item->setPosition(300, 300);
        scene->addChild(item);
        return item;
    };
    button("lower");
    // Both buttons lie on the same spot, and the one added later is on top and gets the tap.
    const Ref<UIMenuItemImage> upper = button("upper");
    // A button that isn't ready still answers, unlike one that isn't enabled, which further down
    // lets the tap through to the lower one.
    upper->setReady(false);
    tap({300, 300});
    EXPECT_EQ(take(), "upper");

    touch(FingerEvent::Kind::Began, {300, 300});
    touch(FingerEvent::Kind::Moved, {340, 300});
    touch(FingerEvent::Kind::Ended, {340, 300});
    EXPECT_EQ(take(), "") << "the finger scrolled";

    touch(FingerEvent::Kind::Began, {300, 300});
    // Leaving the stage drops the touch, so the Ended that follows calls nobody. Only the whole
    // tap after it counts, which gives one "upper" and not two.
    scene->addChild(upper->detach());
    touch(FingerEvent::Kind::Ended, {300, 300});
    tap({300, 300});
    EXPECT_EQ(take(), "upper") << "it left the stage while it was held";

    upper->setEnabled(false);
    tap({300, 300});
    EXPECT_EQ(take(), "lower");
}

TEST_F(WidgetsTest, aCoverThatOneFingerHoldsCoversFromTheNext) {
    const Ref<UIMenuItemImage> button = UIMenuItemImage::create(block(200));
    button->setHandler([this](MenuItem&) { log += "button"; });
    scene->addChild(button);
    const Ref<UITouchableItem> cover = UITouchableItem::createArea({400, 400}, {});
    cover->setBlockTouching(true);
    cover->setTouchPriority(-130);
    scene->addChild(cover);
    // Finger 2 stays down on the cover, and a tap by another finger must still stop there instead
    // of reaching the button below.
    touch(FingerEvent::Kind::Began, {100, 100}, 2);
    tap({0, 0});
    EXPECT_EQ(take(), "");
    cover->removeFromParent();
    tap({0, 0});
    EXPECT_EQ(take(), "button");
}

TEST_F(WidgetsTest, marqueeSendsTheNextWhenTheGapIsFreeAndEndsAfterItsRounds) {
    const std::vector<Ref<Node>> items{block(150), block(200)};
    const Ref<UIMarquee> marquee =
        UIMarquee::createWithDelegate({600, 40},
                                      {.count = [] { return 2; },
                                       .item =
                                           [&](int index) {
                                               log += std::to_string(index) + " ";
                                               return items[static_cast<std::size_t>(index)];
                                           },
                                       .finished =
                                           [&] {
                                               log += "finished";
                                               // This takes the marquee off the stage from within
                                               // its own callback, so it must not rely on still
                                               // having a parent when the callback returns.
                                               scene->removeAllChildren();
                                           }},
                                      1);
    scene->addChild(marquee);
    pass(1.9);  // 160 points at 80 a second take 2 s.
    EXPECT_EQ(take(), "0 ");
    pass(0.2);
    EXPECT_EQ(take(), "1 ");
    // The second item set out at 2 s. At 12.1 s it has gone about 808 of its 810 points, so its
    // right edge is near -8; 0.2 s more end the only round.
    pass(10);  // 600 + 200 + 10 points.
    EXPECT_EQ(take(), "");
    EXPECT_NEAR(items[1]->box().right(), -10, 3);
    pass(0.2);
    EXPECT_EQ(take(), "finished");
}

TEST_F(WidgetsTest, marqueeOfFixedNodesComesAgain) {
    const Ref<Node> item = block(200);
    const Ref<UIMarquee> marquee = UIMarquee::create({600, 40}, item);
    marquee->setInterval(1);
    scene->addChild(marquee);
    // The way from 600 to -210 takes 10.125 s, and the interval of 1 s lasts until 11.125 s. At 11
    // s the item still waits at its end; at 11.2 s it has come 6 points in from 600.
    pass(11);
    EXPECT_NEAR(item->position().x, -210, 0.1);
    pass(0.2);
    EXPECT_NEAR(item->position().x, 595, 5);
}

TEST_F(WidgetsTest, checkBoxTellsOnlyOfTaps) {
    const Ref<UICheckBoxExt> box = UICheckBoxExt::createFromCCB(
        [this](UICheckBoxExt&, bool checked) { log += checked ? "yes " : "no "; }, {.text = "不再提示"});
    ASSERT_TRUE(box);
    scene->addChild(box);
    // Setting the mark from code calls no handler, so the log begins with the "no" of the first
    // tap.
    box->isShowCheck(true);
    tap({25, 25});
    tap({25, 25});
    // The third tap is on the text beside the box and counts too. A touch that only ends on the
    // box doesn't.
    tap({150, 25});
    touch(FingerEvent::Kind::Began, {600, 600});
    touch(FingerEvent::Kind::Ended, {25, 25});
    EXPECT_EQ(take(), "no yes no ");
}

TEST_F(WidgetsTest, aLabelCountsFromWhatItShows) {
    struct Case {
        const char* from;
        int to;
        const char* halfway;
        const char* after;
    };
    // Counting starts from the leading number of the text: 12 for "12/50" and 0 for "abc". Halfway
    // from 0 to -9 is -4.5, which is cut to -4.
    for (const auto& [from, to, halfway, after] :
         {Case{"100", 200, "150", "200"}, {"abc", -9, "-4", "-9"}, {"12/50", 2, "7", "2"}}) {
        const Ref<Label> label = make<Label>(from);
        scene->addChild(label);
        label->run(CCLabelCountTo::create(1, to));
        pass(0.5);
        EXPECT_EQ(label->text(), halfway);
        pass(0.6);
        EXPECT_EQ(label->text(), after);
    }
}

TEST_F(WidgetsTest, aShakenNodeComesBack) {
    const Ref<Node> node = block(10);
    scene->addChild(node);
    node->setPosition(300, 300);
    node->run(act::sequence({CCShake::createWithStrength(1, 40, 0), act::place({500, 500}), act::wait(1)}));
    for (int frame = 1; frame < 60; ++frame) {
        pass(1.0 / 60);
        // The shaking grows with time: halfway, at frame 30, the node may be at most 20 points
        // off. The strength of 0 keeps y still.
        EXPECT_LE(std::abs(node->position().x - 300), 40.f * static_cast<float>(frame) / 60 + 0.1f);
        EXPECT_EQ(node->position().y, 300);
    }
    // The wait keeps the sequence alive after the place. If the shake put the node back only when
    // the whole sequence ended, it would undo the place.
    pass(1.5);
    EXPECT_EQ(node->position(), (Vec2{500, 500})) << "what came after the shaking stands";
    node->run(CCShake::create(5, 40));
    pass(1);
    // Stopping after 1 of 5 seconds must also put the node back where the shake found it.
    node->stopActions();
    EXPECT_EQ(node->position(), (Vec2{500, 500}));
}

}  // namespace
