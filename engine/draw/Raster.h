#pragma once

#include <algorithm>

#include "engine/Geometry.h"
#include "engine/draw/Canvas.h"

// Whole pixels of a frame, counted from its lower left as OpenGL does. Right and top lie outside.
struct PixelBox {
    int left = 0, bottom = 0, right = 0, top = 0;

    bool operator==(const PixelBox&) const = default;
    int width() const { return right - left; }
    int height() const { return top - bottom; }
    int area() const { return width() * height(); }
    bool isEmpty() const { return width() <= 0 || height() <= 0; }
    PixelBox intersection(const PixelBox& o) const {
        return {std::max(left, o.left), std::max(bottom, o.bottom), std::min(right, o.right),
                std::min(top, o.top)};
    }
    PixelBox around(const PixelBox& o) const {
        return {std::min(left, o.left), std::min(bottom, o.bottom), std::max(right, o.right),
                std::max(top, o.top)};
    }
};

// How a canvas lies on the pixels of a frame: the middle of its area in theirs, `scale` pixels a point.
struct Raster {
    Size frame;
    float scale = 1;
    Vec2 middle;

    Raster() = default;
    Raster(const Canvas& canvas, Size pixels, float pixelsPerPoint)
        : frame(pixels), scale(pixelsPerPoint), middle(canvas.area().middle()) {}
    bool operator==(const Raster&) const = default;

    PixelBox whole() const { return {0, 0, static_cast<int>(frame.width), static_cast<int>(frame.height)}; }
    // What a scissor at these points leaves.
    PixelBox box(const Rect& points) const {
        return box({points.x, points.y}, {points.right(), points.top()}, 0);
    }
    // All that a quad may colour. A pixel is coloured when its middle is covered; where that is, graphics
    // differ by up to a sixteenth.
    PixelBox box(const Vertex* corners) const {
        const auto [left, right] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
        const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
        return box({left, bottom}, {right, top}, 0.1f);
    }

private:
    PixelBox box(Vec2 low, Vec2 high, float doubt) const {
        return {pixel(low.x - middle.x, frame.width, -doubt), pixel(low.y - middle.y, frame.height, -doubt),
                pixel(high.x - middle.x, frame.width, doubt), pixel(high.y - middle.y, frame.height, doubt)};
    }
    // The nearest one inside the frame, also for what has no end or is no number.
    int pixel(float points, float length, float doubt) const {
        return static_cast<int>(std::min(length, std::max(0.f, points * scale + length / 2 + 0.5f + doubt)));
    }
};
