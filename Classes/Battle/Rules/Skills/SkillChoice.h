#pragma once

#include "Classes/Battle/Rules/Combat.h"

namespace rules {

// The skill that the unit casts in place of its plain action, or null. Notes it as the skill of this round.
const SkillInfo* getCanCastSkill(Combat& combat, Unit& unit, int round);
// Whether the unit casts its ultimate in this step.
bool isBiSkillCast(Combat& combat, const Unit& unit, bool isAuto);
bool lacksDeadAllies(Teams& teams, const Unit& unit, const SkillInfo& ultimate);

}  // namespace rules
