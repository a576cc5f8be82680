// Drawings at their own size, as the parts of a place; and two animations of the city that are no effects.
#include <sstream>

#include "Brush.h"
#include "tools/resources/Looks.h"

namespace {

// The drawing's origin lies on the lower edge: in the middle, or at `x`. Behind it a sky from `top` to
// `bottom`.
void scenery(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    if (recipe.has("top"))
        canvas.fill(box(canvas.center(), width + 2, height + 2),
                    Paint(recipe.color("top", ""), recipe.color("bottom", ""), 0, height * 0.62f));
    const Point origin{recipe.number("x", width / 2), height - recipe.number("y", 0)};
    const Drawing drawing = drawingOf(recipe);
    Lamp lamp;
    if (drawing.settings.contains("lamp"))
        lamp = {drawing.point("lamp", {}), drawing.number("reach", 200), drawing.color("light"),
                drawing.color("shadow")};
    paintStrokes(canvas, drawing.strokes, {origin, recipe.number("scale", 1)}, lamp);
}

// A page of the guide book: a drawing, and beside it lines parted by "/", the first of them its heading.
void helpPage(Canvas& canvas, const Recipe& recipe) {
    constexpr float left = 450;
    const Point middle{225, canvas.center().y};
    const Drawing drawing = drawingOf(recipe);
    canvas.glow(middle, 230, faded(colorOf("sky"), 0.55f));
    paintStrokes(canvas, drawing.strokes, fitted(drawing.strokes, middle, 330, 340));
    std::istringstream lines(recipe.text("text"));
    std::string text;
    std::getline(lines, text, '/');
    canvas.write(text, {.at = {left, 90}, .size = 42, .paint = goldPaint(90, 42), .fromLeft = true});
    canvas.fill(line({left, 130}, {canvas.width() - 30.f, 130}, 1), faded(colorOf("gold"), 0.6f));
    for (float y = 190; std::getline(lines, text, '/'); y += 72) {
        canvas.fill(disc({left + 8, y}, 6), colorOf("gold"));
        canvas.write(text, {.at = {left + 30, y},
                            .size = 29,
                            .width = canvas.width() - left - 50,
                            .paint = colorOf("paper"),
                            .fromLeft = true});
    }
}

// A small animal that dozes ("run1") or hops for attention ("run2").
Clip perched(const Recipe& recipe) {
    constexpr int length = 48;
    Clip clip;
    clip.motions = {{"run1", 0, length, true}, {"run2", length, length, true}};
    clip.pictures.push_back(cutOut("body", drawingOf(recipe).strokes, 1));
    Layer& body = clip.layers.emplace_back(Layer{0, {}});
    for (int frame = 0; frame < 2 * length; ++frame) {
        const float time = float(frame) / length;
        body.poses.push_back(
            frame < length
                ? Pose{.frame = frame, .angle = 3 * wave(time), .stretch = 1 + 0.03f * wave(time)}
                : Pose{.frame = frame, .y = -14 * std::abs(wave(time * 2)), .angle = 10 * wave(time * 2)});
    }
    return clip;
}

// Words that burst out before turning rays, stay a moment and rise away.
Clip fanfare(const Recipe& recipe) {
    Canvas words(520, 170);
    words.write(recipe.text("text"), {.at = words.center(),
                                      .size = 104,
                                      .width = 500,
                                      .paint = goldPaint(85, 104),
                                      .edge = colorOf("#6a2010"),
                                      .edgeWidth = 7});
    Clip clip;
    clip.motions = {{"run", 0, 44, false}};
    clip.pictures = {{"words", words, words.center()}, cutOut("rays", drawingOf(recipe).strokes, 2)};
    clip.layers = {{0,
                    {{.frame = 0, .scale = 0.2f, .alpha = 0},
                     {.frame = 5, .scale = 1.2f},
                     {.frame = 8},
                     {.frame = 35},
                     {.frame = 43, .y = -70, .alpha = 0}}},
                   {1,
                    {{.frame = 0, .scale = 0.2f, .alpha = 0},
                     {.frame = 7, .angle = 14, .scale = 1.3f},
                     {.frame = 35, .angle = 70, .scale = 1.4f},
                     {.frame = 43, .angle = 86, .scale = 1.7f, .alpha = 0}}}};
    return clip;
}

const Looks sceneryLooks = {{"scenery", scenery}, {"help_page", helpPage}};
const AnimationKinds sceneryKinds = {{"perched", perched}, {"fanfare", fanfare}};

}  // namespace
