/*
 * Turns a label's style into an edit box that lets touches pass on to what lies below, and treats
 * a line break in inserted text as the return key.
 */
#include "libs/UI/UITextBox.h"

#include "engine/Sprite.h"

namespace {
constexpr int LongestText = 29;
}

UITextBox::UITextBox(std::string_view placeholder, const Label::Style& style) : EditBox(style.box) {
    setFont(style.font, style.size);
    setAlign(style.alignX);
    setPlaceholder(placeholder);
    setMaxLenth(LongestText);
    setSwallowsTouches(false);
}

bool UITextBox::touchBegan(Touch& touch) { return isEnabled() && isVisibleInTree() && isInside(touch); }

void UITextBox::insertText(std::string_view text) {
    // Without a break this is npos, and substr() takes the whole text.
    const std::size_t end = text.find('\n');
    EditBox::insertText(text.substr(0, end));
    if (end != std::string_view::npos) pressReturn();
}
