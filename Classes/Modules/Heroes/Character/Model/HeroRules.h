#pragma once

#include "engine/core/JsonValue.h"

// The sums and terms of raising and selling heroes, from a type's row and an owned hero's record alone. Pages
// promise by them, through MHero, and the stand-in server keeps the promise by them. The steps in single
// precision and the roundings are part of the rules.
namespace heroRules {

// One of the three values that grow with level, awakening and potential, by its names in rows and records.
struct Growing {
    const char *name, *growth, *potential;
    int ofPoint;  // What one point of potential gives.
};
inline constexpr Growing growingValues[] = {{"hp", "hp_growth", "extra_hp", 10},
                                            {"attack", "attack_growth", "extra_attack", 5},
                                            {"defense", "defense_growth", "extra_defense", 3}};

constexpr int LevelsOfAwakening = 5;  // The level cap rises by so many.
constexpr int PointsOfBead = 5;       // A blood bead erases so many of each value.
constexpr const char* SkillStone = "item_1015";
constexpr const char* Potion = "item_4007";
constexpr const char* BloodBead = "item_4008";

int topValue(const JsonValue& type, int base, int growth);  // At the last level, fully awakened.
int spiritBonus(int value, bool isSameNature);

// Whether who stands in this lineup, which counts from 1, is in use: can't be sold, fed or sent out. The
// guild's lets go of its heroes when the player has left the guild.
constexpr int GuildLineup = 6;
constexpr bool isLineupInUse(int lineup, bool hasGuild) { return lineup != GuildLineup || hasGuild; }

int providedExp(const JsonValue& type, int exp, bool isSameNature);
int strengthenFee(int materialLevel, int mainLevel);

int awakeLevelsGained(const JsonValue& type, const JsonValue& hero, const JsonValue& material);
int awakeningGain(const JsonValue& type, const Growing& value, int awakeLevels);

int potentialCap(const JsonValue& type, const JsonValue& hero, const Growing& value);
bool isPotentialFull(const JsonValue& type, const JsonValue& hero);
int potionsOfOneUse(const JsonValue& hero);
int beadsToEraseAll(const JsonValue& hero);

Amount sellPrice(const JsonValue& type, const JsonValue& hero);
int sellStones(const JsonValue& type, const JsonValue& hero);

}  // namespace heroRules
