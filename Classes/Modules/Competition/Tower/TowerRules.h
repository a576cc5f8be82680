#pragma once

#include <span>
#include <string>

#include "engine/core/JsonValue.h"

// What the tower demands, pays and charges. The pages promise it, and the server keeps to it.
namespace towerRules {

constexpr int PriceOfToken = 20;
constexpr int FirstFloorWithGuildBonus = 15;

// What a lord's rule asks for: some careers, natures or heroes in the front row, or one grade of all five.
enum RuleType { Careers = 1, Natures, Grade, Heroes };

struct Entrant {
    std::string id;  // Of the hero's type; empty: nobody stands there.
    int career = 0, nature = 0, grade = 0;
};
// `rule` is a row of json/tower_rule.json; one of no known type asks for nothing.
bool keeps(const JsonValue& rule, std::span<const Entrant> lineup);

// Prestige on top of the stay award, for those who stay where a guild mate is the lord.
Amount guildBonus(int floor, Amount stayAward);
// What a robber takes, of one of the lord's awards.
Amount loot(Amount lordAward);
// The percent of attack and of defense that a lord's lineup has lost.
int fatigue(const JsonValue& floorRow, int defences);

}  // namespace towerRules
