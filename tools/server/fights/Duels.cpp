#include "tools/server/fights/Fights.h"
#include "tools/server/world/Others.h"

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

Verdict duelAnybody(Turn& turn, Battle_Pattern kind, const JsonValue& terms, const JsonValue& corps) {
    const Other rival = others::nearStrength(turn, strengthOfCorps(corps) / 100 * terms["percent"].asInt());
    return duel(turn, kind, terms, corps, corpsOfHeroes(turn, others::lineupOf(turn, rival)));
}
