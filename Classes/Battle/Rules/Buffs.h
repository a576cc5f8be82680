#pragma once

#include "Classes/Battle/Rules/Combat.h"

// How effects come to a unit, act on it and leave it.
namespace rules {

// A record with a condition makes a passive buffer, one with rounds a timed one, any other a gift attribute.
void addSkillBuf(Combat& combat, Unit& unit, std::string_view name, const JsonValue& record,
                 UnitIndex giver = nobody);
// Overwrites a stat. Speed can't be set.
void setAttr2(Combat& combat, Unit& unit, std::string_view name, int value);
// Rolls against an immunity such as "cold_void". Draws a number only when there is a chance.
bool resists(Combat& combat, const Unit& unit, std::string_view immunity);

// Poison and healing over time, at the start of the unit's turn.
void handleTurnBuffers(Combat& combat, Unit& unit);
// At the end of a round: timed buffers age, and those without a round left go.
void resetBuffer(Combat& combat, Unit& unit);
void cleanDeBuf(Combat& combat, Unit& unit);
void clearBuffer(Combat& combat, Unit& unit);

}  // namespace rules
