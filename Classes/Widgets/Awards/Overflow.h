#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Items/Item/Element.h"

// Points beyond a pool's limit are lost, so the player is asked first. `take` runs at once where nothing
// would be wasted, and else only on a yes.

// A gift of a task or an activity: its first stamina or energy decides, and is wasted on a pool above 450.
void claimUnlessWasted(const std::vector<Element>& award, ForView<> take);
// A harvest of stamina, energy or points for guild battles is counted exactly.
void harvestUnlessWasted(const Element& yield, ForView<> take);
