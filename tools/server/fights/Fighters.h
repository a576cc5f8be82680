#pragma once

#include <string>

#include "tools/server/Turn.h"
#include "tools/server/world/Others.h"

namespace standin {

// The sides of a fight reply, built from the player's lineups and the tables.

// The lineup of this number, 1 to 7, rested. Refuses one without a front row.
JsonValue corpsOf(Turn& turn, int team);
// Heroes that the player doesn't own, position by position: [{"sid", "energy"}]. The "sid" "leader" is the
// player's own type.
JsonValue guestsOf(Turn& turn, const JsonValue& guests, int level);
// A list of whole records as a lineup, null for an empty slot.
JsonValue corpsOfHeroes(Turn& turn, const JsonValue& heroes, int leader = 1);
// The same heroes, the first three strengthened by those behind them.
JsonValue withSupport(JsonValue heroes);
JsonValue corpsOfOther(Turn& turn, const Other& other);
// The front row of that lineup as the foes of `corps`, with what a script has wished for them.
JsonValue asFoes(Turn& turn, JsonValue rival, const JsonValue& corps);
int strengthOfCorps(const JsonValue& corps);
// A group of the monster table, its hit points and attack times the percent.
JsonValue monstersOf(Turn& turn, const std::string& group, int percent = 100);
// Null for an empty uid.
JsonValue friendOf(Turn& turn, const std::string& uid);

// Takes the lineup of a wave check, if it holds the same heroes. The leader and the team skill follow.
void rearrange(Turn& turn, JsonValue& corps, const JsonValue& lineup);
// Gives the dead and the wounded all their hit points.
void restore(JsonValue& corps);

}  // namespace standin
