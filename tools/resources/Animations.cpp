#include <span>

#include "Clip.h"
#include "Figure.h"
#include "Symbols.h"

namespace {

// ---- A hero of parts that swing. The numbers are degrees and units of his head.

struct Gait {
    const char* name;
    int length;
    bool loop;
    float legs, arms, bob, lean, lunge;
};

// The first takes the events.
constexpr Gait fighter[] = {
    {"attack", 20, false, 12, -75, 0.1f, 14, 0.9f}, {"idle", 48, true, 0, 4, 0.05f, 0, 0},
    {"run", 20, true, 38, 34, 0.16f, 7, 0},         {"walk", 32, true, 22, 18, 0.08f, 2, 0},
    {"be_atk", 12, false, -8, 20, 0, -14, -0.3f},   {"skill", 28, false, 6, -120, 0.3f, 0, 0},
    {"win", 32, true, 0, 70, 0.25f, 0, 0},          {"weak", 48, true, 0, 4, 0.05f, 12, 0},
    {"defense", 16, false, 0, -40, 0, -8, 0},       {"holdsk", 24, false, 0, -120, 0, 0, 0},
};

// Stands beside a menu and only breathes, though the game calls that "run" too.
constexpr Gait bystander[] = {{"run", 60, false, 0, 9, 0.07f, 0, 0}};

// The picture of each part in units, and how far below its upper edge the joint lies.
struct Cutting {
    const char* name;
    float width, height, joint;
};

constexpr Cutting cuttings[Figure::PartCount] = {
    {"1/shadow", 2.6f, 0.9f, 0.45f}, {"1/cape", 2.6f, 2.5f, 0.24f},  {"1/leg_b", 1.5f, 1.5f, 0.24f},
    {"1/leg_f", 1.5f, 1.5f, 0.24f},  {"1/arm_b", 1.5f, 1.5f, 0.24f}, {"1/body", 2.6f, 2.5f, 0.24f},
    {"1/head", 2.6f, 2.95f, 2.45f},  {"1/arm_f", 1.5f, 1.5f, 0.24f},
};

Pose poseOf(Figure::Part part, const Gait& gait, float time) {
    const float swing = gait.loop ? wave(time) : std::sin(time * float(M_PI));
    const float bob = -std::abs(gait.loop ? wave(time) : swing) * gait.bob;
    const float lean = gait.loop ? gait.lean : gait.lean * swing;
    Pose pose{.x = Figure::jointOf(part).x + gait.lunge * swing, .y = Figure::jointOf(part).y};
    switch (part) {
        case Figure::Shadow:
            pose.scale = 1 + bob * 0.6f;
            return pose;
        case Figure::FrontLeg:
            pose.angle = gait.legs * swing;
            return pose;
        case Figure::BackLeg:
            pose.angle = -gait.legs * swing;
            return pose;
        case Figure::FrontArm:
            pose.angle = -gait.arms * swing;
            break;
        case Figure::BackArm:
            pose.angle = gait.arms * swing * (gait.loop ? 1 : 0.4f);
            break;
        case Figure::Cape:
            pose.angle = lean + gait.legs * 0.12f * wave(time * 2);
            break;
        case Figure::Head:
            pose.angle = lean * 0.6f + swing * 1.5f;
            break;
        default:
            pose.angle = lean;
            break;
    }
    pose.y += bob;
    return pose;
}

Clip figure(const Recipe& recipe) {
    const Figure hero(recipe);
    const float unit = recipe.number("height", 240) / 5.1f;
    const float feet = recipe.text("origin", "feet") == "feet" ? 2.75f : 0.4f;
    const std::span<const Gait> gaits = recipe.number("calm", 0) ? std::span<const Gait>(bystander) : fighter;
    Clip clip;
    for (const Gait& gait : gaits) clip.motions.push_back({gait.name, clip.length(), gait.length, gait.loop});
    if (gaits.size() > 1) clip.events = {{gaits[0].length / 2, "be_atk"}};

    for (int part = Figure::PartCount - 1; part >= 0; --part) {
        const Cutting& cutting = cuttings[part];
        const int width = int(unit * cutting.width), height = int(unit * cutting.height);
        const Point joint{width / 2.f, unit * cutting.joint};
        Picture& picture = clip.pictures.emplace_back(Picture{cutting.name, Canvas(width, height), joint});
        hero.drawPart(picture.canvas, Figure::Part(part), joint, unit);

        Layer& layer = clip.layers.emplace_back(Layer{clip.pictures.size() - 1, {}});
        for (size_t i = 0; i < gaits.size(); ++i)
            for (int frame = 0; frame < gaits[i].length; ++frame) {
                if (frame % 3 && frame != gaits[i].length - 1) continue;

                Pose pose = poseOf(Figure::Part(part), gaits[i],
                                   float(frame) / (gaits[i].length - (gaits[i].loop ? 0 : 1)));
                pose.frame = clip.motions[i].start + frame;
                pose.x *= unit;
                pose.y = (pose.y - feet) * unit;
                layer.poses.push_back(pose);
            }
    }
    return clip;
}

// ---- Petals that drift down over the whole stage, around its middle.
Clip petals(const Recipe& recipe) {
    constexpr int length = 12 * frameRate, step = 12;
    const int count = int(recipe.number("count", 26));
    const Color color = recipe.color("color", "rose");
    Clip clip;
    clip.motions = {{"run", 0, length, true}};
    Canvas petal(30, 30);
    const Shape shape =
        placed((disc({-0.4f, 0}, 0.92f) & disc({0.4f, 0}, 0.92f)) - disc({0, -1}, 0.25f), {15, 15}, 13, 30);
    petal.fill(shape, Paint(mix(color, colorOf("white"), 0.7f), color, 3, 27));
    clip.pictures.push_back({"petal", petal, {15, 15}});
    for (int i = 0; i < count; ++i) {
        const int birth = i * length / count;
        // Golden-ratio steps spread the petals evenly without a visible order.
        const float column = std::fmod(i * 0.618f, 1.f) * 1500 - 650,
                    size = 0.45f + std::fmod(i * 0.37f, 0.6f);
        Layer& layer = clip.layers.emplace_back(Layer{0, {}});
        for (int frame = 0; frame < length; ++frame) {
            const bool turn = frame == birth || frame == birth - 1 || frame == length - 1;
            if (frame % step && !turn) continue;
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
        const Point at{half + half * 0.74f * wave(i / 12.f), half - half * 0.74f * wave(i / 12.f + 0.25f)};
        ring.fill(disc(at, half * (0.035f + 0.006f * i)), faded(colorOf("pale"), 0.15f + 0.077f * i));
    }
    clip.pictures = {{"star", star, {half, half}}, {"ring", ring, {half, half}}};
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
    frame.fill([&](Point p) { return std::abs(shape(p)) - 2; }, faded(color, 0.9f), 14);
    light.glow({middle.y, middle.y}, middle.y, faded(colorOf("white"), 0.7f));
    clip.pictures = {{"light", light, {middle.y, middle.y}}, {"frame", frame, middle}};
    const float end = middle.x - middle.y;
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

const AnimationKinds kinds = {{"figure", figure}, {"petals", petals}, {"wheel", wheel}, {"sheen", sheen}};

}  // namespace
