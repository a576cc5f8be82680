// Bosses that keep their wounds from one fight to the next, under "boss_wounds" in `kept`, and come back
// whole once they are beaten. Nobody steers these fights.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/fights/Referee.h"
#include "tools/server/fights/Terms.h"

namespace {

using enum Battle_Pattern;

struct Raid {
    Battle_Pattern kind;
    std::string fight;  // Its row of terms.
    std::string boss;
    int placeOfTeam;  // In the command; the assistant follows it.
};

// The boss's {"hp", "hp_max"} afterwards, and "won".
JsonValue raid(Turn& turn, const Raid& raid) {
    // Charges nothing and doesn't tell who won: the callers pay before and tell the outcome after,
    // some of them in a later command.
    const JsonValue& terms = termsOf(turn, raid.fight);
    // The wounds are kept for the fight and the boss together, as in "super_boss:7", so a boss of
    // the same name in another fight has its own.
    const std::string name = raid.fight + ":" + raid.boss;
    JsonValue enemy = monstersOf(turn, terms["group"].asText(), percentOfMonsters(turn, terms));
    const int hpMax = enemy["lineup"]["1"]["hp_max"].asInt();
    // With 5000 hit points and 1200 of wounds the boss enters with 3800. It enters with at least
    // 1, even if the wounds have reached its maximum.
    enemy.edit("lineup").edit("1").set("hp", std::max(hpMax - turn.kept["boss_wounds"][name].asInt(), 1));
    if (terms.has("double_hurt")) enemy.set("double_hurt", terms["double_hurt"]);

    JsonValue wave = waveOf(terms, corpsNamedAt(turn, raid.placeOfTeam), enemy);
    wave.set("friend", friendOf(turn, turn.text(raid.placeOfTeam + 1)));
    openWave(turn, wave);
    const Verdict verdict = fightOut(turn, raid.kind, wave);
    const int hp = verdict.after["enemy"]["lineup"]["1"]["hp"].asInt();
    // The boss entered already wounded, so what it lacks now is the whole of its wounds, old and
    // new: 5000 less 3000 left stores 2000. Adding this to the old number would count those twice.
    turn.kept.edit("boss_wounds").set(name, verdict.isWon() ? 0 : hpMax - hp);
    return JsonValue::object({{"hp", hp}, {"hp_max", hpMax}, {"won", verdict.isWon()}});
}

void tellOutcome(Turn& turn, std::string_view fight, const JsonValue& outcome) {
    outcome["won"].asBool() ? tellVictory(turn, termsOf(turn, fight)["award"]) : turn.tell("win", 2);
}

// In place of the spot, "boss_run" asks for the last boss again, held by a trap.
void fightDriftBoss(Turn& turn) {
    const JsonValue& terms = termsOf(turn, "drift_boss");
    const bool isTrapped = turn.text(2) == "boss_run";
    Turn::require(!isTrapped || turn.kept.has("drift_boss"), "首领已经逃走了");
    turn.pay(terms[isTrapped ? "trap" : "price"]);
    // A new boss is named by both arguments, as "3/5". The name is remembered, so that a trap
    // meets the same boss with the same wounds.
    const std::string boss = isTrapped ? turn.kept["drift_boss"].asText() : turn.text(1) + "/" + turn.text(2);
    turn.kept.set("drift_boss", boss);
    // The fight is already decided here, but its outcome waits in `kept` until checkDriftBoss
    // tells it.
    turn.kept.set("drift_outcome", raid(turn, {DriftBoss, "drift_boss", boss, 3}));
}

void checkDriftBoss(Turn& turn) {
    const JsonValue outcome = turn.kept["drift_outcome"];
    // The removal also tells whether an outcome was waiting, so a second check is refused and
    // can't bring the award again. The copy above must be taken first.
    Turn::require(turn.kept.remove("drift_outcome"), "战斗已经结束");
    // Only a beaten boss is forgotten. After a defeat the trap can still hold it.
    if (outcome["won"].asBool()) turn.kept.remove("drift_boss");
    tellOutcome(turn, "drift_boss", outcome);
    turn.tell("boss_hp", outcome["hp"]);
    turn.tell("boss_max_hp", outcome["hp_max"]);
}

// The command names the boss first, then the team, then the assistant. The price is paid before
// the fight, whoever wins.
JsonValue fightNamedBoss(Turn& turn, Battle_Pattern kind, const std::string& fight) {
    turn.pay(termsOf(turn, fight)["price"]);
    const JsonValue outcome = raid(turn, {kind, fight, turn.text(1), 2});
    tellOutcome(turn, fight, outcome);
    return JsonValue::object({{"hp", outcome["hp"]}, {"hp_max", outcome["hp_max"]}});
}

void fightChessBoss(Turn& turn) {
    const JsonValue& terms = termsOf(turn, "chess_boss");
    const JsonValue boss = fightNamedBoss(turn, ChessBoss, "chess_boss");
    turn.edit({"chess", "chess_list", turn.text(1), "boss_id"}) = terms["group"];
    turn.edit({"chess", "chess_list", turn.text(1), "boss_hp"}) = boss["hp"];
    // fightNamedBoss returns only hit points, so the victory is read from the "award" in the
    // reply.
    if (turn.told.has("award")) turn.tell("chess_boss_reward", terms["award"]);
}

const Commands commands = {
    {"Piaoliu.fight_boss", fightDriftBoss},
    {"Piaoliu.fight_boss_check", checkDriftBoss},
    {"spboss.fight_boss",
     [](Turn& turn) { turn.tell("spboss_info", fightNamedBoss(turn, SuperBoss, "super_boss")); }},
    {"TrialArena.fight_spboss",
     [](Turn& turn) { turn.tell("spboss_info", fightNamedBoss(turn, TrialSuperBoss, "trial_boss")); }},
    {"Chess.fight_chess_boss", fightChessBoss},
};

}  // namespace
