#pragma once

#include <span>

#include "Drawing.h"
#include "tools/resources/Clip.h"

struct Bounds {
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;

    void add(const Contour& contour, float margin);
    float width() const { return right - left; }
    float height() const { return bottom - top; }
    Point center() const { return {(left + right) / 2, (top + bottom) / 2}; }
};

// Of all that the strokes would paint.
Bounds boundsOf(std::span<const Stroke> strokes);
// The placing that fits the strokes into a frame around the given middle.
Placing fitted(std::span<const Stroke> strokes, Point middle, float width, float height);

// In the manner of a cartoon: a dark outline, one shade and one light, as if lit from the upper right.
void paintStrokes(Canvas& canvas, std::span<const Stroke> strokes, const Placing& placing);
// A light in the picture, beside that.
struct Lamp {
    Point at;
    float reach = 0;
    Color color, shadow;
};
void paintStrokes(Canvas& canvas, std::span<const Stroke> strokes, const Placing& placing, Lamp lamp);
// A picture just large enough, whose joint is the strokes' origin.
Picture cutOut(std::string name, std::span<const Stroke> strokes, float scale);
