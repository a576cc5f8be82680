// The signs and buttons by which the city and the menus lead to the game's features.

#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace {

// The hole is cut out and not painted over, so the ground shows through it.
Shape ringOf(Point center, float outer, float inner) { return disc(center, outer) - disc(center, inner); }

// The middle sinks as the size shrinks, so that 0.9 in the symbol lands on 0.9 whatever its size:
// at 0.72 the middle is 0.252, and 0.252 + 0.648 = 0.9. Persons of different sizes thus stand on
// one line.
Shape bust(float x, float size) { return placed(symbolOf("person"), {x, 0.9f - size * 0.9f}, size); }

// `by` is in the units of the shape it gets: parts of a symbol's radius while a sign is being
// built, pixels once it has been placed on a canvas.
Shape grown(Shape shape, float by) {
    return [=](Point p) { return shape(p) - by; };
}

Shape pennant(float x) {
    return line({x, -0.85f}, {x, 0.9f}, 0.07f) |
           polygon({{x, -0.8f}, {x + 0.72f, -0.45f}, {x, -0.05f}}, 0.04f);
}

// Those that are built on other symbols can only be made once all are known.
Shape signNamed(const std::string& name) {
    // The smaller person is cut by the bigger one, grown by 0.08. That gap makes it stand behind;
    // without it the two would run together into one blot.
    if (name == "friends")
        return bust(-0.28f, 0.9f) | (bust(0.45f, 0.72f) - grown(bust(-0.28f, 0.9f), 0.08f));
    if (name == "hone")
        return placed(symbolOf("sword"), {-0.15f, 0.1f}, 0.9f) |
               placed(symbolOf("arrow_up"), {0.62f, 0.5f}, 0.45f);
    if (name == "inlay") return ringOf({0, 0.38f}, 0.55f, 0.36f) | placed(symbolOf("gem"), {0, -0.5f}, 0.52f);
    // The tick is a hole in the sheet, as a sign is filled with a single paint and has no second
    // colour for it.
    if (name == "tasks") return box({}, 1.4f, 1.75f, 0.14f) - placed(symbolOf("check"), {0, 0.05f}, 0.6f);
    if (name == "summon") return ringOf({}, 0.95f, 0.8f) | placed(symbolOf("star"), {}, 0.72f);
    // The star is cut from the disc before the ribbons are joined on; the brackets keep it from
    // cutting them too.
    if (name == "medal")
        return (disc({0, 0.3f}, 0.62f) - placed(symbolOf("star"), {0, 0.32f}, 0.42f)) |
               line({-0.45f, -0.82f}, {-0.15f, -0.35f}, 0.15f) |
               line({0.45f, -0.82f}, {0.15f, -0.35f}, 0.15f);
    // All other names are looked up as they are, so a recipe can also ask for a plain symbol.
    return symbolOf(name);
}

// Drawn about 0,0, mostly within -1 to 1, with y downwards. `|` joins, `-` cuts away and `&` keeps
// what both have. In C++ `-` binds tighter than `&`, and that tighter than `|`, so brackets decide
// what a cut applies to: the bag's clasp is joined after the cut and so stays whole inside the
// hole. None of these asks for another symbol, since the order in which different files build
// their tables isn't fixed; what needs one belongs in signNamed.
const Symbols signSymbols = {
    {"sign_letter", box({}, 1.8f, 1.25f, 0.12f) - (line({-0.85f, -0.55f}, {0, 0.12f}, 0.055f) |
                                                   line({0.85f, -0.55f}, {0, 0.12f}, 0.055f))},
    {"sign_gear", (disc({}, 0.66f) | around(box({0, -0.72f}, 0.32f, 0.42f, 0.06f), 8)) - disc({}, 0.28f)},
    {"sign_helmet",
     ((disc({0, 0.1f}, 0.7f) | box({0, 0.5f}, 1.55f, 0.8f, 0.12f)) - box({0, 0.62f}, 0.72f, 1, 0.25f)) |
         polygon({{0, -1}, {0.2f, -0.55f}, {-0.2f, -0.55f}}, 0.03f) | box({0, 0.25f}, 0.14f, 0.4f)},
    {"sign_flags", pennant(-0.75f) | placed(pennant(0), {0.2f, 0.1f}, 0.9f)},
    {"sign_gourd",
     (disc({0, 0.42f}, 0.54f) | disc({0, -0.32f}, 0.37f) | box({0, -0.78f}, 0.24f, 0.3f, 0.06f)) -
         box({0, -0.03f}, 1, 0.07f)},
    {"sign_anvil", polygon({{-0.98f, -0.5f},
                            {0.85f, -0.5f},
                            {0.85f, -0.12f},
                            {0.35f, 0.02f},
                            {0.3f, 0.35f},
                            {0.62f, 0.65f},
                            {-0.5f, 0.65f},
                            {-0.2f, 0.35f},
                            {-0.25f, 0},
                            {-0.65f, -0.15f}},
                           0.03f)},
    {"sign_bag", ((ringOf({0, -0.58f}, 0.36f, 0.2f) | box({0, 0.2f}, 1.55f, 1.4f, 0.34f)) -
                  (box({0, 0}, 1.6f, 0.09f) | box({0, 0.1f}, 0.46f, 0.52f, 0.08f))) |
                     box({0, 0.1f}, 0.28f, 0.34f, 0.05f)},
    {"sign_post",
     line({0, -0.9f}, {0, 0.92f}, 0.09f) |
         polygon({{-0.6f, -0.72f}, {0.5f, -0.72f}, {0.85f, -0.48f}, {0.5f, -0.24f}, {-0.6f, -0.24f}}, 0.03f) |
         polygon({{0.6f, -0.08f}, {-0.5f, -0.08f}, {-0.85f, 0.16f}, {-0.5f, 0.4f}, {0.6f, 0.4f}}, 0.03f)},
    {"sign_lamp", (oval({}, 0.68f, 0.58f) - (line({-0.24f, -0.42f}, {-0.24f, 0.42f}, 0.04f) |
                                             line({0.24f, -0.42f}, {0.24f, 0.42f}, 0.04f))) |
                      box({0, -0.68f}, 0.6f, 0.14f) | box({0, 0.68f}, 0.6f, 0.14f) |
                      line({0, -0.95f}, {0, -0.7f}, 0.05f) | line({0, 0.7f}, {0, 0.95f}, 0.07f)},
    {"sign_scroll", (box({}, 1.3f, 1.2f) - (line({-0.3f, -0.35f}, {-0.3f, 0.35f}, 0.05f) |
                                            line({0, -0.35f}, {0, 0.35f}, 0.05f) |
                                            line({0.3f, -0.35f}, {0.3f, 0.1f}, 0.05f))) |
                        line({-0.8f, -0.72f}, {-0.8f, 0.72f}, 0.12f) |
                        line({0.8f, -0.72f}, {0.8f, 0.72f}, 0.12f)},
    {"sign_ticket", box({}, 1.85f, 1.1f, 0.1f) - (disc({-0.92f, 0}, 0.22f) | disc({0.92f, 0}, 0.22f) |
                                                  placed(star(5, 0.42f), {}, 0.4f))},
    {"sign_compass",
     ringOf({}, 0.92f, 0.76f) |
         (polygon({{0.46f, -0.46f}, {0.17f, 0.17f}, {-0.46f, 0.46f}, {-0.17f, -0.17f}}, 0.03f) -
          disc({}, 0.09f))},
    {"sign_boat", polygon({{-0.92f, 0.38f}, {0.92f, 0.38f}, {0.55f, 0.8f}, {-0.55f, 0.8f}}, 0.04f) |
                      polygon({{0.08f, -0.92f}, {0.72f, 0.22f}, {0.08f, 0.22f}}, 0.03f) |
                      polygon({{-0.1f, -0.55f}, {-0.1f, 0.22f}, {-0.62f, 0.22f}}, 0.03f)},
    {"sign_cup", (oval({0, -0.6f}, 0.55f, 0.85f) & box({0, 0}, 2, 1.6f)) |
                     ringOf({-0.58f, -0.42f}, 0.33f, 0.2f) | ringOf({0.58f, -0.42f}, 0.33f, 0.2f) |
                     box({0, 0.42f}, 0.2f, 0.5f) | box({0, 0.74f}, 0.9f, 0.24f, 0.06f)},
    {"sign_home", polygon({{0, -0.88f},
                           {0.45f, -0.35f},
                           {0.98f, -0.2f},
                           {0.75f, 0.02f},
                           {-0.75f, 0.02f},
                           {-0.98f, -0.2f},
                           {-0.45f, -0.35f}},
                          0.02f) |
                      (box({0, 0.48f}, 1.2f, 0.72f) - box({0, 0.72f}, 0.42f, 0.8f, 0.2f))},
    {"sign_gift", (box({0, 0.38f}, 1.4f, 0.95f, 0.06f) | box({0, -0.32f}, 1.7f, 0.32f, 0.06f) |
                   ringOf({-0.3f, -0.68f}, 0.27f, 0.13f) | ringOf({0.3f, -0.68f}, 0.27f, 0.13f)) -
                      box({0, 0.25f}, 0.12f, 1.5f)},
    {"sign_calendar", (box({0, 0.1f}, 1.6f, 1.55f, 0.14f) - (box({0, -0.3f}, 1.6f, 0.08f) |
                                                             line({-0.28f, 0}, {0.28f, 0}, 0.08f) |
                                                             line({0.28f, 0}, {-0.06f, 0.62f}, 0.08f))) |
                          line({-0.4f, -0.88f}, {-0.4f, -0.6f}, 0.09f) |
                          line({0.4f, -0.88f}, {0.4f, -0.6f}, 0.09f)},
    {"sign_wheel", ringOf({}, 0.92f, 0.74f) | around(line({}, {0, -0.8f}, 0.055f), 8) | disc({}, 0.24f)},
    {"sign_tree",
     ((disc({0, -0.42f}, 0.5f) | disc({-0.48f, -0.02f}, 0.42f) | disc({0.48f, -0.02f}, 0.42f)) -
      (box({0, -0.48f}, 0.2f, 0.2f) | box({-0.5f, 0}, 0.2f, 0.2f) | box({0.5f, 0}, 0.2f, 0.2f))) |
         line({0, 0}, {0, 0.8f}, 0.12f) | line({-0.4f, 0.86f}, {0.4f, 0.86f}, 0.07f)},
    {"sign_bell", disc({0, -0.22f}, 0.54f) |
                      polygon({{-0.54f, -0.2f},
                               {0.54f, -0.2f},
                               {0.6f, 0.3f},
                               {0.82f, 0.55f},
                               {-0.82f, 0.55f},
                               {-0.6f, 0.3f}}) |
                      disc({0, 0.76f}, 0.17f) | disc({0, -0.82f}, 0.12f)},
    {"sign_horn", polygon({{-0.85f, -0.25f},
                           {-0.35f, -0.25f},
                           {0.4f, -0.75f},
                           {0.4f, 0.75f},
                           {-0.35f, 0.25f},
                           {-0.85f, 0.25f}},
                          0.05f) |
                      (ringOf({0.3f, 0}, 0.65f, 0.5f) & box({0.95f, 0}, 0.7f, 1))},
    {"sign_target", ringOf({}, 0.92f, 0.74f) | ringOf({}, 0.56f, 0.38f) | disc({}, 0.2f)},
};

void drawSign(Canvas& canvas, const Recipe& recipe, Point at, float radius) {
    // From here on the distances are in pixels, as the symbol is scaled by the radius.
    const Shape shape = placed(signNamed(recipe.text("symbol")), at, radius);
    // A dark, soft edge under the gold, so that the sign stands out from any ground. It grows with
    // the sign: 4 pixels at a radius of 50.
    canvas.fill(grown(shape, radius * 0.08f), faded(colorOf("ink"), 0.7f), 2);
    canvas.fill(shape, goldPaint(at.y, radius * 2));
}

// A sign with its name, for a button of another picture: the name below it, or beside it on a wide one.
void namedSign(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    // Exactly twice as wide as high still counts as upright.
    const bool isWide = width > height * 2;
    // On 300 by 100 the sign has its middle at 66,50 and a radius of 34, with the name around 198.
    // On 100 by 100 it lies at 50,37 with a radius of 27 and so ends at 64, above the name at 82.
    drawSign(canvas, recipe, isWide ? Point{width * 0.22f, height / 2} : Point{width / 2, height * 0.37f},
             height * (isWide ? 0.34f : 0.27f));
    // The recipe's size counts only for the upright form; beside the sign the name is always 36.
    iconName(canvas, recipe, isWide ? 36 : recipe.number("size", 25),
             isWide ? Point{width * 0.66f, height / 2} : Point{width / 2, height * 0.82f});
}

// A round button with a sign, and its name across the lower rim.
void medallion(Canvas& canvas, const Recipe& recipe) {
    // Smaller with a text, to leave the name some room below.
    const float radius = std::min(canvas.width(), canvas.height()) * (recipe.has("text") ? 0.42f : 0.46f);
    // Hangs from the top, 2 pixels below it, and not in the middle: on 100 by 120 with a text the
    // radius is 42 and the disc ends at 86.
    const Point middle{canvas.center().x, radius + 2};
    const Color color = recipe.color("color", "blue");
    // From back to front: shadow, metal, enamel, gloss. The enamel covers nine tenths of the
    // radius, and what stays free of the metal is the rim.
    canvas.fill(disc({middle.x, middle.y + 3}, radius), faded(colorOf("ink"), 0.5f), 5);
    canvas.fill(disc(middle, radius), Paint(colorOf("pale"), colorOf("#9a7030"), 0, radius * 2));
    canvas.fill(disc(middle, radius * 0.9f), gradient(color, radius * 2, 0.22f, 0.45f));
    // The gloss spans 0.81 to 0.09 of the radius above the middle, so it keeps within the enamel.
    canvas.fill(oval({middle.x, middle.y - radius * 0.45f}, radius * 0.62f, radius * 0.36f),
                faded(colorOf("white"), 0.14f), 3);
    // Lifted a little when there is a text, as the name covers the lower part.
    if (recipe.has("symbol"))
        drawSign(canvas, recipe, {middle.x, middle.y - (recipe.has("text") ? radius * 0.08f : 0)},
                 radius * 0.56f);
    // Measured from the picture's foot, not from the disc. On 100 by 100 the name lies at 84 and
    // the disc ends at 86, so they overlap; on a much taller picture the name stands clear below.
    iconName(canvas, recipe, 25, {middle.x, canvas.height() - 16.f});
}

// The board on which a building says what it is.
void namePlate(Canvas& canvas, const Recipe& recipe) {
    const float height = canvas.height();
    // The rounding, and the caption's size below, follow the height, so a longer board keeps the
    // same look; only the last value, 3, is fixed.
    plate(canvas, gradient(colorOf("#7a2c24"), height), height * 0.3f,
          Paint(colorOf("pale"), colorOf("#9a7030"), 0, height), 3);
    caption(canvas, recipe, height * 0.62f, canvas.center());
}

// The red dot of what is new, and the bubble for a count.
void dot(Canvas& canvas, const Recipe&) {
    const float radius = canvas.height() / 2.f - 1;
    canvas.fill(disc(canvas.center(), radius), colorOf("white"));
    // Two pixels smaller than the white disc, which leaves a white ring: at a height of 24 the
    // radii are 11 and 9. At a height of 6 nothing would be left for the red.
    canvas.fill(disc(canvas.center(), radius - 2),
                Paint(colorOf("#ff6a55"), colorOf("#c4231a"), 0, radius * 2));
}

const Looks signLooks = {
    {"named_sign", namedSign}, {"medallion", medallion}, {"name_plate", namePlate}, {"new_dot", dot}};

}  // namespace
