#pragma once

#include <string>

#include "tools/server/fights/Fights.h"

namespace standin {

// What drift, the dice board and the super bosses share.

// A boss as its room keeps it.
struct StandingBoss {
    std::string group;
    int hp = 0, hpMax = 0;
    int percent = 100;  // Of the table's strength.
};
int healthOfGroup(const Turn& turn, std::string_view group);
// Tells the battle. The outcome is on the scale of `boss`, however strong a script has made the foes.
RaidOutcome fightStandingBoss(Turn& turn, Raid raid, const StandingBoss& boss);

// One of a list of awards, by their "weight", and without it.
JsonValue drawAward(Turn& turn, std::string_view name, const JsonValue& awards);

// Gives what is found on the way, and tells it under this name. Battle points only fill the pool.
void giveAndTell(Turn& turn, JsonValue award, const char* name = "award");

// --- Of a step in a special area (SuperBosses.cpp)
void requireSuperBossEvent(const Turn& turn);
bool canMeetSuperBoss(Turn& turn);
std::string meetSuperBoss(Turn& turn);  // Its id.

}  // namespace standin
