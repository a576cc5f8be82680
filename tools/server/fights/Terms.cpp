#include "tools/server/fights/Terms.h"

#include <algorithm>

#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/world/Deeds.h"

namespace {

constexpr int mostStars = 6, mostSkillLevel = 10, equipSlots = 4;

JsonValue marksOf(const Turn& turn, const JsonValue& unit) {
    const JsonValue& hero = turn.state["samurai"]["samurai"][unit["id"].textView()];
    const JsonValue& type = turn.table("json/samurai_list.json")[unit["sid"].textView()];
    int worn = 0;
    for (const auto& [slot, piece] : hero["equip"].members()) worn += !piece.textView().empty();
    return JsonValue::object({
        {"samurai_strength", 100 * unit["level"].asInt() / std::max(unit["max_lv"].asInt(), 1)},
        {"samurai_star", 100 * type["star"].toInt() / mostStars},
        {"skill_score", 100 * Turn::bounded(hero["skill"]["skill"]["level"]) / mostSkillLevel},
        {"equip_score", 100 * worn / equipSlots},
        {"spirit_score", unit.has("spirit") ? 100 : 0},
    });
}

}  // namespace

const JsonValue& termsOf(const Turn& turn, std::string_view fight) {
    return turn.row("json/fights.json", fight);
}

int percentOfMonsters(const Turn& turn, const JsonValue& terms) {
    if (terms.has("strength")) return terms["strength"].asInt();
    return 100 + terms["growth"].asInt() * (levelOf(turn) - 1);
}

JsonValue waveOf(const JsonValue& terms, const JsonValue& corps, const JsonValue& enemy) {
    return JsonValue::object({{"corps", corps},
                              {"enemy", enemy},
                              {"max_round", terms["max_round"]},
                              {"this_time", 1},
                              {"fight_times", 1}});
}

JsonValue corpsNamedAt(Turn& turn, int place) { return corpsOf(turn, turn.count(place, TeamCount)); }

void raiseFor(Turn& turn, Battle_Pattern kind, std::string_view deed, int times) {
    deeds::raise(turn, deed, times, std::to_string(static_cast<int>(kind)));
}

void tellVictory(Turn& turn, const JsonValue& award) {
    turn.give(award);
    turn.tell("award", award);
    turn.tell("win", 1);
}

JsonValue scoresOfCorps(const Turn& turn, const JsonValue& corps) {
    const int heroes = corps["samurai"].size();
    JsonValue sums;
    for (const auto& [key, unit] : corps["samurai"].members())
        for (const auto& [name, mark] : marksOf(turn, unit).members())
            sums.set(name, sums[name].asInt() + std::min(mark.asInt(), 100));
    JsonValue scores = JsonValue::object({{"lineup_strength", 100 * heroes / SlotCount}});
    for (const auto& [name, sum] : sums.members()) scores.set(name, sum.asInt() / heroes);
    return scores;
}

void tellDefeat(Turn& turn, const JsonValue& corps) {
    for (const auto& [name, score] : scoresOfCorps(turn, corps).members()) turn.tell(name, score);
    turn.tell("win", 2);
}
