// The room behind the pages of equipment and gems: a brick wall, the hearth's arch, tools on their hooks.
#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace {

// The arch's half circle ends at HearthSpring, and straight sides carry it down to the floor, 80
// lower. As y grows downwards, the opening's top is at 330 - 232 = 98.
constexpr float SmithyFloor = 410, HearthRadius = 232, HearthSpring = 330;

void layBricks(Canvas& canvas, Color brick) {
    constexpr int Length = 104, Course = 46;
    const Color ink = colorOf("ink");
    for (int row = 0; row * Course < SmithyFloor; ++row)
        for (int column = 0; column * Length < canvas.width() + Length; ++column) {
            // The share of ink falls from 0.5 in the top row to 0.22 in row 8. A fixed pattern
            // adds 0 to 0.12, so the wall comes out the same each time.
            const float shade = 0.5f - 0.035f * row + 0.03f * ((row * 7 + column * column * 3) % 5);
            const Point middle{float(column * Length - row % 2 * Length / 2), row * Course + Course / 2.f};
            canvas.fill(box(middle, Length - 5, Course - 5, 5), mix(brick, ink, shade));
        }
}

Shape archOf(float x, float radius) {
    const float sides = SmithyFloor - HearthSpring;
    // The lower box starts at 328, 2 above the spring, so that no seam shows, and still ends at
    // 410.
    return (disc({x, HearthSpring}, radius) & box({x, HearthSpring / 2}, 2 * radius, HearthSpring)) |
           box({x, HearthSpring + sides / 2 - 1}, 2 * radius, sides + 2);
}

void buildHearth(Canvas& canvas, float x, Color stone, Color ember) {
    const Color ink = colorOf("ink");
    const Shape rim = archOf(x, HearthRadius + 30);
    canvas.fill(rim, Paint(mix(stone, ink, 0.4f), stone, 60, SmithyFloor));
    // The strokes reach from 0.8 to 1.2 radii, beyond the ring on both sides. The rim cuts them
    // outside, and the opening, painted next, hides their inner ends.
    const Shape joints =
        placed(around(line({0, -0.8f}, {0, -1.2f}, 0.008f), 24), {x, HearthSpring}, HearthRadius);
    canvas.fill(joints & rim, faded(ink, 0.6f));
    canvas.fill(archOf(x, HearthRadius), Paint(ink, mix(ink, ember, 0.34f), 170, SmithyFloor));
}

void hangTools(Canvas& canvas, float x, Color iron) {
    canvas.fill(box({x, 150}, 104, 12, 4), iron);
    canvas.fill(line({x - 26, 150}, {x - 26, 250}, 5), iron);
    canvas.fill(box({x - 26, 252}, 52, 28, 5), iron);
    for (const float side : {-1.f, 1.f})
        canvas.fill(line({x + 28 + side * 12, 152}, {x + 28 - side * 7, 262}, 3.5f), iron);
}

void smithy(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), hearth = recipe.number("hearth", width / 2);
    const Color ink = colorOf("ink"), brick = recipe.color("color", "#5a3434"), ember = colorOf("#ff8838");
    const Color stone = mix(brick, colorOf("grey"), 0.25f), wood = mix(brick, ink, 0.72f);
    canvas.fill(box(canvas.center(), width, height), mix(brick, ink, 0.68f));
    layBricks(canvas, brick);
    buildHearth(canvas, hearth, stone, ember);
    hangTools(canvas, hearth - 316, wood);

    // Painted after the wall, because the last row of bricks ends at 414, 4 below the floor line.
    const Shape ground = box({width / 2, (SmithyFloor + height) / 2}, width, height - SmithyFloor);
    canvas.fill(ground, Paint(mix(stone, ink, 0.3f), mix(brick, ink, 0.8f), SmithyFloor, height));
    // Seams stand 130 apart at the wall and 300 at the lower edge, which gives the floor depth.
    for (int seam = -9; seam <= 9; ++seam)
        canvas.fill(line({hearth + seam * 130, SmithyFloor}, {hearth + seam * 300, height}, 1),
                    faded(ink, 0.3f));
    for (const float depth : {50.f, 125.f, 230.f})
        canvas.fill(box({width / 2, SmithyFloor + depth}, width, 2), faded(ink, 0.3f));
    canvas.fill(box({width / 2, SmithyFloor}, width, 8), wood);
    canvas.glow({hearth, SmithyFloor}, 430, faded(ember, 0.2f));
    canvas.fill(box({width / 2, 10}, width, 48), wood);
}

const Looks smithyRoom = {{"smithy", smithy}};

}  // namespace
