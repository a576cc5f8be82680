#pragma once

#include "Track.h"
#include "tools/resources/Recipe.h"

// Lets the line's band play its phrases in their order. Returns when the last bar ends, in seconds.
float playMusic(Track& track, const Recipe& recipe);
