#pragma once

#include <string>

#include "Voice.h"

// How somebody speaks.
struct Speaker {
    float hertz = 220;  // Of the voice.
    float size = 1;     // Of throat and mouth; a grown man's is 1.
    float pace = 7;     // Syllables a second.
    float lively = 4;   // Half steps that the melody covers.
    float breath = 0.1f;
    float rough = 0;   // From clear to a growl.
    float hollow = 0;  // What a helmet, a cave or a ghost adds.
};

// The text in a language that nobody knows: a syllable for each character, always the same for the same one.
// Its marks make it pause, ask and cry out.
Samples babble(const Speaker& speaker, const std::string& text);
