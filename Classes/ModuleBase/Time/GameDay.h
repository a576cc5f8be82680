#pragma once

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

// The game's day turns at 5:00 in the server's zone: the first such moment after this one.
inline long nextTurnOfDay(long after = ServerClock::nowTime()) {
    return after - ServerClock::clockOfTime(after - 5 * durations::hour) + durations::day;
}

// Until when the answer holds that is being read: one that was asked for before 5:00 may speak of yesterday,
// however late it comes.
inline long turnAfterAnswer() { return nextTurnOfDay(ServerClock::askedAt()); }
