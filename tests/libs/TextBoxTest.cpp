/*
 * Types into a text box through the shared keyboard and checks what it accepts. A tap opens the
 * keyboard, text set by the program bypasses the limit, and typed text is cut to the room left.
 */
#include "engine/input/Keyboard.h"
#include "libs/UI/UITextBox.h"
#include "tests/support/Stage.h"

namespace {

class TextBoxTest : public StageTest {
protected:
    void SetUp() override {
        director.run(scene);
        scene->addChild(box);
        box->setPosition(640, 100);
        box->setMaxLenth(8);
        pass(0.1);
    }

    Ref<Node> scene = make<Node>();
    Ref<UITextBox> box = UITextBox::textFieldWithPlaceHolder("名字", {.size = 30, .box = {390, 45}});
};

TEST_F(TextBoxTest, takesSoManyCharactersAndKeepsWhatIsThere) {
    struct Case {
        const char* before;
        std::vector<const char*> typed;
        const char* after;
        bool isOpen = true;
    };
    // The limit of 8 counts characters, not bytes. Ten that were set stay, but nothing can be
    // added. A line break closes the keyboard, and what follows it is lost.
    for (const auto& [before, typed, after, isOpen] : {
             Case{"", {"一", "二", "三", "四", "五", "六", "七", "八", "九"}, "一二三四五六七八"},
             {"", {"一二三四五六七八九十"}, "一二三四五六七八"},
             {"abcdef", {"一二三四"}, "abcdef一二"},
             {"一二三四五六七八九十", {"x"}, "一二三四五六七八九十"},
             {"a", {"b\nc"}, "ab", false},
         }) {
        tap({640, 100});
        ASSERT_TRUE(box->hasKeyboard());
        box->setString(before);
        for (const char* text : typed) Keyboard::instance().type(text);
        EXPECT_EQ(box->text(), after);
        EXPECT_EQ(box->hasKeyboard(), isOpen);
    }
    box->setString("");
    EXPECT_EQ(box->shownText(), "名字");
}

}  // namespace
