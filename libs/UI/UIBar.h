#pragma once

#include "engine/Sprite.h"

// A bar that looks and stands as this picture of a scene file, which it hides.
Ref<Bar> makeBar(Sprite* picture);
// Shows how much `part` is of `whole`, 0 where the whole is 0; at once, or gliding there.
void fillBar(Bar* bar, double part, double whole, double glide = 0);
