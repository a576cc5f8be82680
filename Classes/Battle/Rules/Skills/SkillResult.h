#pragma once

#include "Classes/Battle/Rules/Damage.h"

namespace rules {

// Applies one entry of a skill's response: revival, then the effects in the order of their names, then
// instant death, then damage. Unknown effects are left out, with a warning.
void dealSkillResult(Combat& combat, const Caster& caster, Unit& unit, const JsonValue& entry);

}  // namespace rules
