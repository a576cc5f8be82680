/*
 * Declares the manager of monsters and monster groups, asked through static getters that take an
 * id. A getter fetches the manager through instance(), finds the row in one of two tables and
 * reads a single column, so nothing is kept between calls. A group's row holds monster ids, which
 * lead back into the monster getters. The tables are filled by onUpdateFinished, which has to run
 * before a getter can find anything.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

// Naming the type is enough for a declared return type; whoever calls dropOfDriftInGroup has to
// include Element.h.
struct Element;

// The enemies, and the groups in which they stand. A monster's numbers and skills are its own; its pictures
// and its figure are those of a hero type, its model.
class MMonster : public Module, public MUpdateDependency {
public:
    using Id = std::string_view;

    static MMonster* instance();

    // The reference points into the loaded table, so ask again after onUpdateFinished instead of
    // keeping it.
    static const JsonValue& monsterOfId(Id id) { return instance()->m_monsters.rows()[id]; }
    static std::string nameOfId(Id id) { return monsterOfId(id)["name"].asText(); }
    // The column counts from 1 and the result from 0: an "stype" of 3 gives 2. A 0 in the column
    // gives -1, so mind that before using it as an index.
    static int natureOfId(Id id) { return monsterOfId(id)["stype"].asInt() - 1; }
    // Read with 64 bits, unlike the other numbers; keep the wide type when adding it up.
    static std::int64_t hpOfId(Id id) { return monsterOfId(id)["hp"].asInt64(); }
    static int attackOfId(Id id) { return monsterOfId(id)["attack"].asInt(); }
    static int defenseOfId(Id id) { return monsterOfId(id)["defense"].asInt(); }
    static int velocityOfId(Id id) { return monsterOfId(id)["velocity"].asInt(); }
    static int luckyOfId(Id id) { return monsterOfId(id)["lucky"].asInt(); }
    static std::string modelOfId(Id id) { return monsterOfId(id)["model"].asText(); }
    static std::string skill1OfId(Id id) { return monsterOfId(id)["skill1"].asText(); }
    static std::string skill2OfId(Id id) { return monsterOfId(id)["skill2"].asText(); }
    static std::string skill3OfId(Id id) { return monsterOfId(id)["skill3"].asText(); }
    static std::string talentOneOfId(Id id) { return monsterOfId(id)["talent_one"].asText(); }
    static std::string talentTwoOfId(Id id) { return monsterOfId(id)["talent_two"].asText(); }

    static Ref<Sprite> imageOfId(Id id);
    static Ref<Sprite> headOfId(Id id);
    static Ref<CCHierarchiesSprite> frontOfId(Id id);
    static Ref<CCHierarchiesSprite> backOfId(Id id);
    static Ref<CCHierarchiesAnimate> animateOf(const CCHierarchiesSprite* figure,
                                               HeroTypes::Animation motion);

    static const JsonValue& groupOfId(Id group) { return instance()->m_groups.rows()[group]; }
    // The boss stands at place 1, although places are counted from "monster0". The four getters
    // below share this rule, so a change here moves the boss in all of them.
    static std::string bossOfGroup(Id group) { return groupOfId(group)["monster1"].asText(); }
    static std::string bossOfDriftInGroup(Id group) { return bossOfGroup(group); }
    static std::string bossOfGuardInGroup(Id group) { return bossOfGroup(group); }
    static std::string bossOfSPInGroup(Id group) { return bossOfGroup(group); }
    static std::string bossOfChessInGroup(Id group) { return bossOfGroup(group); }
    // Adds those that the lists don't hold yet.
    static void monsterListOfGroup(Id group, std::vector<std::string>& models, std::vector<std::string>& ids);
    static std::vector<Element> dropOfDriftInGroup(Id group);  // Its rarest drop.

    void onUpdateFinished() override;

private:
    Table m_monsters{"json/monster_list.json"};
    Table m_groups{"json/monster_group.json"};
};
