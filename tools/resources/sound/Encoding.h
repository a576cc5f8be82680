#pragma once

#include <string>

#include "Track.h"

// The track as an Ogg Vorbis file. The notes are its comments, such as {"TITLE=..."}.
std::string encode(const Track& track, const std::vector<std::string>& notes = {});
