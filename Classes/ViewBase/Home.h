#pragma once

#include <string>

#include "Classes/ModuleBase/Above.h"

// To the city; whatever pages lay on each other go. `sub` names what opens on arrival: "house", "drift",
// "bag", "egg", "equip", "playerDataWidget" or "arena".
inline void goHome(const std::string& sub = {}) { Above::showHome(sub); }
inline bool isAtHome() { return Above::isHomeShown(); }
