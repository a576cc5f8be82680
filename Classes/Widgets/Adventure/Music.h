#pragma once

#include "Classes/ModuleBase/MSound.h"

namespace Music {
inline constexpr const char* Drift = "drift.mp3";  // Also of the dice board.
}
