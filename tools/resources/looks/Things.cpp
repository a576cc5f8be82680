/*
 * Paints the picture of a thing and the strip behind a name, both as looks driven by a recipe, and
 * draws two symbols. The recipe's shape is looked up with thingOf, and its quality picks the
 * ground colour and the number of sparks. The order of painting matters: tile and glow first, then
 * the parts, then the sparks, with the border and the clip at the end.
 */
#include "Things.h"

#include <algorithm>

#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace {

// Qualities outside 1 to 6 take the nearest colour: 0 counts as 1 and 9 as 6.
Color groundOf(int quality) {
    constexpr const char* Grounds[] = {"#4d7a3e", "#2f6f9e", "#6d47a3", "#b0762a", "#a8322e", "#a232a8"};
    return colorOf(Grounds[std::clamp(quality, 1, 6) - 1]);
}

void paintParts(Canvas& canvas, const Recipe& recipe) {
    const Thing& thing = thingOf(recipe.text("shape"));
    const float size = canvas.width(), outline = size / 80;
    // For a width of 160 and a scale of 1, an upright thing gets a radius of 60.8 and a turned one
    // 75.2.
    const float radius = size * (thing.degrees != 0 ? 0.47f : 0.38f) * recipe.number("scale", 1);
    const Point middle = canvas.center();
    // Indexed by part.stuff, so the order must match Thing::Stuff, and a new stuff needs its
    // colour here.
    const Color stuffs[] = {recipe.color("color", "#b9c6d6"),
                            recipe.color("accent", "red"),
                            colorOf("#e8b84e"),
                            colorOf("#8a5a36"),
                            colorOf("#b9c6d6"),
                            colorOf("paper"),
                            colorOf("#2a2438"),
                            colorOf("white")};
    for (const Thing::Part& part : thing.parts) {
        const Shape shape = placed(part.shape, middle, radius, thing.degrees);
        const Color color = stuffs[part.stuff];
        if (part.isFlat) {
            canvas.fill(shape, faded(color, part.stuff == Thing::Shine ? 0.55f : 0.9f));
            continue;
        }
        const Color ink = colorOf("ink");
        // Taking the outline from the distance grows the shape by that much; the fill that follows
        // leaves just this dark rim visible.
        canvas.fill([&](Point p) { return shape(p) - outline; }, mix(color, ink, 0.85f));
        // The shading spans the whole thing and not the single part, so all parts seem lit by one
        // light.
        canvas.fill(shape, Paint(mix(color, colorOf("white"), 0.3f), mix(color, ink, 0.25f),
                                 middle.y - radius, middle.y + radius));
    }
}

// From the fourth grade on, one more for each.
void paintSparks(Canvas& canvas, int quality) {
    constexpr Point Places[] = {{0.2f, 0.2f}, {0.82f, 0.74f}, {0.17f, 0.5f}};
    const float size = canvas.width();
    // Quality 4 gives one spark and 6 gives three. The quality is not clamped before this, so the
    // min keeps i within Places.
    for (int i = 0; i < std::min(quality - 3, 3); ++i)
        canvas.fill(
            placed(symbolOf("spark"), {Places[i].x * size, Places[i].y * size}, size * (0.09f - 0.02f * i)),
            colorOf("white"));
}

// `shape`, `color`, `accent`, and `quality` for the tile that it lies on; `tile=0` leaves it on nothing.
void paintThing(Canvas& canvas, const Recipe& recipe) {
    const float size = canvas.width();
    const int quality = static_cast<int>(recipe.number("quality", 1));
    const Color ground = groundOf(quality), ink = colorOf("ink"), white = colorOf("white");
    const Shape tile = box(canvas.center(), size, size, size * 0.13f);
    const bool onTile = recipe.number("tile", 1);
    if (onTile) canvas.fill(tile, Paint(mix(ground, ink, 0.25f), mix(ground, ink, 0.7f), 0, size));
    canvas.glow(canvas.center(), size * 0.5f, faded(mix(ground, white, 0.55f), onTile ? 0.7f : 0.45f));
    paintParts(canvas, recipe);
    paintSparks(canvas, quality);
    if (!onTile) return;
    canvas.stroke(tile, 3, Paint(mix(ground, white, 0.6f), ground, 0, size));
    // Cuts off whatever the glow, the parts or the sparks painted outside the tile's round
    // corners.
    canvas.clip(tile);
}

// Behind a name, in the colour of a `quality`; it fades towards its right end.
void paintPlate(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), fade = width * 0.7f;
    const Color ground = groundOf(static_cast<int>(recipe.number("quality", 1)));
    // The distance is negative to the left of 0.64 of the width, so this fills everything on that
    // side, and the wide fade softens the edge.
    canvas.fill([&](Point p) { return p.x - width * 0.64f; }, faded(mix(ground, colorOf("ink"), 0.45f), 0.9f),
                fade);
    canvas.fill(box({2, height / 2}, 4, height), mix(ground, colorOf("white"), 0.4f));
}

const Looks thingLooks = {{"thing", paintThing}, {"plate", paintPlate}};

const Symbols listSymbols = {
    {"funnel",
     polygon(
         {{-0.85f, -0.7f}, {0.85f, -0.7f}, {0.16f, 0.1f}, {0.16f, 0.85f}, {-0.16f, 0.62f}, {-0.16f, 0.1f}},
         0.04f)},
    {"steps", line({-0.75f, -0.58f}, {0.75f, -0.58f}, 0.14f) | line({-0.75f, 0}, {0.25f, 0}, 0.14f) |
                  line({-0.75f, 0.58f}, {-0.25f, 0.58f}, 0.14f)},
};

}  // namespace
