// The grounds on which summoned heroes and spirits stand.
#include <algorithm>
#include <cmath>

#include "tools/resources/Looks.h"

namespace {

// Rays that fade away towards their ends.
void shine(Canvas& canvas, Point middle, float length, Color light) {
    // Each full wave gives one ray, from its positive half. The number must be whole, or the
    // pattern would break where atan2 jumps from pi to -pi.
    constexpr float rays = 14;
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const float wave = std::sin(rays * std::atan2(y - middle.y, x - middle.x));
            // Falls from 1 in the middle to 0 at the given length; beyond that it is negative, and
            // the max below leaves no light.
            const float reach = 1 - std::hypot(x - middle.x, y - middle.y) / length;
            // Four times the wave is at full strength from 0.25 on, so the rays have firm sides,
            // and the negative halves stay dark.
            canvas.blend(x, y, light, std::clamp(wave * 4, 0.f, 1.f) * std::max(0.f, reach));
        }
}

void halo(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "gold");
    shine(canvas, canvas.center(), canvas.width() / 2.f, color);
    canvas.glow(canvas.center(), canvas.width() / 2.f, faded(color, 0.7f));
}

// A framed card with rays from a point at the height "middle"; its "foot" is dark, for words and buttons.
void radiance(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), foot = recipe.number("foot", 0);
    const Color color = recipe.color("color", "violet"), light = mix(color, colorOf("white"), 0.7f);
    const Point middle{width / 2, recipe.number("middle", height / 2)};
    const Shape card = box(canvas.center(), width - 2, height - 2, 22);
    canvas.fill(card, Paint(mix(color, colorOf("ink"), 0.55f), mix(color, colorOf("ink"), 0.25f), 0, height));

    shine(canvas, middle, height * 0.7f, faded(light, 0.3f));
    canvas.glow(middle, width * 0.6f, faded(light, 0.7f));
    // The foot comes after the rays and the glow so that it dims them too; 0, the default, leaves
    // it out.
    if (foot > 0) {
        canvas.fill(box({width / 2, height - foot / 2}, width, foot), faded(colorOf("ink"), 0.72f));
        canvas.fill(box({width / 2, height - foot}, width, 2), colorOf("gold"));
    }
    canvas.stroke(box(canvas.center(), width - 18, height - 18, 15), 1.2f, faded(colorOf("pale"), 0.45f));
    canvas.stroke(card, 4, goldPaint(height / 3, height));
    // Comes last, because the foot is a box with square corners that would stick out of the card's
    // round ones.
    canvas.clip(card);
}

const Looks summonLooks = {{"radiance", radiance}, {"halo", halo}};

}  // namespace
