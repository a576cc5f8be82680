#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Geometry.h"

class Node;

// What a finger could do on the stage just now, for steps that find their own way.

struct Touchable {
    enum Kind { Button, Field, List, Area };
    Kind kind;
    Node* node;
    Rect seen;
    std::string name;  // The same whenever this thing of this view is shown.
};

// All that is seen and that no dialog, guide or busy overlay keeps a touch from.
std::vector<Touchable> touchables();

// Those of them that lie on each other, so that a finger can't tell which it will get. What stands on a list
// or on a whole view doesn't count against that.
struct Overlap {
    Node *lower, *upper;
    Rect shared;
};
std::vector<Overlap> overlappingTouchables();
// The dialog that a finger gets, if it is drawn behind another.
std::optional<Overlap> hiddenDialog();

// Where the guide on the stage wants the player to tap; none while there is no guide or it isn't ready.
std::optional<Vec2> placeOfGuide();
