#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/JsonValue.h"

// What follows from the tables of the dice boards alone. Client and server have to agree on it.
namespace chess {

// What an event does; also its type, except that a mystery stands for one of the others.
enum Effect { NoEffect, Mystery, Buff, Robber, Box, LightWon, LightLost, Rush, Multiplier };
Effect effectOf(const JsonValue& event);

enum Direction { Up = 1, Left, Right, Down };
struct Cell {
    Vec2 place;
    Direction direction = Right;  // In which it is entered.
};
// From the start, cell 0, to the boss's. "301,103": one cell to the right, then three up.
std::vector<Cell> pathOf(Vec2 start, std::string_view segments);

// Where a move of so many cells ends: no further than the first robber that can be seen, or the end.
int stopOf(int from, int cells, int end, const std::function<int(int cell)>& typeAt);

// The bonus for beating a boss within so many seconds, {"time", "remain", "award"}: the tightest limit that
// was met, else the one missed by the least, whose "remain" is not above 0. Null without tiers.
JsonValue quickTier(const JsonValue& tiers, std::string_view currency, int elapsed);

}  // namespace chess
