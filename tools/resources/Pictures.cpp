/*
 * Paints the still pictures. makePicture finds the look for the recipe's kind, hands it a canvas
 * of the wanted size and saves the result. The looks share a few helpers for plates, captions and
 * symbols, and paint from back to front, so the order of calls within a look decides what stays
 * visible. Sizes are mostly fractions of the canvas, which lets one look serve many formats.
 */
#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "Looks.h"
#include "Symbols.h"

namespace {

// Set during the start of the program, so the static initialisers of another file must not call
// the helpers that use them.
const Color white = colorOf("white"), ink = colorOf("ink"), gold = colorOf("gold"), pale = colorOf("pale");

}  // namespace

// The heights run from the canvas's top edge, so this suits shapes that begin there. For one
// elsewhere, build a Paint with its own heights.
Paint gradient(Color color, float height, float light, float dark) {
    return {mix(color, white, light), mix(color, ink, dark), 0, height};
}

// Here y is the middle: y = 100 with a height of 40 runs from pale at 80 to gold at 120.
Paint goldPaint(float y, float height) { return {pale, gold, y - height / 2, y + height / 2}; }

// The border is the whole plate in its own paint, of which the ground then leaves only a rim. The
// inner radius shrinks by the width of the border to keep the rim even around the corners, and
// stops at 0 for a border wider than the radius.
Shape plate(Canvas& canvas, const Paint& ground, float radius, const Paint& border, float borderWidth) {
    const Shape shape = box(canvas.center(), canvas.width(), canvas.height(), radius);
    const Shape inner = box(canvas.center(), canvas.width() - 2 * borderWidth,
                            canvas.height() - 2 * borderWidth, std::max(0.f, radius - borderWidth));
    canvas.fill(shape, border);
    canvas.fill(inner, ground);
    // The stroke fades to nothing at 60% of the height, so only the upper part of the edge seems
    // lit.
    canvas.stroke(inner, 1, Paint(faded(white, 0.35f), faded(white, 0), 0, canvas.height() * 0.6f));
    return inner;
}

void caption(Canvas& canvas, const Recipe& recipe, float size, Point at) {
    if (!recipe.has("text")) return;
    // The line's own size wins over the caller's. It is settled before the text is written because
    // the gradient and the edge depend on it.
    size = recipe.number("size", size);
    canvas.write(recipe.text("text"), {.at = at,
                                       .size = size,
                                       .width = canvas.width() * 0.86f,
                                       .paint = goldPaint(at.y, size),
                                       .edge = colorOf("#30100c"),
                                       .edgeWidth = size * 0.06f,
                                       .typeface = Typeface::Brush});
}

// Unlike caption, this takes the size as given; the looks that call it read "size" themselves.
void iconName(Canvas& canvas, const Recipe& recipe, float size, Point at) {
    if (!recipe.has("text")) return;
    canvas.write(recipe.text("text"), {.at = at,
                                       .size = size,
                                       .width = canvas.width() - 6.f,
                                       .paint = colorOf("#fffdf6"),
                                       .edge = colorOf("#24100e"),
                                       .edgeWidth = size * 0.08f,
                                       .typeface = Typeface::Brush});
}

void sign(Canvas& canvas, const std::string& name, Point at, float radius, const Paint& paint,
          float degrees) {
    const Shape shape = placed(symbolOf(name), at, radius, degrees);
    canvas.fill(
        [&](Point p) {
            // Looking up a point further up moves the shadow down, and subtracting from the
            // distance makes it grow. With a radius of 100 it lies 6 pixels lower and reaches 7
            // further out than the symbol.
            return shape({p.x, p.y - radius * 0.06f}) - radius * 0.07f;
        },
        faded(ink, 0.55f), radius * 0.16f);
    canvas.fill(shape, paint);
}

namespace {

// ---- The looks. Each fills the canvas from the values of its line.

void plain(Canvas& canvas, const Recipe& recipe) {
    // Two pixels larger than the canvas, so that the smooth edge falls outside and the border
    // pixels are fully covered.
    canvas.fill(box(canvas.center(), canvas.width() + 2, canvas.height() + 2),
                faded(recipe.color("color", "white"), recipe.number("alpha", 1)));
}

void bar(Canvas& canvas, const Recipe& recipe) {
    // Half the shorter side makes the ends fully round, whether the bar lies or stands.
    const float height = canvas.height(), radius = std::min(canvas.width(), canvas.height()) / 2.f;
    const Color color = recipe.color("color", "gold");
    const Shape shape = box(canvas.center(), canvas.width(), height, radius);
    canvas.fill(shape, gradient(color, height, 0.35f, 0.22f));
    canvas.stroke(shape, 1, faded(white, 0.4f));
}

void symbol(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "gold");
    // Less than half the side, to leave room for the shadow that sign adds around the symbol.
    const float radius = std::min(canvas.width(), canvas.height()) * 0.42f;
    sign(canvas, recipe.text("symbol"), canvas.center(), radius,
         Paint(mix(color, white, 0.55f), color, canvas.height() * 0.15f, canvas.height() * 0.85f),
         recipe.number("angle", 0));
}

void icon(Canvas& canvas, const Recipe& recipe) {
    const float height = canvas.height();
    const Color color = recipe.color("color", "blue");
    plate(canvas, gradient(color, height, 0.12f, 0.55f), height * 0.15f,
          Paint(pale, mix(gold, ink, 0.3f), 0, height), 3);
    canvas.glow(canvas.center(), height * 0.48f, faded(mix(color, white, 0.6f), 0.55f));
    // Above a caption the symbol makes room.
    const Point middle{canvas.center().x, height * (recipe.has("text") ? 0.38f : 0.5f)};
    const float radius = height * (recipe.has("text") ? 0.25f : 0.31f);
    if (recipe.has("symbol"))
        sign(canvas, recipe.text("symbol"), middle, radius, goldPaint(middle.y, height * 0.6f));
    // In an icon 100 high with symbol and text, the symbol is centred at 38 with a radius of 25
    // and ends near 63; the name, 25 high, is centred at 79 and begins near 66. Without a symbol
    // the name moves to the middle.
    iconName(canvas, recipe, recipe.number("size", height * 0.25f),
             {canvas.center().x, recipe.has("symbol") ? height * 0.79f : height / 2});
}

// An icon's name alone.
void name(Canvas& canvas, const Recipe& recipe) {
    iconName(canvas, recipe, recipe.number("size", 25), canvas.center());
}

// A line of text between two fading strokes, on a band that fades to its ends.
void title(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), size = recipe.number("size", height * 0.6f);
    // Half the gap that the strokes leave for the text: half its width plus half a letter size,
    // but no more than half the canvas. A text 200 wide at size 40 gives 120.
    const float half =
        std::min(width / 2, widthOf(recipe.text("text"), size, Typeface::Brush) / 2 + size * 0.5f);
    if (recipe.number("band", 1)) {
        // A shadow that is gone before it reaches the picture's edges.
        for (int y = 0; y < canvas.height(); ++y)
            for (int x = 0; x < canvas.width(); ++x) {
                // Both run from -1 to 1 over the canvas. The product is 1 in the middle and 0 at
                // the edges, and squaring it softens the fall: halfway to one side it is 0.75 *
                // 0.75, so the shade drops from 0.6 to about 0.34.
                const float across = (x - width / 2) / width * 2, up = (y - height / 2) / height * 2;
                const float part = std::max(0.f, 1 - across * across) * std::max(0.f, 1 - up * up);
                canvas.blend(x, y, ink, 0.6f * part * part);
            }
        // A long text leaves no room beside it, and then the strokes and sparks are left out. On a
        // canvas 600 wide with half = 120, the left stroke tapers from 180 to 4 and the right one
        // from 420 to 596.
        for (float side : {-1.f, 1.f})
            if (half + size * 0.5f < width / 2) {
                const float from = width / 2 + side * half, to = width / 2 + side * (width / 2 - 4);
                canvas.fill(polygon({{from, height / 2 - 1.5f}, {to, height / 2}, {from, height / 2 + 1.5f}}),
                            gold);
                canvas.fill(placed(symbolOf("spark"), {from, height / 2}, size * 0.2f), pale);
            }
    }
    caption(canvas, recipe, size, canvas.center());
}

// A page of rules: lines of text parted by "/", the first one its heading.
void page(Canvas& canvas, const Recipe& recipe) {
    const float margin = 44, size = recipe.number("size", 27);
    std::istringstream lines(recipe.text("text"));
    float y = 46;
    int number = 0;
    // y is the middle of a line and moves on by two sizes. An empty part between two slashes still
    // takes up a line and gets its spark. Nothing checks the canvas's height, so a long text runs
    // off the bottom.
    for (std::string text; std::getline(lines, text, '/'); y += size * 2, ++number) {
        const Point at = {margin, y};
        if (number == 0) {
            canvas.write(text, {.at = at,
                                .size = size * 1.25f,
                                .paint = goldPaint(y, size),
                                .edge = ink,
                                .edgeWidth = 1.5f,
                                .fromLeft = true,
                                .typeface = Typeface::Brush});
            canvas.fill(line({margin, y + size * 1.1f}, {canvas.width() - margin, y + size * 1.1f}, 0.8f),
                        faded(gold, 0.6f));
            // Extra room below the heading's stroke. At size 27 the heading is at 46, the first
            // rule at 46 + 16.2 + 54 = 116.2 and the next at 170.2.
            y += size * 0.6f;
        } else {
            // The spark is a bullet, and the text starts 30 to the right of the margin. Its width
            // is reduced by the same 30, so a long rule shrinks before it enters the right margin.
            canvas.fill(placed(symbolOf("spark"), {margin + 8, y}, 9), gold);
            canvas.write(text, {.at = {margin + 30, y},
                                .size = size,
                                .width = canvas.width() - 2 * margin - 30,
                                .paint = colorOf("paper"),
                                .edge = ink,
                                .edgeWidth = 1,
                                .fromLeft = true});
        }
    }
}

// A mountain landscape at night, dusk or day; the seed moves its ridges.
void scene(Canvas& canvas, const Recipe& recipe) {
    // Without a seed in the line, the recipe's own one is cut to 0 to 99. A given seed must not be
    // negative, because it is converted to unsigned below.
    const float width = canvas.width(), height = canvas.height(),
                seed = recipe.number("seed", recipe.seed() % 100);
    const Color sky = recipe.color("color", "#1b2f5e"), mist = recipe.color("mist", "#6f8fc0");
    const Shape all = box(canvas.center(), width + 2, height + 2);
    canvas.fill(all, Paint(mix(sky, ink, 0.6f), mix(sky, mist, 0.65f), 0, height * 0.75f));

    // A small generator of its own, so a seed always starts the same row of numbers. The unsigned
    // arithmetic may wrap around. Dropping the low 8 bits leaves 24, which a float holds exactly,
    // so the result is at least 0 and below 1.
    unsigned random = unsigned(seed) * 7919 + 17;
    auto next = [&random] { return float((random = random * 1664525u + 1013904223u) >> 8) / (1 << 24); };
    for (int i = 0; i < 130; ++i) {
        // The product of two numbers is mostly small, which makes many small stars and few large
        // ones, between 1 and 4.
        const float size = 1 + 3 * next() * next();
        canvas.glow({next() * width, next() * height * 0.5f}, size * 1.6f,
                    faded(white, 0.25f + 0.6f * next()));
    }
    const Point moon = {width * recipe.number("moon", 0.74f), height * 0.24f};
    canvas.glow(moon, height * 0.5f, faded(pale, 0.4f));
    canvas.fill(disc(moon, height * 0.085f), Paint(white, pale, moon.y - 60, moon.y + 60), 2);

    // From the farthest ridge to the nearest, each covering the one before. The base sinks from
    // 0.5 to 0.89 of the height, and the stone gets darker as depth rises from 0.25 to 1, so
    // distant ridges look hazy.
    for (int layer = 0; layer < 4; ++layer) {
        const float depth = (layer + 1) / 4.f, base = height * (0.5f + 0.13f * layer),
                    phase = seed * 1.7f + layer * 2.3f;
        auto ridge = [=](float x) {
            // Nearer ridges have fewer and wider waves: the factor falls from 5 to 2. The phase
            // shifts each layer differently, so their peaks do not line up.
            const float t = x / width * (5 - layer) + phase;
            return base - height * (0.075f * std::sin(t * 1.3f) + 0.05f * std::abs(std::sin(t * 2.1f)) +
                                    0.012f * std::sin(t * 7.9f) + 0.004f * std::sin(t * 23));
        };
        // One height for each column, at the middle of its pixels, saves working out the sines
        // again for each pixel.
        std::vector<float> heights;
        for (int x = 0; x < canvas.width(); ++x) heights.push_back(ridge(x + 0.5f));
        const Color stone = mix(mix(sky, mist, 0.55f), ink, depth * 0.82f);
        // Negative, and so inside, below the ridge. This is the distance straight up or down, not
        // the shortest one. The column is used as an index, so the shape may only be asked about
        // points on the canvas.
        canvas.fill([&](Point p) { return heights[size_t(p.x)] - p.y; },
                    Paint(stone, mix(stone, mist, 0.42f * (1.2f - depth)), base - height * 0.1f,
                          base + height * 0.2f),
                    1.5f);
    }
    // The shade lies over the landscape but under the text, which keeps its full brightness.
    if (recipe.number("shade", 0) > 0) canvas.fill(all, faded(ink, recipe.number("shade", 0)));
    if (recipe.has("text")) {
        canvas.fill(oval(canvas.center(), width * 0.3f, height * 0.16f), faded(ink, 0.55f), height * 0.3f);
        caption(canvas, recipe, height * 0.14f, canvas.center());
    }
}

// The band above or below the stage, with a gold line on the side of the stage.
void edge(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    const bool up = recipe.text("side", "up") == "up";
    // The upper band meets the stage at its bottom edge, the lower one at its top; away points
    // from there into the band. In an upper band 100 high the gold lines are at 96 and 90.
    const float stage = up ? height : 0, away = up ? -1 : 1;
    canvas.fill(box(canvas.center(), width + 2, height + 2),
                Paint(up ? ink : colorOf("night"), up ? colorOf("night") : ink, 0, height));
    canvas.fill(box({width / 2, stage + away * 4}, width, 2), gold);
    canvas.fill(box({width / 2, stage + away * 10}, width, 1), faded(gold, 0.5f));
    for (float x = 20; x < width; x += 40)
        canvas.fill(placed(symbolOf("spark"), {x, stage + away * height * 0.5f}, 7), faded(gold, 0.28f));
}

// A frame with a clear middle around something the player should look at.
void ring(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), line = recipe.number("line", 8);
    const float radius = recipe.number("radius", std::min(width, height) / 2);
    // Drawn in by the line's width on each side, which leaves room for the glow around the ring.
    const Shape shape =
        box(canvas.center(), width - line * 2, height - line * 2, std::max(2.f, radius - line));
    // A spotlight continues the guide's shade up to its ring.
    if (recipe.has("shade"))
        canvas.fill([&](Point p) { return -shape(p); }, Color{0, 0, 0, recipe.number("shade", 0)});
    // The distance to the outline without its sign, less a quarter of the line, is a band on both
    // sides of it: with line = 8 it reaches 2 pixels in and 2 out. It is painted twice, first
    // blurred as a glow and then sharp on top.
    const Shape edgeOnly = [&](Point p) { return std::abs(shape(p)) - line / 4; };
    canvas.fill(edgeOnly, faded(gold, 0.8f), line * 1.4f);
    canvas.fill(edgeOnly, pale);
}

void spinner(Canvas& canvas, const Recipe& recipe) {
    const float radius = canvas.width() * 0.38f;
    const Color color = recipe.color("color", "white");
    for (int i = 0; i < 10; ++i) {
        // Steps of 36 degrees, clockwise from the top because y grows downwards. The dots grow and
        // gain strength along the way, from an alpha of 0.12 to 0.91, which shows the direction of
        // turning. Only the width sets the radius, so the canvas should be at least as high as it
        // is wide.
        const float angle = float(M_PI) * i / 5;
        canvas.fill(
            disc({canvas.center().x + radius * std::sin(angle), canvas.center().y - radius * std::cos(angle)},
                 radius * (0.1f + 0.012f * i)),
            faded(color, 0.12f + 0.088f * i));
    }
}

// A soft oval: light or shadow.
void glow(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    // The blur is large beside the oval itself: on a canvas 200 high it spans 80 pixels, and no
    // clear outline remains.
    canvas.fill(oval(canvas.center(), width * 0.3f, height * 0.28f),
                faded(recipe.color("color", "white"), recipe.number("alpha", 1)), height * 0.4f);
}

// The names that a recipe may use as its kind. A new look can be found only after it is entered
// here.
const Looks looks = {{"plain", plain}, {"bar", bar},     {"symbol", symbol}, {"icon", icon},
                     {"name", name},   {"title", title}, {"page", page},     {"scene", scene},
                     {"edge", edge},   {"ring", ring},   {"glow", glow},     {"spinner", spinner}};

}  // namespace

// The look is found before the size is checked, and both come before the canvas is made. A width
// or height of 0 or less throws. The returned path is relative to the folder, as the recipe gives
// it.
std::vector<std::string> makePicture(const Recipe& recipe, const std::filesystem::path& folder) {
    const auto paint = Looks::find(recipe.kind, "look");
    if (recipe.width <= 0 || recipe.height <= 0) throw std::runtime_error("The size is missing");
    Canvas canvas(recipe.width, recipe.height);
    paint(canvas, recipe);
    canvas.savePng(folder / recipe.path);
    return {recipe.path};
}
