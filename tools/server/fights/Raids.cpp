/*
 * Fights a boss whose wounds outlast the single fight. raid builds one wave from the terms, starts
 * the boss with what earlier raids left of it, lets the referee fight it out at once and stores
 * the wounds for the next raid. raidAndTell takes the price beforehand and tells the result
 * afterwards.
 */
#include <algorithm>

#include "tools/server/commands/Campaign/Stages.h"
#include "tools/server/fights/Fights.h"

namespace standin {

RaidOutcome raid(Turn& turn, const Raid& raid) {
    JsonValue enemy = monstersOf(turn, raid.terms["group"].asText(), percentOfMonsters(turn, raid.terms));
    const int hpMax = enemy["lineup"]["1"]["hp_max"].asInt();
    const int wounds = Turn::bounded(turn.kept["boss_wounds"][raid.boss], hpMax);
    // With 300 wounds out of 1000 the boss starts at 700, and with at least 1, so that it enters
    // the fight alive.
    enemy.edit("lineup").edit("1").set("hp", std::max(hpMax - wounds, 1));
    if (raid.terms.has("double_hurt")) enemy.set("double_hurt", raid.terms["double_hurt"]);

    JsonValue wave = waveOf(raid.terms, raid.corps, enemy);
    wave.set("friend", friendOf(turn, raid.assistant));
    openWave(turn, wave);
    const Verdict verdict = fightOut(turn, raid.kind, wave);
    const int hp = verdict.after["enemy"]["lineup"]["1"]["hp"].asInt();
    // Old and new wounds together, so they replace the kept number instead of adding to it.
    turn.kept.edit("boss_wounds").set(raid.boss, verdict.isWon() ? 0 : hpMax - hp);
    // Whoever helps to wound a boss has helped.
    if (const int friendship = friendshipBy(turn, raid.assistant)) turn.give("friendship", friendship);
    raiseFor(turn, raid.kind, "boss_damage", verdict.damage);
    if (verdict.isWon()) raiseFor(turn, raid.kind, "fight_won");
    return {hp, hpMax, verdict.isWon()};
}

RaidOutcome raidAndTell(Turn& turn, const Raid& planned) {
    turn.pay(planned.terms["price"]);
    const RaidOutcome outcome = raid(turn, planned);
    outcome.isWon ? tellVictory(turn, planned.terms["award"]) : turn.tell("win", 2);
    return outcome;
}

}  // namespace standin
