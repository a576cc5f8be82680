// The guild's guard and the trial's: one boss after another, each stronger than the last. A boss keeps its
// wounds, and the heroes theirs until they lose. The damage is the score.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/fights/Referee.h"
#include "tools/server/fights/Terms.h"

namespace {

using enum Battle_Pattern;

constexpr int damagePerPoint = 1000;
constexpr int bossSleeps = 100438;

// Also the member of `kept` that holds: "wave" while one runs, the "corps" and "wounds" that the last one
// left, the bosses "beaten", and all the "damage".
const char* nameOf(Battle_Pattern kind) { return kind == GuildDefend ? "guild_guard" : "trial_guard"; }

void tellScore(Turn& turn, const JsonValue& guard) {
    const std::string guild = turn.state["player"]["clan"]["clan_id"].asText();
    const int points = guard["damage"].asInt() / damagePerPoint;
    turn.tell("clan_guard_log", JsonValue::object({{"combo", guard["damage"].asInt()},
                                                   {"gp_total", points},
                                                   {"clan_id", guild},
                                                   {"fight_num", guard["beaten"].asInt()}}));
    turn.told.edit("clan_guard_list").set(guild, JsonValue::object({{"rank", 0}, {"gp_total", points}}));
}

void callBoss(Turn& turn, Battle_Pattern kind, int team) {
    const JsonValue& terms = termsOf(turn, nameOf(kind));
    JsonValue guard = turn.kept[nameOf(kind)];
    const int percent = percentOfMonsters(turn, terms) + terms["step"].asInt() * guard["beaten"].asInt();
    JsonValue enemy = monstersOf(turn, terms["group"].asText(), percent);
    JsonValue& boss = enemy.edit("lineup").edit("1");
    boss.set("hp", std::max(boss["hp"].asInt() - guard["wounds"].asInt(), 1));

    JsonValue wave = waveOf(terms, guard.has("corps") ? guard["corps"] : corpsOf(turn, team), enemy);
    openWave(turn, wave);
    guard.set("wave", wave);
    turn.kept.set(nameOf(kind), guard);
    tellScore(turn, guard);
}

// The boss sleeps while a script says so, with "guard_sleeps" in `kept`.
void guardForGuild(Turn& turn) {
    Turn::require(!turn.kept["guard_sleeps"].toBool(), "BOSS睡着了，要摸醒它吗？", bossSleeps);
    const JsonValue& guard = turn.kept[nameOf(GuildDefend)];
    const bool hasLost = guard["wounds"].asInt() > 0 && !guard.has("corps");
    turn.pay("bp", configOf(turn, hasLost ? "all_002" : "all_008").toInt());
    callBoss(turn, GuildDefend, guildTeam);
}

// A third element starts the trial afresh.
void guardForTrial(Turn& turn) {
    if (!turn.argument(2).isNull()) turn.kept.remove(nameOf(TrialDefend));
    callBoss(turn, TrialDefend, defaultTeamOf(turn));
}

void checkGuard(Turn& turn, Battle_Pattern kind) {
    JsonValue guard = turn.kept[nameOf(kind)];
    Turn::require(guard.has("wave"), "战斗已经结束");
    const Verdict verdict = checkWave(turn, kind, guard["wave"], turn.argument(1));
    guard.remove("wave");
    guard.remove("corps");
    guard.set("damage", guard["damage"].asInt() + verdict.damage);
    guard.set("wounds", verdict.isWon() ? 0 : guard["wounds"].asInt() + verdict.damage);
    if (verdict.isWon()) {
        guard.set("beaten", guard["beaten"].asInt() + 1);
        guard.set("corps", verdict.after["corps"]);
        guard.edit("corps").edit("beskill").set("casted", 0);
    }
    turn.kept.set(nameOf(kind), guard);
    turn.tell("win", static_cast<int>(verdict.result));
    tellScore(turn, guard);
}

const Commands commands = {
    {"Clan.clan_guard", guardForGuild},
    {"Clan.clan_guard_check", [](Turn& turn) { checkGuard(turn, GuildDefend); }},
    {"TrialArena.clan_guard", guardForTrial},
    {"TrialArena.clan_guard_check", [](Turn& turn) { checkGuard(turn, TrialDefend); }},
};

}  // namespace
