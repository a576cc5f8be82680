/*
 * Plays pages, dialogs and buttons through simulated time and touches, and checks what reacts and
 * in which order. Pages and handlers append words to one log; take() returns what was added since
 * it was last called, so a forgotten take() spoils the next comparison. pass() moves the clock on,
 * which is what lets transitions, closing animations and delayed overlays finish. Most checks
 * therefore come in pairs, one right after an action and one after the time it needs.
 */
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWPrompt.h"
#include "engine/Menu.h"
#include "libs/UI/UIMenu.h"
#include "tests/support/Game.h"

namespace {

using Kind = FingerEvent::Kind;

class ViewTest : public GameTest {
protected:
    // Logs its own life: "a- " when it is replaced, "~a " when it is destroyed, "a lost 7 " when a
    // child leaves with the value 7. The log is held by reference and written even in the
    // destructor, so it must outlive the pages, including those a cache still keeps.
    struct Page : VScene {
        Page(std::string& log, std::string word, std::string name = {})
            : VScene(std::move(name)), m_log(log), m_word(word) {}
        ~Page() override { m_log += "~" + m_word + ' '; }
        void onSceneWillBeReplaced() override { m_log += m_word + "- "; }
        void onChildExit(View*, const JsonValue& value) override {
            m_log += m_word + " lost " + value.write() + ' ';
        }
        std::string& m_log;
        std::string m_word;
    };
    struct Dialog : VWidget {
        explicit Dialog(const Manner& manner) : VWidget(manner) {}
    };
    // Makes a page without showing it. When the caller drops the Ref, the page lives on only as
    // long as the view code holds it, which is what makes "~" entries meaningful.
    Ref<Page> page(std::string word, std::string name = {}) {
        return make<Page>(log, std::move(word), std::move(name));
    }
};

TEST_F(ViewTest, oneChangeOfPageAtATime) {
    page("a")->runScene();
    const Ref<Page> b = page("b"), c = page("c"), d = page("d");
    b->runScene();
    c->runScene();        // A second tap: dropped.
    d->runSceneSurely();  // A new login: waits.
    // The new page counts as running as soon as its change starts; the loading overlay covers the
    // rest of it.
    EXPECT_EQ(VScene::running(), b.get());
    EXPECT_TRUE(Loading::instance()->isVisible());
    pass(0.25);
    EXPECT_EQ(VScene::running(), d.get());
    pass(0.25);
    EXPECT_FALSE(Loading::instance()->isVisible());
    EXPECT_FALSE(VScene::isTransiting());
    // There is no "~b " because the test still holds b; being gone and being destroyed are
    // different states.
    EXPECT_EQ(take(), "a- ~a b- ");
    EXPECT_TRUE(b->isGone());
    EXPECT_FALSE(c->isGone()) << "it was never shown";
}

TEST_F(ViewTest, keepsTheLastPagesAndOneOfEachName) {
    for (const char* word : {"first", "a", "b", "c", "d"}) {
        page(word)->runScene();
        pass(0.3);
    }
    // The first page is destroyed as soon as it is left. Later ones are kept for a while: a goes
    // when d arrives, while b and c stay.
    EXPECT_EQ(take(), "first- ~first a- b- c- ~a ");
    page("city1", "VCity")->runScene();
    pass(0.3);
    page("city2", "VCity")->runScene();
    pass(0.3);
    // city2 bears the same name as city1, so city1 is destroyed at once although b, c and d are
    // still kept.
    EXPECT_EQ(take(), "d- city1- ~city1 ");
    VScene::removeUnusedCache();
    pass(0.1);
    // Clearing the cache spares city2, which is on show.
    EXPECT_EQ(take(), "~b ~c ~d ");
}

TEST_F(ViewTest, pushedPageLeavesTheOneBelowAlive) {
    const Ref<Page> below = page("below"), above = page("above");
    below->runScene();
    above->pushScene(JsonValue::object({{"from", "element"}}));
    page("double tap")->pushScene();
    // Two, not three: the second push came while the first was still under way and was dropped.
    EXPECT_EQ(director.sceneCount(), 2);
    EXPECT_FALSE(below->isGone());
    EXPECT_EQ(above->value()["from"].asText(), "element");
    // A page that is not on top can't pop the one above it.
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
    // Puts a 100 by 100 button into the parent, at the middle of the screen. The word is captured
    // by value because the handler outlives this call.
    const auto button = [&](Node& parent, std::string word) {
        Ref<Node> face = make<Node>();
        face->setSize({100, 100});
        Ref<UIMenuItemImage> item = UIMenuItemImage::create(face);
        item->setHandler([this, word](MenuItem&) { log += word + ' '; });
        parent.addChild(UIMenu::createWithItem(item));
    };
    button(*below, "below");
    const Ref<Dialog> dialog =
        make<Dialog>(VWidget::Manner{.swallow = true, .hide = VWidget::Animation::Scale, .modal = true});
    button(*dialog, "inside");
    dialog->addTo(below, JsonValue(7));
    EXPECT_EQ(below->childCount(), 3) << "menu, shade, dialog";
    tap(View::SCREEN_CENTER());
    dialog->exit();
    // A second exit must not report to the page again; the log below has a single "page lost 7".
    dialog->exit();
    tap(View::SCREEN_CENTER());
    EXPECT_EQ(take(), "inside ") << "nothing reacts while it leaves";
    pass(0.4);
    // The value given to addTo comes back to the parent once the closing animation is over, and
    // the shade has gone with the dialog.
    EXPECT_EQ(take(), "page lost 7 ");
    EXPECT_EQ(below->childCount(), 1);
    tap(View::SCREEN_CENTER());
    EXPECT_EQ(take(), "below ");
}

TEST_F(ViewTest, aDialogWaitsUnderAPushedPageForItsAnswer) {
    // Opens a question on the page and waits until it can be tapped. The answer handler logs "yes"
    // or "no", so a missing or doubled answer would show.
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
    // Neither covering nor uncovering the page counts as leaving: the page below logs nothing and
    // the question stays unanswered.
    EXPECT_EQ(take(), "above- ");
    tap(member(*dialog, "m_pMenuItemOK").node());
    pass(0.4);
    // The page hears of the exit before the answer arrives. The value is null since addTo got
    // none.
    EXPECT_EQ(take(), "below lost null yes ");

    ask(*below)->removeFromParent();
    // Removal without a tap answers "no" at once, with no time passing.
    EXPECT_EQ(take(), "below lost null no ") << "thrown away";
    EXPECT_EQ(below->childCount(), 0) << "the shade, too";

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
        // The answer is tied to the asker, so it is delivered only if that dialog is still there.
        confirm("?", {asker.get(), [this](Dialog&) { log += "yes "; }});
        pass(0.3);
        // The Ref keeps the asker in memory; being removed from its parent is enough to silence
        // the answer.
        if (!isThere) asker->removeFromParent();
        // Discards the page's note about the asker's removal, so that only the answer is compared.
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
    // Fetched after the picture was changed, so the checks look at the face that is now in use.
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
    for (const char* word : {"below", "above"}) {
        Ref<Node> face = make<Node>();
        face->setSize({200, 200});
        Ref<UIMenuItemImage> item = UIMenuItemImage::create(face);
        item->setHandler([this, word](MenuItem&) { log += std::string(word) + ' '; });
        scene->addChild(UIMenu::createWithItem(item));
    }
    // A finger may stray 20 points and still press; 21 cancels the press for good, even though it
    // stays within the 200-point face and comes back. The button underneath gets nothing either.
    for (const float way : {20.f, 21.f}) {
        touch(Kind::Began, {640, 360});
        touch(Kind::Moved, {640 + way, 360});
        touch(Kind::Moved, {640, 360});
        touch(Kind::Ended, {640, 360});
        EXPECT_EQ(take(), way == 20.f ? "above " : "") << way;
    }
}

TEST_F(ViewTest, aLongMessageLeavesTheButtonFree) {
    std::string message;
    // Thirty sentences of 14 characters make 420, far more than a short prompt holds.
    for (int i = 0; i < 30; ++i) message += "服务器正在维护，请稍后再试。";
    const Ref<VWPrompt> prompt = VWPrompt::createFromCCB(nullptr, {.body = message});
    const Rect button = member(*prompt, "m_pMenuItemOK").as<Node>()->worldBox();
    // y is the lower edge, so the prompt's last child must lie wholly above the button.
    EXPECT_GE(prompt->children().back()->worldBox().y, button.top());
}

TEST_F(ViewTest, busyOverlaysBlockAtOnceAndTurnAfterASecond) {
    Connecting::show(true);
    const Node& turning = *Connecting::instance()->children()[0];
    EXPECT_TRUE(Connecting::instance()->stopsTouchAt({0, 0}));
    pass(0.9);
    // Asking again must not restart the delay: 0.9 and 0.2 seconds make 1.1, enough to turn,
    // whereas a restarted clock would stand at 0.2.
    Connecting::show(true);
    EXPECT_FALSE(turning.isVisible());
    pass(0.2);
    EXPECT_TRUE(turning.isVisible());
    // One call ends the overlay although it was asked for twice; requests are not counted.
    Connecting::show(false);
    EXPECT_FALSE(Connecting::instance()->stopsTouchAt({0, 0}));
}

}  // namespace
