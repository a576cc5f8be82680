#pragma once

#include "engine/input/EditBox.h"
#include "engine/text/Label.h"

// One line without a ground, for a name:
//     UITextBox::textFieldWithPlaceHolder(hint, {.size = 30, .box = {390, 45}})
// Takes what is pasted up to its first line break, then the keyboard closes.
class UITextBox : public EditBox {
public:
    UITextBox(std::string_view placeholder, const Label::Style& style);
    static Ref<UITextBox> textFieldWithPlaceHolder(std::string_view placeholder, const Label::Style& style) {
        return make<UITextBox>(placeholder, style);
    }

    void setMaxLenth(int characters) { setLongest(characters); }
    void setString(std::string_view text) { setText(text); }
    void onClickTrackNode(bool open) { open ? openKeyboard() : closeKeyboard(); }

    bool touchBegan(Touch& touch) override;
    void insertText(std::string_view text) override;
};
