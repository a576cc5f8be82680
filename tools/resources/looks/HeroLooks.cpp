// Badges of heroes.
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
    // Measured by the height alone, so on a wide picture it stays round in the middle.
    badge(canvas, recipe, disc(canvas.center(), canvas.height() / 2.f - 1));
}

void crest(Canvas& canvas, const Recipe& recipe) {
    // Drawn about 0,0 with y downwards: corners at top and bottom, upright sides at 0.88. The
    // placing scales it to half the height less one pixel.
    const Shape hexagon =
        polygon({{0, -1}, {0.88f, -0.5f}, {0.88f, 0.5f}, {0, 1}, {-0.88f, 0.5f}, {-0.88f, -0.5f}});
    badge(canvas, recipe, placed(hexagon, canvas.center(), canvas.height() / 2.f - 1));
}

// One level of awakening: an empty socket, a crystal, or a crystal that shines.
void pip(Canvas& canvas, const Recipe& recipe) {
    // 0 is the socket, exactly 1 the crystal, and whatever else, such as 2, the one that shines.
    const float half = canvas.height() / 2.f, lit = recipe.number("lit", 1);
    const Shape crystal =
        placed(polygon({{0, -1}, {0.8f, 0}, {0, 1}, {-0.8f, 0}}), canvas.center(), half - 1);
    const Color color = colorOf(lit == 0 ? "ink" : lit == 1 ? "#c040ff" : "#ffd8ff");
    canvas.fill(crystal, gradient(color, 2 * half, lit == 0 ? 0.05f : 0.55f, 0.15f));
    // The box spans x from 0 to half, so on a square picture just the left facet is brightened: 0
    // to 20 of 40.
    if (lit > 0) canvas.fill(crystal & box({half / 2, half}, half, 2 * half), faded(colorOf("white"), 0.3f));
    canvas.stroke(crystal, 2, lit == 0 ? Paint(colorOf("#b9c6e0")) : goldPaint(half, 2 * half));
}

const Looks heroLooks = {{"medal", medal}, {"crest", crest}, {"pip", pip}};

}  // namespace
