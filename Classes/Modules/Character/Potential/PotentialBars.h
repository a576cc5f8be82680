#pragma once

#include <string_view>
#include <vector>

#include "engine/At.h"

// A hero's potential in three rows, tagged by MHero::Prop. In each, these children:
enum PotentialRowTag { PotentialBar, PotentialFigures, PotentialBase, PotentialExtra };

// The bars and their figures, "120/350".
void showPotentialBars(At rows, std::string_view key);

// The way along a bar's upper edge, which has a step in its middle, between two shares of its length: the
// corners, from the first place to the last.
std::vector<Vec2> wayAlongBar(float from, float to);
// The bar runs to the share, with sparks at its tip.
void runPotentialBar(Bar& bar, float share, double seconds);
