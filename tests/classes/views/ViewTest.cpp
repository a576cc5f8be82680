/*
 * Drives pages, dialogs, toasts and busy overlays with made-up touches and time, then checks what
 * is on the stage and what was logged. Pages write to the fixture's log when they are about to be
 * replaced, when a child leaves and when they are destroyed; buttons and answers add words of
 * their own. take() hands over what was logged since the last call, so one expected text checks
 * both what happened and in which order. pass() lets time go by, and where a test leaves it out,
 * the effect has to be there at once.
 */
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/Logo/VLogo.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/input/Menu.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/scrolling/UITable.h"
#include "tests/support/Game.h"

namespace {

using Kind = FingerEvent::Kind;

class ViewTest : public GameTest {
protected:
    // Logs "a- " when it is about to be replaced, "a lost 7 " when a child leaves with the value
    // 7, and "~a " when it is destroyed. The last one comes only after the final reference has
    // gone, so a test that holds a Ref to a page sees no "~" for it.
    struct Page : VScene {
        Page(std::string& log, std::string word, std::string name = {})
            : VScene(std::move(name)), m_log(log), m_word(word) {}
        ~Page() override { m_log += "~" + m_word + ' '; }
        void onSceneWillBeReplaced() override { m_log += m_word + "- "; }
        void onChildExit(View*, const JsonValue& value) override {
            m_log += m_word + " lost " + value.write() + ' ';
        }
        // The base goes first, so that the hook finds a page that has already entered and may
        // change pages itself.
        void onEnter() override { VScene::onEnter(), runOnce(entering); }
        void onEnterFinished() override { VScene::onEnterFinished(), runOnce(entered); }
        // The hook is emptied before it is called. It therefore runs once for each time it is set,
        // even if it makes the page enter again, and an empty hook does nothing.
        static void runOnce(std::function<void()>& hook) {
            if (const auto function = std::exchange(hook, nullptr)) function();
        }
        // A test sets these to act from inside the page's own entering, the moment at which a
        // change of page is most awkward.
        std::function<void()> entering, entered;
        std::string& m_log;
        std::string m_word;
    };
    // Has no content or behaviour of its own, so that a test sees only what VWidget makes of the
    // manner.
    struct Dialog : VWidget {
        explicit Dialog(const Manner& manner) : VWidget(manner) {}
    };
    Ref<Page> page(std::string word, std::string name = {}) {
        return make<Page>(log, std::move(word), std::move(name));
    }
    // In the middle of the stage, or so far to the right of it.
    static void addButton(Node& parent, std::function<void()> pressed, float x = 0) {
        // The face shows nothing; its size alone gives the touches something to hit.
        const Ref<Node> face = make<Node>();
        face->setSize({100, 100});
        const Ref<UIMenuItemImage> item = UIMenuItemImage::create(face);
        // Counted from the middle of the stage at 640, so an x of 200 is hit by a touch at 840.
        item->setPosition(x, 0);
        item->setHandler([pressed](MenuItem&) { pressed(); });
        parent.addChild(UIMenu::createWithItem(item));
    }
    // Needs a Page on top, because the result of the cast is used unchecked.
    std::string running() const { return VScene::running<Page>()->m_word; }
};

TEST_F(ViewTest, oneChangeOfPageAtATime) {
    page("a")->runScene();
    // Held here so that isGone() can still be asked after the change. This is also why the log
    // below has "~a" but no "~b".
    const Ref<Page> b = page("b"), c = page("c");
    b->runScene();
    c->runScene();
    // The first change takes effect at once, while the second waits until that one is over.
    EXPECT_EQ(running(), "b");
    EXPECT_TRUE(Loading::instance()->isVisible());
    EXPECT_FALSE(c->isGone()) << "it was never shown";
    // A change takes less than a quarter of a second here: the first pass ends that to b and lets
    // c in, the second ends that to c.
    pass(0.25);
    EXPECT_EQ(running(), "c");
    pass(0.25);
    EXPECT_FALSE(Loading::instance()->isVisible());
    EXPECT_FALSE(VScene::isTransiting());
    EXPECT_EQ(take(), "a- ~a b- ");
    EXPECT_TRUE(b->isGone());
}

TEST_F(ViewTest, aSecondTapOpensNoSecondPage) {
    // Running and pushing a page must both ignore the second tap.
    for (const bool pushes : {false, true}) {
        const Ref<Page> home = page("home");
        home->runScene();
        pass(0.3);
        const auto open = [&](const char* word) {
            pushes ? page(word)->pushScene() : page(word)->runScene();
        };
        addButton(*home, [&] { open("left"); });
        // This button is in the overlay and not on the page, so it outlives the change and could
        // still be pressed while "left" comes in.
        addButton(
            *director.overlay(), [&] { open("right"); }, 200);
        // Both fingers are down before either lifts, so both buttons are already pressed when the
        // first release opens a page.
        touch(Kind::Began, {640, 360}, 1);
        touch(Kind::Began, {840, 360}, 2);
        touch(Kind::Ended, {640, 360}, 1);
        touch(Kind::Ended, {840, 360}, 2);
        // Long enough for a page that was merely put off to appear, so "right" has to be dropped
        // and not queued.
        pass(1);
        EXPECT_EQ(running(), "left");
    }
}

// Unlike a second tap, a change asked for by code during another change is carried out later. The
// tap pushes above, whose hook pushes topmost. Two pops then lead back to home, whose hook
// replaces it with elsewhere, and one scene remains.
TEST_F(ViewTest, noChangeThatTheCodeAsksForIsLost) {
    const Ref<Page> home = page("home"), above = page("above");
    home->runScene();
    addButton(*home, [&] { above->pushScene(); });
    above->entered = [this] { page("topmost")->pushScene(); };
    tap(View::SCREEN_CENTER());
    pass(0.1);
    ASSERT_EQ(running(), "topmost");
    VScene::running()->popScene();
    // Set only now, after home has entered for the first time, so that it runs when the pop of
    // above brings home back.
    home->entering = [this] { page("elsewhere")->runScene(); };
    above->popScene();
    pass(0.5);
    EXPECT_EQ(running(), "elsewhere");
    EXPECT_EQ(director.sceneCount(), 1);
    EXPECT_FALSE(Loading::instance()->isVisible());
}

TEST_F(ViewTest, aPageThatIsReplacedLeadsNowhereElse) {
    // The page is replaced once with its dialog open and once with the dialog already on its way
    // out. A dialog answers even when its page goes, so the answer can ask for "shop" in the
    // middle of the change to "logo", which must win.
    for (const bool isClosing : {false, true}) {
        page("home")->runScene();
        pass(0.3);
        const auto dialog =
            VWConfirm::createFromCCB([this](bool) { page("shop")->runScene(); }, {.body = "?"});
        dialog->show();
        pass(0.3);
        if (isClosing) dialog->exit();
        pass(0.2);
        page("logo")->runScene();
        pass(1);
        EXPECT_EQ(running(), "logo") << isClosing;
    }
}

TEST_F(ViewTest, aNewLoginLeavesNoPageOfTheOldOne) {
    // The Ref keeps the object alive, so isGone() at the end tells that it has left the stage and
    // not that it was destroyed.
    const Ref<Page> below = page("below");
    below->runScene();
    page("fading in")->pushScene(View::JSON_NULL, true);
    page("waiting")->pushScene();
    // Comes while the pushes have had no time to finish. Neither page may turn up afterwards on
    // top of the logo.
    MLoginServer::relogin();
    pass(1);
    EXPECT_TRUE(VScene::running<VLogo>());
    EXPECT_EQ(director.sceneCount(), 1);
    EXPECT_TRUE(below->isGone());
}

// No time passes between runScene() and the tap, so the table's cells and the dialog's hold on
// touches must not wait for the next frame.
TEST_F(ViewTest, whatAPageBuildsAsItEntersIsReadyAtOnce) {
    const Ref<Page> home = page("home");
    const Ref<Node> holder = make<Node>();
    home->addChild(holder);
    addButton(*home, [this] { log += "through "; });
    home->entering = [&] {
        const auto table = UITable::create({.size = {100, 300},
                                            .cell = {100, 100},
                                            .count = [] { return 9; },
                                            .make = [] { return make<Node>(); }});
        table->addTo(holder);
        // The view is 300 high and a cell 100, so cell 5 is out of sight at first and exists only
        // if the scroll makes it at once.
        table->forceScroll(5, 0, false);
        EXPECT_TRUE(table->cellAt(5, 0));
        make<Dialog>(VWidget::Manner{.swallow = true})->addTo(home);
    };
    home->runScene();
    // Added later than the dialog, but into a holder that lies below it. The place in the tree
    // decides who gets the touch, not the time of adding.
    addButton(*holder, [this] { log += "rebuilt "; });
    tap(View::SCREEN_CENTER());
    EXPECT_EQ(take(), "");
}

TEST_F(ViewTest, picturesGoWithThePagesThatWereKept) {
    page("first")->runScene();
    Weak<Picture> picture;
    {
        // Let go at the end of the block, so that from then on only the game's own store of pages
        // keeps it and its picture alive.
        const Ref<Page> rich = page("rich");
        rich->addChild(Sprite::create("tutorial/circle.png"));
        picture = Picture::find("tutorial/circle.png");
        rich->runScene();
    }
    pass(0.3);
    page("next")->runScene();
    pass(0.3);
    EXPECT_TRUE(picture);
    // Drops the stored page, and with it the last user of the picture.
    VScene::removeUnusedCache();
    EXPECT_FALSE(picture);
}

TEST_F(ViewTest, aNodeKeepsSeveralCountdownsButEachOnce) {
    const Ref<Page> home = page("home");
    home->runScene();
    // The second round asks for the same two countdowns again. They must not add up, or the log
    // would read "abab".
    for (int entry = 0; entry < 2; ++entry) {
        everySecond(*home, [this] { log += "a"; });
        everySecond(*home, [this] { log += "b"; });
    }
    // Drops whatever was logged so far, so that only the ticks of the next 1.1 seconds count.
    take();
    pass(1.1);
    EXPECT_EQ(take(), "ab");
}

TEST_F(ViewTest, keepsTheLastPagesAndOneOfEachName) {
    for (const char* word : {"first", "a", "b", "c", "d"}) {
        page(word)->runScene();
        pass(0.3);
    }
    // Two unnamed pages are kept, the running one among them: when c comes, a goes, and when d
    // comes, b goes. The very first page is not kept at all.
    EXPECT_EQ(take(), "first- ~first a- b- ~a c- ~b ");
    page("city1", "VCity")->runScene();
    pass(0.3);
    page("city2", "VCity")->runScene();
    pass(0.3);
    // Pages with a name are kept apart from the others, one for each name. So city2 drives out
    // city1 while c and d stay until the cache is cleared.
    EXPECT_EQ(take(), "d- city1- ~city1 ");
    VScene::removeUnusedCache();
    pass(0.1);
    EXPECT_EQ(take(), "~c ~d ");
}

TEST_F(ViewTest, pushedPageLeavesTheOneBelowAlive) {
    const Ref<Page> below = page("below"), above = page("above");
    below->runScene();
    // The value is there to be read from the page as soon as the push returns, and running()
    // changes at once as well.
    above->pushScene(JsonValue::object({{"from", "element"}}));
    EXPECT_EQ(director.sceneCount(), 2);
    EXPECT_FALSE(below->isGone());
    EXPECT_EQ(above->value()["from"].asText(), "element");
    below->popScene();  // Not on top.
    EXPECT_EQ(VScene::running(), above.get());
    pass(0.1);
    above->popScene();
    EXPECT_EQ(VScene::running(), below.get());
    EXPECT_TRUE(above->isGone());
}

TEST_F(ViewTest, dialogBlocksWhatLiesBelowButNotItsOwnButtons) {
    const Ref<Page> below = page("page");
    below->runScene();
    addButton(*below, [this] { log += "below "; });
    const Ref<Dialog> dialog =
        make<Dialog>(VWidget::Manner{.swallow = true, .hide = VWidget::Animation::Scale, .modal = true});
    addButton(*dialog, [this] { log += "inside "; });
    // The value given here comes back to the parent in onChildExit() when the dialog has left.
    dialog->addTo(below, JsonValue(7));
    EXPECT_EQ(below->childCount(), 3) << "menu, shade, dialog";
    tap(View::SCREEN_CENTER());
    dialog->exit();
    // A second exit() during the first must not report the dialog twice; "page lost 7 " is
    // expected once.
    dialog->exit();
    tap(View::SCREEN_CENTER());
    EXPECT_EQ(take(), "inside ") << "nothing reacts while it leaves";
    pass(0.4);
    EXPECT_EQ(take(), "page lost 7 ");
    // The shade was added along with the dialog and has to leave with it, or it would go on
    // blocking the menu.
    EXPECT_EQ(below->childCount(), 1);
    tap(View::SCREEN_CENTER());
    EXPECT_EQ(take(), "below ");
}

TEST_F(ViewTest, aDialogWaitsUnderAPushedPageForItsAnswer) {
    // Gives back a dialog that has had time to open. It is added without a value, hence the "lost
    // null" below.
    const auto ask = [this](Node& below) {
        const auto answer = [this](bool agreed) { log += agreed ? "yes " : "no "; };
        const Ref<VWConfirm> dialog = VWConfirm::createFromCCB(answer, {.body = "?"});
        dialog->addTo(&below);
        pass(0.3);
        return dialog;
    };
    const Ref<Page> below = page("below");
    below->runScene();
    const Ref<VWConfirm> dialog = ask(*below);
    const Ref<Page> above = page("above");
    above->pushScene();
    pass(0.1);
    above->popScene();
    // No answer yet: being covered by a pushed page does not count as leaving.
    EXPECT_EQ(take(), "above- ");
    tap(member(*dialog, "m_pMenuItemOK").node());
    pass(0.4);
    // The page hears that its child has left before the answer is given.
    EXPECT_EQ(take(), "below lost null yes ");

    ask(*below)->removeFromParent();
    EXPECT_EQ(take(), "below lost null no ") << "thrown away";
    EXPECT_EQ(below->childCount(), 0) << "the shade, too";

    // The test still holds below, so the "no" comes from the page leaving the stage and not from
    // its destruction.
    ask(*below);
    page("next")->runScene();
    pass(0.3);
    EXPECT_EQ(take(), "below- no ") << "its page has gone";
}

TEST_F(ViewTest, whoAskedAndHasGoneIsNotBothered) {
    const Ref<Page> below = page("below");
    below->runScene();
    for (const bool isThere : {true, false}) {
        const Ref<Dialog> asker = make<Dialog>(VWidget::Manner{});
        asker->addTo(below);
        confirm("?", {asker.get(), [this](Dialog&) { log += "yes "; }});
        pass(0.3);
        // The Ref keeps the asker alive, so the answer must be held back because it has left its
        // parent, not because it was destroyed.
        if (!isThere) asker->removeFromParent();
        // Removing the asker has itself logged a line, which is dropped here.
        take();
        tap(member(*director.runningScene(), "m_pMenuItemOK").node());
        pass(0.4);
        EXPECT_EQ(take(), isThere ? "yes " : "");
    }
}

TEST_F(ViewTest, aPressedButtonGrowsWhateverItShows) {
    const Ref<Page> scene = page("page");
    scene->runScene();
    const Ref<UIMenuItemImage> item = UIMenuItemImage::create(Sprite::create("ui/kit/button_blue.png"));
    scene->addChild(UIMenu::createWithItem(item));
    at(item).picture("ui/kit/button_gold.png");
    // Fetched after the picture was changed, so that it is the face now shown which has to grow.
    const Node& face = *item->face(MenuItem::Normal);
    touch(Kind::Began, {640, 360});
    EXPECT_TRUE(face.isVisible());
    EXPECT_FLOAT_EQ(face.scaleX(), 1.1f);
    touch(Kind::Ended, {640, 360});
    EXPECT_EQ(face.scaleX(), 1);
}

TEST_F(ViewTest, aPressEndsWhereScrollingBegins) {
    const Ref<Page> scene = page("page");
    scene->runScene();
    // Two buttons in the same place. The upper one gets the press, and when it gives the press up,
    // the lower one must not inherit it.
    for (const char* word : {"below", "above"}) {
        Ref<Node> face = make<Node>();
        face->setSize({200, 200});
        Ref<UIMenuItemImage> item = UIMenuItemImage::create(face);
        item->setHandler([this, word](MenuItem&) { log += std::string(word) + ' '; });
        scene->addChild(UIMenu::createWithItem(item));
    }
    // A move of 20 is still a press and one of 21 begins a scroll. Coming back to the starting
    // point does not revive the press.
    for (const float way : {20.f, 21.f}) {
        touch(Kind::Began, {640, 360});
        touch(Kind::Moved, {640 + way, 360});
        touch(Kind::Moved, {640, 360});
        touch(Kind::Ended, {640, 360});
        EXPECT_EQ(take(), way == 20.f ? "above " : "") << way;
    }
}

TEST_F(ViewTest, aToastTakesNoTouchAndGivesWayWhenTheNextAppears) {
    const Ref<Page> below = page("a");
    below->runScene();
    addButton(*below, [this] { log += "pressed "; });
    // Joins the texts of the toasts in the overlay from back to front, passing over whatever else
    // is there.
    const auto toasts = [this] {
        std::string texts;
        for (const Ref<Node>& node : director.overlay()->children())
            if (dynamic_cast<VWPopup*>(node.get())) texts += node->children().back()->shownText();
        return texts;
    };
    VWPopup::showPopup("1");
    VWPopup::showPopup("2", {}, 1, 1);
    pass(0.9);
    tap({640, 360});
    EXPECT_EQ(take(), "pressed ");
    // Both are in the overlay after 0.9 seconds; by 1.1 the first has gone. The second is still
    // there at 2.5 and gone by 2.7.
    EXPECT_EQ(toasts(), "12");
    pass(0.2);
    EXPECT_EQ(toasts(), "2");
    pass(1.4);
    EXPECT_EQ(toasts(), "2");
    pass(0.2);
    EXPECT_EQ(toasts(), "");
}

TEST_F(ViewTest, aQuestionTellsOfItsBoxAtOnceAndOfAYesWhenItHasLeft) {
    page("a")->runScene();
    const Ref<VWConfirmExt> question = VWConfirmExt::createFromCCB(
        [this] { log += "yes "; }, {.check = [this](bool checked) { log += checked ? "on " : "off "; }});
    question->show();
    pass(0.3);
    // The first two taps switch the check on and off, and each is told at once. The third changes
    // nothing, and the two on OK give a single "yes", which is told only after the box has left.
    for (const char* name :
         {"m_pSpriteBg", "m_pSpriteBg", "m_pMenuItemCancel", "m_pMenuItemOK", "m_pMenuItemOK"})
        tap(member(*question, name).node()->worldBox().middle());
    EXPECT_EQ(take(), "on off ");
    pass(0.5);
    EXPECT_EQ(take(), "yes ") << "without a text for it there is no button to cancel";
}

TEST_F(ViewTest, aQuestionThatInterruptsAHighDialogIsSeen) {
    page("a")->runScene();
    const Ref<Dialog> dialog = make<Dialog>(VWidget::modalDialog());
    dialog->show({}, {.zOrder = 101});
    confirm("?", [] {});
    // An equal z is enough, provided that the question and not the dialog is the view in front.
    EXPECT_GE(viewInFront()->z(), dialog->z());
    EXPECT_NE(viewInFront(), dialog.get());
}

TEST_F(ViewTest, aLongMessageLeavesTheButtonFree) {
    std::string message;
    for (int i = 0; i < 30; ++i) message += "服务器正在维护，请稍后再试。";
    const Ref<VWPrompt> prompt = VWPrompt::createFromCCB(nullptr, {.body = message});
    const Rect button = member(*prompt, "m_pMenuItemOK").as<Node>()->worldBox();
    // World y grows upwards, so the lower edge of the last child must not be below the upper edge
    // of the button.
    EXPECT_GE(prompt->children().back()->worldBox().y, button.top());
}

TEST_F(ViewTest, aNoticeOfTheServerKeepsItsLines) {
    const auto heightOf = [](const std::string& notice) {
        const Ref<VWPrompt> prompt = VWPrompt::createFromCCB(nullptr, {.body = notice, .richText = false});
        return prompt->children().back()->worldBox().height;
    };
    // Only compares the two heights, so it holds for any font size. The text is taken plainly
    // here, and "\r\n" must still break the line.
    EXPECT_GT(heightOf("Closed for repairs.\r\nBack at 10:00."), heightOf("Closed for repairs."));
}

TEST_F(ViewTest, busyOverlaysBlockAtOnceAndTurnAfterASecond) {
    Connecting::show(true);
    const Node& turning = *Connecting::instance()->children()[0];
    EXPECT_TRUE(Connecting::instance()->stopsTouchAt({0, 0}));
    pass(0.9);
    // Asking again after 0.9 seconds must not restart the wait: at 1.1 seconds the wheel is
    // visible.
    Connecting::show(true);
    EXPECT_FALSE(turning.isVisible());
    pass(0.2);
    EXPECT_TRUE(turning.isVisible());
    // One false ends both calls with true, since they are not counted.
    Connecting::show(false);
    EXPECT_FALSE(Connecting::instance()->stopsTouchAt({0, 0}));

    // Leaving the stage stops the turning, and the same instance is used again, so it must start
    // anew when it is added.
    Connecting::instance()->removeFromParent();  // As a new login does.
    director.overlay()->addChild(Connecting::instance());
    EXPECT_TRUE(turning.children()[0]->isActing());
}

}  // namespace
