/*
 * Gives nodes a touch behaviour by laying an area of their size over them as a child: a long
 * press, a panel shown while held, or the two buttons of a stepper. The stepper's areas share one
 * count and one tick counter. Holding and changes of range go through move, which keeps the count
 * within the range and reports it when it changes.
 */
#include "libs/UI/UIHold.h"

#include <algorithm>

#include "engine/Director.h"
#include "libs/UI/UITouchTips.h"

namespace {

constexpr double LongPress = 0.5, Tick = 0.05;
// 10 ticks of 0.05 seconds make half a second, as long as LongPress; the eleventh tick is the
// first to step.
constexpr int TicksOfRest = 10;     // Before a held finger counts.
constexpr double WholeRange = 200;  // The step grows by this part of the range with every tick.
constexpr const char* HoldTimer = "hold";

UITouchableItem* cover(Node* node, UITouchableItem::Events events) {
    if (!node) return nullptr;
    const Ref<UITouchableItem> area = UITouchableItem::createArea(node->size(), std::move(events));
    area->setPosition(node->size().middle());
    node->addChild(area, 1);
    // The local reference ends here, so the pointer is sure only while the area stays a child of
    // the node.
    return area;
}

UITouchTips* coverWithTips(Node* node, Node* panel, std::function<void()> tapped = nullptr) {
    if (!node || !panel) return nullptr;
    const Ref<UITouchTips> area = UITouchTips::createArea(node->size(), panel, {.tapped = std::move(tapped)});
    area->setPosition(node->size().middle());
    node->addChild(area, 1);
    return area;
}

}  // namespace

UITouchableItem* onLongPress(Node* node, std::function<void()> held) {
    return cover(node, {.began =
                            [held = std::move(held)](UITouchableItem& area) {
                                // The timer has a name so that `ended` can stop it when the finger
                                // lifts too early.
                                area.once(LongPress, HoldTimer, [held] {
                                    // Ends the touches before `held` runs, so that the finger
                                    // still down doesn't go on acting as a press or drag.
                                    Director::instance().touches().cancelAll();
                                    held();
                                });
                            },
                        .ended = [](UITouchableItem& area) { area.stopTimer(HoldTimer); }});
}

void showWhileHeld(Node* node, Node* panel) {
    if (UITouchTips* area = coverWithTips(node, panel)) area->ignoreDragging(true);
}

void showWhileHeldInList(Node* node, Node* panel, std::function<void()> tapped) {
    coverWithTips(node, panel, std::move(tapped));
}

Ref<UIStepper> UIStepper::create(Node* less, Node* more, Range range, std::function<void(int)> changed) {
    Ref<UIStepper> stepper = make<UIStepper>(range, std::move(changed));
    stepper->lay(less, -1);
    stepper->lay(more, 1);
    // Tells the owner the starting count before any touch.
    if (stepper->m_changed) stepper->m_changed(stepper->count());
    return stepper;
}

Ref<UIStepper> UIStepper::create(Node* less, Node* more, std::function<Range()> range,
                                 std::function<void(int)> changed) {
    const Ref<UIStepper> stepper = create(less, more, range(), std::move(changed));
    // Asks for the range anew with every tick. The timer sits on `less`: without that button the
    // first range stays.
    if (less) less->every(Tick, "range", [stepper, range = std::move(range)] { stepper->setRange(range()); });
    return stepper;
}

void UIStepper::lay(Node* button, int direction) {
    // The callbacks hold the stepper, so it lives on with its buttons even if the caller drops
    // what create gave.
    const Ref<UIStepper> self(this);
    const auto began = [self, direction](UITouchableItem& area) {
        self->m_ticks = -TicksOfRest;
        self->m_way = 0;
        area.every(Tick, HoldTimer, [self, direction] { self->tick(direction); });
    };
    const auto tapped = [self, direction](UITouchableItem&) {
        // Once holding has made a step, m_ticks is above 0, and lifting the finger doesn't add
        // another.
        if (self->m_ticks <= 0) self->tap(direction);
    };
    const auto ended = [](UITouchableItem& area) { area.stopTimer(HoldTimer); };
    cover(button, {began, tapped, ended});
}

void UIStepper::setRange(Range range) {
    // Stores the new range and compares it with the old one, so asking again and again does
    // nothing until it changes.
    if (std::exchange(m_range, range) == range) return;
    const int before = count();
    // Moving by 0 pulls the count into the new range. If that changes it, move reports it; if not,
    // the owner is told below, since the limits are new all the same.
    move(0);
    if (m_changed && count() == before) m_changed(before);
}

// Any range is crossed within a second. In a small one the next step takes a while, so the first is whole.
void UIStepper::tick(int direction) {
    if (++m_ticks <= 0) return;
    // With a highest of 200 the steps are 1, 2, 3 and so on: 20 ticks, one second, add up to 210.
    const double step = m_range.highest / WholeRange * m_ticks;
    m_way += m_ticks == 1 ? std::max(1.0, step) : step;
    const long whole = static_cast<long>(m_way);
    // The fraction is carried over. With a highest of 20, tick 1 moves by 1; ticks 2 to 5 add 0.2,
    // 0.3, 0.4 and 0.5, which moves by 1 again and leaves 0.4.
    m_way -= static_cast<double>(whole);
    move(direction * whole);
}

void UIStepper::tap(int direction) {
    const int end = direction > 0 ? m_range.highest : m_range.lowest;
    // Wraps only from the very end: in a range of 1 to 10, a tap up at 10 asks for 1 and a tap
    // down at 1 asks for 10. Holding stops at the ends instead.
    if (m_range.wraps && count() == end)
        setCount(direction > 0 ? m_range.lowest : m_range.highest);
    else
        setCount(count() + direction);
}

void UIStepper::move(long way) {
    const int before = m_count;
    // std::clamp needs its bounds in order. If highest lies below lowest, as with 0 and 1, the
    // count becomes lowest.
    m_count = static_cast<int>(
        std::clamp<long>(m_count + way, m_range.lowest, std::max(m_range.lowest, m_range.highest)));
    if (m_count != before && m_changed) m_changed(m_count);
}
