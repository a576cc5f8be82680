#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tools/resources/Canvas.h"
#include "tools/resources/Recipe.h"

// Mirrors when the scale is negative, then scales, turns clockwise and moves.
struct Placing {
    Point at;
    float scale = 1, degrees = 0;

    Point operator()(Point point) const;
    // First `inner`, then this.
    Placing operator*(const Placing& inner) const;
};

// The edge of an area, or the middle of a line that goes from one radius to another.
struct Contour {
    std::vector<Point> points;
    bool isLine = false;
    float startRadius = 0, endRadius = 0;
};

// One patch of colour. Unless it is flat it gets an outline and shading.
struct Stroke {
    enum class Side { Both, Front, Rear };

    std::vector<Contour> contours;
    Color color;
    std::string bone;  // of a figure; of a ground, the depth
    Side side = Side::Both;
    bool isFlat = false;
    bool isInside = false;  // shows only on the last stroke that is not
    bool isLit = false;     // in a ground it gives light of its own
    float softness = 0;
    Point source;     // of light that fades to nothing
    float reach = 0;  // so far from there; 0: it doesn't

    void place(const Placing& placing);
};

using Settings = std::map<std::string, std::string>;

// A piece of resources/drawings/ with all that it uses. The README there tells how one is written.
struct Drawing {
    struct Showing {
        std::string piece;
        Settings settings;
    };

    // The colours and other values given here win over the piece's own.
    explicit Drawing(const std::string& name, Settings given = {});

    std::string text(const std::string& name, const std::string& otherwise = "") const;
    float number(const std::string& name, float otherwise) const;
    Point point(const std::string& name, Point otherwise) const;
    // A setting, a name of the palette or #rrggbb; then + for lighter, - for darker, and :alpha.
    Color color(std::string word) const;

    std::vector<Stroke> strokes;
    std::vector<Showing> showings;        // of an effect
    std::map<std::string, Point> joints;  // where they differ from a person's
    Settings settings;
};

// The line's "drawing", in the colours that the line gives.
Drawing drawingOf(const Recipe& recipe);
// Once, before any drawing is made.
void readDrawings(const std::filesystem::path& folder);
// All that is written about the line's drawing, if it has one: changes when its look may.
std::string sourceOfDrawing(const Recipe& recipe);
