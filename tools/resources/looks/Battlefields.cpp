// The grounds on which battles are fought: a wide floor under a low sky, and things along the horizon.
#include <cmath>
#include <sstream>

#include "tools/resources/Looks.h"

namespace {

// In pixels from the top. The sky's strip ends just below it, the floor starts on it, and rows and
// soil are placed by their distance from it.
constexpr float Horizon = 258;

// The same numbers for the same picture on every machine.
class Dice {
public:
    // Overflow is meant to happen here and in each draw: unsigned numbers wrap around in a defined
    // way.
    explicit Dice(unsigned seed) : m_state(seed * 7919 + 31) {}
    float operator()(float from, float to) {
        m_state = m_state * 1664525u + 1013904223u;
        // Takes the upper 24 bits, which vary better than the low ones in a generator of this kind
        // and fit a float exactly. A state of 0x80000000 gives 8388608 / 16777216 = 0.5, the
        // middle of the range.
        return from + (to - from) * float(m_state >> 8) / (1 << 24);
    }

private:
    // Moves on with each draw, so a call added or dropped anywhere changes all that is drawn after
    // it.
    unsigned m_state;
};

// Paints one thing on a small canvas of its own, which is many times quicker than on the whole picture. The
// thing stands on (0, 0), reaches up to y = -1 and at most 0.75 to each side.
class Brush {
public:
    // Room for the thing and a small margin: a height of 200 gives a canvas of 302 by 232 with the
    // foot at (151, 210), which leaves 10 above the top and about 20 below the foot. Whatever
    // reaches farther is cut off.
    Brush(float height, Color haze, float distance)
        : m_canvas(int(height * 1.5f) + 2, int(height * 1.15f) + 2),
          m_height(height),
          m_haze(haze),
          m_distance(distance) {}

    // The farther away, the more of the haze is mixed in; the opacity remains that of `color`. The
    // shading from lighter to darker runs over the whole height of the thing, not of the single
    // shape, so that its pieces look lit together.
    void fill(const Shape& shape, Color color) {
        const Color seen = faded(mix(color, m_haze, m_distance), color.a);
        m_canvas.fill(placed(shape, foot(), m_height),
                      Paint(mix(seen, faded(colorOf("white"), color.a), 0.1f),
                            mix(seen, faded(colorOf("ink"), color.a), 0.2f), 0, m_height));
    }
    // Takes the same units as the shapes, but leaves the colour without haze.
    void glow(Point at, float radius, Color color) {
        m_canvas.glow({foot().x + at.x * m_height, foot().y + at.y * m_height}, radius * m_height, color);
    }
    // `at` is where the foot comes to stand; the corner of the small canvas is cut to whole
    // pixels.
    void putOn(Canvas& canvas, Point at) const {
        canvas.draw(m_canvas, int(at.x - foot().x), int(at.y - foot().y));
    }

private:
    Point foot() const { return {m_canvas.width() / 2.f, m_height * 1.05f}; }

    Canvas m_canvas;
    float m_height;
    Color m_haze;
    float m_distance;
};

const Color bark = colorOf("#4a3222"), stone = colorOf("#8a8d99"), lacquer = colorOf("#b8402f"),
            tile = colorOf("#2c3148"), fire = colorOf("#ffb347");

// `y` is the lower edge and `half` reaches to the tips, which curl up by a quarter of the height.
// For the lantern, roof(-0.58, 0.22, 0.16) has its tips at -0.62 and its ridge at -0.74.
Shape roof(float y, float half, float height) {
    return polygon({{-half, y - height * 0.25f},
                    {-half * 0.75f, y},
                    {half * 0.75f, y},
                    {half, y - height * 0.25f},
                    {half * 0.5f, y - height * 0.45f},
                    {0, y - height},
                    {-half * 0.5f, y - height * 0.45f}});
}

void tree(Brush& brush, Color leaves, Dice& dice) {
    brush.fill(polygon({{-0.06f, 0}, {-0.03f, -0.55f}, {0.03f, -0.55f}, {0.06f, 0}}), bark);
    // Discs climb from -0.5 to -0.78 and turn from dark to light, each over the one before. The
    // highest can reach -0.78 - 0.21 = -0.99, just within the brush's limits.
    for (int i = 0; i < 8; ++i)
        brush.fill(disc({dice(-0.27f, 0.27f), -0.5f - 0.04f * i}, dice(0.14f, 0.21f)),
                   mix(mix(leaves, colorOf("ink"), 0.35f), mix(leaves, colorOf("pale"), 0.2f), i / 7.f));
}

void pine(Brush& brush, Color cover, Dice&) {
    brush.fill(box({0, -0.1f}, 0.06f, 0.2f), bark);
    // Each tier is 0.32 high but starts only 0.19 above the last, so it hides the tip below it.
    // The cover goes on tier by tier for the same reason.
    for (int i = 0; i < 4; ++i) {
        const float base = -0.12f - 0.19f * i, half = 0.3f - 0.06f * i;
        brush.fill(polygon({{-half, base}, {0, base - 0.32f}, {half, base}}), colorOf("#27504a"));
        brush.fill(polygon({{-half * 0.6f, base - 0.12f},
                            {0, base - 0.32f},
                            {half * 0.6f, base - 0.12f},
                            {0, base - 0.08f}}),
                   cover);
    }
}

void bamboo(Brush& brush, Color green, Dice& dice) {
    for (int stalk = 0; stalk < 3; ++stalk) {
        const float x = dice(-0.2f, 0.2f), lean = dice(-0.08f, 0.08f);
        const Color shade = mix(green, colorOf("ink"), dice(0, 0.4f));
        // The pieces of a stalk are joined into one shape and filled once, in one shade.
        Shape canes = line({x, 0}, {x, -0.1f}, 0.012f);
        // Pieces 0.11 long at steps of 0.14 leave gaps of 0.03, which read as the knots of the
        // cane. The lean grows with the height, so the pieces stay in line.
        for (float y = 0.13f; y < 0.9f; y += 0.14f)
            canes = canes | line({x + lean * y, -y}, {x + lean * (y + 0.11f), -y - 0.11f}, 0.012f);
        // The oval begins at its own origin, so it turns around its stem end and not its middle.
        for (int leaf = 0; leaf < 5; ++leaf)
            canes = canes | placed(oval({0.07f, 0}, 0.07f, 0.012f), {x + lean * 0.8f, dice(-0.95f, -0.5f)}, 1,
                                   dice(-40, 220));
        brush.fill(canes, shade);
    }
}

void rock(Brush& brush, Color color, Dice& dice) {
    const float peak = dice(-0.15f, 0.15f);
    brush.fill(polygon({{-0.55f, 0}, {-0.4f, -0.35f}, {peak, -0.62f}, {0.35f, -0.42f}, {0.55f, 0}}, 0.02f),
               color);
    // The shaded side shares the peak and the right-hand corners with the whole rock, so both must
    // be changed together.
    brush.fill(polygon({{peak, -0.62f}, {0.35f, -0.42f}, {0.55f, 0}, {0.1f, 0}}),
               mix(color, colorOf("ink"), 0.3f));
}

void crystal(Brush& brush, Color color, Dice& dice) {
    brush.glow({0, -0.4f}, 0.6f, faded(color, 0.5f));
    // The two outer crystals come first and the upright one last, in front of them. The test
    // against 20 tells them apart, which works because the drawn angle stays within 8.
    for (const float angle : {-32.f, 28.f, dice(-8, 8)}) {
        const float size = std::abs(angle) > 20 ? 0.55f : 0.92f;
        brush.fill(placed(polygon({{-0.1f, 0}, {-0.14f, -0.75f}, {0, -1}, {0.14f, -0.75f}, {0.1f, 0}}), {},
                          size, angle),
                   color);
        // The left half of the same outline under the same placing, as the lit face.
        brush.fill(placed(polygon({{0, 0}, {0, -1}, {-0.14f, -0.75f}, {-0.1f, 0}}), {}, size, angle),
                   mix(color, colorOf("white"), 0.5f));
    }
}

void ruin(Brush& brush, Color color, Dice& dice) {
    // Even the lowest wall, at -0.5, has its notch at -0.4, still above the window, whose upper
    // edge lies at -0.38.
    const float top = dice(-0.75f, -0.5f);
    brush.glow({0, -0.4f}, 0.62f, faded(fire, 0.7f));
    brush.fill(polygon({{-0.4f, 0},
                        {-0.4f, top},
                        {-0.25f, top + 0.1f},
                        {-0.1f, top - 0.08f},
                        {0.05f, -0.35f},
                        {0.25f, -0.42f},
                        {0.4f, -0.2f},
                        {0.4f, 0}}),
               color);
    brush.fill(line({-0.5f, top + 0.1f}, {0.3f, top - 0.15f}, 0.02f), bark);
    brush.fill(box({-0.2f, -0.28f}, 0.13f, 0.2f, 0.02f), fire);
}

void lantern(Brush& brush, Color color, Dice&) {
    brush.fill(box({0, -0.2f}, 0.08f, 0.4f) | box({0, -0.02f}, 0.24f, 0.05f) | box({0, -0.4f}, 0.24f, 0.04f),
               color);
    // Painted between the post and the lamp, so that it shines over the one and behind the other.
    brush.glow({0, -0.5f}, 0.5f, faded(fire, 0.7f));
    brush.fill(box({0, -0.5f}, 0.15f, 0.17f, 0.02f), colorOf("pale"));
    brush.fill(roof(-0.58f, 0.22f, 0.16f), color);
}

void banner(Brush& brush, Color cloth, Dice&) {
    brush.fill(line({0, 0}, {0, -0.98f}, 0.012f) | line({-0.02f, -0.9f}, {0.24f, -0.9f}, 0.008f), bark);
    brush.fill(polygon({{0.03f, -0.89f}, {0.23f, -0.89f}, {0.23f, -0.4f}, {0.13f, -0.48f}, {0.03f, -0.4f}}),
               cloth);
    brush.fill(disc({0.13f, -0.72f}, 0.06f) - disc({0.13f, -0.72f}, 0.04f), colorOf("gold"));
}

void palm(Brush& brush, Color leaves, Dice& dice) {
    const Point crown{dice(-0.2f, 0.2f), -0.75f};
    // The trunk goes 0.3 of the way aside in its lower part and the rest above, which bends it.
    brush.fill(line({}, {crown.x * 0.3f, -0.4f}, 0.025f) | line({crown.x * 0.3f, -0.4f}, crown, 0.02f), bark);
    for (const float angle : {25.f, -15.f, -60.f, -120.f, -165.f, 155.f})
        brush.fill(placed(oval({0.17f, 0}, 0.19f, 0.04f), crown, 1, angle),
                   mix(leaves, colorOf("ink"), dice(0, 0.3f)));
}

void wall(Brush& brush, Color color, Dice&) {
    // As wide as the brush allows, so that pieces set side by side close up. The battlements keep
    // their rhythm across the joint: gaps of 0.12 between them, and 0.06 at either end that add up
    // to the same.
    Shape stones = box({0, -0.22f}, 1.5f, 0.44f);
    for (int i = -2; i <= 2; ++i) stones = stones | box({0.3f * i, -0.47f}, 0.18f, 0.1f);
    brush.fill(stones, color);
    brush.fill(box({0, -0.15f}, 1.5f, 0.008f) | box({0, -0.3f}, 1.5f, 0.008f),
               mix(color, colorOf("ink"), 0.4f));
}

void pillar(Brush& brush, Color color, Dice&) {
    brush.fill(box({0, -0.5f}, 0.12f, 1), color);
    brush.fill(box({0.04f, -0.5f}, 0.04f, 1), mix(color, colorOf("ink"), 0.3f));
    brush.fill(box({0, -0.03f}, 0.2f, 0.06f, 0.01f) | box({0, -0.8f}, 0.15f, 0.03f), colorOf("gold"));
}

void hall(Brush& brush, Color color, Dice&) {
    brush.fill(box({0, -0.04f}, 1.3f, 0.08f), stone);
    for (int floor = 0; floor < 2; ++floor) {
        // The upper floor starts at -0.5, while the roof below it reaches up to -0.57; being
        // painted later, it stands in front of that ridge. The lower roof's half width of 0.72 is
        // nearly all that the brush has room for.
        const float base = -0.08f - 0.42f * floor, half = 0.5f - 0.17f * floor;
        brush.fill(box({0, base - 0.14f}, half * 2, 0.28f), color);
        for (int i = -1; i <= 1; ++i)
            brush.fill(box({i * half * 0.6f, base - 0.11f}, half * 0.3f, 0.18f), fire);
        brush.fill(roof(base - 0.25f, half + 0.22f, 0.24f), tile);
    }
}

struct Prop {
    // One signature for all painters, which is why some take dice they don't use.
    void (*paint)(Brush&, Color, Dice&);
    // In pixels, at size 1.
    float height;
    float apart;           // 0: one alone, in the middle.
    bool isBuilt = false;  // In a straight row.
};

// The wall's 299 is one less than its width of 200 * 1.5 = 300, so neighbouring pieces overlap by
// a pixel and leave no gap. A change of its height needs a new distance too.
const Registry<Prop> props = {
    {"trees", {tree, 190, 130}},           {"pines", {pine, 200, 95}},
    {"bamboo", {bamboo, 300, 75}},         {"rocks", {rock, 90, 230}},
    {"crystals", {crystal, 150, 150}},     {"ruins", {ruin, 190, 220}},
    {"palms", {palm, 230, 330}},           {"lanterns", {lantern, 120, 256, true}},
    {"banners", {banner, 200, 213, true}}, {"wall", {wall, 200, 299, true}},
    {"pillars", {pillar, 280, 256, true}}, {"hall", {hall, 220, 0, true}},
};

void paintSky(Canvas& canvas, const Recipe& recipe, Dice& dice) {
    const Color sky = recipe.color("color", "sky"), haze = recipe.color("haze", "paper");
    const float width = canvas.width();
    // A strip of its own cuts off whatever glows or ridges would put below the horizon; the 4
    // extra pixels are covered by the floor later.
    Canvas band(canvas.width(), int(Horizon) + 4);
    band.fill([](Point) { return -1.f; }, Paint(sky, haze, 0, Horizon));
    for (int i = 0; i < recipe.number("stars", 0); ++i)
        band.glow({dice(0, width), dice(0, Horizon * 0.7f)}, dice(1.5f, 4), colorOf("white"));
    // The sun's place as a share of the width; 0 means that there is none.
    if (const float sun = recipe.number("sun", 0); sun > 0) {
        band.glow({width * sun, 110}, 260, faded(colorOf("pale"), 0.6f));
        band.fill(disc({width * sun, 110}, 38), colorOf("white"), 3);
    }
    // From the farthest ridge to the nearest: each is lower than the last, 110 and then 65, and
    // holds less haze, its share of the darker colour going from 0.3 to 0.52.
    for (int layer = 0; layer < recipe.number("ridges", 2); ++layer) {
        const float phase = dice(0, 9), height = 110 - 45.f * layer;
        std::vector<float> tops;
        for (int x = 0; x < band.width(); ++x) {
            const float t = x / width * (5 + 2 * layer) + phase;
            // The absolute sine is subtracted, so its sharp turns at zero point upwards and make
            // the peaks; the quick small sine roughens the line.
            tops.push_back(Horizon -
                           height * (0.75f + 0.35f * std::sin(t * 1.3f) -
                                     0.4f * std::abs(std::sin(t * 2.1f)) + 0.05f * std::sin(t * 9)));
        }
        const Color ridge = mix(haze, mix(sky, colorOf("ink"), 0.5f), 0.3f + 0.22f * layer);
        // Looks up the skyline by pixel column, so p.x has to lie within the strip.
        band.fill([&](Point p) { return tops[size_t(p.x)] - p.y; },
                  Paint(ridge, mix(ridge, haze, 0.6f), Horizon - height, Horizon));
    }
    // Painted after the ridges, to hide their feet from 62 above the horizon downwards.
    if (recipe.has("sea"))
        band.fill([](Point p) { return Horizon - 62 - p.y; },
                  Paint(recipe.color("sea", ""), mix(recipe.color("sea", ""), colorOf("white"), 0.65f),
                        Horizon - 40, Horizon + 6));
    canvas.draw(band, 0, 0);
}

// Slabs that run to the horizon, and a ring where the sides meet.
void paintPaving(Canvas& canvas, Color ground) {
    // The point where the lines running away would meet, well above the horizon, so that the slabs
    // don't shrink to nothing there.
    const float middle = canvas.width() / 2.f, vanishing = Horizon - 240;
    canvas.fill(
        [=](Point p) {
            if (p.y < Horizon) return 9.f;
            // At least 240 for all that gets this far, so the divisions by it hold.
            const float depth = p.y - vanishing;
            // Lines lie where the slope from the vanishing point is a multiple of 0.3; multiplying
            // by the depth turns the remainder back into pixels. They are 72 apart at the horizon
            // and 180 apart at a depth of 600.
            const float across = std::abs(std::remainder((p.x - middle) / depth, 0.3f)) * depth;
            // Equal steps of 1 / depth crowd the cross lines towards the horizon. The factor depth
            // * depth / 1000 undoes the slope of 1000 / depth, giving pixels again: about 20
            // between lines at a depth of 240, and 122 at 600.
            const float along = std::abs(std::remainder(1000 / depth, 0.34f)) * depth * depth / 1000;
            return std::min(across, along) - depth / 500;
        },
        faded(mix(ground, colorOf("ink"), 0.6f), 0.4f), 1.5f);
    const Shape ring = oval({middle, 470}, 430, 125);
    // The nested distances give two rings 3 wide, one 6 inside the oval and one 6 outside.
    canvas.fill([&](Point p) { return std::abs(std::abs(ring(p)) - 6) - 1.5f; }, faded(colorOf("gold"), 0.4f),
                2);
}

void paintSoil(Canvas& canvas, const Recipe& recipe, Color ground, Dice& dice) {
    canvas.fill(placed(oval({}, 620, 105), {690, 480}, 1, 10), faded(recipe.color("path", "paper"), 0.45f),
                90);
    for (int i = 0; i < 90; ++i) {
        // The power draws the pieces towards the horizon, where they are also smaller: a draw of
        // 0.5 gives 0.354 * 450 = 159, so y = 425 and a size of 27.
        const float y = Horizon + 8 + std::pow(dice(0, 1), 1.5f) * 450, size = 12 + (y - Horizon) * 0.09f;
        Brush brush(size * dice(0.7f, 1.3f), ground, 0.35f);
        if (i % 3 == 0)
            rock(brush, mix(ground, stone, 0.5f), dice);
        else if (recipe.has("grass"))
            for (const float lean : {-0.35f, 0.05f, 0.4f})
                brush.fill(
                    polygon({{lean / 3 - 0.07f, 0}, {lean, std::abs(lean) - 0.85f}, {lean / 3 + 0.07f, 0}}),
                    recipe.color("grass", ""));
        else
            brush.fill(oval({}, 0.7f, 0.05f), mix(ground, colorOf("ink"), 0.25f));
        const Point at{dice(0, float(canvas.width())), y};
        // Little lies where the fighters stand.
        if (oval({660, 470}, 560, 150)(at) > 0 || i % 5 == 1) brush.putOn(canvas, at);
    }
}

void paintRow(Canvas& canvas, const Prop& prop, Color color, Color haze, Dice& dice) {
    const auto put = [&](float x, float size, float y, float distance) {
        Brush brush(prop.height * size, haze, distance);
        prop.paint(brush, color, dice);
        brush.putOn(canvas, {x, Horizon + y});
    };
    // Has to return before the loops, which would never end with a step of 0.
    if (prop.apart == 0) return put(canvas.width() / 2.f, 1, 12, 0.15f);
    // Built things stand in an exact row at full size; the others form a far row, small, hazy and
    // shifted at random.
    for (float x = prop.apart / 2; x < canvas.width() + prop.apart / 2; x += prop.apart)
        prop.isBuilt ? put(x, 1, 14, 0.15f) : put(x + dice(-40, 40), dice(0.4f, 0.6f), 4, 0.5f);
    // A second, nearer row in front of the first, for things that grow or lie about.
    for (float x = 0; !prop.isBuilt && x < canvas.width() + prop.apart; x += prop.apart * 1.3f) {
        // Tall at the sides, so that the middle stays open.
        const float aside = std::abs(x / canvas.width() - 0.5f) * 2;
        // `aside` is 0 in the middle and 1 at the edges. At 0.5 a thing has size 0.85, stands 23
        // below the horizon and takes 0.175 of the haze; at 1 it is 1.15, 36 and 0.05.
        if (aside > 0.3f) put(x + dice(-30, 30), 0.55f + 0.6f * aside, 10 + 26 * aside, 0.3f - 0.25f * aside);
    }
}

// props="trees:#3f7a4a rocks:grey", from back to front.
void battlefield(Canvas& canvas, const Recipe& recipe) {
    // One set of dice goes through all the steps, so the sky's stars and ridges also influence
    // where the soil and the rows fall.
    Dice dice(recipe.seed());
    const Color ground = recipe.color("ground", "jade"), haze = recipe.color("haze", "paper");
    paintSky(canvas, recipe, dice);
    // Must follow the sky, whose strip reaches a little below the horizon.
    canvas.fill([](Point p) { return Horizon - p.y; },
                Paint(mix(ground, haze, 0.45f), mix(ground, colorOf("ink"), 0.3f), Horizon, canvas.height()));
    recipe.number("paved", 0) ? paintPaving(canvas, ground) : paintSoil(canvas, recipe, ground, dice);
    std::istringstream rows(recipe.text("props"));
    for (std::string row; rows >> row;) {
        // A word without a colon is taken whole as both name and colour, because npos + 1 wraps
        // around to 0.
        const size_t colon = row.find(':');
        paintRow(canvas, props.find(row.substr(0, colon), "prop"), colorOf(row.substr(colon + 1)), haze,
                 dice);
    }
    // Laid over everything at the end: the negated oval darkens the corners, and its wide softness
    // lets that fade towards the middle.
    const Shape open = oval({canvas.center().x, 330}, 800, 470);
    canvas.fill([&](Point p) { return -open(p); }, faded(colorOf("ink"), 0.55f), 380);
}

const Looks battlefieldLooks = {{"battlefield", battlefield}};

}  // namespace
