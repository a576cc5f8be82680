#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonValue.h"

// The sums of spirits, as plain functions of table rows. The stand-in server uses them too, so what a page
// promises is what the reply brings.
namespace goblinRules {

constexpr int HighestSkillLevel = 5;  // Of the two fixed skills.
constexpr int LowestGrowth = 20, HighestGrowth = 100;
constexpr int MaterialSlots = 2;  // Of one feeding.
constexpr int TierFilters = 3;    // A skill reroll may leave out the tiers up to 1, 2 or 3.
constexpr const char* GrowthItem = "item_4012";
constexpr const char* SkillItem = "item_4011";

// All the experience that it takes to stand at this level; 0 for one that the table lacks.
int expOfLevel(const JsonValue& levels, int level, int quality);
// `type` is the spirit's row. 0 below the first level.
int levelOfExp(const JsonValue& levels, const JsonValue& type, int exp);

// What is eaten gives so much experience; `foods` is the table of materials.
int expOfItems(const JsonValue& foods, bool isSpiritFood, int quality, int count);
int expOfEquip(const JsonValue& foods, int stars, int level);
int expOfSpirit(const JsonValue& foods, int quality, int gatheredExp);
// The levels of fixed skills that a spirit hands on to one of its kind.
int skillLevelsOf(const JsonValue& spirit);

// One of the random skills that a type may have.
struct PoolSkill {
    std::string id;
    int weight = 0;
    int tier = 0;  // 0: it has none.

    bool isLeftOutBy(int tierFilter) const { return tier >= 1 && tier <= tierFilter; }
};
std::vector<PoolSkill> poolOf(const JsonValue& type);

}  // namespace goblinRules
