// The duels and bosses of both arenas and the tower.
#include "tools/server/fights/Fights.h"

#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"

namespace {

using enum Battle_Pattern;

// Turns the fight commands of the arena, the trial and the tower into battles: each takes its
// terms by name, picks the player's corps and hands both to the shared fight functions. Most need
// nothing more; the arena also keeps a rank, and the trial's guard and the tower's boss are called
// by one command and checked by another.
constexpr int rankOfNewcomer = 2000;
constexpr Guard trialGuard{TrialDefend, "trial_guard"};

// The winner takes the better rank.
void fightInArena(Turn& turn) {
    // A player without a kept rank starts as a newcomer; the first duel stores a rank even when it
    // is lost.
    const int rank = turn.kept.has("arena_rank") ? turn.kept["arena_rank"].asInt() : rankOfNewcomer;
    const int rivalRank = turn.number(2);
    const bool isWon = duelAnybody(turn, Arena, termsOf(turn, "arena"), corpsOf(turn, arenaTeam)).isWon();
    // Ranks are better the smaller they are: from 50 a victory over 30 gives 30, while one over 80
    // leaves 50. A rival's rank of 0 or less changes nothing.
    turn.kept.set("arena_rank", isWon && rivalRank > 0 ? std::min(rank, rivalRank) : rank);
    turn.tell("old_rank", rank);
    turn.tell("new_rank", turn.kept["arena_rank"]);
}

JsonValue trialCorpsOf(Turn& turn) { return corpsOf(turn, defaultTeamOf(turn)); }

void fightTrialBoss(Turn& turn) {
    // The first argument is part of the name, so raids on different trials go by different names.
    const Raid trial{TrialSuperBoss, termsOf(turn, "trial_boss"), "trial_boss:" + turn.text(1),
                     corpsNamedAt(turn, 2), turn.text(3)};
    turn.tell("spboss_info", raidAndTell(turn, trial).bossInfo());
}

// A third element starts the trial afresh.
void guardForTrial(Turn& turn) {
    // Has to happen before callBoss, so that the boss is called with no earlier record under the
    // guard's name.
    if (!turn.argument(2).isNull()) turn.kept.remove(trialGuard.name);
    trialGuard.callBoss(turn, termsOf(turn, "trial_guard"), trialCorpsOf(turn));
}

const Commands commands = {
    {"Arena.fight", fightInArena},
    {"Arena.boss_fight",
     [](Turn& turn) { duelAnybody(turn, Arena, termsOf(turn, "arena_boss"), corpsOf(turn, arenaTeam)); }},
    {"TrialArena.fight",
     [](Turn& turn) { duelAnybody(turn, TrialFight, termsOf(turn, "trial_fight"), trialCorpsOf(turn)); }},
    {"TrialArena.fight_spboss", fightTrialBoss},
    {"TrialArena.clan_guard", guardForTrial},
    {"TrialArena.clan_guard_check", [](Turn& turn) { trialGuard.check(turn, turn.argument(1)); }},
    {"Tower.owner_fight",
     [](Turn& turn) { duelAnybody(turn, TowerOwner, termsOf(turn, "tower_owner"), corpsNamedAt(turn, 1)); }},
    {"Tower.boss_fight",
     [](Turn& turn) {
         // Only begins the waves; their outcome comes in with Tower.boss_fight_check.
         beginWaves(turn, TowerBoss, termsOf(turn, "tower_boss"), corpsNamedAt(turn, 1), turn.text(3));
     }},
    {"Tower.boss_fight_check", [](Turn& turn) { checkWaves(turn, TowerBoss, {}, turn.number(2)); }},
};

// The arguments are fixed here, since these fights need no change to the player's state
// beforehand.
const Foe foes[] = {
    {Arena, R"({"fighterRank": 5})"},
    {TowerBoss, R"({"floor": 1})"},
    {TowerOwner, R"({"floor": 1, "rob": false})"},
    {TrialFight, R"({"rank": 5})"},
    {TrialDefend, R"({"trial_id": "trial_1"})"},
    {TrialSuperBoss, R"({"trial_id": "trial_1"})"},
};

}  // namespace
