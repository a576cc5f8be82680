#pragma once

#include <algorithm>
#include <string>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

// How long ago something was: "3小时前". The server's clock may be a second ahead of ours, which is
// "就在刚刚" too. Empty for 0, which stands for never.
inline std::string textOfAge(long moment) {
    return moment == 0 ? "" : MTool::toStringCountdown(std::min(ServerClock::durationBefore(moment), 0L));
}
