/*
 * Runs lessons made of GuideSteps and checks which places a finger can still reach while they
 * last. A guide blocks touches through nodes on the director's overlay and leaves open what a step
 * lights and marks clickable; next() goes on to the following step and the last one frees the
 * page. The fixture puts two plain nodes on the page as things to light, and free() tells in one
 * string which places are open. Most waits are there because a guide acts over time, not at once.
 */
#include "Classes/ViewBase/Guide.h"

#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/Layer.h"
#include "engine/input/Menu.h"
#include "tests/support/Game.h"

namespace {

struct GuideTest : GameTest {
    GuideTest() {
        director.run(page);
        for (Node* each : {first.get(), second.get()}) {
            each->setSize({100, 50});
            page->addChild(each);
        }
        second->setPosition(600, 300);
    }
    // Asks the overlay's children alone, so a dialog lying on the page does not count as blocking
    // here.
    bool isFree(Vec2 place) {
        for (const auto& child : director.overlay()->children())
            if (child->stopsTouchAt(place)) return false;
        return true;
    }
    // Probes the middle of each node, {50, 25} for the first and {650, 325} for the second, and
    // one spot beside both. "first second rest" means nothing is blocked, an empty string that
    // everything is.
    std::string free() {
        return std::string(isFree({50, 25}) ? "first " : "") + (isFree({650, 325}) ? "second " : "") +
               (isFree({900, 600}) ? "rest" : "");
    }

    Ref<Node> page = make<Layer>();
    Ref<Node> first = make<Node>(), second = make<Node>();
};

TEST_F(GuideTest, closesADialogThatCoversWhatIsToBeTouched) {
    tell("先到一步");
    pass(1);
    ASSERT_TRUE(seen("先到一步"));
    // The dialog is already open when the lesson starts and has to be gone a second later, or it
    // would cover the lit node.
    Guide guide;
    guide.start({{.lit = first, .clickable = true}});
    pass(1);
    EXPECT_FALSE(seen("先到一步"));
    EXPECT_EQ(free(), "first ");

    // A dialog that opens during the lesson may stay for a moment, so it is seen after 0.5 and
    // gone 4 later. It makes no difference whether it lies on the page or on the overlay.
    for (Node* holder : {page.get(), director.overlay()}) {
        VWPrompt::createFromCCB({}, {.body = "后来居上"})->addTo(holder);
        pass(0.5);
        EXPECT_TRUE(seen("后来居上"));
        pass(4);
        EXPECT_FALSE(seen("后来居上"));
    }
}

TEST_F(GuideTest, leavesAloneWhatLiesOnAPageThatIsOnlyCovered) {
    tell("请稍候");
    const Ref<Node> next = make<Layer>();
    next->addChild(second);
    director.push(next, 0.2);
    Guide guide;
    guide.start({{.lit = second, .clickable = true}});
    // As long as a covering dialog is given above. This one lies on the page beneath, covers
    // nothing the lesson lights and must still be there after the pop.
    pass(4);
    director.pop();
    pass(1);
    EXPECT_TRUE(seen("请稍候"));
}

// The guide waits before it gives up: a second after the lit node has left everything is still
// blocked, and six seconds later the page is free. The fixture's Ref keeps the node alive, so
// leaving the page is what counts, not being destroyed.
TEST_F(GuideTest, letsGoWhenWhatIsToBeTouchedHasGone) {
    Guide guide;
    guide.start({{.lit = first, .clickable = true}});
    pass(10);
    first->removeFromParent();
    pass(1);
    EXPECT_FALSE(isFree({900, 600})) << "its page may be about to show the next step";
    pass(6);
    EXPECT_TRUE(isFree({900, 600}));
}

// The words have a usual place, POS_TEXT_MIDDLE_UP, and leave it only if a lit node would lie
// under them, whether it can be pressed or is merely shown. Wherever they go, they have to stay
// within the screen of 1280 by 720.
TEST_F(GuideTest, itsWordsKeepOffAllThatIsLit) {
    const struct {
        const char* name;
        Vec2 lit, alsoLit;
        bool areMoved;
    } cases[] = {{"far away", {600, 250}, {1100, 250}, false},
                 {"under the words", {600, 540}, {1100, 250}, true},
                 {"only to be looked at", {600, 250}, {400, 560}, true},
                 {"no room above", {600, 650}, {600, 540}, true}};
    for (const auto& [name, lit, alsoLit, areMoved] : cases) {
        SCOPED_TRACE(name);
        first->setPosition(lit);
        second->setPosition(alsoLit);
        const Ref<VWTutorialNPC> speech = VWTutorialNPC::createFromCCB("走吧", {});
        // Lives for one round, so each case starts with no lesson left from the one before.
        Guide guide;
        guide.start({{.lit = first, .clickable = true, .speech = speech, .alsoLit = second}});
        pass(1);
        const Rect words = member(*speech, "m_pSpriteBg").node()->worldBox();
        // More than 1 away counts as moved, which leaves room for rounding.
        EXPECT_EQ(words.middle().distance(VWTutorialNPC::POS_TEXT_MIDDLE_UP) > 1, areMoved);
        EXPECT_FALSE(words.intersects(first->worldBox()));
        EXPECT_FALSE(words.intersects(second->worldBox()));
        EXPECT_TRUE(words.x >= 0 && words.y >= 0 && words.right() <= 1280 && words.top() <= 720);
    }
}

// A finger that slides from one item to another normally presses the one it lifts from. If
// something starts to block while the finger is down, or the slide begins on the lit item and ends
// on a blocked one, nothing may be pressed.
TEST_F(GuideTest, aFingerSetsOffNothingThatWasBlockedBeforeItLifts) {
    int presses = 0;
    const Ref<Menu> menu = make<Menu>();
    page->addChild(menu);
    menu->setPosition(0, 0);
    const auto item = [&](Vec2 place) {
        const Ref<MenuItem> made = make<MenuItem>(make<ColorLayer>(Color{}, 255, Size{100, 50}));
        at(made).place(place).pressed([&] { ++presses; });
        menu->addChild(made);
        return made;
    };
    const Vec2 here{300, 300}, there{500, 300};
    const Ref<MenuItem> meant = item(here), other = item(there);
    Guide guide;
    // The order matters, as each case builds on the last. The lesson started in the second still
    // runs in the third and is stopped by the fourth; the fifth hides the request that the fourth
    // showed, and the sixth hides the loading shown by the fifth.
    const struct {
        const char* name;
        std::function<void()> before, meanwhile;
        int presses;
    } cases[] = {
        {"nothing", [] {}, [] {}, 1},
        {"a lesson", [] {}, [&] { guide.start({{.lit = meant, .clickable = true}}); }, 0},
        {"it slid from what is lit", [] {}, [] {}, 0},
        {"a request", [&] { guide.stop(); }, [] { Connecting::show(true); }, 0},
        {"a change of page", [] { Connecting::show(false); }, [] { Loading::show(true, false); }, 0},
        {"a dialog", [] { Loading::show(false, true); }, [] { tell("请稍候"); }, 0},
    };
    for (const auto& each : cases) {
        presses = 0;
        each.before();
        pass(1);
        touch(FingerEvent::Kind::Began, here);
        touch(FingerEvent::Kind::Moved, there);
        // Comes after the move, so the finger already rests on the other item when the block
        // appears.
        each.meanwhile();
        touch(FingerEvent::Kind::Ended, there);
        EXPECT_EQ(presses, each.presses) << each.name;
    }
}

TEST_F(GuideTest, leadsFromStepToStepAndFreesThePageAtItsEnd) {
    // The second step lights its node without making it clickable, so all touches are blocked
    // while it lasts.
    const std::vector<GuideStep> lesson = {
        {.lit = first, .clickable = true, .pointer = GuideStep::Hand, .seat = 6},
        {.lit = second},
        {.lit = second, .clickable = true, .light = GuideStep::Round, .delay = 0}};
    Guide guide;
    guide.start(lesson);
    for (const char* expected : {"first ", "", "second "}) {
        pass(0.6);
        EXPECT_EQ(free(), expected);
        guide.next();
    }
    pass(0.6);
    EXPECT_EQ(free(), "first second rest");
    EXPECT_FALSE(guide.isRunning());
    // The lesson is over by now, and a further next() must do no harm.
    guide.next();

    const Ref<Node> speech = make<Node>();
    // A step that has just a speech blocks everything until next() is called, as nothing on the
    // page can lead on.
    guide.start({{.speech = speech}, {.lit = first, .clickable = true, .speech = speech}});
    pass(0.6);
    EXPECT_EQ(free(), "") << "until the button of whoever speaks leads on";
    EXPECT_TRUE(speech->isOnStage());
    guide.next();
    pass(0.6);
    EXPECT_EQ(free(), "first ");
    guide.next();
    pass(0.6);

    // A step whose lit node is null ends the whole lesson instead of skipping ahead. Had the
    // second step been reached, free() would give an empty string, since its node is not
    // clickable.
    guide.start({{.lit = nullptr}, {.lit = first}});
    pass(0.6);
    EXPECT_EQ(free(), "first second rest") << "what it wanted to show is not there";
    {
        // Goes out of scope in the middle of its lesson, so its destructor has to take the block
        // away.
        Guide leavesEarly;
        leavesEarly.start(lesson);
        pass(0.6);
    }
    pass(0.6);
    EXPECT_EQ(free(), "first second rest") << "its page has gone";
}

TEST_F(GuideTest, restsUnderAPushedPageAndEndsWithItsOwn) {
    Guide guide;
    guide.start({{.lit = first, .clickable = true}});
    pass(0.6);
    // The lesson rests while another page lies on top, leaves that page free to touch, and goes on
    // with the same step after the pop.
    director.push(make<Layer>());
    pass(0.6);
    EXPECT_EQ(free(), "first second rest");
    director.pop();
    pass(0.6);
    EXPECT_EQ(free(), "first ");

    // The old page is kept, and the next one begins a lesson while they fade.
    const Ref<Node> next = make<Layer>();
    next->addChild(second);
    // Replaces the page instead of covering it. The fixture still holds the old page, so the first
    // guide has to end because its page was replaced, without freeing or blocking anything for the
    // lesson that has begun on the new one.
    director.run(next, 0.2);
    Guide nextGuide;
    nextGuide.start({{.lit = second, .clickable = true}});
    pass(1);
    EXPECT_FALSE(guide.isRunning());
    EXPECT_EQ(free(), "second ");
}

}  // namespace
