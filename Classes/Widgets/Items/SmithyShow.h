#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"

// The lights of the pages where equipment and gems are worked on. Their animations are named by their path
// below "download/", such as "animates/forge/forging_1", and add their light to what lies under them.

void flash(Node* parent, const std::string& animation, Vec2 place, std::function<void()> then = nullptr);
// For ever; it belongs to the parent, and may be null.
Node* shine(Node* parent, const std::string& animation, Vec2 place = {});
// "+12" rises from there, swells and fades.
void raiseGain(Node* parent, Vec2 place, int amount, std::function<void()> then = nullptr, float rise = 120);
