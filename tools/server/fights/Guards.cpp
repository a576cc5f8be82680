/*
 * Runs a series of bosses in two steps: callBoss opens a wave and stores it under the guard's name
 * in `kept`, and check judges and clears it. Between waves that record carries the wounds, the
 * surviving heroes and the score, so callBoss must come before each check.
 */
#include <algorithm>

#include "tools/server/fights/Fights.h"

namespace standin {

namespace {

constexpr int damagePerPoint = 1000, mostBosses = 1000;

void tellScore(Turn& turn, const JsonValue& guard) {
    const std::string guild = turn.state["player"]["clan"]["clan_id"].asText();
    const std::int64_t points = guard["damage"].asInt64() / damagePerPoint;
    turn.tell("clan_guard_log", JsonValue::object({{"combo", guard["damage"].asInt64()},
                                                   {"gp_total", points},
                                                   {"clan_id", guild},
                                                   {"fight_num", guard["beaten"].asInt()}}));
    turn.told.edit("clan_guard_list").set(guild, JsonValue::object({{"rank", 0}, {"gp_total", points}}));
}

}  // namespace

void Guard::callBoss(Turn& turn, const JsonValue& terms, const JsonValue& corps) const {
    JsonValue guard = turn.kept[name];
    // Each beaten boss adds one step: with 100 percent, a step of 5 and 20 beaten, the next has
    // 200. mostBosses bounds the growth.
    const int percent =
        percentOfMonsters(turn, terms) + terms["step"].asInt() * Turn::bounded(guard["beaten"], mostBosses);
    JsonValue enemy = monstersOf(turn, terms["group"].asText(), percent);
    JsonValue& boss = enemy.edit("lineup").edit("1");
    // The wounds are bounded by the boss's hit points, and it enters with at least 1.
    boss.set("hp", std::max(boss["hp"].asInt() - Turn::bounded(guard["wounds"], boss["hp"].asInt()), 1));

    JsonValue wave = waveOf(terms, guard.has("corps") ? guard["corps"] : corps, enemy);
    openWave(turn, wave);
    guard.set("wave", wave);
    turn.kept.set(name, guard);
    tellScore(turn, guard);
}

Verdict Guard::check(Turn& turn, const JsonValue& ultimates) const {
    JsonValue guard = turn.kept[name];
    Turn::require(guard.has("wave"), "战斗已经结束");
    const Verdict verdict = checkWave(turn, kind, guard["wave"], ultimates);
    guard.remove("wave");
    // The old heroes go whatever the result. Only a victory stores them again, so after a defeat
    // the next wave begins with the caller's `corps`.
    guard.remove("corps");
    Turn::addTo(guard.edit("damage"), verdict.damage);
    Turn::addTo(guard.edit("wounds"), verdict.damage);
    if (verdict.isWon()) {
        Turn::addTo(guard.edit("beaten"), 1);
        guard.set("wounds", 0);
        guard.set("corps", verdict.after["corps"]);
        // The count of casts starts afresh for the next boss, while the heroes stay as the fight
        // left them.
        guard.edit("corps").edit("beskill").set("casted", 0);
    }
    turn.kept.set(name, guard);
    raiseFor(turn, kind, "boss_damage", verdict.damage);
    if (verdict.isWon()) raiseFor(turn, kind, "fight_won");
    turn.tell("win", static_cast<int>(verdict.result));
    tellScore(turn, guard);
    return verdict;
}

bool Guard::hasLost(const Turn& turn) const {
    return turn.kept[name]["wounds"].asInt64() > 0 && !turn.kept[name].has("corps");
}

}  // namespace standin
