/*
 * Paints the pictures of three animations and sets their key poses, with sizes, colours and counts
 * from a recipe. Each function fills a Clip alike: motions name ranges of frames, pictures hold
 * painted canvases, and a layer refers to a picture by its index.
 */
#include "Clip.h"
#include "Symbols.h"

namespace {

// ---- Petals that drift down over the whole stage, around its middle.
Clip petals(const Recipe& recipe) {
    constexpr int length = 12 * frameRate, step = 12;
    const int count = int(recipe.number("count", 26));
    const Color color = recipe.color("color", "rose");
    Clip clip;
    clip.motions = {{"run", 0, length, true}};
    Canvas petal(30, 30);
    // Two overlapping discs share a pointed lens, and a third cuts a notch into one tip. This is
    // drawn around the origin at about unit size, then enlarged 13 times and tilted by 30 degrees.
    const Shape shape =
        placed((disc({-0.4f, 0}, 0.92f) & disc({0.4f, 0}, 0.92f)) - disc({0, -1}, 0.25f), {15, 15}, 13, 30);
    petal.fill(shape, Paint(mix(color, colorOf("white"), 0.7f), color, 3, 27));
    clip.pictures.push_back({"petal", petal, {15, 15}});
    for (int i = 0; i < count; ++i) {
        // Spreads the births evenly over the loop, so that petals are at all heights at any time.
        const int birth = i * length / count;
        // Golden-ratio steps spread the petals evenly without a visible order.
        const float column = std::fmod(i * 0.618f, 1.f) * 1500 - 650,
                    size = 0.45f + std::fmod(i * 0.37f, 0.6f);
        Layer& layer = clip.layers.emplace_back(Layer{0, {}});
        for (int frame = 0; frame < length; ++frame) {
            // At its birth a petal jumps from the bottom back to the top. Poses on that frame and
            // the one before confine the jump to a single frame; with only every twelfth frame
            // set, it would be drawn out into a visible flight upwards.
            const bool turn = frame == birth || frame == birth - 1 || frame == length - 1;
            if (frame % step && !turn) continue;
            // Adding length keeps the remainder from going negative before the birth: 10 frames
            // before it, the petal is length - 10 frames old.
            const float age = float((frame - birth + length) % length) / length;
            layer.poses.push_back({frame, column - 260 * age + 45 * wave(age * 3 + i * 0.1f),
                                   -400 + 800 * age, 360 * age + 40 * wave(age * 2), size, 0.9f});
        }
    }
    return clip;
}

// ---- What turns while the player waits.
Clip wheel(const Recipe& recipe) {
    const int size = int(recipe.number("size", 130));
    const float half = size / 2.f;
    Clip clip;
    clip.motions = {{"run", 0, 36, true}};
    Canvas star(size, size), ring(size, size);
    star.glow({half, half}, half * 0.8f, faded(colorOf("gold"), 0.6f));
    star.fill(placed(symbolOf("spark"), {half, half}, half * 0.5f),
              Paint(colorOf("pale"), colorOf("gold"), half * 0.6f, half * 1.4f));
    ring.fill(disc({half, half}, half * 0.98f), faded(colorOf("ink"), 0.55f), 6);
    for (int i = 0; i < 12; ++i) {
        // The two waves are a quarter apart, which puts the dots on a circle. Each is larger and
        // stronger than the last, up to 0.15 + 0.077 * 11 = 0.997 of the alpha.
        const Point at{half + half * 0.74f * wave(i / 12.f), half - half * 0.74f * wave(i / 12.f + 0.25f)};
        ring.fill(disc(at, half * (0.035f + 0.006f * i)), faded(colorOf("pale"), 0.15f + 0.077f * i));
    }
    clip.pictures = {{"star", star, {half, half}}, {"ring", ring, {half, half}}};
    // The ring turns 10 degrees a frame, so the last frame stands at 350. With 360 there, the loop
    // would show the same position twice and halt.
    clip.layers = {
        {0, {{.frame = 0, .scale = 0.9f}, {.frame = 18, .scale = 1.12f}, {.frame = 35, .scale = 0.9f}}},
        {1, {{.frame = 0}, {.frame = 35, .angle = 350}}}};
    return clip;
}

// ---- A light that breathes around a button and runs over it; drawn additively.
Clip sheen(const Recipe& recipe) {
    const int width = int(recipe.number("width", 250)), height = int(recipe.number("height", 90));
    const Color color = recipe.color("color", "gold");
    const Point middle{width / 2.f, height / 2.f};
    Clip clip;
    clip.motions = {{"run", 0, 48, true}, {"run1", 48, 16, false}};
    Canvas frame(width, height), light(height, height);
    const Shape shape = box(middle, width - 24.f, height - 24.f, 16);
    // The absolute value makes a band 4 wide along the outline. A softness of 14 lets it fade out
    // 9 from the outline, within the margin of 12 that the box leaves.
    frame.fill([&](Point p) { return std::abs(shape(p)) - 2; }, faded(color, 0.9f), 14);
    light.glow({middle.y, middle.y}, middle.y, faded(colorOf("white"), 0.7f));
    clip.pictures = {{"light", light, {middle.y, middle.y}}, {"frame", frame, middle}};
    const float end = middle.x - middle.y;
    // Frames up to 47 belong to run, those from 48 on to run1. Both layers have a pose on either
    // side of that border, so neither motion blends into the other.
    clip.layers = {{0,
                    {{.frame = 0, .x = -end, .alpha = 0},
                     {.frame = 10, .x = -end * 0.4f, .alpha = 0.8f},
                     {.frame = 24, .x = end, .alpha = 0},
                     {.frame = 47, .x = end, .alpha = 0},
                     {.frame = 48, .scale = 1, .alpha = 1},
                     {.frame = 63, .scale = 2, .alpha = 0}}},
                   {1,
                    {{.frame = 0, .alpha = 0.35f},
                     {.frame = 24, .alpha = 1},
                     {.frame = 47, .alpha = 0.35f},
                     {.frame = 48, .alpha = 1},
                     {.frame = 63, .alpha = 0}}}};
    return clip;
}

const AnimationKinds kinds = {{"petals", petals}, {"wheel", wheel}, {"sheen", sheen}};

}  // namespace
