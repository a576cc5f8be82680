#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"

// How the six grades of items, equipment and all else that has stars are told apart.

constexpr int HighestQuality = 6;

// Of a name. White for what has no grade.
Color colorOfQuality(int quality);
// The picture of the plate behind a name; empty for what has no grade.
std::string plateOfQuality(int quality);
// The name in its colour, as rich text.
std::string richTextOfQuality(std::string_view name, int quality);
// Of a filter by stars: "全部" for 0, then "一星" to "六星"; empty beyond.
std::string nameOfStars(int stars);
