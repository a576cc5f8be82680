#pragma once

#include <string_view>

#include "tools/server/Turn.h"

struct PointPool;

namespace standin {

// What other areas need of the player's record. Experience and points are given and paid as any award is:
// "exp", "energy", "piaoliu_energy", "sp", "bp", "jewel_energy".

int levelOf(const Turn& turn);
// As it was last written down, under this member of the record: "pl". Giving 0 writes down what has grown.
PointPool poolOf(const Turn& turn, std::string_view member);
// The row of the VIP table that the player has reached.
const JsonValue& vipOf(const Turn& turn);
// Of what may be done so often a day. Days turn at 5:00.
int usedToday(const Turn& turn, std::string_view what);
void useToday(Turn& turn, std::string_view what);

// The "detail" of a key of the configuration table.
const JsonValue& configOf(const Turn& turn, std::string_view key);
// Refuses, in the words of the gate, below the level that this key of the table names.
void requireGate(const Turn& turn, std::string_view key);

// The forced tutorial goes on, if it stands at this step.
void finishGuideStep(Turn& turn, int step);
// A feature's guide is done.
void finishGuide(Turn& turn, std::string_view flag);

}  // namespace standin
