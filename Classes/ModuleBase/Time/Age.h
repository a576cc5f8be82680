#pragma once

#include <algorithm>
#include <string>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

// How long ago something was: "3小时前". The server's clock may be a second ahead of ours, which is
// "就在刚刚" too.
inline std::string textOfAge(long moment) {
    return MTool::toStringCountdown(std::min(ServerClock::durationBefore(moment), 0L));
}
