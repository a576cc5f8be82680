// Words and lights of the battle itself, as apart from those of its skills.
#include "tools/resources/Clip.h"
#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace {

// The gradient covers the body of the letters rather than the canvas: at size 100 and y = 200 it
// runs from 160 to 230, and the dark edge is 9 wide.
void writeLoudly(Canvas& canvas, const std::string& text, Point at, float size, Color color) {
    Writing writing{.at = at, .size = size, .width = canvas.width() * 0.86f};
    writing.paint = Paint(mix(color, colorOf("white"), 0.8f), color, at.y - size * 0.4f, at.y + size * 0.3f);
    writing.edge = mix(color, colorOf("ink"), 0.85f);
    writing.edgeWidth = size * 0.09f;
    canvas.write(text, writing);
}

// Words in a colour, with a "burst" of that colour behind them.
void shout(Canvas& canvas, const Recipe& recipe) {
    // Serves both as the centre and as half the size of the canvas, which the burst's corners are
    // measured by.
    const Point middle = canvas.center();
    if (recipe.has("burst")) {
        std::vector<Point> corners;
        for (int i = 0; i < 22; ++i) {
            // Odd corners are the notches at 0.62, even ones the tips, which go 0.86, 0.98, 0.92
            // in turn. All stay below 1, so the burst keeps within the canvas and takes on its
            // proportions.
            const float reach = i % 2 ? 0.62f : 0.86f + 0.06f * (i % 3);
            corners.push_back(
                {middle.x * (1 + reach * wave(i / 22.f)), middle.y * (1 + reach * wave(i / 22.f + 0.25f))});
        }
        canvas.fill(polygon(corners), gradient(recipe.color("burst", ""), canvas.height()));
    }
    // Comes last, so that the words lie over the burst.
    writeLoudly(canvas, recipe.text("text"), middle, recipe.number("size", canvas.height() * 0.68f),
                recipe.color("color", "gold"));
}

// A seal's print, a little askew.
void seal(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "red");
    // Only the frame is turned, by 5 degrees around the centre; the words are written level.
    const Shape frame =
        placed(box({}, canvas.width() * 0.9f, canvas.height() * 0.62f, 22), canvas.center(), 1, -5);
    canvas.fill(frame, faded(colorOf("ink"), 0.6f));
    canvas.stroke(frame, 9, color);
    // A shape gives the distance to its edge, negative inside, so adding 15 moves the edge inwards
    // by 15 and yields a second, thinner frame within the first.
    canvas.stroke([&](Point p) { return frame(p) + 15; }, 3, color);
    writeLoudly(canvas, recipe.text("text"), canvas.center(), canvas.height() * 0.36f, color);
}

// Clear in the middle, coloured at the edges.
void vignette(Canvas& canvas, const Recipe& recipe) {
    // The box is as large as the canvas, so its negated distance fills only what lies outside. The
    // colour gets into view through the very soft edge, which is 0.36 of the height.
    const Shape open = box(canvas.center(), canvas.width(), canvas.height(), canvas.height() * 0.3f);
    canvas.fill([&](Point p) { return -open(p); }, faded(recipe.color("color", "red"), 0.9f),
                canvas.height() * 0.36f);
}

// Beams around a bright middle, which lies at the share "middle" of the height.
void beams(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "blue"), light = recipe.color("light", "pale");
    const Point middle{canvas.center().x, canvas.height() * recipe.number("middle", 0.5f)};
    // A shape that is negative everywhere covers the whole canvas.
    canvas.fill([](Point) { return -1.f; }, mix(color, colorOf("ink"), 0.7f));
    canvas.fill(
        [=](Point p) {
            // The sine is negative in 14 sectors, which become the beams. Multiplied by the
            // distance and divided by 14 it is close to pixels near a beam's edge, so the softness
            // of 3 looks the same near the middle and far out. The factor must be whole, or a seam
            // would show where atan2 jumps from pi to -pi.
            const float x = p.x - middle.x, y = p.y - middle.y;
            return std::sin(std::atan2(y, x) * 14) * std::hypot(x, y) / 14;
        },
        faded(color, 0.3f), 3);
    canvas.glow(middle, canvas.width() * 0.62f, color);
    canvas.glow(middle, canvas.width() * 0.3f, light);
}

// Streaks of speed along the longer side, on a ground.
void streaks(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "grey");
    const float width = canvas.width(), height = canvas.height();
    const bool isUpright = height > width;
    canvas.fill([](Point) { return -1.f; }, gradient(color, height, 0.1f, 0.45f));
    for (int i = 0; i < 26; ++i) {
        // Fixed steps, wrapped at 1, scatter the streaks without chance: `across` runs 0, 0.618,
        // 0.236, 0.854, and `along` 0, 0.37, 0.74, 0.11.
        const float across = std::fmod(i * 0.618f, 1.f), along = std::fmod(i * 0.37f, 1.f),
                    thick = 0.6f + i % 3;
        canvas.fill(isUpright ? oval({across * width, along * height}, thick, height * 0.3f)
                              : oval({along * width, across * height}, width * 0.2f, thick * 0.6f),
                    faded(colorOf("white"), 0.2f + 0.1f * (i % 4)), 2);
    }
    // Twice the width puts the box's sides beyond the canvas, so just its upper and lower lines
    // are seen.
    if (!isUpright) canvas.stroke(box(canvas.center(), width * 2, height), 2, colorOf("pale"));
}

// ---- A band opens across the stage, two blades meet, and the words fall onto them.
Clip fightTitle(const Recipe& recipe) {
    const Color color = recipe.color("color", "gold");
    Canvas words(460, 130), band(256, 40), blade(150, 150);
    writeLoudly(words, recipe.text("text"), words.center(), 96, color);
    // Taller than the band, so that it bounds the band at the left and right only.
    const Shape strip = box(band.center(), 190, 200);
    // One softness of 60 serves both directions: the ends fade over a long way, while the distance
    // in y is multiplied by 60 and so keeps a crisp edge of about a pixel.
    band.fill([&](Point p) { return std::max(strip(p), (std::abs(p.y - 20) - 18) * 60); },
              faded(mix(color, colorOf("ink"), 0.82f), 0.85f), 60);
    // Two lines one pixel thick, at y = 3 and y = 37, with the same fading ends.
    band.fill([&](Point p) { return std::max(strip(p), (std::abs(std::abs(p.y - 20) - 17) - 0.5f) * 60); },
              color, 60);
    sign(blade, recipe.text("symbol"), blade.center(), 66, Paint(colorOf("white"), color, 10, 140));

    Clip clip{.motions = {{"run", 0, 36, false}}};
    // The layers below name these by index: 0 the words, 1 the blade, 2 the band.
    clip.pictures = {
        {"words", words, words.center()}, {"blade", blade, blade.center()}, {"band", band, band.center()}};
    // Stays unseen until frame 4, then drops from three times its size to slightly too small at 9
    // and settles at 11, just after the blades have arrived at 8.
    clip.layers.push_back({0,
                           {{.frame = 0, .scale = 3, .alpha = 0},
                            {.frame = 4, .scale = 3, .alpha = 0},
                            {.frame = 9, .scale = 0.94f},
                            {.frame = 11},
                            {.frame = 29, .scale = 1.06f},
                            {.frame = 35, .scale = 1.5f, .alpha = 0}}});
    for (const float side : {-1.f, 1.f}) {
        // The right blade stays as drawn and the left one turns back by twice "turn": at 45 they
        // stand at 0 and -90.
        const float angle = side * recipe.number("turn", 0) - recipe.number("turn", 0);
        clip.layers.push_back({1,
                               {{.frame = 0, .x = side * 760, .angle = angle, .alpha = 0},
                                {.frame = 8, .x = side * 285, .angle = angle},
                                {.frame = 29, .x = side * 305, .angle = angle},
                                {.frame = 35, .x = side * 560, .angle = angle, .alpha = 0}}});
    }
    // At scale 5 the picture of 256 by 40 becomes 1280 wide; the stretch alone opens it, up to 40
    // * 5 * 0.9 = 180 high, and closes it again.
    clip.layers.push_back({2,
                           {{.frame = 0, .scale = 5, .stretch = 0},
                            {.frame = 5, .scale = 5, .stretch = 0.9f},
                            {.frame = 30, .scale = 5, .stretch = 0.9f},
                            {.frame = 35, .scale = 5, .alpha = 0, .stretch = 0}}});
    return clip;
}

// ---- A ring on the ground, and light that rises from it; drawn additively.
Clip uprising(const Recipe& recipe) {
    const Color color = recipe.color("color", "violet");
    Canvas ring(128, 128), beam(64, 128), mote(32, 32);
    // The absolute distance to the circle less 3 leaves a ring 6 wide.
    ring.fill([](Point p) { return std::abs(disc({64, 64}, 52)(p)) - 3; }, color, 12);
    // Reaches past the canvas above and below, so that only its sides are soft; upwards it fades
    // through the paint.
    beam.fill(box({32, 64}, 30, 200), Paint(faded(color, 0), color, 0, 128), 30);
    mote.glow(mote.center(), 16, color);
    mote.fill(placed(symbolOf("spark"), mote.center(), 11), colorOf("white"));

    Clip clip{.motions = {{"run", 0, 20, false}}};
    // The beam is held at its lower edge, so stretching makes it grow up from the ground; the
    // others are held in the middle.
    clip.pictures = {{"ring", ring, ring.center()}, {"beam", beam, {32, 128}}, {"mote", mote, mote.center()}};
    // Each mote starts a frame after the one before, but all end at frame 19. Later ones therefore
    // rise less far: the first to -270, the last to -270 + 14 * 7 = -172.
    for (int i = 0; i < 8; ++i) {
        const float x = 75 * wave(i * 0.382f);
        clip.layers.push_back({2,
                               {{.frame = 0, .x = x, .alpha = 0},
                                {.frame = 1 + i, .x = x, .alpha = 0},
                                {.frame = 4 + i, .x = x, .y = -60},
                                {.frame = 19, .x = x * 0.6f, .y = -270.f + 14 * i, .alpha = 0}}});
    }
    if (recipe.number("beam", 1))
        clip.layers.push_back({1,
                               {{.frame = 0, .scale = 3, .alpha = 0, .stretch = 0.1f},
                                {.frame = 7, .scale = 3, .stretch = 0.8f},
                                {.frame = 19, .scale = 1, .alpha = 0, .stretch = 3}}});
    // The stretch of 0.32 lays the circle flat: at scale 1.6 its radius of 52 becomes about 83
    // across and 27 in height.
    clip.layers.push_back({0,
                           {{.frame = 0, .scale = 0.3f, .alpha = 0, .stretch = 0.32f},
                            {.frame = 5, .scale = 1.6f, .stretch = 0.32f},
                            {.frame = 19, .scale = 2.3f, .alpha = 0, .stretch = 0.32f}}});
    return clip;
}

const Looks battleSignLooks = {
    {"shout", shout}, {"seal", seal}, {"vignette", vignette}, {"beams", beams}, {"streaks", streaks}};
const AnimationKinds battleSignKinds = {{"fight_title", fightTitle}, {"uprising", uprising}};

}  // namespace
