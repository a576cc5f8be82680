#pragma once

#include "Classes/Battle/Rules/Kinds.h"
#include "tools/server/Turn.h"

namespace standin {

// The server fights with the client's own rules. A wave is the data of a fight reply.

struct Verdict {
    bool isWon() const { return result == Battle_Result::Win; }

    Battle_Result result = Battle_Result::Undecided;
    // The wave as it was left: hit points, energy and spirits' power of those who fought, dead monsters gone.
    JsonValue after;
    int damage = 0;  // All the hit points that the enemies lost.
    // Of a wave that was fought out: the damage and the healing that each unit gave, by team and position.
    JsonValue hurt, healed;
};

// Gives the wave its random numbers and tells it.
void openWave(Turn& turn, JsonValue& wave);

// For the kinds in which the player has no say.
Verdict fightOut(const Turn& turn, Battle_Pattern kind, const JsonValue& wave);

// Plays the wave so that the reported ultimates and team skills fall on their actions. Refuses when that
// can't be done, or doesn't lead to the reported result; Undecided takes either.
Verdict checkWave(const Turn& turn, Battle_Pattern kind, const JsonValue& wave, const JsonValue& ultimates,
                  Battle_Result reported = Battle_Result::Undecided);

}  // namespace standin
