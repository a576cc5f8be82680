#pragma once

#include <optional>

#include "Classes/Battle/Rules/Combat.h"

// Blows, cures and the damage of skills: defense, elements, critical hits, buffs and rebound.
namespace rules {

// A unit, a spirit, or with neither the team as a whole.
struct Caster {
    const Fighter* fighter() const { return unit ? static_cast<const Fighter*>(unit) : spirit; }

    TeamType team;
    Unit* unit = nullptr;
    const Spirit* spirit = nullptr;
};

// One blow with its rebound. The damage, or none when the blow was blocked or dodged.
std::optional<int> heroAttackHero(Combat& combat, Unit& attacker, Unit& defender);
void heroCureHero(Combat& combat, Unit& healer, Unit& target);
// The amount is the script's: before defense and all the rest.
void dealSkillDamage(Combat& combat, const Caster& caster, Unit& defender, int amount);

}  // namespace rules
