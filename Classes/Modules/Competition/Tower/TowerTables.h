#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The first part of MTower: its floors, the rules that lords may set, and its hours. What the tables lack
// answers 0 and "".
class TowerTables : public MUpdateDependency {
public:
    using Rule = const std::string&;
    struct Award {
        Amount prestige = 0, gold = 0;
    };

    // --- Floors, from 1
    static int get_max_floors() { return tables().floors.rows().size(); }
    static int get_daddy_time_by_floor(int floor) { return rowOf(floor)["daddy_time"].toInt(); }  // Seconds.
    static std::string get_bossId_by_floor(int floor) { return rowOf(floor)["boss"].asText(); }
    static std::string get_boss_property_by_floor(int floor, int property);  // 1 to 3.
    static const JsonValue& get_boss_award_by_floor(int floor) { return rowOf(floor)["boss_award"]; }
    static std::vector<std::string> get_rules_by_floor(int floor);
    static int fatigueOf(int floor, int defences);
    // For each ten minutes.
    static Award get_lord_award_by_floor(int floor) { return awardOf(rowOf(floor)["lord_award"]); }
    static Award get_stay_award_by_floor(int floor) { return awardOf(rowOf(floor)["stay_award"]); }
    // What has piled up tonight.
    static Amount get_can_rob_award_gold_by_floor(int floor);
    static Amount get_can_rob_award_prestige_by_floor(int floor);

    // --- Rules. The type is one of towerRules::RuleType; the icon names its values, parted by commas.
    static std::string get_rule_type_by_rule(Rule rule) { return tables().rules[rule]["type"].toText(); }
    static std::string get_rule_icon_by_rule(Rule rule) { return tables().rules[rule]["icon"].asText(); }
    static std::string get_rule_desc_by_rule(Rule rule) { return tables().rules[rule]["desc"].asText(); }
    // A rule of heroes always passes here: the server judges it.
    static bool isMatchRule(int team, Rule rule);

    // --- Hours, both ends included
    static bool is_tower_can_battle();
    static bool isTowerRobbedTime();
    static long is_tower_can_battle_remained_time();  // Seconds, in the last half hour; else 0.
    static long remained_time_of_rob();
    static bool canExchange();  // Prestige can be spent.

    void onUpdateFinished() override { tables().floors.load(), tables().rules.load(); }

protected:
    static Award awardOf(const JsonValue& award) {
        return {award["prestige"].asAmount(), award["gold"].asAmount()};
    }

private:
    struct Tables : Module {
        Table floors{"json/tower.json"}, rules{"json/tower_rule.json"};
    };

    static Tables& tables();
    static const JsonValue& rowOf(int floor) { return tables().floors[floor]; }
};
