#pragma once

#include <string_view>
#include <vector>

#include "engine/At.h"

// Small things that many cells and panels show alike. Each may be called again on the same nodes.

// The kit's "bad" and "good", and the gold of figures.
constexpr Color ShortageColor{255, 150, 130}, GoodColor{154, 236, 134}, FigureColor{248, 188, 86};

// A figure is red while there is too little, and has its colour back afterwards.
void showShortage(At label, bool isShort, Color normal = FigureColor);
// "3/5". True when it suffices.
bool showNeed(At label, long long owned, long long needed, Color normal = FigureColor);

// The picture, scaled to this width.
void showFitted(At sprite, std::string_view path, float width);
// A text too long for its label's box at the usual size is set smaller, and only cut when that isn't enough.
void fitText(At label, std::string_view text, float usualSize);
// Sprites that share one place: the visible ones fade in and out in turn, a single one stays.
void takeTurns(const std::vector<At>& marks);
// Light swells and fades behind words or a button that wants to be seen; they themselves stay as they are.
// Again after their size has changed.
void letShine(At thing);

// Words fall on the holder like a stamp, land after StampFall seconds with two echoes, and go when they have
// been read, unless they stay. Sound and shaking are the caller's.
constexpr double StampFall = 0.25;
void stampOn(Node& holder, std::string_view picture, Vec2 place = {}, int z = 0, bool stay = false);
