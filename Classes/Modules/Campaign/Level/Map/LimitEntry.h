#pragma once

#include "Classes/ViewBase/Guide.h"

// The way to the limited-time scenes, which the map of the worlds and that of a scene both have.
namespace LimitEntry {

// The button looks locked below its level; the badge throbs while a scene is open.
void show(Node* button, Node* badge);
// False, and the player is told why, below its level.
bool tryToEnter();
bool isGuideDue();
GuideStep guideTo(Node* button, Node* badge);  // "New", on its corner.

}  // namespace LimitEntry
