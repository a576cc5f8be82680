#pragma once

#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/At.h"

// The first few awards side by side in a `row` of a scene file, each with its name, in place of what was
// there.
void showNamedAwards(Node* row, const std::vector<Element>& awards, int most);

// A seal that is there already jumps up and falls back, after so many seconds.
constexpr double StampWait = 0.2;
void dropStamp(At seal, double wait = StampWait);
