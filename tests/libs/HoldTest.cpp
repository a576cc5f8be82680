/*
 * Checks what depends on how long a finger stays down: long presses, touch areas, panels shown
 * while held and steppers, together with bars that stand in for a picture. The fixture runs a page
 * and puts buttons on it; a test then sends touches and lets time pass between them. What the
 * handlers write gathers in one log, and take() hands it over and empties it, so each check sees
 * only what came since the last one.
 */
#include "libs/UI/UIHold.h"

#include "engine/Sprite.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITouchableItem.h"
#include "tests/support/Stage.h"

namespace {

using Kind = FingerEvent::Kind;

// The page is made by its member initializer, which runs before the constructor's body hands it to
// the director.
struct HoldTest : StageTest {
    HoldTest() { director.run(page); }
    // The handler keeps the bare pointer to the word, so pass a literal or something that outlives
    // the item. The page holds the menu; the caller gets the item inside it.
    Ref<UIMenuItemImage> button(Vec2 place, const char* word) {
        Ref<Node> face = make<Node>();
        face->setSize({60, 60});
        const Ref<UIMenuItemImage> item = UIMenuItemImage::create(face);
        item->setHandler([this, word](MenuItem&) { log += word; });
        const Ref<UIMenu> menu = UIMenu::createWithItem(item);
        menu->setPosition(place);
        page->addChild(menu);
        return item;
    }
    void hold(Vec2 place, double seconds) {
        touch(Kind::Began, place);
        pass(seconds);
        touch(Kind::Ended, place);
    }

    Ref<Node> page = make<Layer>();
};

// The limit lies between 0.4 and 0.6 seconds, and a press that passes it gives "held" without a
// "tap" on lifting.
TEST_F(HoldTest, aLongPressIsNoTap) {
    onLongPress(button({300, 300}, "tap "), [this] { log += "held "; });
    hold({300, 300}, 0.4);
    EXPECT_EQ(take(), "tap ");
    hold({300, 300}, 0.6);
    EXPECT_EQ(take(), "held ");
    touch(Kind::Began, {300, 300});
    touch(Kind::Moved, {300, 325});  // The list scrolls.
    pass(0.6);
    EXPECT_EQ(take(), "");
}

TEST_F(HoldTest, aPressAlwaysEndsButIsNotAlwaysATap) {
    const auto write = [this](const char* word) { return [this, word](UITouchableItem&) { log += word; }; };
    const Ref<UITouchableItem> area =
        UITouchableItem::createArea({60, 60}, {write("began "), write("tapped "), write("ended ")});
    page->addChild(area);
    const auto press = [&](Vec2 way) {
        touch(Kind::Began, {10, 10});
        touch(Kind::Moved, Vec2{10, 10} + way);
        touch(Kind::Ended, Vec2{10, 10} + way);
    };
    // A finger may stray 20 points and still tap; at 21 the press only ends.
    press({20, 0});
    EXPECT_EQ(take(), "began tapped ended ");
    press({21, 0});
    EXPECT_EQ(take(), "began ended ");
    // Now distance doesn't matter: even 500 points away, far outside the 60 point area, lifting is
    // a tap.
    area->ignoreDragging(true);
    press({500, 0});
    EXPECT_EQ(take(), "began tapped ended ");
    // Removal in the middle of a press must still report its end, once and without a tap. The
    // test's own reference keeps the area alive meanwhile.
    touch(Kind::Began, {10, 10});
    area->removeFromParent();
    touch(Kind::Ended, {10, 10});
    EXPECT_EQ(take(), "began ended ");
}

TEST_F(HoldTest, aPanelIsSeenAboveThePageWhileItsNodeIsHeld) {
    const Ref<Node> home = make<Node>(), badge = make<Node>(), panel = make<Node>();
    home->setPosition(100, 100);
    page->addChild(home);
    home->addChild(badge);
    home->addChild(panel);
    badge->setSize({50, 50});
    panel->setPosition(20, 60);
    showWhileHeld(badge, panel);
    EXPECT_FALSE(panel->isVisible());
    touch(Kind::Began, {110, 110});
    EXPECT_EQ(panel->parent(), page.get());
    // The panel moves to the page but keeps its place on the screen: 100 + 20 and 100 + 60.
    EXPECT_EQ(panel->position(), Vec2(120, 160));
    touch(Kind::Moved, {310, 310});
    pass(0.3);
    EXPECT_EQ(panel->parent(), page.get()) << "the finger is still down";
    touch(Kind::Ended, {310, 310});
    pass(0.3);
    EXPECT_EQ(panel->parent(), home.get());
    EXPECT_EQ(panel->position(), Vec2(20, 60));
    touch(Kind::Began, {110, 110});
    // The press never ends here, so the removal itself has to bring the panel back to its node.
    home->removeFromParent();
    EXPECT_EQ(panel->parent(), home.get()) << "it doesn't stay on the page alone";
}

TEST_F(HoldTest, whoStaysToReadPressesNoButtonBelow) {
    const Vec2 here{300, 300}, elsewhere{600, 600};
    const Ref<Node> panel = make<Node>();
    page->addChild(panel);
    showWhileHeldInList(button(here, "pressed "), panel);
    hold(here, 0.4);
    EXPECT_EQ(take(), "pressed ");
    hold(here, 0.6);
    EXPECT_EQ(take(), "");
    // The other finger goes down and up before the panel is due; it must neither stop the wait nor
    // let the first finger's lift press the button.
    touch(Kind::Began, here);
    touch(Kind::Began, elsewhere, 2);
    touch(Kind::Ended, elsewhere, 2);
    pass(0.6);
    touch(Kind::Ended, here);
    EXPECT_EQ(take(), "") << "a second finger changes nothing";
    touch(Kind::Began, here);
    pass(0.6);
    touch(Kind::Began, here, 2);
    touch(Kind::Ended, here, 2);
    touch(Kind::Ended, here);
    EXPECT_EQ(take(), "") << "nor does one on the same place";
    // The press held back was that one alone: a plain tap works again.
    tap(here);
    EXPECT_EQ(take(), "pressed ");
}

TEST_F(HoldTest, countsByOneAndThenEverFaster) {
    const Vec2 less{200, 300}, more{400, 300};
    // The handler replaces the log instead of adding to it, so take() gives the latest count
    // alone. The first one, 1, is reported by create itself.
    const Ref<UIStepper> stepper = UIStepper::create(button(less, ""), button(more, ""), {.highest = 200},
                                                     [this](int count) { log = std::to_string(count); });
    EXPECT_EQ(take(), "1");
    hold(more, 0.1);
    hold(more, 0.5);
    EXPECT_EQ(take(), "3") << "a tap each";
    // From 3 the first two taps lead to 1, and the third stays there, as this range doesn't wrap.
    hold(less, 0.1);
    hold(less, 0.1);
    hold(less, 0.1);
    EXPECT_EQ(take(), "1");
    hold(more, 0.8);
    const int some = stepper->count();
    // One more second must add over twice what the first 0.8 seconds reached, which an even pace
    // could not do.
    hold(more, 1);
    EXPECT_GT(some, 5);
    EXPECT_GT(stepper->count() - some, 2 * some);
    hold(more, 2);
    EXPECT_EQ(take(), "200");
    stepper->setRange({.highest = 20});
    EXPECT_EQ(take(), "20") << "there is less than before";
    stepper->setRange({.highest = 20, .wraps = true});
    hold(more, 0.1);
    EXPECT_EQ(take(), "1");
    hold(less, 0.1);
    EXPECT_EQ(take(), "20");
    // A tap at the end wraps round, but a long hold from 20 is expected to rest at 1.
    hold(less, 3);
    EXPECT_EQ(take(), "1");

    for (const int highest : {5, 99, 100000}) {
        SCOPED_TRACE(highest);
        stepper->setRange({.highest = highest});
        stepper->setCount(1);
        hold(more, 0.55);
        // The division drops fractions: 5 and 99 give 1 + 0, so the single step to 2 counts, while
        // 100000 gives 1 + 500.
        EXPECT_EQ(stepper->count(), std::max(2, 1 + highest / 200)) << "no press is in vain";
        stepper->setCount(highest);
        hold(less, 0.65);
        EXPECT_NEAR(stepper->count(), highest, 1 + 0.03 * highest) << "down it is no faster";
        stepper->setCount(1);
        hold(more, 1);
        // The pace follows the range: after a second 99 should stand near 28.7, give or take 3,
        // and 100000 near 28001, give or take 2001.
        EXPECT_NEAR(stepper->count(), 1 + 0.28 * highest, 1 + 0.02 * highest);
        hold(more, 1.6);
        EXPECT_EQ(stepper->count(), highest);
    }
}

TEST_F(HoldTest, aBarTakesThePlaceOfItsPicture) {
    const Ref<Sprite> picture = make<Sprite>();
    EXPECT_EQ(makeBar(picture), nullptr) << "it stands nowhere";
    picture->setPosition(100, 50);
    page->addChild(picture);
    const Ref<Bar> bar = makeBar(picture);
    EXPECT_FALSE(picture->isVisible());
    EXPECT_EQ(bar->position(), Vec2(100, 50));
    fillBar(bar, 30, 60);
    EXPECT_EQ(bar->percent(), 50);
    // Halfway from 50 to 100 percent the bar should show about 75.
    fillBar(bar, 60, 60, 1);
    pass(0.5);
    EXPECT_NEAR(bar->percent(), 75, 2);
    // A highest value of zero means an empty bar, and the fill still running towards 100 must not
    // raise it again.
    fillBar(bar, 5, 0);
    pass(1);
    EXPECT_EQ(bar->percent(), 0);
    fillBar(nullptr, 1, 2);
}

}  // namespace
