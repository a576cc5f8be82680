#pragma once

#include <algorithm>
#include <cstdlib>

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Random.h"

// When to try what is due: at once, and as long as that hasn't helped, again after 5 to 10 seconds, 10 to 20,
// 20 to 40…: those whom one moment has turned away don't all come back in another.
class Patience {
public:
    // To be asked all the time. The gap counts from the end of the last try; what else is asked of the server
    // after that doesn't make it longer, or a busy player would never come to the next one.
    bool allows(bool isDue, bool isAsking) {
        constexpr int First = 10, Longest = 5 * durations::minute;
        const long now = ServerClock::nowTime();
        m_isTrying &= isAsking;
        if (m_isTrying) {
            m_since = now;
        } else if (!isDue) {
            m_gap = m_wait = 0;
        } else if (!isAsking && std::abs(now - m_since) >= m_wait) {
            m_gap = std::clamp(2 * m_gap, First, Longest);
            m_wait = randomInt(m_gap / 2, m_gap);
            m_since = now;
            m_isTrying = true;
            return true;
        }
        return false;
    }

private:
    bool m_isTrying = false;
    int m_gap = 0, m_wait = 0;
    long m_since = 0;
};
