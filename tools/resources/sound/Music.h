#pragma once

#include <string>
#include <vector>

#include "Score.h"
#include "Track.h"

// Plays the whole score. Returns when each of its parts begins, and last when it ends, in seconds.
std::vector<float> playScore(Track& track, const Score& score);
