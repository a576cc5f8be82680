// The die that draws a name.
#include "tools/resources/Looks.h"

namespace {

void dice(Canvas& canvas, const Recipe&) {
    constexpr float Tilt = 12;
    const float half = canvas.height() * 0.4f;
    // Rounded by 0.4 and tilted, the body reaches about 0.45 of the height from the middle, so it
    // stays inside the picture.
    const Shape body = placed(box({}, 2, 2, 0.4f), canvas.center(), half, Tilt);
    canvas.fill(body, gradient(colorOf("paper"), canvas.height(), 0.6f, 0.2f));
    canvas.stroke(body, 2.5f, colorOf("brown"));
    // The pips tilt with the body; only the middle one has x 0 and is red.
    for (const Point pip : {Point{-0.5f, -0.5f}, {0.5f, -0.5f}, {0, 0}, {-0.5f, 0.5f}, {0.5f, 0.5f}})
        canvas.fill(placed(disc(pip, 0.19f), canvas.center(), half, Tilt),
                    colorOf(pip.x == 0 ? "red" : "night"));
}

const Looks diceLooks = {{"dice", dice}};

}  // namespace
