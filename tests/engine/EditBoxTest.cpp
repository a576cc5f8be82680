/*
 * Drives edit boxes through taps and a simulated keyboard and compares the events they report with
 * an expected string. The handlers of each box add its name and a sign to one shared log: + for
 * began, ~ for changed, ! for a return by key and - for any other end. The order of signs
 * therefore shows which box had the keyboard and when it passed on, and each expected string holds
 * what came since the last take().
 */
#include "engine/input/EditBox.h"

#include "engine/Sprite.h"
#include "tests/support/Stage.h"

namespace {

class EditBoxTest : public StageTest {
protected:
    // The handlers keep their own copy of the name, since they run long after this call has
    // returned.
    Ref<EditBox> box(std::string name, Vec2 place) {
        Ref<EditBox> box = make<EditBox>(Size{200, 40});
        box->setPosition(place);
        box->setEvents({.began = [this, name] { log += name + "+ "; },
                        .changed = [this, name] { log += name + "~ "; },
                        .returned = [this, name](bool byKey) { log += name + (byKey ? "! " : "- "); }});
        scene->addChild(box);
        return box;
    }
    void SetUp() override { director.run(scene); }
    Keyboard& keyboard = Keyboard::instance();
    Ref<Node> scene = make<Node>();
};

TEST_F(EditBoxTest, theKeyboardGoesWhereTheFingerSays) {
    const Ref<EditBox> name = box("name", {200, 200}), word = box("word", {200, 300});
    tap({200, 200});
    keyboard.type("ab");
    tap({200, 300});
    keyboard.type("c");
    keyboard.pressReturn();
    keyboard.type("nobody's");
    EXPECT_EQ(take(), "name+ name~ name- word+ word~ word! ");
    // Text set by code raises no changed event, so a handler that sets the text can't call itself
    // in a circle.
    name->setText("by code");
    EXPECT_EQ(take(), "");
    EXPECT_EQ(word->text(), "c");

    tap({200, 200});
    // Leaving the scene ends the edit as a return without a key. The test still holds the box, so
    // the x typed next would show in the log if it arrived.
    name->removeFromParent();
    keyboard.type("x");
    EXPECT_EQ(take(), "name+ name- ");
    word->openKeyboard();
    word->setEnabled(false);
    EXPECT_EQ(take(), "word+ word- ");
    tap({200, 300});
    EXPECT_EQ(take(), "");
}

TEST_F(EditBoxTest, tabGoesRoundTheFieldsInTheOrderOfReading) {
    box("low", {200, 200});
    box("right", {500, 400});
    box("hidden", {200, 300})->setVisible(false);
    box("left", {200, 400})->openKeyboard();
    // Upper rows come first, y growing upwards, and each row goes from left to right: left, right,
    // low, then round to left. The invisible box is passed over.
    for (int i = 0; i < 3; ++i) keyboard.pressTab();
    EXPECT_EQ(take(), "left+ left- right+ right- low+ low- left+ ");
}

TEST_F(EditBoxTest, thePageMakesRoomUntilTheKeyboardHasGone) {
    const Ref<EditBox> low = box("low", {200, 100}), middle = box("middle", {200, 330}),
                       high = box("high", {200, 600});
    // The keyboard covers 400 from the bottom, and the page is expected to lift the field 8 above
    // it.
    constexpr float free = 408;
    const auto cover = [&](float height) { keyboard.cover({0, 0, 1280, height}); };
    tap({200, 100});
    cover(50);
    EXPECT_EQ(scene->position(), Vec2()) << "the keyboard does not reach the field";
    cover(400);
    EXPECT_FLOAT_EQ(low->worldBox().y, free);
    // A phone says nothing more while the fields change.
    tap(middle->worldBox().middle());
    EXPECT_FLOAT_EQ(middle->worldBox().y, free);
    tap(high->worldBox().middle());
    EXPECT_EQ(scene->position(), Vec2());
    // No new cover() comes here, so the page has to move by the height it was told last.
    low->openKeyboard();
    low->closeKeyboard();
    EXPECT_FLOAT_EQ(low->worldBox().y, free) << "it may only be about to change its field";

    // What a finger has pressed stays below it.
    touch(FingerEvent::Kind::Began, {900, 600});
    cover(0);
    pass(0.1);
    EXPECT_FLOAT_EQ(low->worldBox().y, free);
    touch(FingerEvent::Kind::Ended, {900, 600});
    pass(0.1);
    EXPECT_EQ(scene->position(), Vec2());
}

TEST_F(EditBoxTest, aTapBringsBackAKeyboardThatWasPutAway) {
    keyboard.onWantedAgain = [this] { log += "again "; };
    box("name", {200, 200});
    for (int i = 0; i < 3; ++i) tap({200, 200});
    EXPECT_EQ(take(), "name+ again again ");
    // The keyboard outlives the test, and the handler holds a pointer to this fixture.
    keyboard.onWantedAgain = nullptr;
}

TEST_F(EditBoxTest, takesComposedTextAndKeepsToItsLength) {
    const Ref<EditBox> name = box("name", {200, 200});
    // The limit counts characters, not bytes: of 你好 and 世界人 together the first four stay. The !
    // then finds no room and raises no event, so the log shows three changes, two typed and one
    // erased.
    name->setLongest(4);
    name->openKeyboard();
    keyboard.compose("ni hao");
    EXPECT_EQ(name->shownText(), "ni hao");
    EXPECT_EQ(name->text(), "");
    keyboard.type("你好");
    EXPECT_EQ(name->shownText(), "你好");
    keyboard.type("世界人");
    EXPECT_EQ(name->text(), "你好世界");
    keyboard.type("!");
    keyboard.backspace();
    EXPECT_EQ(name->text(), "你好世");
    name->setPassword(true);
    EXPECT_EQ(name->shownText(), "●●●");
    EXPECT_EQ(take(), "name+ name~ name~ name~ ");
}

TEST_F(EditBoxTest, keepsAWordThatNobodyFinishedAndNoBlankBehindIt) {
    const Ref<EditBox> name = box("name", {200, 200}), password = box("password", {200, 300});
    password->setPassword(true);
    // Opening the password field ends the edit of the name field, which takes in its unfinished
    // word by that. Both hold " liu bei " then, but only the password keeps its outer blanks.
    for (EditBox* field : {name.get(), password.get()}) {
        field->openKeyboard();
        keyboard.type(" liu ");
        keyboard.compose("bei ");
    }
    password->closeKeyboard();
    EXPECT_EQ(name->text(), "liu bei");
    EXPECT_EQ(name->shownText(), "liu bei");
    EXPECT_EQ(password->text(), " liu bei ");
}

}  // namespace
