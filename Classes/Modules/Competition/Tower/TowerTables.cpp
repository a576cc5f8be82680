/*
 * Answers questions about floors, floor rules and opening hours from two tables and the game
 * terms, with the server's clock as the measure of time. Hours come as a list of two times, begin
 * and end. Lord awards run through piledUp to become what has gathered so far, and isMatchRule
 * turns a team into entrants for towerRules::keeps. The tables are filled in onUpdateFinished, so
 * lookups belong after that.
 */
#include "Classes/Modules/Competition/Tower/TowerTables.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"

namespace {

long stampOfEnd(const JsonValue& hours, int end) {
    return ServerClock::timeToTime_stamp(hours[end].asText());
}

long secondsLeftOf(const JsonValue& hours) {
    return hours.size() < 2 ? 0 : ServerClock::durationBefore(stampOfEnd(hours, 1));
}

bool isNowWithin(const JsonValue& hours) {
    // The size is checked here as well, because secondsLeftOf gives 0 for a short list and that
    // would pass as still open.
    return hours.size() >= 2 && stampOfEnd(hours, 0) <= ServerClock::nowTime() && secondsLeftOf(hours) >= 0;
}

// Three awards at the start of an evening that runs past midnight, and one more each ten minutes.
Amount piledUp(Amount award, const JsonValue& hours) {
    using durations::day;
    constexpr long Step = 10 * durations::minute, MostSteps = 69, AtStart = 3;
    if (hours.size() < 2) return 0;
    const long now = ServerClock::nowTime(), start = stampOfEnd(hours, 0);
    const long midnight = ServerClock::timeToTime_stamp("00:00") + day;
    if (now >= midnight && now <= stampOfEnd(hours, 1) + day)
        return boundedAmount(award * (std::min((now - (start - day)) / Step, MostSteps) + AtStart));
    // Whole steps count: 35 minutes after the start make 3 steps, and with the 3 at the start that
    // is 6 awards.
    return now >= start && now <= midnight ? boundedAmount(award * ((now - start) / Step + AtStart)) : 0;
}

}  // namespace

TowerTables::Tables& TowerTables::tables() { return *Session::manager<Tables>(); }

std::string TowerTables::get_boss_property_by_floor(int floor, int property) {
    // Property 2 reads the column "boss_property2".
    return rowOf(floor)["boss_property" + std::to_string(property)].asText();
}

std::vector<std::string> TowerTables::get_rules_by_floor(int floor) {
    return split(rowOf(floor)["rule"].textView(), ",");
}

int TowerTables::fatigueOf(int floor, int defences) { return towerRules::fatigue(rowOf(floor), defences); }

Amount TowerTables::get_can_rob_award_gold_by_floor(int floor) {
    return piledUp(get_lord_award_by_floor(floor).gold, GameTerms::tower_end());
}

Amount TowerTables::get_can_rob_award_prestige_by_floor(int floor) {
    // The hours of prestige are fixed here, while those of gold come from the game terms.
    return piledUp(get_lord_award_by_floor(floor).prestige, JsonValue::list({"21:30", "9:30"}));
}

bool TowerTables::isMatchRule(int team, Rule rule) {
    const JsonValue& row = tables().rules[rule];
    if (row["type"].toInt() == towerRules::Heroes) return true;
    std::vector<towerRules::Entrant> lineup;
    for (int slot = 0; slot < MFormation::SlotCount; ++slot) {
        const std::string id = MHero::idOfKey(MFormation::heroInFormation(team, slot));
        // Each slot is added, in order, since keeps takes the first three entries for the front
        // row.
        lineup.push_back({id, MHero::careerOfId(id), MHero::natureOfId(id), MHero::gradeOfId(id)});
    }
    return towerRules::keeps(row, lineup);
}

bool TowerTables::is_tower_can_battle() { return isNowWithin(GameTerms::tower_begin()); }

bool TowerTables::isTowerRobbedTime() { return isNowWithin(GameTerms::timesOfTower_Rob()); }

long TowerTables::is_tower_can_battle_remained_time() {
    const long left = secondsLeftOf(GameTerms::tower_begin());
    // Exactly thirty minutes left still gives 0; one second less gives 1799.
    return left > 0 && left < 30 * durations::minute ? left : 0;
}

long TowerTables::remained_time_of_rob() { return secondsLeftOf(GameTerms::timesOfTower_Rob()); }

bool TowerTables::canExchange() { return ServerClock::isAvailable(MConfig::get_Tower_Shop_value()); }
