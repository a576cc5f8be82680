/*
 * Gives the adventures a fight against a boss whose wounds last, and awards by weight or with a
 * limit. The room's health is turned into wounds on the battle's scale before the raid, and the
 * result is turned back after it.
 */
#include "tools/server/commands/Adventure/Adventure.h"

#include <algorithm>

#include "Classes/Modules/Player/PlayerData/PointPool.h"
#include "tools/server/commands/Player/Player.h"

namespace standin {

int healthOfGroup(const Turn& turn, std::string_view group) {
    const JsonValue& leader = turn.row("json/monster_group.json", group)["monster1"];
    return Turn::bounded(turn.row("json/monster_list.json", leader.textView())["hp"]);
}

RaidOutcome fightStandingBoss(Turn& turn, Raid planned, const StandingBoss& boss) {
    constexpr int Rounds = 8;
    planned.boss = "standing";
    planned.terms.set("group", boss.group);
    planned.terms.set("strength", boss.percent);
    planned.terms.set("max_round", Rounds);

    const std::int64_t whole = std::max(boss.hpMax, 1);
    // With 400 of 1000 left in the room and 2000 in battle, the boss starts with 1200 wounds.
    const std::int64_t inBattle = monstersOf(turn, boss.group, boss.percent)["lineup"]["1"]["hp_max"].asInt();
    turn.kept.edit("boss_wounds").set(planned.boss, inBattle - inBattle * boss.hp / whole);
    const RaidOutcome fought = raid(turn, planned);
    // The entry serves this one raid; left behind, it would stay for the next boss under the same
    // name.
    turn.kept.edit("boss_wounds").remove(planned.boss);

    // Rounded up: 301 of 2000 in battle becomes 151 of 1000. A boss that is not beaten keeps at
    // least 1 and does not end above where it began.
    const auto left = static_cast<int>((fought.hp * whole + inBattle - 1) / inBattle);
    return {fought.isWon ? 0 : std::max(1, std::min(left, boss.hp)), boss.hpMax, fought.isWon};
}

JsonValue drawAward(Turn& turn, std::string_view name, const JsonValue& awards) {
    JsonValue weights;
    // Awards are drawn by their index; one without a weight counts as 1.
    for (int i = 0; i < awards.size(); ++i)
        weights.set(std::to_string(i), awards[i].has("weight") ? awards[i]["weight"] : JsonValue(1));
    JsonValue award = awards[JsonValue(turn.draw(name, weights)).toInt()];
    award.remove("weight");
    return award;
}

void giveAndTell(Turn& turn, JsonValue award, const char* name) {
    const PointPool pool = poolOf(turn, "bp");
    // With 95 of 100 stored, an award of 10 is cut to 5. A full pool drops the member, so what is
    // told is what is given.
    if (const int points = std::min(award["bp"].asInt(), pool.maximum() - pool.stored()); points > 0)
        award.set("bp", points);
    else
        award.remove("bp");
    turn.give(award);
    turn.tell(name, award);
}

}  // namespace standin
