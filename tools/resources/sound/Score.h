#pragma once

#include <map>
#include <string>
#include <vector>

// A tune's note, or one sign of a figure. Times are in beats from the start of its phrase.
struct Tone {
    float beat, beats;
    int pitch;       // Half steps above the key note; of a figure the sign itself.
    int octave = 0;  // Of a figure.
    bool shakes = false, slides = false;

    float end() const { return beat + beats; }
};

struct Chord {
    float beat, beats;
    int bass;                // Half steps above the key note, 0 to 11.
    std::vector<int> notes;  // Likewise, from the root up.
};

using Line = std::vector<Tone>;

// Some bars in all their lines, whoever will play them.
struct Phrase {
    int beats = 0;
    std::vector<Chord> chords;
    std::map<std::string, Line> lines;
};

// A pattern that is repeated over the chords: "figure", "bass" or "drums".
struct Figure {
    std::string kind;
    int beats = 0;
    Line signs;
};

// One phrase, and who plays what of it.
struct Scene {
    struct Role {
        std::string player, line;
        int octave = 0;
        float loudness = 1;
    };
    std::string phrase;
    std::vector<Role> roles;
};

// Some phrases in one key and at one pace.
struct Part {
    std::string name;
    std::string hour;       // At which the piece begins with it; empty: at any other.
    bool isJoined = false;  // It never does.
    std::string key;
    float pace;
    float loudness = 1;
    bool slowsDown = false;
    std::vector<Scene> scenes;
};

// A piece in cipher notation, which resources/sounds/README.md explains.
struct Score {
    // Throws, with the line, on what makes no sense.
    static Score parse(const std::string& text);

    bool repeats = true;
    int beatsInBar = 4;
    std::map<std::string, Phrase> phrases;
    std::map<std::string, Figure> figures;
    std::vector<Part> parts;
};
