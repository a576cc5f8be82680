/*
 * Keeps the nodes that want touches in the order of asking and follows each finger from landing to
 * lifting. A landing goes down that order until a taker swallows it; what the finger does later
 * goes to its takers alone. Nodes may register, leave or be destroyed while they are being told,
 * so the loops run over copies and look again before each call.
 */
#include "engine/Touch.h"

#include <algorithm>

#include "engine/Node.h"

void Touches::add(Node& node) {
    const Handler handler{&node, &node, node.touchLevel(), ++m_serial};
    // Finds the first handler of the same or a higher priority: with 0, 0, 5 on the list, a new 0
    // goes to the front and a new 5 right before the old one.
    const auto place = std::find_if(m_handlers.begin(), m_handlers.end(),
                                    [&](const Handler& other) { return other.priority >= handler.priority; });
    m_handlers.insert(place, handler);
}

void Touches::remove(const Node& node) {
    std::erase_if(m_handlers, [&](const Handler& handler) { return handler.key == &node; });
    for (const auto& touch : m_touches)
        std::erase_if(touch->m_takers, [&](const Weak<Node>& taker) { return taker.get() == &node; });
}

void Touches::renew(Node& node) {
    // Unlike remove(), this leaves the node its touches under way.
    std::erase_if(m_handlers, [&](const Handler& handler) { return handler.key == &node; });
    add(node);
}

bool Touches::isRegistered(const Handler& handler) const {
    return handler.node && std::any_of(m_handlers.begin(), m_handlers.end(),
                                       [&](const Handler& other) { return other.key == handler.key; });
}

Ref<Touch> Touches::find(int finger) const {
    for (const auto& touch : m_touches)
        if (touch->finger() == finger) return touch;
    return nullptr;
}

void Touches::dispatch(const std::vector<FingerEvent>& events) {
    using Kind = FingerEvent::Kind;
    static long beganSerial = 0;  // One for the whole process: nobody ever sees the same twice.
    bool beganBefore = false;
    for (const FingerEvent& event : events) {
        Ref<Touch> touch = find(event.finger);
        if (event.kind == Kind::Began) {
            if (touch) continue;
            // Goes up once per call, at the first landing: two fingers landing together may both
            // get 7, one in a later call then gets 8.
            if (!beganBefore) ++beganSerial;
            beganBefore = true;
            touch = make<Touch>(event.finger, beganSerial, event.place);
            m_touches.push_back(touch);
            begin(touch);
            continue;
        }
        if (!touch) continue;
        touch->m_previous = touch->m_place;
        touch->m_place = event.place;
        // Done before the takers are told, so that isDown() no longer counts this finger in
        // touchEnded(), and a cancelAll() called from there doesn't send it again.
        if (event.kind != Kind::Moved) std::erase(m_touches, touch);
        const std::vector<Weak<Node>> takers = touch->m_takers;
        for (const Weak<Node>& taker : takers) {
            // Holds the node during the call, even if its handler drops the last other reference.
            const Ref<Node> node(taker.get());
            if (!node || std::none_of(touch->m_takers.begin(), touch->m_takers.end(),
                                      [&](const Weak<Node>& still) { return still.get() == node.get(); }))
                continue;  // It left the stage in the meantime.
            if (event.kind == Kind::Moved)
                node->touchMoved(*touch);
            else if (event.kind == Kind::Ended)
                node->touchEnded(*touch);
            else
                node->touchCancelled(*touch);
        }
    }
}

void Touches::begin(const Ref<Touch>& touch) {
    m_lastTakers.clear();
    const std::vector<Handler> handlers = m_handlers;
    for (const Handler& handler : handlers) {
        if (!isRegistered(handler)) continue;
        const Ref<Node> node(handler.node.get());
        // Set anew for each node, since an earlier one may have changed it. touchBegan() can still
        // overrule it through setSwallowed().
        touch->m_swallowed = node->swallowsTouches();
        if (!node->touchBegan(*touch)) continue;
        m_lastTakers.push_back(node);
        // A node that left the stage within its own touchBegan() counts among the last takers, but
        // hears no more of this finger.
        if (node->isOnStage()) touch->m_takers.push_back(node);
        if (touch->m_swallowed) break;
    }
}

void Touches::cancelAll() {
    std::vector<FingerEvent> events;
    for (const auto& touch : m_touches)
        events.push_back({FingerEvent::Kind::Cancelled, touch->finger(), touch->place()});
    dispatch(events);
}

bool Touches::reaches(const Node& node, Vec2 place) const {
    const auto isAtOrAbove = [&](const Handler& handler) {
        return handler.key == &node || node.isBelow(*handler.key);
    };
    // What takes no touches, a notice say, needs no way to it.
    if (std::none_of(m_handlers.begin(), m_handlers.end(), isAtOrAbove)) return true;
    // The order of asking decides: a node that stops touches matters only if it is asked before
    // `node` and everything above it.
    for (const Handler& handler : m_handlers) {
        if (isAtOrAbove(handler)) return true;
        if (handler.node && handler.node->stopsTouchAt(place)) return false;
    }
    return true;
}
