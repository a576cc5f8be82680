/*
 * Fights one lineup against another to the end in a single call: it charges first, so a defeat
 * costs the price too, then opens and decides the wave.
 */
#include "tools/server/fights/Fights.h"

namespace standin {

Verdict duel(Turn& turn, Battle_Pattern kind, const JsonValue& terms, const JsonValue& corps,
             const JsonValue& rival) {
    turn.pay(terms["price"]);
    JsonValue wave = waveOf(terms, corps, asFoes(turn, rival, corps));
    openWave(turn, wave);
    const Verdict verdict = fightOut(turn, kind, wave);
    if (verdict.isWon()) raiseFor(turn, kind, "fight_won");
    verdict.isWon() ? tellVictory(turn, terms["award"]) : tellDefeat(turn, corps);
    return verdict;
}

}  // namespace standin
