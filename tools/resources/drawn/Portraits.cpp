// What the lists make of drawings: figures that move, their pictures and heads, and emblems.
#include <algorithm>

#include "Brush.h"
#include "Puppet.h"
#include "tools/resources/Looks.h"

namespace {

constexpr float personHeight = 230;  // with hair, in units of the drawing

Puppet puppetOf(const Recipe& recipe) {
    return {drawingOf(recipe), recipe.text("side") == "rear" ? Stroke::Side::Rear : Stroke::Side::Front};
}

Clip figure(const Recipe& recipe) {
    const Puppet puppet = puppetOf(recipe);
    std::vector<Gait> gaits = gaitsOf(puppet.style(), puppet.drawing().moves);
    // Beside a menu it only breathes, though the game calls that "run" too.
    if (recipe.number("calm", 0) != 0) {
        gaits.resize(1);
        gaits[0].name = "run";
    }
    if (recipe.has("only"))
        std::erase_if(
            gaits, [&](const Gait& gait) { return gait.name != "idle" && gait.name != recipe.text("only"); });
    const float height = recipe.number("height", personHeight * puppet.drawing().number("stature", 1));
    Clip clip = puppet.animated(gaits, height / personHeight, recipe.number("detail", 1));
    const Point feet{recipe.number("x", 0), recipe.number("y", 0)};
    for (Layer& layer : clip.layers)
        for (Pose& pose : layer.poses) pose.x += feet.x, pose.y += feet.y;
    return clip;
}

// As large as on its card, unless it needs more room; on the same ground, unless it is in the air.
Placing placingOfPose(std::span<const Stroke> strokes, Placing onCard, const Canvas& canvas, bool isInAir) {
    const Bounds bounds = boundsOf(strokes);
    const float width = canvas.width() * 0.98f, margin = canvas.width() * 0.01f;
    const float scale =
        std::min({onCard.scale, width / bounds.width(), (onCard.at.y - margin) / bounds.height()});
    const float x =
        std::max(margin - bounds.left * scale, std::min(onCard.at.x, margin + width - bounds.right * scale));
    return {{x, isInAir ? canvas.center().y - bounds.center().y * scale : onCard.at.y}, scale};
}

// The whole figure on nothing. On the card itself all people have their face at one place, which the hero
// table relies on.
void card(Canvas& canvas, const Recipe& recipe) {
    const Puppet puppet = puppetOf(recipe);
    const Stance stance = portraitStanceOf(puppet.style(), recipe.text("pose", "card"));
    const std::vector<Stroke> strokes = puppet.posed(stance);
    const float width = canvas.width(), height = canvas.height();
    const float room = std::min(0.94f, boundsOf(strokes).height() / 200);
    Placing placing{{width / 2, height * 0.96f}, std::min(width, height) / 292};
    if (!puppet.isPerson()) {
        placing = fitted(strokes, {width / 2, height * 0.53f}, width * 0.96f, height * room * 0.92f);
        placing.at.y = height * 0.96f - boundsOf(strokes).bottom * placing.scale;  // All stand on one ground.
    } else if (recipe.has("pose"))
        placing = placingOfPose(strokes, placing, canvas, stance.tilt != 0);
    paintStrokes(canvas, strokes, placing);
    caption(canvas, recipe, height * 0.07f, {width / 2, height * 0.925f});
}

// Paints a ground that is lit from its middle, then the subject, then a frame around both.
void framed(Canvas& canvas, Color ground, float radius, const std::function<void()>& paintSubject) {
    const float width = canvas.width(), height = canvas.height();
    const Shape frame = box(canvas.center(), width, height, radius);
    canvas.fill(frame, gradient(ground, height, 0.1f, 0.55f));
    canvas.glow(canvas.center(), width * 0.75f, faded(mix(ground, colorOf("white"), 0.6f), 0.8f));
    paintSubject();
    canvas.stroke(frame, std::max(1.5f, width * 0.025f), goldPaint(height / 4, height));
    canvas.clip(frame);
}

void head(Canvas& canvas, const Recipe& recipe) {
    const Puppet puppet = puppetOf(recipe);
    const Drawing& drawing = puppet.drawing();
    // A person's chin stays clear of the lowest fifth, where cards have their marks.
    const Point face = drawing.point("face", {2, -145});
    const float scale = canvas.width() / recipe.number("view", drawing.number("view", 152));
    framed(canvas, drawing.color(drawing.text("ground", "blue")), canvas.width() * 0.09f, [&] {
        paintStrokes(canvas, puppet.posed({}),
                     {{canvas.center().x - face.x * scale, canvas.center().y - face.y * scale}, scale});
    });
}

// A drawing as large as the picture allows.
void drawn(Canvas& canvas, const Recipe& recipe) {
    const Drawing drawing = drawingOf(recipe);
    paintStrokes(canvas, drawing.strokes,
                 fitted(drawing.strokes, canvas.center(), canvas.width() - 2, canvas.height() - 2));
}

// A drawing on a tile: the icon of a skill or a buff.
void emblem(Canvas& canvas, const Recipe& recipe) {
    const Drawing drawing = drawingOf(recipe);
    const float width = canvas.width(), room = width * 0.8f;
    framed(canvas, recipe.color("ground", "night"), width * recipe.number("round", 0.12f), [&] {
        paintStrokes(canvas, drawing.strokes, fitted(drawing.strokes, canvas.center(), room, room));
        if (recipe.has("badge"))
            sign(canvas, recipe.text("badge"), {width * 0.73f, width * 0.72f}, width * 0.22f,
                 colorOf("white"));
    });
}

const Looks looks = {{"card", card}, {"head", head}, {"drawn", drawn}, {"emblem", emblem}};
const AnimationKinds kinds = {{"figure", figure}};

}  // namespace
