/*
 * Draws a small figure from simple shapes, given in units and scaled to pixels only when a part is
 * painted. The constructor settles the colours and the hair once, and drawing changes nothing in
 * the figure. A caller either paints the whole figure from the chin or single parts at joints of
 * its own choice; both ways end in drawPart, so the two look alike.
 */
#include "Figure.h"

namespace {

const char* const hairs[] = {"#2a2a3c", "#5b3a2c", "#8c4a3a", "#cfc6d8", "#3a4f7a", "#b98a4a", "#6b4a7c"};
const char* const robes[] = {"blue", "red", "jade", "violet", "#c98a3c", "#4f6f8f", "#9a4f72"};

}  // namespace

// What the line leaves open comes from the seed, read like digits: the divisors 7 and 49 follow
// from the seven entries of each list, so hair, robe and length vary independently. Seed 100 gives
// hair 100 % 7 = 2, robe 14 % 7 = 0 and short hair, as 100 / 49 % 2 = 0. Change the divisors along
// with the lists.
Figure::Figure(const Recipe& recipe)
    : m_hair(recipe.color("hair", hairs[recipe.seed() % std::size(hairs)])),
      m_robe(recipe.color("robe", robes[recipe.seed() / 7 % std::size(robes)])),
      m_trim(colorOf("gold")),
      m_longHair(recipe.number("long", recipe.seed() / 49 % 2) != 0) {}

// The entries stand in the order of Part, so a new part needs its joint at the same position.
// PartCount is no valid argument.
Point Figure::jointOf(Part part) {
    static const Point joints[PartCount] = {{0, 2.75f},    {0, 0.1f}, {0.28f, 1.95f}, {-0.28f, 1.95f},
                                            {0.5f, 0.35f}, {0, 0},    {0, 0},         {-0.5f, 0.35f}};
    return joints[part];
}

void Figure::drawHead(Canvas& canvas, Point joint, float unit) const {
    // Around the middle of the head, one unit above the chin.
    auto at = [&](const Shape& shape) { return placed(shape, {joint.x, joint.y - unit * 0.9f}, unit); };
    // A Paint's heights are pixels of the canvas, not units of the shape, so they are worked out
    // from the joint here.
    const float top = joint.y - unit * 2.2f, bottom = joint.y + unit * 0.4f;
    const Paint hair(mix(m_hair, colorOf("white"), 0.22f), m_hair, top, joint.y);
    const Color ink = colorOf("#3a2a30");

    // The back hair is painted first, so that the face covers its middle.
    Shape back = disc({0, -0.1f}, 1.1f);
    // Falls on both sides of the neck; below the chin it would look like a beard.
    if (m_longHair) back = back | (box({0, 0.5f}, 2.1f, 1.6f, 0.5f) - box({0, 1.3f}, 1.1f, 1.2f, 0.3f));
    // Long hair has no knot on top; its disc shrinks to a dot of 0.01 units.
    canvas.fill(at(back | disc({0, -1.2f}, m_longHair ? 0.01f : 0.3f)), mix(m_hair, colorOf("ink"), 0.2f));
    canvas.fill(at(oval({0, 0.12f}, 0.92f, 0.84f)),
                Paint(colorOf("#fde6cf"), colorOf("#f3cdb0"), top, bottom));
    canvas.fill(at(oval({-0.58f, 0.45f}, 0.2f, 0.11f) | oval({0.58f, 0.45f}, 0.2f, 0.11f)),
                faded(colorOf("rose"), 0.6f), unit * 0.12f);
    canvas.fill(at(oval({-0.37f, 0.2f}, 0.13f, 0.2f) | oval({0.37f, 0.2f}, 0.13f, 0.2f)), ink);
    // Both lights sit 0.04 to the right of and 0.08 above the middle of their eye, as if from one
    // lamp.
    canvas.fill(at(disc({-0.33f, 0.12f}, 0.05f) | disc({0.41f, 0.12f}, 0.05f)), colorOf("white"));
    // A disc minus the same disc 0.05 higher leaves a thin crescent at the bottom: a smile.
    canvas.fill(at((disc({0, 0.48f}, 0.13f) - disc({0, 0.43f}, 0.13f))), ink);
    // The fringe: what is left of the hair above two arcs.
    canvas.fill(
        at((disc({0, -0.1f}, 1.1f) - oval({0.3f, 0.55f}, 0.72f, 0.88f)) - oval({-0.45f, 0.5f}, 0.6f, 0.78f)),
        hair);
    canvas.fill(at(m_longHair ? disc({0.78f, -0.45f}, 0.17f) : box({0, -0.98f}, 0.5f, 0.14f, 0.07f)), m_trim);
}

void Figure::drawBody(Canvas& canvas, Point joint, float unit) const {
    auto at = [&](const Shape& shape) { return placed(shape, joint, unit); };
    const Shape robe = polygon({{-0.42f, 0}, {0.42f, 0}, {0.78f, 1.95f}, {-0.78f, 1.95f}}, 0.12f);
    canvas.fill(at(robe), Paint(mix(m_robe, colorOf("white"), 0.18f), mix(m_robe, colorOf("ink"), 0.25f),
                                joint.y, joint.y + 2 * unit));
    // The strip is wider than the robe and is cut to its outline, so the hem follows the slanted
    // sides. The belt below is made the same way.
    canvas.fill(at(robe & box({0, 1.94f}, 3, 0.16f)), m_trim);
    canvas.fill(at(line({-0.3f, 0}, {0.08f, 0.8f}, 0.07f) | line({0.3f, 0}, {-0.02f, 0.55f}, 0.07f)),
                colorOf("paper"));
    canvas.fill(at(robe & box({0, 0.92f}, 3, 0.24f)), mix(m_robe, colorOf("ink"), 0.6f));
    canvas.fill(at(disc({0, 0.92f}, 0.14f)), m_trim);
}

// The shapes of a part are laid out around its joint at {0, 0}, so that a pose can turn the part
// there.
void Figure::drawPart(Canvas& canvas, Part part, Point joint, float unit) const {
    auto at = [&](const Shape& shape) { return placed(shape, joint, unit); };
    const Color dark = mix(m_robe, colorOf("ink"), 0.45f);
    switch (part) {
        case Shadow:
            canvas.fill(at(oval({}, 1.05f, 0.2f)), faded(colorOf("ink"), 0.45f), unit * 0.22f);
            break;
        case Cape:
            canvas.fill(
                at(polygon({{-0.4f, 0}, {0.4f, 0}, {1.05f, 1.9f}, {0.4f, 2.1f}, {-0.95f, 1.95f}}, 0.1f)),
                Paint(dark, mix(dark, colorOf("ink"), 0.4f), joint.y, joint.y + 2 * unit));
            break;
        case BackLeg:
        case FrontLeg:
            canvas.fill(at(line({}, {0, 0.5f}, 0.19f)), colorOf("#3b3446"));
            canvas.fill(at(box({-0.06f, 0.65f}, 0.55f, 0.28f, 0.13f)), colorOf("brown"));
            break;
        case BackArm:
        case FrontArm: {
            // The arms mirror each other: the front hand is at x = -0.28, the back one at 0.28.
            const float side = part == FrontArm ? -1 : 1;
            // The hand comes before the sleeve, which hides its upper end.
            canvas.fill(at(disc({0.28f * side, 0.98f}, 0.17f)), colorOf("#f8d9bf"));
            canvas.fill(
                at(polygon(
                    {{-0.12f, 0}, {0.12f, 0}, {0.28f * side + 0.22f, 0.85f}, {0.28f * side - 0.22f, 0.85f}},
                    0.09f)),
                part == FrontArm ? mix(m_robe, colorOf("white"), 0.1f) : dark);
            canvas.fill(at(line({0.28f * side - 0.24f, 0.87f}, {0.28f * side + 0.24f, 0.87f}, 0.055f)),
                        m_trim);
            break;
        }
        case Body:
            drawBody(canvas, joint, unit);
            break;
        case Head:
            drawHead(canvas, joint, unit);
            break;
        case PartCount:
            break;
    }
}

// The order of Part is also the order of painting, from back to front. Moving an entry changes
// what covers what.
void Figure::draw(Canvas& canvas, Point chin, float unit) const {
    for (int part = 0; part < PartCount; ++part) {
        const Point joint = jointOf(Part(part));
        drawPart(canvas, Part(part), {chin.x + joint.x * unit, chin.y + joint.y * unit}, unit);
    }
}
