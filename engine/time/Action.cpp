/*
 * Drives a timed action: each advance moves its clock, calls step() with the eased share of the
 * length, and finishes with end().
 */
#include "engine/time/Action.h"

bool TimedAction::isDone() const { return m_elapsed + SameMoment >= m_length; }

double TimedAction::advance(double seconds) {
    m_elapsed += seconds * m_speed;
    const bool done = isDone();
    float t = m_length > 0 ? static_cast<float>(std::min(1.0, m_elapsed / m_length)) : 1;
    if (done) t = 1;
    // The last step skips the easing, so it gets exactly 1.
    step(m_easing && !done ? m_easing(t, m_easingParameter) : t);
    if (!done || isStopped()) return Still;
    end();
    // Unused time as the caller counts it: length 1 at speed 2, advanced by 0.8, leaves 0.3.
    return std::max(0.0, (m_elapsed - m_length) / m_speed);
}

void TimedAction::takeSettings(const Action& other) {
    Action::takeSettings(other);
    if (const auto* timed = dynamic_cast<const TimedAction*>(&other)) {
        m_length = timed->m_length;
        m_easing = timed->m_easing;
        m_easingParameter = timed->m_easingParameter;
    }
}
