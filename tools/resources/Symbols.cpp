/*
 * Builds a table of named shapes out of simple ones, joined with |, cut with - and overlapped with
 * &, in a square where y grows downwards. The table enters itself in the Symbols registry while
 * the program starts, and symbolOf looks names up there. The order of such constants between
 * source files is not fixed, so no constant of another file may call symbolOf.
 */
#include "Symbols.h"

#include <cmath>

Shape star(int points, float inner) {
    std::vector<Point> corners;
    for (int i = 0; i < points * 2; ++i) {
        // Even corners are tips and odd ones lie at `inner`, the first tip straight up. Five
        // points make ten corners, 36 degrees apart.
        const float angle = float(M_PI) * i / points, radius = i % 2 ? inner : 0.92f;
        corners.push_back({radius * std::sin(angle), -radius * std::cos(angle)});
    }
    return polygon(corners, 0.06f);
}

Shape around(const Shape& shape, int times) {
    Shape all = shape;
    // Starts at 1 because `all` already holds the unturned shape. With eight times, each copy is
    // turned 45 degrees further than the last.
    for (int i = 1; i < times; ++i) all = all | placed(shape, {}, 1, 360.f * i / times);
    return all;
}

namespace {

// Upright with its tip at -1; the table turns it. These parts must stand above the table, since
// constants of one file are set up in the order they are written.
const Shape sword = polygon({{-0.12f, -0.7f}, {0, -1}, {0.12f, -0.7f}, {0.12f, 0.35f}, {-0.12f, 0.35f}}) |
                    line({-0.38f, 0.42f}, {0.38f, 0.42f}, 0.09f) | line({0, 0.45f}, {0, 0.85f}, 0.09f);
const Shape drop = polygon({{0, -0.95f}, {0.5f, 0}, {-0.5f, 0}}) | disc({0, 0.25f}, 0.58f);
const Shape triangle = polygon({{-0.5f, -0.75f}, {0.7f, 0}, {-0.5f, 0.75f}}, 0.1f);
// Points to the right like the triangle, so both are turned by -90 for up and 90 for down. The
// shaft reaches x = 0.075 and so overlaps the head, which begins at 0.05.
const Shape arrow =
    polygon({{0.05f, -0.65f}, {0.8f, 0}, {0.05f, 0.65f}}, 0.1f) | box({-0.4f, 0}, 0.95f, 0.5f, 0.1f);

// In C++ - binds tighter than &, and & tighter than |, so a cut meant for a whole union needs
// brackets: without them the flame's inner drop would be cut from the disc alone. "question" is a
// ring around (0, -0.36) less a box over x from -1 to 0 and y from -0.36 to 0.64, its lower left
// quarter. A name given twice is accepted here and fails only when it is looked up.
const Symbols symbols = {
    {"star", star(5, 0.42f)},
    {"spark", star(4, 0.2f)},
    {"sun", disc({}, 0.5f) | around(line({0, -0.72f}, {0, -0.9f}, 0.09f), 8)},
    {"moon", disc({}, 0.9f) - disc({0.4f, -0.2f}, 0.78f)},
    {"coin", (disc({}, 0.95f) - disc({}, 0.76f)) | (disc({}, 0.64f) - box({}, 0.5f, 0.5f, 0.05f))},
    {"gem", polygon({{-0.5f, -0.65f}, {0.5f, -0.65f}, {0.9f, -0.15f}, {0, 0.85f}, {-0.9f, -0.15f}}, 0.05f) -
                (line({-0.9f, -0.15f}, {0.9f, -0.15f}, 0.035f) | line({-0.35f, -0.15f}, {0, 0.8f}, 0.03f) |
                 line({0.35f, -0.15f}, {0, 0.8f}, 0.03f))},
    {"heart", disc({-0.42f, -0.3f}, 0.47f) | disc({0.42f, -0.3f}, 0.47f) |
                  polygon({{-0.8f, -0.03f}, {0, -0.4f}, {0.8f, -0.03f}, {0, 0.85f}}, 0.03f)},
    {"sword", placed(sword, {}, 1, 45)},
    {"swords", placed(sword, {}, 1, 45) | placed(sword, {}, 1, -45)},
    {"shield",
     polygon({{-0.7f, -0.7f}, {0, -0.9f}, {0.7f, -0.7f}, {0.62f, 0.2f}, {0, 0.88f}, {-0.62f, 0.2f}}, 0.06f) -
         (line({0, -0.55f}, {0, 0.5f}, 0.06f) | line({-0.4f, -0.15f}, {0.4f, -0.15f}, 0.06f))},
    {"drop", drop},
    {"flame",
     (polygon({{0.1f, -1}, {0.6f, 0.1f}, {-0.6f, 0.1f}, {-0.35f, -0.35f}}, 0.04f) | disc({0, 0.25f}, 0.63f)) -
         placed(drop, {0, 0.42f}, 0.42f)},
    {"leaf", (disc({-0.45f, 0}, 0.98f) & disc({0.45f, 0}, 0.98f)) - line({0, -0.4f}, {0, 0.9f}, 0.045f)},
    {"bolt",
     polygon({{0.2f, -0.95f}, {-0.5f, 0.12f}, {-0.05f, 0.12f}, {-0.2f, 0.95f}, {0.5f, -0.2f}, {0.05f, -0.2f}},
             0.04f)},
    {"flower", around(oval({0, -0.55f}, 0.33f, 0.42f), 5) - disc({}, 0.16f)},
    {"check", line({-0.65f, 0.05f}, {-0.15f, 0.55f}, 0.17f) | line({-0.15f, 0.55f}, {0.7f, -0.5f}, 0.17f)},
    {"cross", line({-0.6f, -0.6f}, {0.6f, 0.6f}, 0.17f) | line({0.6f, -0.6f}, {-0.6f, 0.6f}, 0.17f)},
    {"plus", line({-0.7f, 0}, {0.7f, 0}, 0.19f) | line({0, -0.7f}, {0, 0.7f}, 0.19f)},
    {"minus", line({-0.7f, 0}, {0.7f, 0}, 0.19f)},
    {"question", ((disc({0, -0.36f}, 0.54f) - disc({0, -0.36f}, 0.22f)) - box({-0.5f, 0.14f}, 1, 1)) |
                     line({0, 0.02f}, {0, 0.26f}, 0.16f) | disc({0, 0.72f}, 0.2f)},
    {"right", triangle},
    {"left", placed(triangle, {}, 1, 180)},
    {"up", placed(triangle, {}, 1, -90)},
    {"down", placed(triangle, {}, 1, 90)},
    {"arrow", arrow},
    {"back", placed(arrow, {}, 1, 180)},
    {"arrow_up", placed(arrow, {}, 1, -90)},
    {"arrow_down", placed(arrow, {}, 1, 90)},
    {"lock", box({0, 0.3f}, 1.3f, 1, 0.15f) |
                 ((disc({0, -0.3f}, 0.55f) - disc({0, -0.3f}, 0.34f)) & box({0, -0.6f}, 2, 0.8f))},
    {"person", disc({0, -0.42f}, 0.4f) | (oval({0, 0.85f}, 0.78f, 0.75f) & box({0, 0.3f}, 2, 1.2f))},
    {"book", (box({-0.45f, 0}, 0.82f, 1.4f, 0.08f) | box({0.45f, 0}, 0.82f, 1.4f, 0.08f)) -
                 (line({-0.68f, -0.3f}, {-0.25f, -0.3f}, 0.045f) | line({-0.68f, 0}, {-0.25f, 0}, 0.045f) |
                  line({0.25f, -0.3f}, {0.68f, -0.3f}, 0.045f) | line({0.25f, 0}, {0.68f, 0}, 0.045f))},
    {"chest", (box({0, 0.05f}, 1.8f, 1.3f, 0.2f) - box({0, -0.08f}, 1.8f, 0.09f)) -
                  (disc({0, 0.05f}, 0.2f) - disc({0, 0.05f}, 0.11f))},
    {"hand", line({0.75f, -0.72f}, {-0.05f, 0.05f}, 0.17f) |
                 placed(box({}, 0.95f, 0.85f, 0.3f), {-0.33f, 0.33f}, 1, 45) |
                 line({-0.15f, -0.25f}, {-0.5f, 0.1f}, 0.16f) | line({0.28f, 0.3f}, {-0.1f, 0.55f}, 0.15f)},
    {"menu", line({-0.65f, -0.5f}, {0.65f, -0.5f}, 0.12f) | line({-0.65f, 0}, {0.65f, 0}, 0.12f) |
                 line({-0.65f, 0.5f}, {0.65f, 0.5f}, 0.12f)},
};

}  // namespace

Shape symbolOf(const std::string& name) { return Symbols::find(name, "symbol"); }
