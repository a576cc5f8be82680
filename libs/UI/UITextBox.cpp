#include "libs/UI/UITextBox.h"

#include "engine/Director.h"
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
    const std::size_t end = text.find('\n');
    EditBox::insertText(text.substr(0, end));
    if (end != std::string_view::npos) pressReturn();
}

void UITextBox::keyboardCovers(Rect keyboard) {
    if (Node* moved = m_movedScene) moved->setPosition(0, 0);
    m_movedScene = nullptr;
    Node* scene = Director::instance().runningScene();
    const Rect box = worldBox();
    if (!scene || !box.intersects(keyboard)) return;
    scene->setPosition(0, keyboard.top() - box.y);
    m_movedScene = scene;
}

void UITextBox::keyboardLeft() {
    keyboardCovers({});
    EditBox::keyboardLeft();
}
