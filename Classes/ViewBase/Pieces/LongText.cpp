/*
 * Hangs a rich text from the top of its holder, and puts it into a scroll area only when it is
 * higher than the holder.
 */
#include "Classes/ViewBase/Pieces/LongText.h"

#include <algorithm>

#include "libs/UI/scrolling/UIScroll.h"

void showLongText(Node* holder, const std::string& text, RichText::Style style) {
    if (!holder) return;
    const Size window = holder->size();
    style.width = window.width;
    const Ref<RichText> words = RichText::createText(text, style);
    // In a window 200 high, a text of 150 hangs from 200, and one of 500 from 500, the top of the
    // scrolled container.
    const float height = std::max(window.height, words->size().height);
    words->setAnchor({0, 1});
    words->setPosition(0, height);
    holder->removeAllChildren();
    if (height == window.height) return holder->addChild(words);

    const Ref<UIScroll> scroll = UIScroll::create();
    scroll->enableScrollX(false);
    scroll->setAnchor({0, 0});
    scroll->setSize(window);
    scroll->setContainerSize({window.width, height});
    scroll->addNode(words);
    scroll->setScrollProgressY(0);
    holder->addChild(scroll);
}
