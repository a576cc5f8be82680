#pragma once

#include <filesystem>
#include <map>
#include <tuple>

#include "Voice.h"

struct Note {
    float start = 0, length = 0;  // seconds
    int pitch = 0;
    float loudness = 1;
};

// A sound being put together. It grows with what is played, so that nothing breaks off.
class Track {
public:
    void play(const Voice& voice, const Note& note);
    // The echo of a hall, at this share of the sound.
    void reverberate(float share);
    // Takes out the depths that would only make a small speaker rattle, and the rest quiet.
    void cutRumble();
    // What rings beyond this time is heard at the beginning instead: it repeats without a seam.
    void loopAt(float seconds);
    // Ends where nothing can be heard any more.
    void trim();
    void amplify(float factor);
    void saveWav(const std::filesystem::path& path) const;

    float peak() const;
    float meanLevel() const;

private:
    Samples m_samples;
    std::map<std::tuple<const Voice*, int, int>, Samples> m_played;  // by voice, pitch and milliseconds
};
