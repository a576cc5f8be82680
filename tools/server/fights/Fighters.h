#pragma once

#include <string>

#include "tools/server/Turn.h"

// The sides of a fight reply, built from the player's lineups and the tables.

// The lineup of this number, 1 to 7, rested. Refuses one without a front row.
JsonValue corpsOf(Turn& turn, int team);
// Heroes that the player doesn't own, position by position: [{"sid", "energy"}]. The "sid" "leader" is the
// player's own type.
JsonValue guestsOf(Turn& turn, const JsonValue& guests, int level);
// Those heroes as another player's lineup, as strong as `corps` times the percent.
JsonValue rivalOf(Turn& turn, const JsonValue& guests, const JsonValue& corps, int percent);
// A group of the monster table, its hit points and attack times the percent.
JsonValue monstersOf(Turn& turn, const std::string& group, int percent = 100);
// Null for an empty uid.
JsonValue friendOf(Turn& turn, const std::string& uid);

// Takes the lineup of a wave check, if it holds the same heroes. The leader and the team skill follow.
void rearrange(Turn& turn, JsonValue& corps, const JsonValue& lineup);
// Gives the dead and the wounded all their hit points.
void restore(JsonValue& corps);
