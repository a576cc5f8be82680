// The bosses of the drift and the dice board, its robbers, and the super bosses.
#include "tools/server/fights/Fights.h"

#include "tools/server/Commands.h"

namespace {

using enum Battle_Pattern;

// In place of the spot, "boss_run" asks for the last boss again, held by a trap.
void fightDriftBoss(Turn& turn) {
    // The same terms hold the price of an ordinary fight and that of the trap.
    const JsonValue& terms = termsOf(turn, "drift_boss");
    const bool isTrapped = turn.text(2) == "boss_run";
    Turn::require(!isTrapped || turn.kept.has("drift_boss"), "首领已经逃走了");
    turn.pay(terms[isTrapped ? "trap" : "price"]);
    // The boss is named by area and spot, such as "drift_1/drift_1_1". A trapped fight reuses the
    // kept name, so it asks raid for the same "drift_boss:" fight as before.
    const std::string boss = isTrapped ? turn.kept["drift_boss"].asText() : turn.text(1) + "/" + turn.text(2);
    turn.kept.set("drift_boss", boss);
    const RaidOutcome outcome =
        raid(turn, {DriftBoss, terms, "drift_boss:" + boss, corpsNamedAt(turn, 3), turn.text(4)});
    turn.kept.set("drift_outcome", outcome.bossInfo());
    // The check command reads this mark, so the result must be stored before the client asks for
    // it.
    turn.kept.edit("drift_outcome").set("won", outcome.isWon);
}

void checkDriftBoss(Turn& turn) {
    const JsonValue outcome = turn.kept["drift_outcome"];
    // Removal doubles as the test, so each outcome is settled once; the copy above keeps its
    // values readable.
    Turn::require(turn.kept.remove("drift_outcome"), "战斗已经结束");
    // Only a beaten boss is forgotten. After a defeat the name stays for "boss_run".
    if (outcome["won"].asBool()) turn.kept.remove("drift_boss");
    outcome["won"].asBool() ? tellVictory(turn, termsOf(turn, "drift_boss")["award"]) : turn.tell("win", 2);
    turn.tell("boss_hp", outcome["hp"]);
    turn.tell("boss_max_hp", outcome["hp_max"]);
}

// The fight's name joins its kind and the first argument, as in "super_boss:boss_1", so different
// bosses don't share one name.
RaidOutcome fightNamedBoss(Turn& turn, Battle_Pattern kind, const std::string& fight) {
    return raidAndTell(
        turn, {kind, termsOf(turn, fight), fight + ":" + turn.text(1), corpsNamedAt(turn, 2), turn.text(3)});
}

void fightChessBoss(Turn& turn) {
    const JsonValue& terms = termsOf(turn, "chess_boss");
    const RaidOutcome outcome = fightNamedBoss(turn, ChessBoss, "chess_boss");
    // The board's entry records the group and the health left after the fight, whether it was won
    // or lost.
    turn.edit({"chess", "chess_list", turn.text(1), "boss_id"}) = terms["group"];
    turn.edit({"chess", "chess_list", turn.text(1), "boss_hp"}) = outcome.hp;
    if (outcome.isWon) turn.tell("chess_boss_reward", terms["award"]);
}

// Super bosses answer with their state under spboss_info; the robber takes its corps from argument
// 2, as the named bosses do.
const Commands commands = {
    {"Piaoliu.fight_boss", fightDriftBoss},
    {"Piaoliu.fight_boss_check", checkDriftBoss},
    {"spboss.fight_boss",
     [](Turn& turn) { turn.tell("spboss_info", fightNamedBoss(turn, SuperBoss, "super_boss").bossInfo()); }},
    {"Chess.fight_chess",
     [](Turn& turn) {
         duelAnybody(turn, ChessRobber, termsOf(turn, "chess_robber"), corpsNamedAt(turn, 2));
     }},
    {"Chess.fight_chess_boss", fightChessBoss},
};

const Foe foes[] = {
    {DriftBoss,
     R"({"fight_type": "Piaoliu.fight_boss", "params1": "drift_1", "params2": "drift_1_1", "area": "drift_zdcj_8"})"},
    {SuperBoss, R"({"boss_id": "boss_1"})"},
    {ChessRobber, R"({"chess_id": "chess_1"})"},
    {ChessBoss, R"({"chess_id": "chess_1"})"},
};

}  // namespace
