#pragma once

#include <string_view>
#include <vector>

constexpr int sampleRate = 44100;
using Samples = std::vector<float>;

// Of a note such as "A4" or "F#3", in half steps above middle C.
int pitchOf(std::string_view note);

// An instrument, or a kind of noise. Times are in seconds.
struct Voice {
    const char* name;
    float attack = 0.003f;
    float decay = 1;    // until a third is left
    float release = 0;  // the same once the note is let go; 0: it rings out
    float overtones[8] = {};
    float damping = 0;  // how much sooner each next overtone dies
    float stretch = 0;  // bells and skins ring sharp above their first tone
    float slide = 0;    // octaves that the tone falls while it decays
    float breath = 0;   // noise that lasts as the tone does
    float snap = 0;     // bright noise at the stroke: all that a small speaker plays of a deep drum
    float vibrato = 0;  // in half steps

    static const Voice& named(std::string_view name);
    // From silence to silence.
    Samples play(int pitch, float heldSeconds) const;
};
