#pragma once

#include <string>
#include <vector>

constexpr int beatsInBar = 4;

// A degree of the major scale: 0 is the key note, 7 its octave, -2 the sixth below.
using Degree = int;
int halfStepsOf(Degree degree);

// Some bars in cipher notation, which resources/sounds/README.md explains.
struct Phrase {
    struct Tone {
        float beat, beats;  // when, and how long
        Degree degree;
    };

    // Throws on a bar that is too long or too short.
    explicit Phrase(const std::string& text);

    std::vector<Tone> tones;
    std::vector<Degree> roots;  // of each bar's chord
    int beats = 0;

private:
    void addBeat(const std::string& word);
};
