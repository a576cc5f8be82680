#pragma once

#include "Classes/Battle/Rules/Step.h"

class BattleField;

// Shows one thing that has happened to a fighter: its body's answer, lights, sounds, numbers and words,
// and the news for the panels. Gives the seconds that the eye needs for it.
double showReaction(BattleField& field, const rules::Event& event);
