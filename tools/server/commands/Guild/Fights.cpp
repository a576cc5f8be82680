// The guild's guard, its war and its dungeon.
#include "tools/server/fights/Fights.h"

#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"

namespace {

using enum Battle_Pattern;

constexpr int pointsOfVersusWin = 3, hpPerCombo = 100;
constexpr int bossSleeps = 100438;
constexpr Guard guildGuard{GuildDefend, "guild_guard"};

// The boss sleeps while a script says so, with "guard_sleeps" in `kept`.
void guardForGuild(Turn& turn) {
    Turn::require(!turn.kept["guard_sleeps"].toBool(), "BOSS睡着了，要摸醒它吗？", bossSleeps);
    turn.pay("bp", configOf(turn, guildGuard.hasLost(turn) ? "all_002" : "all_008").toInt());
    guildGuard.callBoss(turn, termsOf(turn, "guild_guard"), corpsOf(turn, guildTeam));
}

// The combo is told as it stood before the fight; the client counts on from there.
void fightInWar(Turn& turn) {
    turn.tell("combo", turn.kept["versus_combo"].asInt());
    const Verdict verdict =
        duelAnybody(turn, GuildVersus, termsOf(turn, "guild_versus"), corpsOf(turn, guildTeam));
    Turn::addTo(turn.kept.edit("versus_combo"), (std::int64_t{verdict.damage} + hpPerCombo - 1) / hpPerCombo);
    turn.told.edit("clan_battle_data")
        .edit(turn.state["player"]["clan"]["clan_id"].textView())
        .set("star", verdict.isWon() ? pointsOfVersusWin : 0);
}

const Commands commands = {
    {"Clan.clan_guard", guardForGuild},
    {"Clan.clan_guard_check", [](Turn& turn) { guildGuard.check(turn, turn.argument(1)); }},
    {"Clan.clan_battle_guard", fightInWar},
    {"Guanka.clan_fight",
     [](Turn& turn) {
         beginWaves(turn, GuildStage, termsOf(turn, "guild_stage"), corpsNamedAt(turn, 2), turn.text(3));
     }},
    {"Guanka.clan_fight_check",
     [](Turn& turn) { checkWaves(turn, GuildStage, turn.argument(2), turn.number(3)); }},
};

const Foe foes[] = {
    {GuildDefend, "{}"},
    {GuildStage, R"({"stage": "guild_1_1"})"},
    {GuildVersus, R"({"guild_id": "guild_2", "uid": "rival"})"},
};

}  // namespace
