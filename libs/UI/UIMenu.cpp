/*
 * Presses buttons without keeping the touch from a list beneath them. Menus and buttons that stand
 * alone share the serial of the last touch-down taken, so one finger presses only one of them. A
 * long drag ends the press in both, and lifting the finger then activates nothing.
 */
#include "libs/UI/UIMenu.h"

#include <utility>

#include "engine/input/Touch.h"

namespace {
long pressedSerial = -1;  // Of the last touch-down that a menu took.
}

UIMenu::UIMenu(std::initializer_list<Ref<MenuItem>> items) {
    setSwallowsTouches(false);
    for (const Ref<MenuItem>& item : items) addChild(item);
}

bool UIMenu::touchBegan(Touch& touch) {
    // The serial is noted only after the base menu has accepted the touch, so a menu that was
    // missed leaves it to others.
    if (touch.beganSerial() == pressedSerial || !Menu::touchBegan(touch)) return false;
    pressedSerial = touch.beganSerial();
    m_dragged = false;
    return true;
}

void UIMenu::touchMoved(Touch& touch) {
    // Once set it stays for this touch: a finger that comes back does not press again.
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
    // A selected picture would take precedence over the scale.
    setSelectedImage(nullptr);
    m_selectedScale = scale;
}

void UIMenuItemImage::setSelected(bool selected) {
    MenuItem::setSelected(selected);
    // The old scale comes back first, so selecting twice gives 1.1 and not 1.21.
    if (m_enlarged) m_enlarged->setScale(m_scaleBefore.x, m_scaleBefore.y);
    m_enlarged = selected && !face(Selected) ? face(Normal) : nullptr;
    if (!m_enlarged) return;
    m_scaleBefore = {m_enlarged->scaleX(), m_enlarged->scaleY()};
    m_enlarged->setScale(m_scaleBefore.x * m_selectedScale, m_scaleBefore.y * m_selectedScale);
}

void UIMenuItemImage::onEnter() {
    constexpr int LikeMenus = -128;
    const bool isAlone = !dynamic_cast<Menu*>(parent());
    // A priority other than 0 was set on purpose and stays.
    if (isAlone && touchPriority() == 0) setTouchPriority(LikeMenus);
    setTouchEnabled(isAlone);
}

void UIMenuItemImage::onExit() {
    // Otherwise the button would come back still held and refuse every touch.
    if (std::exchange(m_held, false)) setSelected(false);
}

bool UIMenuItemImage::touchBegan(Touch& touch) {
    if (m_held || touch.beganSerial() == pressedSerial) return false;
    if (!isEnabled() || !isVisibleInTree() || !isInside(touch)) return false;
    pressedSerial = touch.beganSerial();
    m_held = true;
    setSelected(true);
    return true;
}

void UIMenuItemImage::touchMoved(Touch& touch) {
    if (touch.place().distance(touch.start()) > UIMenu::DragDistance || !isInside(touch)) setSelected(false);
}

void UIMenuItemImage::touchEnded(Touch& touch) {
    // Read first, since cancelling clears the selection.
    const bool isPressed = isSelected();
    touchCancelled(touch);
    if (isPressed) activate();
}

void UIMenuItemImage::touchCancelled(Touch&) {
    m_held = false;
    setSelected(false);
}
