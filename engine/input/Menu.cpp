/*
 * Shows buttons by one of three pictures and turns touches into presses. A menu follows one finger
 * at a time: its landing selects an item, sliding may change the selection, and lifting activates
 * what is still selected. A control button does the same for itself alone. Both let go of the
 * selected look before a handler runs, because a handler may take them off the stage.
 */
#include "engine/input/Menu.h"

#include <algorithm>

#include "engine/Director.h"
#include "engine/input/Touch.h"
#include "engine/text/Label.h"

MenuItem::MenuItem(Ref<Node> normal, Ref<Node> selected, Ref<Node> disabled) {
    setAnchor({0.5f, 0.5f});
    setFace(Normal, normal);
    setFace(Selected, selected);
    setFace(Disabled, disabled);
}

void MenuItem::setFace(Face face, Ref<Node> picture) {
    // The normal picture given again for another state adds no second child; a state whose slot is
    // empty falls back to the normal face in showFace().
    if (picture && picture == m_faces[Normal - 1]) return;
    Ref<Node>& slot = m_faces[face - 1];
    if (picture != slot) {
        if (slot) removeChild(slot.get());
        slot = picture;
        if (picture) addChild(picture, 0, face);
    }
    if (!picture) return showFace();
    if (face == Normal) setSize(picture->boxSize());
    for (const Ref<Node>& other : m_faces) {
        if (!other) continue;
        other->setAnchor({0.5f, 0.5f});
        other->setPlacedByAnchor(true);
        other->setPosition(size().middle());
    }
    showFace();
}

void MenuItem::showFace() {
    Node* shown = m_faces[Normal - 1];
    if (!m_enabled && m_faces[Disabled - 1])
        shown = m_faces[Disabled - 1];
    else if (m_enabled && m_selected && m_faces[Selected - 1])
        shown = m_faces[Selected - 1];
    for (const Ref<Node>& picture : m_faces)
        if (picture) picture->setVisible(picture == shown);
}

void MenuItem::activate() {
    if (!m_enabled || !m_handler) return;
    // The handler may remove the button; this keeps it alive until the handler has returned.
    const Ref<MenuItem> keep(this);
    const Handler handler = m_handler;  // It may be replaced while it runs.
    handler(*this);
}

void MenuItem::setEnabled(bool enabled) {
    m_enabled = enabled;
    showFace();
}

void MenuItem::setSelected(bool selected) {
    m_selected = selected;
    showFace();
}

bool MenuItem::isInside(Vec2 inWorld) const {
    return Node::isInside(inWorld) || std::ranges::any_of(children(), [=](const Ref<Node>& child) {
               return child->isVisible() && dynamic_cast<Label*>(child.get()) && child->isInside(inWorld);
           });
}

void MenuItem::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (const Ref<Node>& picture : m_faces)
        if (picture) picture->setOpacity(opacity);
}

void MenuItem::setColor(Color color) {
    Node::setColor(color);
    for (const Ref<Node>& picture : m_faces)
        if (picture) picture->setColor(color);
}

void MenuItem::visit(Canvas& canvas) const {
    const bool outer = canvas.isDull();
    // Grey is handed down through the canvas: a dull parent keeps a ready button grey, and the old
    // value comes back afterwards so that what is drawn next isn't affected.
    canvas.setDull(outer || isDull());
    Node::visit(canvas);
    canvas.setDull(outer);
}

Menu::Menu() {
    setPosition(Director::DesignSize.middle());
    setSwallowsTouches(true);
    setTouchPriority(-128);
    setTouchEnabled(true);
}

// Holds even while the menu tracks a finger and touchBegan() refuses another, so that
// Touches::begin() lets a second finger go no further when it lands on an item.
bool Menu::stopsTouchAt(Vec2 inWorld) const {
    return isTouchEnabled() && swallowsTouches() && isVisibleInTree() && itemAt(inWorld);
}

MenuItem* Menu::itemAt(Vec2 inWorld) const {
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        auto* item = dynamic_cast<MenuItem*>(child->get());
        if (item && item->isVisible() && item->isEnabled() && item->isInside(inWorld)) return item;
    }
    return nullptr;
}

void Menu::select(MenuItem* item) {
    if (item == m_selected.get()) return;
    if (m_selected) m_selected->setSelected(false);
    m_selected = item;
    if (item) item->setSelected(true);
}

bool Menu::touchBegan(Touch& touch) {
    if (m_tracking || !isVisibleInTree()) return false;
    MenuItem* item = itemAt(touch.place());
    if (!item) return false;
    m_tracking = true;
    select(item);
    return true;
}

// A finger may slide on to another item, but not to one under a cover that it could not have landed on.
void Menu::touchMoved(Touch& touch) {
    // Off the items this is null, which drops the selection but not the tracking, so the finger
    // can slide back on.
    MenuItem* item = itemAt(touch.place());
    if (item == m_selected.get()) return;
    select(item && Director::instance().touches().reaches(*item, touch.place()) ? item : nullptr);
}

void Menu::touchEnded(Touch&) {
    const Ref<MenuItem> item(m_selected.get());
    // The state is reset before activate(), after which the menu itself may be gone and isn't
    // touched again.
    m_tracking = false;
    select(nullptr);
    if (item) item->activate();
}

void Menu::touchCancelled(Touch&) {
    m_tracking = false;
    select(nullptr);
}

void Menu::onExit() {
    Layer::onExit();
    // A menu that left while tracking could otherwise refuse new touches after its return.
    m_tracking = false;
    select(nullptr);
}

ControlButton::ControlButton(Ref<Node> normal) : MenuItem(normal) {
    setSwallowsTouches(true);
    setTouchPriority(-128);
    setTouchEnabled(true);
}

bool ControlButton::touchBegan(Touch& touch) {
    if (!isEnabled() || !isVisibleInTree() || !isInside(touch)) return false;
    setSelected(true);
    return true;
}

void ControlButton::touchEnded(Touch& touch) {
    setSelected(false);
    if (isInside(touch)) activate();
}
