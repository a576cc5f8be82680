/*
 * Tells when a finger slides into an item, leaves it, has slid far enough across it or lifts
 * without having done so, and draws a fading trail behind the finger. The item accepts touches
 * that begin outside it, since sliding in is what it waits for. Three flags carry the state from
 * touch to lift: touching, slid in and completed. The trail is kept by a panel of its own, which
 * follows the touches independently and shortens itself every frame.
 */
#include "libs/UI/UISlidableItem.h"

#include "engine/input/Touch.h"

UISlidableItem::UISlidableItem(const std::vector<Ref<Node>>& nodes, Size size, Events events)
    : m_events(std::move(events)) {
    setAnchor({0.5f, 0.5f});
    setSize(size);
    for (const Ref<Node>& node : nodes) addChild(node, 100);
    setTouchPriority(-128);
    setTouchEnabled(true);
}

Ref<UISlidableItem> UISlidableItem::create(Ref<Node> node, Events events) {
    if (!node) return nullptr;
    const Size size = node->boxSize();
    // Puts the node's lower left corner at the item's origin: 200 by 100 with its anchor in the
    // middle goes to (100, 50).
    node->setPosition(size.width * node->anchor().x, size.height * node->anchor().y);
    return create(std::vector{node}, size, std::move(events));
}

Ref<UISlidableItem> UISlidableItem::create(const std::vector<Ref<Node>>& nodes, Size size, Events events) {
    return nodes.empty() ? nullptr : make<UISlidableItem>(nodes, size, std::move(events));
}

void UISlidableItem::onEnter() {
    Node::onEnter();
    constexpr int Panel = 101;
    // Each entry to the stage makes a fresh panel; without this they would pile up.
    removeChild(Panel);
    Ref<GesturePanel> panel = GesturePanel::create();
    panel->setPlacedByAnchor(true);
    panel->setPosition(size().middle());
    addChild(panel, Panel, Panel);
}

void UISlidableItem::tell(const std::function<void(UISlidableItem&)>& event) {
    // Keeps the item alive while the handler runs, even if that lets go of the last other
    // reference.
    const Ref<Node> keep(this);
    if (event) event(*this);
}

bool UISlidableItem::touchBegan(Touch& touch) {
    if (!m_enabled || !isVisibleInTree()) return false;
    // A touch that begins while another is held first closes the old one with its events.
    if (m_touching) touchEnded(touch);
    m_touching = true;
    return true;
}

void UISlidableItem::touchMoved(Touch& touch) {
    if (!isInside(touch)) {
        // After completion leaving is not told again, because slideOut came with the completion.
        if (!m_slidIn || m_completed) return;
        m_slidIn = false;
        return tell(m_events.slideOut);
    }
    if (!m_slidIn) {
        m_slidIn = true;
        // The way is measured from the first move inside, and anew after each leaving.
        m_slideStart = touch.place();
        return tell(m_events.slideIn);
    }
    const Vec2 way = touch.place() - m_slideStart;
    // On an item of 200 by 100, more than 60 points sideways or more than 30 up or down is enough.
    const bool farEnough = std::abs(way.x) > 0.3 * size().width || std::abs(way.y) > 0.3 * size().height;
    if (!farEnough || m_completed) return;
    // Stays set until the touch ends, so one touch completes at most once.
    m_completed = true;
    tell(m_events.slideOut);
    tell(m_events.completed);
}

void UISlidableItem::touchEnded(Touch& touch) {
    // Both answers are worked out before the flags are cleared, and the handlers then find the
    // item ready for a new touch. Lifting inside after a short slide tells slideOut, then missed;
    // a plain tap inside tells only missed.
    const bool slidOut = m_touching && m_slidIn && !m_completed;
    const bool missed = m_touching && !m_completed && m_enabled && isInside(touch);
    m_touching = m_slidIn = m_completed = false;
    if (slidOut) tell(m_events.slideOut);
    if (missed) tell(m_events.missed);
}

GesturePanel::GesturePanel() {
    setTouchPriority(-128);
    setTouchEnabled(true);
    everyFrame("trail", [this](double) { shorten(); });
}

bool GesturePanel::touchBegan(Touch& touch) {
    ++m_fingers;
    m_trail.push_back(touch.place());
    return true;
}

void GesturePanel::touchMoved(Touch& touch) {
    // With several fingers down the trail stops growing.
    if (!isVisible() || m_fingers > 1) return;
    const Vec2 way = touch.place() - touch.previous();
    // One dot for each whole point of the way: from (0, 0) to (30, 40) there are 50. A move
    // shorter than one point adds none, and the division is never reached.
    const int steps = static_cast<int>(way.length());
    for (int i = 0; i < steps; ++i)
        m_trail.push_back(touch.previous() + way * (static_cast<float>(i) / static_cast<float>(steps)));
}

void GesturePanel::touchEnded(Touch&) {
    m_fingers = std::max(0, m_fingers - 1);
    m_trail.clear();
}

// It vanishes soon after the finger stops.
void GesturePanel::shorten() {
    constexpr std::size_t PerFrame = 4, Longest = 400;
    // Takes four dots each frame, and more while over 400 remain: 300 become 296, 600 become 400.
    for (std::size_t i = 0; (i < PerFrame || m_trail.size() > Longest) && !m_trail.empty(); ++i)
        m_trail.pop_front();
}

void GesturePanel::draw(Canvas& canvas) const {
    // The trail is in world coordinates, so the panel's own transform is undone while drawing.
    const Transform outer = canvas.enter(toWorld().inverse());
    const float count = static_cast<float>(m_trail.size());
    for (std::size_t i = 0; i < m_trail.size(); ++i) {
        // Thickest in its middle.
        const float middle = std::floor(count / 2),
                    share = 1 - std::abs(static_cast<float>(i) - middle) / (count * 0.5f);
        const auto dot = [&](float size, Color color, int opacity) {
            canvas.fill({m_trail[i].x - size / 2, m_trail[i].y - size / 2, size, size}, color, opacity);
        };
        // The share runs from 0 at the start to 1 in the middle. There the yellow dot is 15 wide
        // and the white one 11, which leaves a rim of 2.
        dot(share * 10 + 5, {255, 255, 0}, static_cast<int>(share * 100 + 10));
        dot(share * 10 + 1, {255, 255, 255}, 255);
    }
    canvas.leave(outer);
}
