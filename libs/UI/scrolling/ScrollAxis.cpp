/*
 * Works out a scroll position from a finger's way and from time. hold(), drag() and letGo() follow
 * the finger and leave a speed; coast() then chooses between returning to an end, settling and
 * gliding, and advance() plays the choice out. A glide comes back to coast() at every tick, which
 * is also how it ends.
 */
#include "libs/UI/scrolling/ScrollAxis.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr double Slowest = 5;   // Below it a glide has run out.
constexpr double Pause = 0.15;  // A finger that rested so long throws nothing.
constexpr double Instant = 1e-9;
}  // namespace

void ScrollAxis::setEnds(double first, double last) {
    m_first = first;
    // Content shorter than its window may give a last below the first, but the clamp in within()
    // needs them in order.
    m_last = std::max(first, last);
}

double ScrollAxis::within(double position) const { return std::clamp(position, m_first, m_last); }

void ScrollAxis::hold(double now) {
    stop();
    m_moved = now;
    m_interval = m_way = 0;
}

void ScrollAxis::drag(double way, double now) {
    if (now > m_moved) {
        m_interval = now - m_moved;
        m_moved = now;
        m_way = 0;
    }
    m_way += way;  // Several moves within one frame count as one.
    if (m_interval > 0) m_speed = std::clamp(m_way / m_interval, -m_rules.fastestThrow, m_rules.fastestThrow);

    // Where the finger is, were there no resistance; and from there back to the content.
    const double inside = within(m_position);
    // At -10 with the first end at 0 and a resistance of 5, the finger stands at -50; 5 farther
    // out makes -55, and so the position -11.
    const double finger = inside + (m_position - inside) * m_rules.resistance + way;
    const double end = within(finger);
    m_position = end + std::clamp((finger - end) / m_rules.resistance, -m_rules.reach, m_rules.reach);
}

// When the whole movement fell into the frame of hold(), drag() knew no interval and set no speed,
// so the finger's own time has to serve.
void ScrollAxis::letGo(double now, double held) {
    if (now - m_moved > Pause)
        m_speed = 0;
    else if (m_interval == 0)
        m_speed = std::clamp(m_way / held, -m_rules.fastestThrow, m_rules.fastestThrow);
}

void ScrollAxis::coast() {
    // The ends come first: even a fast glide turns back once it is beyond one.
    const double end = within(m_position);
    if (m_position != end) return moveTo(end, std::abs(end - m_position) / m_rules.returning);
    if (std::abs(m_speed) <= Slowest)
        return moveTo(m_rules.settle ? m_rules.settle(m_position) : m_position, m_rules.settleSeconds);
    m_motion = Motion::Glide;
    m_untilTick = Tick;
}

void ScrollAxis::moveTo(double target, double seconds) {
    m_speed = 0;
    m_target = target;
    // With no time left approach() finishes at once, before it could divide by zero.
    m_untilTarget = target == m_position ? 0 : seconds;
    m_motion = Motion::Approach;
}

void ScrollAxis::stop() {
    m_speed = 0;
    m_motion = Motion::None;
}

void ScrollAxis::advance(double seconds) {
    while (seconds > 0 && isMoving())
        seconds -= m_motion == Motion::Glide ? glide(seconds) : approach(seconds);
}

double ScrollAxis::glide(double seconds) {
    const double slice = std::min(seconds, m_untilTick);
    // Only the step is limited, not the speed: a throw at 1200 that loses 30 a tick moves at 800
    // for 14 ticks.
    m_position += std::clamp(m_speed, -m_rules.fastestGlide, m_rules.fastestGlide) * slice;
    m_untilTick -= slice;
    if (m_untilTick > Instant) return slice;
    m_speed = std::copysign(std::max(0.0, std::abs(m_speed) - m_rules.slowing), m_speed);
    // May change the motion; advance() spends what is left of the frame on the new one.
    coast();
    return slice;
}

double ScrollAxis::approach(double seconds) {
    if (seconds >= m_untilTarget - Instant) {
        m_position = m_target;
        m_motion = Motion::None;
        return m_untilTarget;
    }
    m_position += (m_target - m_position) * seconds / m_untilTarget;
    m_untilTarget -= seconds;
    return seconds;
}
