/*
 * Slides a node up and down inside a clipping window. A touch that begins inside is taken and its
 * height kept in m_held; moves then shift m_inner by the finger's way, clamped between the limits,
 * whichever is larger.
 */
#include "libs/UI/scrolling/UIClippingLayer.h"

#include "engine/ClipNode.h"
#include "engine/input/Touch.h"

UIClippingLayer::UIClippingLayer(Ref<Node> content, Size size, float moveYUp, float moveYDown)
    : m_window(make<ClipRect>(size)),
      m_inner(make<Node>()),
      m_content(content),
      m_up(moveYUp),
      m_down(moveYDown) {
    setSize(size);
    addChild(m_window, 1);
    m_window->addChild(m_inner, 1);
    if (content) {
        content->setPosition(0, -100);
        m_inner->addChild(content);
    }
    setTouchPriority(-128);
    setTouchEnabled(true);
}

bool UIClippingLayer::touchBegan(Touch& touch) {
    if (!isVisibleInTree() || !isInside(touch)) return false;
    m_held = touch.place().y;
    return true;
}

void UIClippingLayer::touchMoved(Touch& touch) {
    if (m_fixed || !isInside(touch)) return;
    // With limits 0 and 100, m_inner at 90 and the finger 30 higher, y is 120 and m_inner stops at
    // 100.
    const float y = m_inner->position().y + touch.place().y - m_held;
    m_inner->setPosition(m_inner->position().x,
                         std::clamp(y, std::min(m_up, m_down), std::max(m_up, m_down)));
    // Beyond a limit the finger has to come back to where it was met.
    if (y == m_inner->position().y) m_held = touch.place().y;
}
