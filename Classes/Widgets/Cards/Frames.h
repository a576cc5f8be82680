#pragma once

#include <string>
#include <string_view>

#include "engine/At.h"

// The frame of a grade, from 1 to 6; any other has a plain one. Each may be called again on the same node.

// Around the square picture that the sprite or button shows, a twentieth beyond each edge.
void frame(At picture, int grade);
inline void showFramed(At sprite, std::string_view path, int grade) { frame(sprite.picture(path), grade); }
std::string pathOfFrame(int grade);  // 132 × 132, for a picture of 119.
// For a card of any size: the nine-slice becomes that frame, whose opening is 10 points inside it.
void showTallFrame(At slice, int grade);
