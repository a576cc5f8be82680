#pragma once

#include "Classes/ModuleBase/ForView.h"

// Room in the player's three stores, and more of it for diamonds.

enum class Store { Heroes, Items, Equipment };
enum class Venture { Battle, Sweep };

// Could what it brings be put away? If not, the player is asked to tidy or to expand the first store that is
// full, and tries again afterwards.
bool hasRoomFor(Venture venture);
// The button of a store's own page: asks, or says that it can't grow any more.
void askToExpand(Store store, ForView<> expanded = {});
