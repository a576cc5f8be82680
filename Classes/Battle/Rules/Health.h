#pragma once

#include "Classes/Battle/Rules/Combat.h"

// Every change of hit points and energy. The callers tell of hits and heals, for they know the cause.
namespace rules {

constexpr int attackEnergy = 20;
constexpr int defenseEnergy = 5;
constexpr int skillHitEnergy = 5;

// Both return the whole heal, also where less was missing. Their roundings differ.
int addHpValue(Combat& combat, Unit& unit, int amount);
int addBufHpValue(Combat& combat, Unit& unit, int amount);
void reduceHpValue(Combat& combat, Unit& unit, int damage);
// Leaves the last hit point. Returns what was lost.
int reducePoisionHp(Combat& combat, Unit& unit, int amount);
void revive(Combat& combat, Unit& unit);
// At the end of a blow or a skill: who is still dead falls, and takes along the zombies that they raised.
void announceDeaths(Combat& combat);

// A unit gains energy once in a step; a gain that changes nothing counts too.
void addEnergyValue(Combat& combat, Unit& unit, int amount);
// For attacking or being hit: only heroes gain it, the enemy's only in a duel.
void addFightEnergy(Combat& combat, Unit& unit, int amount);
void clearEnergy(Combat& combat, Unit& unit);

}  // namespace rules
