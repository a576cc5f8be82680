#pragma once

#include <string>

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "engine/At.h"

// The rows of the list of scenes, on the left of the stage list.
namespace SceneRows {

// One that can be used for any scene of its kind.
Ref<Node> make(bool isLimited);
void fill(At row, const std::string& scene);
void fill(At row, const MLevel::LimitScene& scene);
// A marked row blinks: somebody sent the player to it.
void highlight(At row, bool isSelected, bool isMarked);

At buttonOf(At row);
At chestButtonOf(At row);
// Until the row is filled again.
void openChest(At row);

}  // namespace SceneRows
