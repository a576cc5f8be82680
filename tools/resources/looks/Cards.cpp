// The frames, plates and ribbons of all that has a grade. Each grade has its colour and its own corners, so
// that it can be told without the colour too.

#include <algorithm>
#include <cmath>

#include "tools/resources/Looks.h"

namespace {

// Shapes of one corner are drawn with the picture's corner at 0,0, x and y growing inwards.
struct Grade {
    const char* color;
    float radius = 3;
    float chamfer = 0, notch = 0;
    void (*adorn)(Canvas&, Color) = nullptr;
};

constexpr float Overhang = 3;  // Ornaments reach so far beyond a frame.

Shape inEachCorner(const Canvas& canvas, Shape shape) {
    const Point middle = canvas.center();
    return [=](Point p) {
        return shape({middle.x - std::abs(p.x - middle.x), middle.y - std::abs(p.y - middle.y)});
    };
}

Shape onBothEdges(Shape shape) {
    return [=](Point p) { return std::min(shape(p), shape({p.y, p.x})); };
}

Shape grown(Shape shape, float by) {
    return [=](Point p) { return shape(p) - by; };
}

Color lighter(Color color, float part) { return mix(color, colorOf("white"), part); }
Color darker(Color color, float part) { return mix(color, colorOf("#140a0c"), part); }

// With a dark edge and a bevel.
void emboss(Canvas& canvas, const Shape& shape, Color color) {
    canvas.fill(grown(shape, 1.3f), darker(color, 0.86f));
    canvas.fill(shape, lighter(color, 0.55f));
    canvas.fill(
        shape &
            [&](Point p) {
                return shape({p.x - 0.8f, p.y - 1.4f});
            },
        darker(color, 0.38f));
    canvas.fill(grown(shape, -1.3f), Paint(lighter(color, 0.2f), darker(color, 0.12f), 0, canvas.height()));
}

void mount(Canvas& canvas, Shape corner, Color color) {
    emboss(canvas, inEachCorner(canvas, std::move(corner)), color);
}

void rivets(Canvas& canvas, Color) { mount(canvas, disc({13, 13}, 4), colorOf("#e4f0f8")); }

void pearls(Canvas& canvas, Color color) {
    mount(canvas, onBothEdges(polygon({{21, 6.5f}, {27, 2.5f}, {33, 6.5f}, {27, 10.5f}})),
          lighter(color, 0.6f));
    mount(canvas, disc({8, 8}, 5.5f), colorOf("#f6e8ff"));
}

void brackets(Canvas& canvas, Color) {
    mount(canvas,
          onBothEdges(box({17, 7}, 31, 11, 1.5f) | box({37, 7}, 4, 11, 1)) | box({11, 11}, 19, 19, 1.5f),
          colorOf("#ffd866"));
    canvas.fill(inEachCorner(canvas, onBothEdges(line({20, 7}, {28, 7}, 0.9f))), colorOf("#8a5410"));
    mount(canvas, box({11, 11}, 8, 8, 1), colorOf("#2fb890"));
}

void clouds(Canvas& canvas, Color color) {
    const Shape lobes = disc({24, 8}, 6.5f) | polygon({{24, 3}, {41, 6.5f}, {24, 12}});
    mount(canvas, onBothEdges(lobes) | disc({12, 12}, 10.5f), colorOf("#ffd060"));
    canvas.fill(inEachCorner(canvas, onBothEdges(disc({25, 8}, 2))), colorOf("#9a5a14"));
    mount(canvas, disc({12, 12}, 5.5f), lighter(color, 0.1f));
}

void flames(Canvas& canvas, Color) {
    const Shape wing =
        polygon({{1, 1}, {16, 4}, {27, 1}, {25, 5}, {42, 3}, {32, 10}, {35, 13}, {22, 14}, {21, 21}});
    mount(canvas, onBothEdges(wing) | line({4, 4}, {18, 18}, 2), colorOf("#fff0c0"));
    mount(canvas, polygon({{5, 5}, {16, 8}, {18, 18}, {8, 16}}), colorOf("#40e0ff"));
}

// The first is for what has no grade.
constexpr Grade Grades[] = {
    {.color = "#b09470", .radius = 14},
    {.color = "#74bc48", .radius = 17},
    {.color = "#44b0e4", .chamfer = 15, .adorn = rivets},
    {.color = "#9a6ae8", .notch = 13, .adorn = pearls},
    {.color = "#f0a62c", .adorn = brackets},
    {.color = "#e8382e", .radius = 16, .adorn = clouds},
    {.color = "#e840d8", .radius = 6, .adorn = flames},
};

const Grade& gradeOf(const Recipe& recipe) {
    return Grades[std::clamp(static_cast<int>(recipe.number("grade", 0)), 0, 6)];
}

Shape outlineOf(const Canvas& canvas, const Grade& grade, float margin) {
    const Shape cut = inEachCorner(canvas, [=](Point p) {
        const float x = p.x - margin, y = p.y - margin;
        if (grade.chamfer > 0) return (grade.chamfer - x - y) / std::sqrt(2.f);
        return grade.notch > 0 ? grade.notch - std::hypot(x, y) : -1000;
    });
    return box(canvas.center(), canvas.width() - 2 * margin, canvas.height() - 2 * margin, grade.radius) &
           cut;
}

// Around a picture; all that isn't straight lies in the outer thirds, so that it also serves as a nine-slice.
void cardFrame(Canvas& canvas, const Recipe& recipe) {
    constexpr float Breadth = 7;
    const Grade& grade = gradeOf(recipe);
    const Shape outside = outlineOf(canvas, grade, Overhang), inside = grown(outside, -Breadth);
    canvas.fill(grown(outside, -2) - grown(inside, -2), faded(colorOf("black"), 0.4f), 5);
    emboss(canvas, outside - inside, colorOf(grade.color));
    if (grade.adorn) grade.adorn(canvas, colorOf(grade.color));
}

// What a card in a grid is made of. The name stands on its `head`, which is dark enough for every grade's
// colour.
void cardPlate(Canvas& canvas, const Recipe& recipe) {
    Grade grade = gradeOf(recipe);
    grade.radius = std::min(grade.radius, 12.f), grade.chamfer *= 0.8f, grade.notch *= 0.7f;
    const Color color = colorOf(grade.color);
    const float width = canvas.width(), height = canvas.height(), head = recipe.number("head", 31);
    const Shape plate = outlineOf(canvas, grade, 0);
    canvas.fill(plate, Paint(darker(color, 0.56f), darker(color, 0.8f), head, height));
    canvas.glow({width * 0.3f, height * 0.5f}, width * 0.55f, faded(color, 0.3f));
    const Shape lattice = [](Point p) {
        return std::min(std::abs(std::remainder(p.x + p.y, 18.f)),
                        std::abs(std::remainder(p.x - p.y, 18.f))) -
               0.6f;
    };
    canvas.fill(lattice, faded(lighter(color, 0.4f), 0.06f));
    canvas.fill([=](Point p) { return p.y - head; },
                Paint(darker(color, 0.88f), darker(color, 0.97f), 0, head));
    canvas.fill(box({width / 2, head}, width, 1), faded(color, 0.6f));
    canvas.stroke(plate, 2.2f, Paint(lighter(color, 0.25f), darker(color, 0.3f), 0, height));
    canvas.clip(plate);
}

// Comes from a card's right edge, with a swallow's tail.
void cardRibbon(Canvas& canvas, const Recipe& recipe) {
    const float right = canvas.width() - 1.5f, foot = canvas.height() - 1.5f;
    emboss(canvas, polygon({{2, 1.5f}, {right, 1.5f}, {right, foot}, {2, foot}, {11, canvas.center().y}}),
           recipe.color("color", "red"));
    if (recipe.has("text"))
        canvas.write(recipe.text("text"), {.at = {canvas.center().x + 4, canvas.center().y},
                                           .size = 20,
                                           .edge = darker(recipe.color("color", "red"), 0.8f),
                                           .edgeWidth = 1.5f});
}

const Looks cardLooks = {{"card_frame", cardFrame}, {"card_plate", cardPlate}, {"card_ribbon", cardRibbon}};

}  // namespace
