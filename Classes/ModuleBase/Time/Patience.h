#pragma once

#include <algorithm>
#include <cstdlib>

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

// When to try what is due: at once, and as long as that hasn't helped, again after 10, 20, 40… seconds.
class Patience {
public:
    // To be asked all the time. The gap counts from the end of the last try.
    bool allows(bool isDue, bool isTrying) {
        constexpr long First = 10, Longest = 5 * durations::minute;
        const long now = ServerClock::nowTime();
        if (isTrying) {
            m_since = now;
        } else if (!isDue) {
            m_gap = 0;
        } else if (std::abs(now - m_since) >= m_gap) {
            m_gap = std::clamp(2 * m_gap, First, Longest);
            m_since = now;
            return true;
        }
        return false;
    }

private:
    long m_gap = 0, m_since = 0;
};
