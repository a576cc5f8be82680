/*
 * Builds the reply to a fight and opens the battle scene on it. fighter() makes a unit from its
 * table row and has teach() add its skills; reply() seats such units on both sides, and open()
 * plays the result as a scene of the wanted pattern.
 */
#pragma once

#include <string>

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "tools/server/Commands.h"

// Fight replies from the world's tables, which must be loaded.
namespace battles {

// A skill the table doesn't know is passed over, so callers may hand in empty slots. Without a
// given stage the row's own one decides where the skill is filed.
inline void teach(JsonValue& unit, const std::string& skill, const std::string& stage = {}) {
    JsonValue row = MCondition::instance()->skills()[skill];
    if (row.isNull()) return;
    row.set("level", 1);
    unit.edit("skills").edit(stage.empty() ? row["stage"].toText() : stage).set(skill, row);
}

inline JsonValue fighter(const std::string& sid, int hp, int attack) {
    JsonValue unit =
        JsonValue::parse(R"({"defense": 40, "lucky": 30, "evasion": 20, "energy": 60, "skill_size": 100})");
    const bool isMonster = sid.starts_with("monster_");
    // A monster has no row of its own here: looks and speed come from its model's hero row, while
    // "id" and "sid" keep the monster's name.
    const JsonValue& row = HeroTypes::heroOfId(isMonster ? MMonster::modelOfId(sid) : sid);
    for (const char* name : {"stype", "occupation", "velocity"}) unit.set(name, row[name]);
    for (const char* name : {"id", "sid"}) unit.set(name, sid);
    for (const char* name : {"hp", "hp_max"}) unit.set(name, hp);
    unit.set("attack", attack);
    if (isMonster)
        for (const std::string& skill : {MMonster::skill1OfId(sid), MMonster::skill2OfId(sid)})
            teach(unit, skill);
    else
        for (const char* slot : {"skill", "talent_one", "talent_two"}) teach(unit, row[slot].asText());
    return unit;
}

// Three heroes with a spirit, a team skill and a friend, against so many monsters: the last of one wave.
inline JsonValue reply(int monsters, int monsterHp = 900) {
    // The cards in "lineup" are the keys under which "samurai" must hold the heroes, so both lists
    // change together.
    JsonValue data = JsonValue::parse(R"({"this_time": 1, "fight_times": 1, "max_round": 12, "win": 1,
        "rand_list": [7000, 20, 4100, 9950, 800, 3300, 5600, 1200, 8700, 450, 6100],
        "corps": {"leader": 1, "lineup": {"1": "card_4101", "2": "card_5012", "3": "card_5019"},
                  "beskill": {"id": "skill_6001", "before_condition_type": 3, "before_condition": 2}},
        "friend": {"round": {"1": "normal", "2": "skill_attack"}, "friend_info": {"name": "好心的邻居"}}})");
    JsonValue& heroes = data.edit("corps").edit("samurai");
    // Hit points grow with the number of foes: against 3 monsters each hero has 2700.
    for (const char* card : {"card_4101", "card_5012", "card_5019"})
        heroes.set(card, fighter(card, 900 * monsters, 260));
    JsonValue spirit = JsonValue::parse(R"({"sid": "yq_501", "attack": 200, "stype": 1, "power": 20})");
    // Filed under stage "1", whatever the skill's row says.
    teach(spirit, "skill_1101", "1");
    heroes.edit("card_4101").set("spirit", spirit);
    // The team skill named in "beskill" has to be known by a hero; the first one learns it.
    teach(heroes.edit("card_4101"), "skill_6001");
    data.edit("friend").set("samurai", fighter("card_5001", 900, 260));

    // Position 1 gets monster_1001, position 2 monster_1002 and so on; each id needs a row in the
    // monster table.
    for (int pos = 1; pos <= monsters; ++pos) {
        JsonValue monster = fighter("monster_" + std::to_string(1000 + pos), monsterHp, 170);
        monster.set("award", JsonValue::parse(R"({"coin": 120, "item": {"item_6001": 2}})"));
        data.edit("enemy").edit("lineup").set(std::to_string(pos), monster);
    }
    return JsonValue::object({{"data", data}, {"request", JsonValue::list({"Guanka.fight"})}});
}

// The pattern must be one that Foe::find knows, as its answer is used unchecked.
inline const BattleKind& kindOf(Battle_Pattern pattern) {
    return standin::Foe::find(static_cast<int>(pattern))->kind;
}

// As if this reply had answered the launch.
inline Ref<BattleScene> open(Battle_Pattern pattern, const JsonValue& reply) {
    // The same launch goes into the scene's creation and into its start.
    const JsonValue launch =
        JsonValue::parse(R"({"stage": "test", "background": "download/background/bg_zdcj_5.png"})");
    const Ref<BattleScene> scene = BattleScene::createBattle({&kindOf(pattern), launch}, reply);
    scene->runSceneSurely(launch);
    return scene;
}

}  // namespace battles
