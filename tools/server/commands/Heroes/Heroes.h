#pragma once

#include <array>
#include <string>
#include <vector>

#include "tools/server/Turn.h"

namespace standin {

// What other areas need of the player's heroes and lineups. Heroes are given and paid as any award is:
// {"card": {"card_1001": 2, "card_5001": {"num": 1, "level": 10, "awake": 1}}}.
//
// Whatever follows from the rest is worked out after each command, so a prepared hero needs no more than its
// "sid". Who wears what stands with the things: a piece's "status" and a spirit's "equip" name the hero.

// The record, with the values that the hero's page shows. Refuses when the player has no such hero.
const JsonValue& heroOf(const Turn& turn, const std::string& key);
const JsonValue& heroTypeOf(const Turn& turn, const std::string& key);
// A whole record of a hero that is nobody's, with nothing on.
JsonValue makeHero(const Turn& turn, const std::string& sid, int level = 1, int awakeLevel = 0);
// The same from the beginnings of a record, wearing these pieces by slot; they stay in it as "pieces".
JsonValue makeHero(const Turn& turn, const JsonValue& record, const JsonValue& pieces);
// Of anything that has a hero's values.
int strengthOfValues(const JsonValue& values);
// Gives its key.
std::string giveHero(Turn& turn, const std::string& sid, int level = 1, int awakeLevel = 0);
// What goes beyond the level cap is lost.
void giveHeroExp(Turn& turn, const std::string& key, int exp);
// Refuses for the leader, and for one that is in a lineup, away or locked.
void takeHero(Turn& turn, const std::string& key);
bool mayWear(const Turn& turn, const std::string& heroKey, const JsonValue& piece);
// Takes the piece from whoever wears it, and frees the one that was in its place.
void wearEquip(Turn& turn, const std::string& heroKey, const std::string& equipKey);

// Teams and slots count from 1, as on the wire. An empty slot holds the empty key.
constexpr int TeamCount = 7, SlotCount = 5, MainSlotCount = 3;
constexpr int SupportPercent = 10;  // Of a supporter's values, for each main slot.
using Lineup = std::array<std::string, SlotCount>;
Lineup lineupOf(const Turn& turn, int team);
int defaultTeamOf(const Turn& turn);
int leaderSlotOf(const Turn& turn, int team);
// {"hp", "attack", "defense"}: what the supporters add to the hero in each of the first three slots.
const JsonValue& lineupBonusOf(const Turn& turn, int team);
std::vector<std::string> heroesOfDefaultLineup(const Turn& turn);
bool isHeroInUse(const Turn& turn, std::string_view key);  // By a lineup.
// Leaders, strengths and bonuses, from the heroes as they now are.
void settleLineups(Turn& turn);

}  // namespace standin
