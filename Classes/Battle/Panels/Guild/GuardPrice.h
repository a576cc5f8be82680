#pragma once

#include "Classes/ModuleBase/ForView.h"

// The battle points that a guard's next fight costs, and the ways of finding them.
namespace guardPrice {

int after(bool isBossBeaten);

// Offers the guild's pool where that is enough, else an item, else the way to the drift. A player who takes
// nothing leaves the battle; `gained` hears of new points, which may still be too few.
void offerMore(int price, ForView<> gained);

}  // namespace guardPrice
