#pragma once

#include <string>
#include <string_view>
#include <vector>

// A place at which a piece of music can begin.
struct MusicPart {
    double start;  // Seconds.
    std::string name;
};

// From the chapters among the comments of an Ogg Vorbis file: CHAPTER001=00:01:23.456, CHAPTER001NAME=dance.
// Other files have none.
std::vector<MusicPart> partsOfMusic(const std::string& path);

// Where to begin after the piece was left there, or at -1 if never: with the next of those called `name`, or,
// where no part is, of those without a name.
double startOfNextPart(std::vector<MusicPart> parts, std::string_view name, double left);
