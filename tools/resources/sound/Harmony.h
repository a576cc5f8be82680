#pragma once

#include <vector>

#include "Score.h"

// All pitches of the chord from `lowest` up, `count` of them. Pitches are half steps above middle C.
std::vector<int> notesUpwards(const Chord& chord, int key, int lowest, int count);

// Sets the chords for a few voices, from the deepest up. Each moves as little as it can, none crosses
// another, and no two go side by side in fifths or octaves, nor one with the bass.
std::vector<Line> setForVoices(const std::vector<Chord>& chords, int key, int lowest, int voices);
