#pragma once

#include <string_view>

#include "Classes/Battle/Rules/Kinds.h"
#include "tools/server/Turn.h"

namespace standin {

// What all kinds of fight have in common. A kind's foes, price and award may stand in one row of
// json/fights.json; docs/battle.md describes it.

constexpr int arenaTeam = 5, guildTeam = 6;

const JsonValue& termsOf(const Turn& turn, std::string_view fight);
// Monsters keep pace with the player: their strength, as a percent of the table's. Terms may fix
// their "strength" instead.
int percentOfMonsters(const Turn& turn, const JsonValue& terms);
// The only wave of a fight.
JsonValue waveOf(const JsonValue& terms, const JsonValue& corps, const JsonValue& enemy);
// The lineup whose number stands at this place of the command.
JsonValue corpsNamedAt(Turn& turn, int place);

// A deed, with the number of the kind as its subject.
void raiseFor(Turn& turn, Battle_Pattern kind, std::string_view deed, int times = 1);
void tellVictory(Turn& turn, const JsonValue& award);
// Marks from 0 to 100 for what the player might improve; a defeat tells them.
JsonValue scoresOfCorps(const Turn& turn, const JsonValue& corps);
void tellDefeat(Turn& turn, const JsonValue& corps);

}  // namespace standin
