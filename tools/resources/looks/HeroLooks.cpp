// Badges of heroes, and the halls and circles in which they are raised.
#include <cmath>

#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace {

// A symbol on a coloured ground of some shape, in a golden rim.
void badge(Canvas& canvas, const Recipe& recipe, const Shape& outline) {
    const float height = canvas.height();
    canvas.fill(outline, gradient(recipe.color("color", "blue"), height, 0.3f, 0.4f));
    canvas.stroke(outline, height * 0.055f, goldPaint(height / 2, height));
    if (recipe.has("symbol"))
        sign(canvas, recipe.text("symbol"), canvas.center(), height * 0.29f, colorOf("white"));
}

void medal(Canvas& canvas, const Recipe& recipe) {
    badge(canvas, recipe, disc(canvas.center(), canvas.height() / 2.f - 1));
}

void crest(Canvas& canvas, const Recipe& recipe) {
    const Shape hexagon =
        polygon({{0, -1}, {0.88f, -0.5f}, {0.88f, 0.5f}, {0, 1}, {-0.88f, 0.5f}, {-0.88f, -0.5f}});
    badge(canvas, recipe, placed(hexagon, canvas.center(), canvas.height() / 2.f - 1));
}

// One level of awakening: an empty socket, a crystal, or a crystal that shines.
void pip(Canvas& canvas, const Recipe& recipe) {
    const float half = canvas.height() / 2.f, lit = recipe.number("lit", 1);
    const Shape crystal =
        placed(polygon({{0, -1}, {0.8f, 0}, {0, 1}, {-0.8f, 0}}), canvas.center(), half - 1);
    const Color color = colorOf(lit == 0 ? "ink" : lit == 1 ? "#c040ff" : "#ffd8ff");
    canvas.fill(crystal, gradient(color, 2 * half, lit == 0 ? 0.05f : 0.55f, 0.15f));
    if (lit > 0) canvas.fill(crystal & box({half / 2, half}, half, 2 * half), faded(colorOf("white"), 0.3f));
    canvas.stroke(crystal, 2, lit == 0 ? Paint(colorOf("#b9c6e0")) : goldPaint(half, 2 * half));
}

// A bar whose right half is twice as high as its left.
void step(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    const Shape shape =
        polygon({{0, height - 6}, {148, height - 6}, {151, 0}, {width, 0}, {width, height}, {0, height}});
    const Color color = recipe.color("color", "jade");
    if (recipe.number("bed", 0) == 0) return canvas.fill(shape, gradient(color, height, 0.3f, 0.2f));
    canvas.fill(shape, color);
    canvas.stroke(shape, 0.8f, goldPaint(height / 2, height));
}

// A round window with its lattice, and the light that falls through it.
void moonWindow(Canvas& canvas, Point middle, Color wood, Color light) {
    constexpr float radius = 250;
    canvas.glow(middle, radius * 2, faded(light, 0.3f));
    const Shape opening = disc(middle, radius);
    canvas.fill(opening,
                Paint(faded(light, 0.42f), faded(light, 0.1f), middle.y - radius, middle.y + radius));
    const Shape bars = placed(around(line({0, -0.8f}, {0, -1}, 0.012f), 24), middle, radius);
    canvas.fill(bars | (disc(middle, radius * 0.82f) - disc(middle, radius * 0.8f)), wood);
    canvas.stroke(disc(middle, radius + 16), 20, wood);
    canvas.stroke(disc(middle, radius + 18), 3, faded(colorOf("gold"), 0.5f));
}

void lantern(Canvas& canvas, Point at, Color wood) {
    canvas.glow(at, 120, faded(colorOf("orange"), 0.3f));
    canvas.fill(line({at.x, 0}, {at.x, at.y + 62}, 1.5f), wood);
    canvas.fill(oval(at, 26, 32), Paint(colorOf("#ffb060"), colorOf("#b83828"), at.y - 32, at.y + 32));
    canvas.fill(box({at.x, at.y - 31}, 26, 7, 2) | box({at.x, at.y + 31}, 26, 7, 2), wood);
}

// A room by night: `window` says where along the wall the light comes from, `left` and `right` where the
// lanterns hang.
void hall(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), floor = height * 0.7f;
    const Color wall = recipe.color("color", "night"), light = recipe.color("light", "sky"),
                ink = colorOf("ink");
    const Color wood = mix(wall, ink, 0.62f);
    const float window = recipe.number("window", width / 2);
    canvas.fill(box(canvas.center(), width, height), Paint(mix(wall, ink, 0.45f), wall, 0, floor));
    moonWindow(canvas, {window, height * 0.4f}, wood, light);

    const Shape ground = box({width / 2, (floor + height) / 2}, width, height - floor);
    canvas.fill(ground, Paint(mix(wall, light, 0.12f), mix(wall, ink, 0.7f), floor, height));
    for (int board = -9; board <= 9; ++board)
        canvas.fill(line({window + board * 110, floor}, {window + board * 240, height}, 1), faded(ink, 0.3f));
    canvas.fill(oval({window, floor + 90}, 330, 60), faded(light, 0.2f), 70);
    canvas.fill(box({width / 2, floor}, width, 10), wood);

    for (const float side : {-1.f, 1.f})
        for (const float away : {370.f, 800.f}) {
            const float x = window + side * away;
            canvas.fill(box({x, floor / 2}, 56, floor + 24, 6),
                        Paint(wood, mix(wood, colorOf("red"), 0.3f), 0, floor));
            canvas.fill(box({x, floor + 8}, 76, 26, 6), mix(wall, colorOf("grey"), 0.25f));
        }
    for (const char* side : {"left", "right"}) lantern(canvas, {recipe.number(side, 0), 104}, wood);
    canvas.fill(box({width / 2, 10}, width, 48), wood);
}

const Looks heroLooks = {{"medal", medal}, {"crest", crest}, {"pip", pip}, {"step", step}, {"hall", hall}};

}  // namespace
