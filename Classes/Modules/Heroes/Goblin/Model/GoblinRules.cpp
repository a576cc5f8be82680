/*
 * Holds the arithmetic of levels, food and skill pools, working only on the table rows that the
 * caller passes in. Rows and columns are found by names put together from numbers: level 12 at
 * quality 3 is row "12", column "exp_3", and food is found by kind and quality, such as "item_3".
 */
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRules.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace goblinRules {

namespace {

const JsonValue& foodOf(const JsonValue& foods, const char* kind, int quality) {
    return foods[kind + std::to_string(quality)];
}

}  // namespace

int expOfLevel(const JsonValue& levels, int level, int quality) {
    return levels[std::to_string(level)]["exp_" + std::to_string(quality)].asInt();
}

int levelOfExp(const JsonValue& levels, const JsonValue& type, int exp) {
    // Climbs while the total covers the next level's threshold. With thresholds 100, 250 and 450,
    // a total of 300 stops at level 2; the type's limit ends the climb in any case.
    const int cap = type["level_limit"].asInt(), quality = type["star"].asInt();
    int level = 0;
    while (level < cap && exp >= expOfLevel(levels, level + 1, quality)) ++level;
    return level;
}

int expOfItems(const JsonValue& foods, bool isSpiritFood, int quality, int count) {
    return boundedProduct(foodOf(foods, isSpiritFood ? "special_" : "item_", quality)["exp"].asInt(), count);
}

int expOfEquip(const JsonValue& foods, int stars, int level) {
    const JsonValue& food = foodOf(foods, "equip_", stars);
    // The level counts squared: with exp 100 and lv_exp 2, a piece of level 10 gives 100 + 2 * 100
    // = 300.
    return bounded(food["exp"].asInt() +
                   boundedProduct(food["lv_exp"].asInt(), boundedProduct(level, level)));
}

int expOfSpirit(const JsonValue& foods, int quality, int gatheredExp) {
    return bounded(foodOf(foods, "spirit_", quality)["exp"].asInt() + bounded(gatheredExp));
}

int skillLevelsOf(const JsonValue& spirit) {
    // Two skills at level 1 hand on 1 level; levels 3 and 2 hand on 4.
    return spirit["skills"]["1"]["level"].asInt() + spirit["skills"]["2"]["level"].asInt() - 1;
}

// "skill_8301-30-1;skill_8302-10-2": id, weight, tier.
std::vector<PoolSkill> poolOf(const JsonValue& type) {
    std::vector<PoolSkill> pool;
    for (const std::string& entry : split(type["skill_3"].textView(), ";")) {
        std::vector<std::string> fields = split(entry, "-");
        // An entry may have fewer than three fields; the missing ones become empty strings, so the
        // indexes below stay valid.
        fields.resize(3);
        pool.push_back({fields[0], leadingInt(fields[1]), leadingInt(fields[2])});
    }
    return pool;
}

}  // namespace goblinRules
