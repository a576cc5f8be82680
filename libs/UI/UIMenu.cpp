#include "libs/UI/UIMenu.h"

#include "engine/input/Touch.h"

namespace {
long pressedSerial = -1;  // Of the last touch-down that a menu took.
}

UIMenu::UIMenu(std::initializer_list<Ref<MenuItem>> items) {
    setSwallowsTouches(false);
    for (const Ref<MenuItem>& item : items) addChild(item);
}

bool UIMenu::touchBegan(Touch& touch) {
    if (touch.beganSerial() == pressedSerial || !Menu::touchBegan(touch)) return false;
    pressedSerial = touch.beganSerial();
    m_dragged = false;
    return true;
}

void UIMenu::touchMoved(Touch& touch) {
    m_dragged = m_dragged || touch.place().distance(touch.start()) > DragDistance;
    if (m_dragged)
        select(nullptr);
    else
        Menu::touchMoved(touch);
}

void UIMenu::touchEnded(Touch& touch) {
    if (m_dragged)
        Menu::touchCancelled(touch);
    else
        Menu::touchEnded(touch);
}

void UIMenuItemImage::setSelectedScale(float scale) {
    setSelectedImage(nullptr);
    m_selectedScale = scale;
}

void UIMenuItemImage::setSelected(bool selected) {
    MenuItem::setSelected(selected);
    if (m_enlarged) m_enlarged->setScale(m_scaleBefore.x, m_scaleBefore.y);
    m_enlarged = selected && !face(Selected) ? face(Normal) : nullptr;
    if (!m_enlarged) return;
    m_scaleBefore = {m_enlarged->scaleX(), m_enlarged->scaleY()};
    m_enlarged->setScale(m_scaleBefore.x * m_selectedScale, m_scaleBefore.y * m_selectedScale);
}
