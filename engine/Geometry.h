/*
 * Small values for places, areas, colours and the affine maps between spaces, with no state beyond
 * their fields. A product of transforms applies its right side first, so a way from a child
 * outwards is built by putting each parent on the left. Areas stay upright; a turned one is
 * replaced by the box around it.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

// Points of the stage: x to the right, y upwards, 1280 × 720 of them whatever the window.
struct Vec2 {
    float x = 0;
    float y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Size {
    float width = 0;
    float height = 0;

    Size operator*(float f) const { return {width * f, height * f}; }
    bool operator==(const Size&) const = default;
    // A share of {0.5, 0.5} gives the middle, {1, 1} the upper right corner.
    Vec2 at(Vec2 share) const { return {width * share.x, height * share.y}; }
    Vec2 middle() const { return {width / 2, height / 2}; }
};

// x and y are the lower left corner. The tests below expect a width and height that are not
// negative.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    bool operator==(const Rect&) const = default;
    float right() const { return x + width; }
    float top() const { return y + height; }
    Vec2 origin() const { return {x, y}; }
    Vec2 middle() const { return {x + width / 2, y + height / 2}; }
    Size size() const { return {width, height}; }
    // The border belongs to it, whereas two rectangles that only touch do not intersect.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    bool intersects(const Rect& o) const {
        return x < o.right() && o.x < right() && y < o.top() && o.y < top();
    }
    // Without overlap a side becomes 0, never negative: 0 to 10 and 20 to 30 give x = 20 and width
    // 0.
    Rect intersection(const Rect& o) const {
        const float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.f, std::min(right(), o.right()) - left),
                std::max(0.f, std::min(top(), o.top()) - bottom)};
    }
};

struct Color {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    bool operator==(const Color&) const = default;
};

// Affine: x' = a·x + c·y + tx, y' = b·x + d·y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `o`, then this.
    Transform operator*(const Transform& o) const {
        return {a * o.a + c * o.b, b * o.a + d * o.b,        a * o.c + c * o.d,
                b * o.c + d * o.d, a * o.tx + c * o.ty + tx, b * o.tx + d * o.ty + ty};
    }
    // Of a flattened transform (a scale of 0) every point goes to infinity: nothing lies inside it.
    Transform inverse() const {
        // One over the determinant. For a scale of 2 and tx = 10 the result has a = 0.5 and tx =
        // -5, which takes 30 back to 10.
        const float f = 1 / (a * d - b * c);
        return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
    }
    // Compared exactly. Mirrored still counts as upright, a quarter turn doesn't.
    bool isUpright() const { return b == 0 && c == 0; }
    // The smallest upright rectangle around the turned one.
    Rect operator*(const Rect& r) const;
};

// All four corners are needed, since a turn or mirror changes which is lowest. A quarter turn to
// the left makes 4 × 2 at the origin into 2 × 4, with x from -2 to 0.
inline Rect Transform::operator*(const Rect& r) const {
    const Vec2 corners[] = {*this * r.origin(), *this * Vec2{r.right(), r.y}, *this * Vec2{r.x, r.top()},
                            *this * Vec2{r.right(), r.top()}};
    Vec2 low = corners[0], high = corners[0];
    for (Vec2 p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
