#pragma once

#include <string>

#include "engine/At.h"

struct ExplorationResult;

// A route's three sections side by side, 708 × 140 from the holder's lower left corner: the natures that do
// well there, what may be found, and where it counts twice. With a result, also how far the party came.
void showRouteSections(At holder, const std::string& area, const ExplorationResult* result = nullptr);
