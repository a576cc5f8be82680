/*
 * Jitters a node at random around the place it had at the start, with a swing that grows with t,
 * and puts it back on end or stop.
 */
#include "libs/UI/CCShake.h"

#include "engine/core/Random.h"

void CCShake::begin() {
    TimedAction::begin();
    m_shaken = &node();
    m_start = node().position();
}

void CCShake::step(float t) {
    const auto swing = [t](float strength) {
        return static_cast<float>(randomUnit() * 2 - 1) * strength * t;
    };
    const float x = swing(m_strength.x);
    // Measured from m_start, not from the current position, so that the jitter can't drift away.
    node().setPosition(m_start + Vec2{x, swing(m_strength.y)});
}

void CCShake::end() {
    // Cleared afterwards, so a stop that follows an end moves nothing.
    if (Node* shaken = m_shaken) shaken->setPosition(m_start);
    m_shaken = nullptr;
}

void CCShake::stop() {
    TimedAction::stop();
    end();
}
