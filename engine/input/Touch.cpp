/*
 * Follows each finger from landing to lifting and tells the nodes that took it. dispatch() sends a
 * landing to begin(), which asks the handlers in order until one swallows it, and whatever comes
 * later to carryOn(), which tells just those who took it. Since a node may change the stage or the
 * touches when it is called, the loops that call nodes run over copies and check again before each
 * call. overtake() marks fingers and the last tap when something opens, which turns a later lift
 * into a cancel and lets a second tap reach nobody.
 */
#include "engine/input/Touch.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/Director.h"
#include "engine/Node.h"

namespace {

void collectHandlers(Node& node, std::vector<Ref<Node>>& handlers) {
    // Children in reverse, before the node itself, give front to back; the stable sort in
    // handlers() keeps that order among equal levels.
    for (const Ref<Node>& child : node.children() | std::views::reverse) collectHandlers(*child, handlers);
    if (node.isTouchEnabled()) handlers.emplace_back(&node);
}

}  // namespace

bool Touch::isTakenBy(const Node& node) const {
    return std::ranges::any_of(m_takers, [&](const Weak<Node>& taker) { return taker.get() == &node; });
}

bool Touch::dropTaker(const Node& node) {
    return std::erase_if(m_takers, [&](const Weak<Node>& taker) { return taker.get() == &node; }) > 0;
}

std::vector<Ref<Node>> Touches::handlers() {
    std::vector<Ref<Node>> handlers;
    for (Node* root : Director::instance().rootsFromTheFront()) collectHandlers(*root, handlers);
    std::ranges::stable_sort(handlers, {}, [](const Ref<Node>& node) { return node->touchLevel(); });
    return handlers;
}

void Touches::release(const Node& node) {
    for (const auto& touch : m_touches) touch->dropTaker(node);
}

void Touches::cancelFor(Node& node) {
    // A copy, because touchCancelled() may come back here and change the list. The taker is
    // dropped before it is told, so it hears of the cancel once.
    const std::vector<Ref<Touch>> touches = m_touches;
    for (const auto& touch : touches)
        if (touch->dropTaker(node)) node.touchCancelled(*touch);
}

void Touches::cancelBelow(const Node& part) {
    // Collected first, as cancelFor() changes the taker lists. A node that holds two fingers is
    // listed twice, and its second turn finds nothing left.
    std::vector<Ref<Node>> holders;
    for (const auto& touch : m_touches)
        for (const Weak<Node>& taker : touch->m_takers)
            if (taker && taker->isBelow(part)) holders.emplace_back(taker.get());
    for (const Ref<Node>& holder : holders) cancelFor(*holder);
}

bool Touches::isHeldBelow(const Node& part) const {
    return std::ranges::any_of(m_touches, [&](const auto& touch) {
        return std::ranges::any_of(touch->m_takers,
                                   [&](const Weak<Node>& taker) { return taker && taker->isBelow(part); });
    });
}

std::vector<Weak<Node>> Touches::takersWith(const Node& node) const {
    for (const auto& touch : m_touches)
        if (touch->isTakenBy(node)) return touch->m_takers;
    return {};
}

Ref<Touch> Touches::find(int finger) const {
    for (const auto& touch : m_touches)
        if (touch->finger() == finger) return touch;
    return nullptr;
}

void Touches::dispatch(const std::vector<FingerEvent>& events) {
    static long beganSerial = 0;  // One for the whole process: nobody ever sees the same twice.
    const long outerEvent = m_currentEvent;
    bool beganBefore = false;
    for (const FingerEvent& event : events) {
        m_currentEvent = ++m_eventCount;
        const Ref<Touch> known = find(event.finger);
        if (event.kind != FingerEvent::Kind::Began) {
            if (known) carryOn(known, event);
        } else if (!known) {
            // With the serial at 4, two fingers landing in one call both get 5, and the next call
            // with a new landing gives 6.
            if (!std::exchange(beganBefore, true)) ++beganSerial;
            begin(make<Touch>(event.finger, beganSerial, event.place), event.at);
        }
    }
    m_currentEvent = outerEvent;
}

void Touches::carryOn(const Ref<Touch>& touch, const FingerEvent& event) {
    using Kind = FingerEvent::Kind;
    touch->m_previous = touch->m_place;
    touch->m_place = event.place;
    touch->m_at = event.at;
    // Gone from the list before anyone is told, so isDown() no longer counts this finger while its
    // end is handled. `touch` has to be the caller's own reference, not an element of m_touches,
    // which this erases.
    if (event.kind != Kind::Moved) std::erase(m_touches, touch);
    const std::vector<Weak<Node>> takers = touch->m_takers;
    for (const Weak<Node>& taker : takers) {
        const Ref<Node> node(taker.get());
        if (!node || !touch->isTakenBy(*node)) continue;  // It left the stage in the meantime.
        if (event.kind == Kind::Moved)
            node->touchMoved(*touch);
        else if (event.kind == Kind::Ended && !touch->m_isOvertaken)
            node->touchEnded(*touch);
        else
            node->touchCancelled(*touch);
    }
}

bool Touches::isSecondTap(Vec2 place, double at) const {
    constexpr double DoubleTap = 0.25;
    constexpr float SamePlace = 40;
    constexpr long Unseen = 2;  // Frames: what opens grows in the first, and is painted whole in the second.
    const bool isUnseen = Director::instance().scheduler().frame() <= m_overtakenIn + Unseen;
    // Where what was tapped first can be reached again, nothing has opened: the game only waited for an
    // answer.
    const double series = m_isSeries && isCovered(m_lastTakers, m_lastPlace) ? 2 * DoubleTap : DoubleTap;
    // Say the first tap landed at 10.0 s, something opened and the unseen frames are over. A tap
    // nearby at 10.2 s still counts as second; one at 10.4 s does only if that one came before it
    // and the first takers are still covered. begin() leaves m_lastBegan alone for such taps, so
    // tapping on can't stretch the time.
    return m_isLastOvertaken && (isUnseen || at - m_lastBegan < series) &&
           (place - m_lastPlace).length() < SamePlace;
}

void Touches::begin(const Ref<Touch>& touch, double at) {
    touch->m_beganAt = touch->m_at = at;
    m_touches.push_back(touch);
    m_isSeries = isSecondTap(touch->place(), at);
    // The touch stays listed without takers, so its moves and its end find it and reach nobody.
    if (m_isSeries) return;
    m_lastTakers.clear();
    m_lastPlace = touch->place();
    m_lastBegan = Clock::steady();  // What it opens can't have been seen before.
    m_isLastOvertaken = false;
    for (const Ref<Node>& node : handlers()) {
        if (!node->isOnStage() || !node->isTouchEnabled()) continue;
        const bool swallows = node->swallowsTouches();
        if (!node->touchBegan(*touch)) {
            // It may want no second finger, but lies there all the same.
            const auto isOnIt = [&](const Ref<Touch>& other) { return other->isTakenBy(*node); };
            if (std::ranges::any_of(m_touches, isOnIt) && node->stopsTouchAt(touch->place())) break;
            continue;
        }
        m_lastTakers.push_back(node);
        if (node->isOnStage()) touch->m_takers.push_back(node);
        if (swallows) break;
    }
}

void Touches::cancelAll() {
    std::vector<FingerEvent> events;
    for (const auto& touch : m_touches)
        events.push_back({FingerEvent::Kind::Cancelled, touch->finger(), touch->place()});
    dispatch(events);
}

// Not one that holds something in front of the newcomer, such as a prompt above all pages.
void Touches::overtake() {
    for (const auto& touch : m_touches) touch->m_isOvertaken |= isCovered(touch->m_takers, touch->start());
    m_isLastOvertaken = isCovered(m_lastTakers, m_lastPlace);
    if (m_currentEvent != 0) m_overtakenIn = Director::instance().scheduler().frame();
}

// A page that gave way to another may live on off the stage, where nothing stands before it.
bool Touches::isCovered(const std::vector<Weak<Node>>& takers, Vec2 place) const {
    // One taker that can still be reached is enough to say no; a touch without takers counts as
    // covered.
    return std::ranges::none_of(takers, [&](const Weak<Node>& taker) {
        return taker && taker->isOnStage() && reaches(*taker, place);
    });
}

bool Touches::reaches(const Node& node, Vec2 place) const {
    const std::vector<Ref<Node>> all = handlers();
    // Only handlers asked before `node`, or before its first ancestor in the list, matter: in the
    // order prompt, button, page, the button can be stopped by the prompt alone.
    const auto own = std::ranges::find_if(
        all, [&](const Ref<Node>& handler) { return handler.get() == &node || node.isBelow(*handler); });
    // What takes no touches, a notice say, needs no way to it.
    return own == all.end() || std::none_of(all.begin(), own, [&](const Ref<Node>& handler) {
               return handler->stopsTouchAt(place);
           });
}
