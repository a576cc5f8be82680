#pragma once

#include "Classes/Modules/Activities/Activity/Activity.h"
#include "engine/At.h"

constexpr int MostExchangeCosts = 5;  // So many are shown; an offer that asks for more is refused.

// "award ＝ cost ＋ cost" of one offer, on the holder: from its place to the right.
void showFormula(At holder, const Activity& exchange, int step);
