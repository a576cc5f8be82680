/*
 * Follows a press from the first touch to its end and swaps the pictures meanwhile. m_touching
 * says that a finger is down, m_pressed that its press still counts; dragging too far clears only
 * the second. Lifting, cancelling, dragging and leaving the stage all lead to endPress(), which
 * reports the end once.
 */
#include "libs/UI/UITouchableItem.h"

#include "engine/input/Touch.h"
#include "libs/UI/UIMenu.h"

UITouchableItem::UITouchableItem(Ref<Node> normal, Ref<Node> touching, Events events)
    : m_events(std::move(events)) {
    setAnchor({0.5f, 0.5f});
    setTouchPriority(-128);
    setTouchEnabled(true);
    setNormalItem(normal);
    setTouchingItem(touching);
}

Ref<UITouchableItem> UITouchableItem::createArea(Size size, Events events) {
    const Ref<UITouchableItem> item = create(areaOf(size), nullptr, std::move(events));
    item->ignoreDragging(false);
    return item;
}

Ref<Node> UITouchableItem::areaOf(Size size) {
    const Ref<Node> area = make<Node>();
    area->setSize(size);
    return area;
}

void UITouchableItem::put(Ref<Node>& slot, Ref<Node> node) {
    // The node that is already there is only measured and centred again.
    if (node != slot) {
        if (slot) removeChild(slot.get());
        slot = node;
        if (node) addChild(node);
    }
    if (!node) return;
    // The normal picture decides the size; the touching one does so only while there is no normal
    // one.
    if (node == m_normalItem || !m_normalItem) setSize(node->boxSize());
    node->setPlacedByAnchor(true);
    node->setAnchor({0.5f, 0.5f});
    for (const Ref<Node>& each : {m_normalItem, m_touchingItem})
        if (each) each->setPosition(size().middle());
}

void UITouchableItem::setNormalItem(Ref<Node> node) {
    put(m_normalItem, node);
    // A picture that is exchanged during a press has to take up the pressed look at once.
    showTouching(m_touching && m_pressed);
}

void UITouchableItem::setTouchingItem(Ref<Node> node) {
    put(m_touchingItem, node);
    showTouching(m_touching && m_pressed);
}

void UITouchableItem::showTouching(bool touching) {
    // Without a touching picture the normal one stays visible during the press.
    if (m_normalItem) m_normalItem->setVisible(!touching || !m_touchingItem);
    if (m_touchingItem) m_touchingItem->setVisible(touching);
}

bool UITouchableItem::touchBegan(Touch& touch) {
    if (!isVisibleInTree() || !isInside(touch)) return false;
    if (m_touching) {  // A second finger.
        m_touching = false;
        return false;
    }
    m_touching = m_pressed = true;
    // What `began` does may drop the last other reference to this item.
    const Ref<Node> keep(this);
    showTouching(true);
    if (m_events.began) m_events.began(*this);
    return true;
}

void UITouchableItem::touchMoved(Touch& touch) {
    if (!m_dragIgnored && touch.place().distance(touch.start()) > UIMenu::DragDistance) endPress(false);
}

void UITouchableItem::touchEnded(Touch&) {
    m_touching = false;
    endPress(true);
}

void UITouchableItem::touchCancelled(Touch&) {
    m_touching = false;
    endPress(false);
}

void UITouchableItem::onExit() {
    Node::onExit();
    m_touching = false;
    endPress(false);
}

void UITouchableItem::endPress(bool isTap) {
    showTouching(false);
    // Cleared before the events are told: one that takes the item off the stage comes back here
    // through onExit(), and must not end the press twice.
    if (!std::exchange(m_pressed, false)) return;
    const Ref<Node> keep(this);
    const Events events = m_events;  // They may be replaced by what they do.
    if (isTap && events.tapped) events.tapped(*this);
    if (events.ended) events.ended(*this);
}
