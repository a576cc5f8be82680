// The trial arena: a ladder and bosses for a lineup of hero types at their best. The client takes
// "trialarena" only from these commands, so each tells it whole.
#include <algorithm>
#include <set>

#include "Classes/Modules/Competition/TrialArena/TrialRules.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Competition/Ladder.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"

namespace standin {

namespace {

using heroRules::growingValues;

// The support percentage is taken from each value of a hero behind the main slots. PaidTrialWins
// is how many wins a day still earn arena_score, and AttackOfFirstGuard is the attack that
// callTrialGuard scales a guard trial's first boss to.
constexpr int TrialSupportPercent = 5, PaidTrialWins = 5, AttackOfFirstGuard = 6200;
constexpr Guard trialGuard{Battle_Pattern::TrialDefend, "trial_guard"};

// Hero types by their slots, "1" to "5".
JsonValue ownTrialList(const Turn& turn) { return turn.state["trialarena"]["lineup"]["list"]; }

// Numbers the rival's heroes from "1" without gaps, in the order lineupOf gives them, so the
// result has the same shape as the own list and both fit TrialTeam.
JsonValue trialListOf(const Turn& turn, const Other& rival) {
    JsonValue list;
    for (const JsonValue& hero : others::lineupOf(turn, rival).items())
        list.set(std::to_string(list.size() + 1), hero["sid"]);
    return list;
}

// Builds a hero from its type alone, so the level and equipment of the player's own copy play no
// part. The level is max_lv plus LevelsOfAwakening for each awakening the type allows.
JsonValue trialHero(const Turn& turn, const std::string& sid) {
    const JsonValue& type = turn.row("json/samurai_list.json", sid);
    const int awakenings = type["awake_max_lv"].asInt();
    JsonValue hero =
        makeHero(turn, sid, type["max_lv"].asInt() + heroRules::LevelsOfAwakening * awakenings, awakenings);
    const std::array equipment = trialRules::equipmentOf(type["occupation"].asInt());
    // Equipment and growingValues are matched by index, so the order of equipmentOf must follow
    // that of growingValues.
    for (std::size_t value = 0; value < equipment.size(); ++value)
        Turn::addTo(hero.edit(growingValues[value].name), equipment[value]);
    return hero;
}

// Works out a lineup once for its three uses: the heroes as they are, the bonus from the support
// slots, and the strength. The strength sums the heroes of all slots before any bonus is spread.
// The percentage is cut to a whole number per hero: attacks of 1990 and 1010 in support give 99 +
// 50 = 149.
struct TrialTeam {
    TrialTeam(const Turn& turn, const JsonValue& list) {
        for (int slot = 1; slot <= SlotCount; ++slot) {
            const std::string sid = list[std::to_string(slot)].asText();
            const JsonValue hero = sid.empty() ? JsonValue() : trialHero(turn, sid);
            heroes.append(hero);
            strength += strengthOfValues(hero);
            for (const auto& value : growingValues)
                Turn::addTo(support.edit(value.name),
                            slot > MainSlotCount ? hero[value.name].asInt() * TrialSupportPercent / 100 : 0);
        }
    }

    // Those of the `doubled` types strike twice as hard.
    JsonValue corps(Turn& turn, int leader = 1, const std::vector<std::string>& doubled = {}) const {
        // The bonus goes into a copy, so the team can still be told or turned into a corps again
        // without adding it twice. Heroes beyond the main slots are passed on without a bonus.
        JsonValue fighters = heroes;
        for (int slot = 0; slot < MainSlotCount; ++slot) {
            if (heroes[slot].isNull()) continue;
            JsonValue& hero = fighters.editItem(slot);
            // The support bonus comes before the doubling and is doubled with it: an attack of
            // 1000 with a bonus of 50 becomes 2100.
            for (const auto& [value, bonus] : support.members()) Turn::addTo(hero.edit(value), bonus.asInt());
            if (std::ranges::count(doubled, hero["sid"].asText()) > 0)
                hero.set("attack", 2 * hero["attack"].asInt());
        }
        return corpsOfHeroes(turn, fighters, leader);
    }

    JsonValue heroes;  // Null for an empty slot.
    JsonValue support;
    int strength = 0;
};

// Heroes in the support slots can't fight alone: one of the first three slots must be filled, or
// the fight is refused before a corps is made.
JsonValue ownTrialCorps(Turn& turn, const std::vector<std::string>& doubled = {}) {
    const TrialTeam team(turn, ownTrialList(turn));
    turn.require(!team.heroes[0].isNull() || !team.heroes[1].isNull() || !team.heroes[2].isNull(),
                 "请先上阵武将");
    return team.corps(turn, Turn::bounded(turn.state["trialarena"]["lineup"]["leader"], SlotCount), doubled);
}

// Strength and bonus are worked out anew from the list each time, so whoever changes the list must
// call this afterwards.
void tellTrial(Turn& turn) {
    const TrialTeam team(turn, ownTrialList(turn));
    turn.edit({"trialarena", "lineup", "strength"}) = team.strength;
    turn.edit({"trialarena", "lineup", "lineup_enhance"}) = team.support;
    turn.tellWhole({"trialarena"});
}

// The ladder's log and withHeroes both read these two keys, so they must stay the same in all
// three places.
JsonValue lineupsForLog(const Turn& turn, const Other& rival) {
    return JsonValue::object(
        {{"self_samurais", ownTrialList(turn)}, {"enemy_samurais", trialListOf(turn, rival)}});
}

void enterTrial(Turn& turn) {
    requireGate(turn, "gn_arena");
    const Ladder ladder(turn, "trialarena");
    // From now on sufferTrialChallenges lets rivals challenge the player; before the first visit
    // it returns at once.
    turn.kept.set("trial_visited", true);
    turn.edit({"trialarena", "rank"}) = ladder.ownRank();
    JsonValue offers;
    for (const int rank : ladder.offers()) {
        JsonValue entry = ladder.entryAt(rank);
        // The own rank can be among the offers, and no rival stands there, so its strength comes
        // from the own list.
        const bool isOwn = rank == ladder.ownRank();
        entry.set(
            "strength",
            TrialTeam(turn, isOwn ? ownTrialList(turn) : trialListOf(turn, ladder.rivalAt(rank))).strength);
        offers.append(entry);
    }
    turn.tell("arena_fight_list", offers);
    tellTrial(turn);
}

// Runs before a command, so the command already sees the rank these challenges leave. Each log
// entry shows the own lineup as it stands now.
void sufferTrialChallenges(Turn& turn) {
    if (!turn.kept.has("trial_visited") || !Ladder::isChallenged(turn, "trialarena")) return;
    Ladder(turn, "trialarena").sufferChallenges([&](const Other& rival) {
        return lineupsForLog(turn, rival);
    });
}

// The whole list and the leader are checked before anything is written, so a refused change leaves
// the old lineup as it was.
void changeTrialLineup(Turn& turn) {
    JsonValue list;
    std::set<std::string> taken;
    for (const char* slot : {"1", "2", "3", "4", "5"}) {
        const std::string sid = turn.argument(1)[slot].asText();
        // Empty slots are written too, so the new list replaces all five and no hero stays behind
        // from the old one.
        list.set(slot, sid);
        if (sid.empty()) continue;
        // A type counts as collected by its entry in history_list, and its "off" must be 0.
        const bool fights = turn.row("json/samurai_list.json", sid)["off"].toInt() == 0;
        turn.require(fights && turn.state["samurai"]["history_list"].has(sid), "尚未收集该武将");
        // The insertion fails for a type that is already taken. Empty slots were skipped above, so
        // several may stay empty.
        turn.require(taken.insert(sid).second, "同名武将不能同时上阵");
    }
    // The leader is a slot number, not a type, and that slot must be filled in the new list.
    const int leader = turn.count(2, SlotCount);
    turn.require(!list[std::to_string(leader)].textView().empty(), "请先上阵武将");
    turn.edit({"trialarena", "lineup", "list"}) = list;
    turn.edit({"trialarena", "lineup", "leader"}) = leader;
    tellTrial(turn);
}

void tellTrialTeam(Turn& turn) {
    const Other rival = Ladder(turn, "trialarena").rivalAt(turn.number(1));
    // Shows the heroes without the support bonus, which corps adds for a fight.
    JsonValue team = teamOfHeroes(TrialTeam(turn, trialListOf(turn, rival)).heroes);
    team.set("name", rival.name);
    turn.tell("rank_team", team);
}

// Sums by side and position, each with the type of the hero who stood there.
JsonValue withHeroes(const JsonValue& sums, const JsonValue& lineups) {
    // An empty position is left out. If "17" stands in the own slot "2" and sums["1"]["2"] is 340,
    // the result has ["17", 340] there.
    JsonValue named;
    for (const auto& [side, list] : {std::pair{"1", "self_samurais"}, {"2", "enemy_samurais"}})
        for (const char* slot : {"1", "2", "3"})
            if (const JsonValue& sid = lineups[list][slot]; !sid.textView().empty())
                named.edit(side).set(slot, JsonValue::list({sid, sums[side][slot].asInt()}));
    return named;
}

void fightTrialDuel(Turn& turn) {
    Ladder ladder(turn, "trialarena");
    const Other rival = ladder.rivalAt(turn.number(1));
    // Taken once before the fight, so the rival's corps, the ladder's log and the hurt report all
    // show the same heroes.
    const JsonValue lineups = lineupsForLog(turn, rival);
    JsonValue terms = JsonValue::object({{"max_round", 20}});
    // The count is read before this fight is added to it: with four wins today the fifth still
    // pays, with five the sixth doesn't. Defeats don't use up a paid win.
    if (usedToday(turn, "trial_wins") < PaidTrialWins) terms.edit("award").set("arena_score", 30);
    const Verdict verdict = duel(turn, Battle_Pattern::TrialFight, terms, ownTrialCorps(turn),
                                 TrialTeam(turn, lineups["enemy_samurais"]).corps(turn));
    if (verdict.isWon()) useToday(turn, "trial_wins");
    ladder.settle(Ladder::Challenger, turn.number(1), verdict.isWon(), lineups);
    // Kept for TrialArena.hurt_count, which answers with the latest duel. A defeat is told as 2,
    // not 0.
    turn.kept.set("trial_duel", JsonValue::object({{"hurt", withHeroes(verdict.hurt, lineups)},
                                                   {"treat", withHeroes(verdict.healed, lineups)},
                                                   {"enemy_name", rival.name},
                                                   {"win", verdict.isWon() ? 1 : 2}}));
}

// Both kinds of trial share one table, so each command says which kind it expects and refuses an
// id of the other.
const JsonValue& trialOf(const Turn& turn, const std::string& id, bool isGuard) {
    const JsonValue& trial = turn.row("json/trial.json", id);
    turn.require((trial["type"].toInt() == trialRules::GuardTrial) == isGuard, "体验馆里没有这个BOSS");
    return trial;
}

// A record gives way to a strictly better result, together with the lineup that was set at the
// time. A missing record counts as 0, so a result of 0 leaves no entry.
void keepRecord(Turn& turn, const char* records, const std::string& trial, int result) {
    if (result <= turn.state["trialarena"][records][trial]["num"].asInt()) return;
    const JsonValue record = JsonValue::object({{"num", result}, {"lineup", ownTrialList(turn)}});
    turn.edit({"trialarena", records, trial}) = record;
}

// Every attempt meets the boss whole.
void fightTrialBoss(Turn& turn) {
    const JsonValue& trial = trialOf(turn, turn.text(1), false);
    // The types in "times_card", parted by commas, strike twice as hard against this boss.
    const Raid attempt{Battle_Pattern::TrialSuperBoss,
                       JsonValue::object({{"group", trial["monster"]}, {"max_round", 8}}), "trial",
                       ownTrialCorps(turn, split(trial["times_card"].textView(), ",")), turn.text(3)};
    const RaidOutcome outcome = raidAndTell(turn, attempt);
    // The outcome already holds the boss's health, so its wounds can go now and the next attempt
    // starts afresh. The record is the damage of this attempt: 50000 less 42000 left is 8000.
    turn.kept.edit("boss_wounds").remove(attempt.boss);
    keepRecord(turn, "spboss_hurt", turn.text(1), outcome.hpMax - outcome.hp);
    turn.tell("spboss_info", outcome.bossInfo());
}

// The guild's boss of that weekday, grown to the scale of the lent equipment. A second argument starts
// afresh.
void callTrialGuard(Turn& turn) {
    const JsonValue& trial = trialOf(turn, turn.text(1), true);
    // Must come before hasLost, or a lost fight would also block a fresh start.
    if (!turn.argument(2).isNull()) turn.kept.remove(trialGuard.name);
    turn.require(!trialGuard.hasLost(turn), "战斗已经结束");
    const JsonValue& group = turn.row("json/guard.json", trial["monster"].textView())["monster_am"];
    const JsonValue& boss =
        turn.row("json/monster_list.json",
                 turn.row("json/monster_group.json", group.textView())["monster1"].textView());
    // A percentage measured on the group's first monster: an attack of 3100 gives a scale of 200
    // and a step of 25. The lower bound of 1 keeps a missing attack from dividing by zero.
    const int scale = 100 * AttackOfFirstGuard / std::max(boss["attack"].asInt(), 1);
    trialGuard.callBoss(
        turn,
        JsonValue::object({{"group", group}, {"max_round", 20}, {"strength", scale}, {"step", scale / 8}}),
        ownTrialCorps(turn));
    // Lies in the fight's own entry, where checkTrialGuard finds out whose record to raise, and
    // goes with it on a fresh start.
    turn.kept.edit(trialGuard.name).set("trial", turn.text(1));
}

// The check comes first, since "beaten" is read from what it leaves in `kept`.
void checkTrialGuard(Turn& turn) {
    trialGuard.check(turn, turn.argument(1));
    const JsonValue guard = turn.kept[trialGuard.name];
    keepRecord(turn, "guard_record", guard["trial"].asText(), guard["beaten"].asInt());
}

const Commands trialCommands = {
    {"TrialArena.enter", enterTrial},
    {"TrialArena.change_trial_lineup", changeTrialLineup},
    {"TrialArena.get_team", tellTrialTeam},
    {"TrialArena.fight", fightTrialDuel},
    {"TrialArena.hurt_count", [](Turn& turn) { turn.tell("hurt", turn.kept["trial_duel"]); }},
    {"TrialArena.fight_spboss", fightTrialBoss},
    {"TrialArena.clan_guard", callTrialGuard},
    {"TrialArena.clan_guard_check", checkTrialGuard},
};

// A new player starts with the leader's type in slot "1", so there is a lineup before the first
// change. A list that already exists is left alone.
void lendFirstHero(Turn& turn) {
    const JsonValue leader = turn.state["player"]["leader_card"];
    if (ownTrialList(turn).isNull()) turn.edit({"trialarena", "lineup", "list", "1"}) = leader;
}

const Routine trialRoutines[] = {{Routine::Creation, lendFirstHero},
                                 {Routine::BeforeCommand, sufferTrialChallenges}};

// The duel's rank is worked out from the ladder's current offers, while the two boss trials are
// fixed.
const Foe trialFoes[] = {
    {Battle_Pattern::TrialFight,
     [](Turn& turn) {
         return JsonValue::object({{"rank", Ladder(turn, "trialarena").offers().back()}});
     }},
    {Battle_Pattern::TrialDefend, R"({"trial_id": "1"})"},
    {Battle_Pattern::TrialSuperBoss, R"({"trial_id": "11"})"},
};

}  // namespace

}  // namespace standin
