// Fights against another lineup of heroes. Nobody steers them, so the first reply holds the outcome.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/fights/Referee.h"
#include "tools/server/fights/Terms.h"

namespace {

using enum Battle_Pattern;

constexpr int rankOfNewcomer = 2000, pointsOfVersusWin = 3, hpPerCombo = 100;

Verdict duel(Turn& turn, Battle_Pattern kind, std::string_view fight, const JsonValue& corps) {
    const JsonValue& terms = termsOf(turn, fight);
    turn.pay(terms["price"]);
    JsonValue wave = waveOf(terms, corps, rivalOf(turn, terms["guests"], corps, terms["percent"].asInt()));
    openWave(turn, wave);
    const Verdict verdict = fightOut(turn, kind, wave);
    verdict.isWon() ? tellVictory(turn, terms["award"]) : tellDefeat(turn, corps);
    return verdict;
}

// The winner takes the better rank.
void fightInArena(Turn& turn) {
    const int rank = turn.kept.has("arena_rank") ? turn.kept["arena_rank"].asInt() : rankOfNewcomer;
    const int rivalRank = turn.number(2);
    const bool isWon = duel(turn, Arena, "arena", corpsOf(turn, arenaTeam)).isWon();
    turn.kept.set("arena_rank", isWon && rivalRank > 0 ? std::min(rank, rivalRank) : rank);
    turn.tell("old_rank", rank);
    turn.tell("new_rank", turn.kept["arena_rank"]);
}

// The combo is told as it stood before the fight; the client counts on from there.
void fightInWar(Turn& turn) {
    const int combo = turn.kept["versus_combo"].asInt();
    const Verdict verdict = duel(turn, GuildVersus, "guild_versus", corpsOf(turn, guildTeam));
    turn.kept.set("versus_combo", combo + (verdict.damage + hpPerCombo - 1) / hpPerCombo);
    turn.tell("combo", combo);
    turn.told.edit("clan_battle_data")
        .edit(turn.state["player"]["clan"]["clan_id"].textView())
        .set("star", verdict.isWon() ? pointsOfVersusWin : 0);
}

const Commands commands = {
    {"Arena.fight", fightInArena},
    {"Arena.boss_fight", [](Turn& turn) { duel(turn, Arena, "arena_boss", corpsOf(turn, arenaTeam)); }},
    {"Chess.fight_chess", [](Turn& turn) { duel(turn, ChessRobber, "chess_robber", corpsNamedAt(turn, 2)); }},
    {"Tower.owner_fight", [](Turn& turn) { duel(turn, TowerOwner, "tower_owner", corpsNamedAt(turn, 1)); }},
    {"TrialArena.fight",
     [](Turn& turn) { duel(turn, TrialFight, "trial_fight", corpsOf(turn, defaultTeamOf(turn))); }},
    {"Clan.clan_battle_guard", fightInWar},
};

}  // namespace
