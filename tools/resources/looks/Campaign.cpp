// The campaign's pictures: the maps of its scenes, and what stands on them.
#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "tools/resources/Clip.h"
#include "tools/resources/Looks.h"
#include "tools/resources/Symbols.h"

namespace campaign {
namespace {

// Here and in `darker` below, `part` is how far the colour moves towards white or ink, so every
// shade of a thing derives from its one base colour.
Color lighter(Color color, float part) { return mix(color, colorOf("white"), part); }
Color darker(Color color, float part) { return mix(color, colorOf("ink"), part); }

// A small generator that makes a picture repeatable: the same seed gives the same numbers in the
// same order. An added or dropped draw shifts each later one, and with it the look of what is
// painted afterwards.
struct Dice {
    unsigned state;
    float operator()(float low, float high) {
        // Unsigned arithmetic wraps around by rule, so the overflow here is intended and well
        // defined.
        state = state * 1664525u + 1013904223u;
        // The low 8 bits are dropped. With a 32-bit state, the 24 that stay fit a float exactly
        // and are divided by 2^24, which gives a part from 0 to just under 1 of the way from `low`
        // to `high`.
        return low + (high - low) * float(state >> 8) / (1 << 24);
    }
};

// Paints one thing in its own measure: it stands on (0, 0), is about 1 high, and y grows downwards.
struct Pen {
    // Borrowed: a pen must not outlive the canvas it paints on.
    Canvas& canvas;
    Point foot;
    float unit;

    void operator()(const Shape& shape, Color color) const {
        // The outline is the same shape grown by 1.2 and goes down first, so the body covers all
        // of it but a rim. Shapes joined with `|` in one call share a single outline, while
        // separate calls draw a line between the parts.
        const Shape sized = placed(shape, foot, unit);
        canvas.fill([&](Point p) { return sized(p) - 1.2f; }, faded(darker(color, 0.7f), 0.8f));
        // The shading runs over the whole height of the thing, not of this one shape, so parts
        // painted by several calls look lit by the same light.
        canvas.fill(sized, Paint(lighter(color, 0.22f), darker(color, 0.2f), foot.y - unit, foot.y));
    }
    // No outline and no shading: for details that lie on a body already painted.
    void flat(const Shape& shape, Color color) const { canvas.fill(placed(shape, foot, unit), color); }
    void glow(Point at, float radius, Color color) const {
        // `placed` can't help here, as a glow is no shape, so the position and radius are
        // converted by hand.
        canvas.glow({foot.x + at.x * unit, foot.y + at.y * unit}, radius * unit, color);
    }
};

// A triangle with its base on `foot`. As y grows downwards, the tip is at `foot - height`:
// `peak(0.2, 0, 0.7, 0.62)` has its base from x -0.15 to 0.55 and its tip at (0.2, -0.62).
Shape peak(float x, float foot, float width, float height) {
    return polygon({{x - width / 2, foot}, {x, foot - height}, {x + width / 2, foot}}, 0.015f);
}

// `eaves` is the y of the underside, and the corners curl up from it. `roof(-0.36, 1, 0.32)` has
// its underside from x -0.4 to 0.4 at y -0.36, its corners at (±0.5, -0.472) and its ridge from x
// -0.2 to 0.2 at y -0.68.
Shape roof(float eaves, float width, float height) {
    const float half = width / 2;
    return polygon({{-half, eaves - height * 0.35f},
                    {-half * 0.8f, eaves},
                    {half * 0.8f, eaves},
                    {half, eaves - height * 0.35f},
                    {half * 0.62f, eaves - height * 0.45f},
                    {half * 0.4f, eaves - height},
                    {-half * 0.4f, eaves - height},
                    {-half * 0.62f, eaves - height * 0.45f}},
                   0.01f);
}

// ---- What stands in a landscape

void tree(const Pen& pen, Color leaves) {
    // The trunk comes first so that the crown hides its upper end.
    pen(line({0, 0}, {0, -0.45f}, 0.055f), colorOf("brown"));
    pen(disc({-0.2f, -0.52f}, 0.22f) | disc({0.2f, -0.54f}, 0.23f) | disc({0, -0.74f}, 0.26f), leaves);
    pen.flat(disc({-0.08f, -0.8f}, 0.1f) | disc({-0.26f, -0.57f}, 0.06f), faded(lighter(leaves, 0.6f), 0.6f));
}

// The colour it is given tints the glow at its foot; the wood has a fixed one.
void deadTree(const Pen& pen, Color embers) {
    pen(line({0, 0}, {0.04f, -0.8f}, 0.045f) | line({0, -0.35f}, {-0.26f, -0.62f}, 0.03f) |
            line({0.03f, -0.5f}, {0.28f, -0.72f}, 0.026f),
        colorOf("#3a2a2a"));
    pen.glow({0, -0.1f}, 0.3f, faded(embers, 0.8f));
}

// The needles have a fixed colour, and the one given paints the tips: white for snow.
void pine(const Pen& pen, Color tips) {
    pen(line({0, 0}, {0, -0.2f}, 0.045f), colorOf("brown"));
    for (int tier = 0; tier < 3; ++tier) {
        // The tiers stand on -0.14, -0.36 and -0.58 and are 0.66, 0.51 and 0.36 wide. The lowest
        // is painted first, so each one above overlaps it, and the last ends at -1.
        const float foot = -0.14f - 0.22f * tier, width = 0.66f - 0.15f * tier;
        pen(peak(0, foot, width, 0.42f), colorOf("#2f6b5c"));
        // The cap shares its tier's tip, 0.42 above the tier's foot. At the cap's lower edge, 0.2
        // up, the tier is still 0.22 / 0.42 or about 0.52 of its width, so the cap ends at the
        // slopes. Change these numbers together.
        pen.flat(peak(0, foot - 0.2f, width * 0.52f, 0.22f), tips);
    }
}

void bamboo(const Pen& pen, Color green) {
    for (const Point top : {Point{-0.2f, -0.8f}, {0.02f, -1}, {0.22f, -0.72f}}) {
        // A stalk's foot is at 0.6 of its top's x, so the three lean apart.
        pen(line({top.x * 0.6f, 0}, top, 0.028f), green);
        // Each leaf is an oval whose one end lies at its own origin, so it turns about the point
        // where it is attached. `turn / 900` also spreads those points along the stalk: -60 sits
        // 0.07 higher, 100 sits 0.11 lower.
        for (const float turn : {-60.f, 55.f, 100.f})
            pen.flat(placed(oval({0, -0.13f}, 0.035f, 0.13f), {top.x, top.y + 0.1f + turn / 900}, 1, turn),
                     darker(green, 0.3f));
    }
}

void rock(const Pen& pen, Color stone) {
    pen(polygon({{-0.36f, 0}, {-0.28f, -0.3f}, {-0.02f, -0.46f}, {0.26f, -0.32f}, {0.38f, 0}}, 0.02f), stone);
    pen.flat(polygon({{-0.26f, -0.29f}, {-0.02f, -0.43f}, {0.04f, -0.2f}, {-0.18f, -0.1f}}),
             faded(lighter(stone, 0.5f), 0.6f));
}

void mountain(const Pen& pen, Color stone) {
    // The rear peak is painted before the main one, which then covers its left slope.
    pen(peak(0.2f, 0, 0.7f, 0.62f), darker(stone, 0.15f));
    pen(peak(-0.1f, 0, 0.9f, 0.98f), stone);
    // Shades the right flank, from the main peak's tip down to its right corner at x 0.35, as if
    // light came from the left.
    pen.flat(polygon({{-0.1f, -0.98f}, {0.35f, 0}, {0.02f, 0}, {-0.14f, -0.5f}}),
             faded(colorOf("ink"), 0.2f));
    pen.flat(polygon({{-0.1f, -0.99f},
                      {0.04f, -0.68f},
                      {-0.05f, -0.74f},
                      {-0.12f, -0.64f},
                      {-0.17f, -0.74f},
                      {-0.25f, -0.67f}}),
             lighter(stone, 0.8f));
}

void crystal(const Pen& pen, Color light) {
    pen.glow({0, -0.35f}, 0.55f, faded(light, 0.7f));
    // One prism serves for three: the side ones are shrunk and turned about its foot at y 0, and
    // the full-sized one is painted last, in front of them.
    const Shape prism = polygon({{-0.07f, 0}, {-0.11f, -0.55f}, {0, -0.75f}, {0.11f, -0.55f}, {0.07f, 0}});
    pen(placed(prism, {-0.1f, 0}, 0.65f, -28), light);
    pen(placed(prism, {0.1f, 0}, 0.75f, 24), darker(light, 0.15f));
    pen(prism, lighter(light, 0.25f));
}

void cactus(const Pen& pen, Color green) {
    pen(line({0, -0.04f}, {0, -0.68f}, 0.08f) | line({0, -0.3f}, {-0.22f, -0.32f}, 0.055f) |
            line({-0.22f, -0.32f}, {-0.22f, -0.52f}, 0.055f) | line({0, -0.4f}, {0.2f, -0.42f}, 0.05f) |
            line({0.2f, -0.42f}, {0.2f, -0.6f}, 0.05f),
        green);
}

void house(const Pen& pen, Color tiles) {
    pen(box({0, -0.19f}, 0.7f, 0.38f), colorOf("paper"));
    pen.flat(box({-0.12f, -0.12f}, 0.16f, 0.24f), colorOf("brown"));
    pen.flat(box({0.17f, -0.2f}, 0.14f, 0.13f), colorOf("gold"));
    pen(roof(-0.36f, 1, 0.32f), tiles);
}

void pagoda(const Pen& pen, Color tiles) {
    for (int floor = 0; floor < 3; ++floor) {
        // Storeys stand on 0, -0.3 and -0.6 and are 0.44, 0.35 and 0.26 wide. A roof reaches 0.34
        // above its storey's foot, so the next storey, painted later, hides the ridge below it.
        const float foot = -0.3f * floor, width = 0.44f - 0.09f * floor;
        pen(box({0, foot - 0.11f}, width, 0.22f), colorOf("red"));
        pen.flat(box({0, foot - 0.08f}, 0.1f, 0.13f), colorOf("pale"));
        pen(roof(foot - 0.19f, width * 1.9f, 0.15f), tiles);
    }
    // Starts at the ridge of the topmost roof: -0.6 - 0.19 - 0.15 = -0.94.
    pen(line({0, -0.94f}, {0, -1.02f}, 0.016f), colorOf("gold"));
}

void lantern(const Pen& pen, Color light) {
    const Color stone = colorOf("grey");
    pen(box({0, -0.2f}, 0.12f, 0.4f) | box({0, -0.03f}, 0.3f, 0.07f) | box({0, -0.41f}, 0.34f, 0.06f), stone);
    pen(box({0, -0.54f}, 0.22f, 0.2f, 0.03f), light);
    pen(roof(-0.64f, 0.54f, 0.17f), darker(stone, 0.2f));
    // Painted last, so the light falls on the roof and the post too.
    pen.glow({0, -0.54f}, 0.5f, faded(light, 0.75f));
}

// One kind of thing to stand in a land. `color` is text that `colorOf` reads at painting time,
// `height` is in pixels at scale 1, and `paint` decides which part the colour goes to.
struct Prop {
    void (*paint)(const Pen&, Color);
    const char* color;
    float height;
};

// On a small canvas of its own, for every stroke visits every pixel.
void stand(Canvas& canvas, const Prop& prop, Point foot, float scale) {
    const float unit = prop.height * scale;
    // Leaves room for 0.65 units to either side of the foot, 1.1 above it and 0.15 below for the
    // shadow; what a prop paints beyond that is cut off. A house of 66 at scale 1 gets 85 by 82
    // pixels with its foot at (42.9, 72.6).
    Canvas own(int(unit * 1.3f), int(unit * 1.25f));
    const Pen pen{own, {unit * 0.65f, unit * 1.1f}, unit};
    // The shadow lies on the ground, so it must be there before the prop.
    own.fill(oval(pen.foot, unit * 0.36f, unit * 0.08f), faded(colorOf("ink"), 0.3f), 4);
    prop.paint(pen, colorOf(prop.color));
    canvas.draw(own, int(foot.x - pen.foot.x), int(foot.y - pen.foot.y));
}

// ---- The lie of a land: where its water, or its abyss, is

// Where level_scene_stage.ccbi has its eight places, from the map's upper left corner.
constexpr Point places[] = {{95, 385},  {280, 360}, {475, 390}, {680, 365},
                            {675, 165}, {485, 135}, {300, 160}, {110, 135}};
// Halfway in x between the last two places, (300 + 110) / 2 = 205, and a little higher up, so the
// landmark rises behind the road.
constexpr Point landmarkFoot{205, 122};

// Shapes give a distance that is negative inside, so the opposite sign swaps inside and outside.
// It lets a land with little ground be described by its ground instead of its water.
Shape outside(Shape land) {
    return [land = std::move(land)](Point p) { return -land(p); };
}

// With banks that wander by this much.
Shape ragged(Shape shape, float reach) {
    return [=](Point p) {
        // It bends the point that is looked up, not the outline, by at most `reach` along each
        // axis. The result is therefore only roughly a distance, and the margins taken from it
        // later are approximate as well.
        return shape({p.x + reach * std::sin(p.y / 31 + p.x / 90), p.y + reach * std::sin(p.x / 43)});
    };
}

// The lines start at y -20 and end at 540 so that their round ends stay off the picture. The oval
// widens the river halfway down, where the road turns back.
Shape river() {
    return ragged(
        line({420, -20}, {370, 250}, 20) | line({370, 250}, {385, 540}, 26) | oval({400, 262}, 120, 38), 9);
}

Shape brook() { return ragged(line({-20, 268}, {500, 268}, 13) | oval({520, 270}, 78, 34), 9); }

Shape bay() {
    return ragged(oval({60, 268}, 540, 52) | oval({420, 560}, 520, 92) | disc({810, -10}, 110), 10);
}

Shape grotto() {
    return ragged(outside(oval({190, 385}, 210, 84) | oval({600, 375}, 190, 88) | oval({610, 150}, 180, 84) |
                          oval({200, 135}, 185, 88)),
                  10);
}

// One closed outline of a forked crack, down one side and up the other, so the points must stay in
// order.
Shape rifts() {
    return polygon({{150, 540}, {200, 430}, {160, 330}, {230, 250}, {380, 230}, {370, 120},
                    {420, -20}, {440, -20}, {410, 120}, {430, 236}, {600, 250}, {810, 235},
                    {810, 275}, {610, 290}, {570, 390}, {610, 540}, {570, 540}, {545, 385},
                    {560, 290}, {250, 290}, {195, 340}, {225, 435}, {200, 540}});
}

Shape crevasse() {
    // The upper edge runs from left to right, then the lower one back. With y from 212 to 322 the
    // gap lies between the two rows of places and cuts the road once, at its turn.
    return polygon({{-20, 215},
                    {110, 240},
                    {200, 212},
                    {330, 248},
                    {450, 214},
                    {580, 244},
                    {810, 215},
                    {810, 305},
                    {600, 300},
                    {480, 322},
                    {350, 292},
                    {190, 305},
                    {90, 290},
                    {-20, 320}});
}

// An island of this shape under each place, and one under the landmark.
Shape islands(const Shape& island) {
    // The union starts with the landmark's smaller island, so there is a shape to join the eight
    // others to.
    Shape land = placed(island, landmarkFoot, 0.6f);
    // Each island's centre is 8 below its place.
    for (const Point place : places) land = land | placed(island, {place.x, place.y + 8}, 1);
    return outside(land);
}

Shape floes() {
    // Reaches 84 to the left and 82 to the right. Neighbours in a row are at least 185 apart, so a
    // channel of about 19 stays open between the floes; a wider outline would close it.
    return islands(polygon({{-84, -8}, {-48, -62}, {30, -70}, {82, -24}, {66, 42}, {-4, 62}, {-62, 44}}));
}

Shape terraces() { return islands(oval({0, 0}, 80, 58)); }

Shape moat() {
    // Two wards, one for each row of places, with water around them and between y 240 and 310. The
    // last box is joined after `outside`, so it is water: a ditch from x 363 to 413 that cuts the
    // lower ward in two.
    return outside(box({385, 145}, 740, 190, 6) | box({385, 385}, 740, 150, 6)) | box({388, 385}, 50, 200);
}

Shape canyon() {
    // Four plateaus that carry two neighbouring places each; everything between them is the abyss.
    return outside(
        polygon({{-20, 320}, {120, 300}, {330, 305}, {360, 380}, {320, 450}, {150, 470}, {-20, 450}}, 6) |
        polygon({{420, 340}, {560, 305}, {770, 300}, {760, 430}, {600, 470}, {430, 450}}, 6) |
        polygon({{425, 80}, {560, 40}, {760, 70}, {750, 215}, {600, 228}, {430, 195}}, 6) |
        polygon({{30, 70}, {200, 30}, {345, 80}, {355, 205}, {220, 228}, {40, 200}}, 6));
}

// The shape of a land apart from its colours. `paintWater` reads the cliff, `roadOf` the kind of
// road.
struct Relief {
    // A function instead of a finished shape: its address is a constant that the constexpr table
    // of lands can hold, and the shape is built when a map is painted.
    Shape (*water)();
    float cliff = 5;  // how high its banks are
    bool isRoadStraight = false;
};

struct Land {
    const char *name, *ground, *road, *water;
    Relief relief;
    std::array<Prop, 4> props;  // The first is the most common; the last is the landmark.
};

// `landOf` takes the first entry with a matching name, so names must be unique. A land that leaves
// out `.cliff` or `.isRoadStraight` gets banks 5 high and a winding road.
constexpr Land lands[] = {
    {"village",
     "#7fb069",
     "#e9d5a1",
     "#6db6d8",
     {.water = river},
     {{{tree, "#f0a3b8", 66}, {tree, "#4f9a5a", 62}, {house, "#56617a", 66}, {pagoda, "#3f6f7a", 96}}}},
    {"bamboo",
     "#4f8f62",
     "#cdbf8c",
     "#58a8a8",
     {.water = brook},
     {{{bamboo, "#9ed06f", 78}, {bamboo, "#6fbf73", 66}, {rock, "#8b9a8c", 50}, {tree, "#2f6f45", 112}}}},
    {"shore",
     "#e2c48d",
     "#f7ebc8",
     "#4aa3c8",
     {.water = bay},
     {{{rock, "#a58d80", 52}, {tree, "#e0864a", 60}, {house, "#8a5a44", 62}, {pagoda, "#b5673c", 100}}}},
    {"cave",
     "#3d3a63",
     "#7d76a3",
     "#3fb6c4",
     {.water = grotto, .cliff = 24},
     {{{crystal, "#6fd6e8", 62},
       {rock, "#5c5884", 60},
       {crystal, "#c08af0", 52},
       {crystal, "#f3dc8a", 108}}}},
    {"embers",
     "#6b4a44",
     "#b08d6a",
     "#f07a32",
     {.water = rifts, .cliff = 10},
     {{{deadTree, "orange", 66}, {rock, "#54423f", 56}, {house, "#7a2f2a", 64}, {pagoda, "#2c2430", 104}}}},
    {"snow",
     "#cfdfee",
     "#9fb0c8",
     "#35598c",
     {.water = crevasse, .cliff = 34, .isRoadStraight = true},
     {{{pine, "white", 70}, {pine, "white", 54}, {rock, "#8d9cb4", 50}, {mountain, "#7d8fb0", 116}}}},
    {"ice",
     "#8fb8d8",
     "#e4f0f8",
     "#2f6fae",
     {.water = floes, .cliff = 14, .isRoadStraight = true},
     {{{crystal, "#d6f2ff", 58}, {pine, "white", 62}, {rock, "#6f8fb4", 52}, {pagoda, "#5fa8c8", 102}}}},
    {"fortress",
     "#8c9498",
     "#d8d0bc",
     "#5f86a4",
     {.water = moat, .cliff = 22, .isRoadStraight = true},
     {{{pine, "#dfe8ee", 62}, {house, "#39435c", 68}, {lantern, "gold", 56}, {pagoda, "#39435c", 112}}}},
    {"desert",
     "#dca35e",
     "#f5dfae",
     "#6b3a2c",
     {.water = canyon, .cliff = 44, .isRoadStraight = true},
     {{{rock, "#b5713f", 56}, {cactus, "#5f9a58", 66}, {mountain, "#c07a45", 72}, {pagoda, "#c9913f", 104}}}},
    {"shrine",
     "#2f3a5c",
     "#8488a4",
     "#6a4a9c",
     {.water = terraces, .cliff = 26, .isRoadStraight = true},
     {{{lantern, "#f3b45a", 58}, {tree, "#8a4a7c", 64}, {deadTree, "violet", 62}, {pagoda, "#1f2440", 116}}}},
};

const Land& landOf(const Recipe& recipe) {
    const std::string name = recipe.text("land");
    const auto found = std::ranges::find_if(lands, [&](const Land& land) { return name == land.name; });
    // An unknown name fails loudly here, before anything is painted. The reference returned points
    // into the constant table and stays valid.
    if (found == std::end(lands)) throw std::runtime_error("There is no land \"" + name + '"');
    return *found;
}

// Fills the room that `isFree` leaves, those behind first.
void scatter(Canvas& canvas, const Land& land, Dice& dice, float scale,
             const std::function<bool(Point)>& isFree) {
    std::vector<Point> feet;
    // A fixed number of attempts ends the search even where hardly any room is free. An attempt
    // that is refused still uses up two draws.
    for (int attempt = 0; attempt < 900; ++attempt) {
        const Point foot{dice(0, canvas.width()), dice(0, canvas.height())};
        const auto isNear = [&](Point other) {
            // Vertical distance counts 1.4 times, as the ground is seen at a slant: at scale 1
            // feet keep 46 apart side by side but only about 33 one behind the other.
            return std::hypot(other.x - foot.x, (other.y - foot.y) * 1.4f) < 46 * scale;
        };
        if (isFree(foot) && std::ranges::none_of(feet, isNear)) feet.push_back(foot);
    }
    // A greater y is nearer to the viewer, so painting in this order lets the nearer props overlap
    // those behind.
    std::ranges::sort(feet, {}, &Point::y);
    for (const Point foot : feet) {
        const float kind = dice(0, 1);
        // Half of the props are of the first kind, 34 in 100 of the second and 16 of the third.
        // The fourth, the landmark, is left to `sceneMap`.
        stand(canvas, land.props[kind < 0.5f ? 0 : kind < 0.84f ? 1 : 2], foot, scale * dice(0.8f, 1.1f));
    }
}

// ---- The map of a scene

// Points along a way through all places.
std::vector<Point> roadOf(const Relief& relief) {
    // The first knot merely gives the curve its direction at the start; the road itself begins at
    // the second.
    std::vector<Point> knots = {{-60, 450}, {-30, 430}};
    knots.insert(knots.end(), std::begin(places), std::end(places));
    // Index 6 is after the two knots at the start and four places, so this is the turn from the
    // lower row to the upper. A winding road swings out to x 745; a straight one keeps to 678,
    // nearly in line with the places at 680 and 675.
    knots.insert(knots.begin() + 6, {relief.isRoadStraight ? 678.f : 745.f, 268});
    // A stretch needs a knot beyond its end, so the last place is repeated to supply one.
    knots.push_back(knots.back());
    std::vector<Point> road;
    // Twelve knots give nine stretches of ten points, t from 0 to 0.9. The end of a stretch is
    // left to the next one as its start: taking it twice would put two equal points in a row,
    // which `through` can't measure.
    for (size_t i = 1; i + 2 < knots.size(); ++i)
        for (float t = 0; t < 0.99f; t += 0.1f) {
            // The pointer to a member lets one formula work out x and y alike.
            const auto along = [&](float Point::*axis) {
                const float a = knots[i - 1].*axis, b = knots[i].*axis, c = knots[i + 1].*axis,
                            d = knots[i + 2].*axis;
                if (relief.isRoadStraight) return std::lerp(b, c, t);
                // A Catmull-Rom curve: it passes through b at t = 0 and c at t = 1, while a and d
                // shape its direction there, so that stretches join without a kink.
                return b + t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a))) / 2;
            };
            road.push_back({along(&Point::x), along(&Point::y)});
        }
    return road;
}

// The same shape for the price of a look-up, for one that is dear and is painted several times.
Shape sampled(const Canvas& canvas, const Shape& shape) {
    const int width = canvas.width(), height = canvas.height();
    std::vector<float> distances(width * height);
    // Measured at the centre of each pixel, row by row; `i / width` is meant to be a whole-number
    // division.
    for (int i = 0; i < width * height; ++i) distances[i] = shape({i % width + 0.5f, i / width + 0.5f});
    return [=, distances = std::move(distances)](Point p) {
        // Points outside the canvas get the value of the nearest edge pixel, so callers may look
        // beyond it, as `paintWater` does when it looks upwards. Answers are exact to a pixel,
        // with nothing blended between.
        return distances[std::clamp(int(p.y), 0, height - 1) * width + std::clamp(int(p.x), 0, width - 1)];
    };
}

// A band of this radius around a chain of points. Neighbouring points must differ, for the
// division by the squared length of a stretch would otherwise be 0 / 0.
Shape through(std::vector<Point> points, float radius) {
    return [=](Point p) {
        float nearest = 1e9f;
        for (size_t i = 1; i < points.size(); ++i) {
            const Point a = points[i - 1], way{points[i].x - a.x, points[i].y - a.y};
            // Where along the stretch the closest point lies, held within 0 and 1 so that beyond
            // an end the distance is to that end.
            const float t = std::clamp(
                ((p.x - a.x) * way.x + (p.y - a.y) * way.y) / (way.x * way.x + way.y * way.y), 0.f, 1.f);
            const float x = a.x + t * way.x - p.x, y = a.y + t * way.y - p.y;
            // Squares are compared, so one root at the end is enough for the whole chain.
            nearest = std::min(nearest, x * x + y * y);
        }
        return std::sqrt(nearest) - radius;
    };
}

void paintWater(Canvas& canvas, const Shape& water, const Land& land, Dice& dice) {
    const Color color = colorOf(land.water), ground = colorOf(land.ground);
    const float cliff = land.relief.cliff;
    canvas.fill(water, darker(color, 0.16f));
    canvas.fill(
        [&](Point p) {
            // The greater of two distances is the overlap of their shapes: in the water, and with
            // the spot one cliff height further up either on land or less than 10 into the water.
            // That is a strip of shallows, of which about 10 pixels remain visible below the bank.
            return std::max(water(p), -water({p.x, p.y - cliff}) - 10);
        },
        faded(lighter(color, 0.3f), 0.6f), 1.5f);
    // Glints: up to 60 short level streaks. They need a depth of 14 because each reaches 10 to
    // either side plus its radius of 2.5, and should not touch a bank.
    for (int i = 0; i < 60; ++i)
        if (const Point at{dice(0, canvas.width()), dice(0, canvas.height())}; water(at) < -14)
            for (int x = -10; x <= 10; x += 2)
                canvas.glow({at.x + x, at.y}, 2.5f, faded(lighter(color, 0.6f), 0.6f));
    // The banks that face us, layer by layer from the lowest.
    for (float drop = cliff; drop > 0; drop -= 6)
        canvas.fill(
            [&](Point p) {
                // Water that has land `drop` above it, so banks appear below land and not on the
                // near shore. A cliff of 24 is painted with drops of 24, 18, 12 and 6; each
                // smaller one covers the upper part of the last in a lighter tone, so the layers
                // must go from deep to shallow.
                return std::max(water(p), -water({p.x, p.y - drop}));
            },
            darker(ground, 0.25f + 0.3f * drop / cliff + dice(-0.05f, 0.05f)));
    // The bright edge covers distances from -0.2 to 2.2, so it lies almost wholly on the land.
    canvas.fill([&](Point p) { return std::abs(water(p) - 1) - 1.2f; }, faded(lighter(ground, 0.45f), 0.9f));
}

// Planks, wherever the way leaves the land.
void layBridges(Canvas& canvas, const std::vector<Point>& way, const Shape& water) {
    constexpr int room = 48;
    constexpr float plankWidth = 7;
    // How far into the current stretch the next plank lies. It is carried over from one stretch to
    // the next, so the spacing stays even at the joints: after planks at 0, 7 and 14 of a stretch
    // of 20, the next one lies 1 into the following stretch.
    float along = 0;
    for (size_t i = 1; i < way.size(); ++i) {
        const Point from = way[i - 1], step{way[i].x - from.x, way[i].y - from.y};
        const float length = std::hypot(step.x, step.y);
        for (; along < length; along += plankWidth) {
            const Point at{from.x + step.x * along / length, from.y + step.y * along / length};
            // Planks go on until 8 pixels into the land, so the bridge rests on both banks.
            if (water(at) > 8) continue;
            // A small canvas for each plank, as in `stand`. At 48 it holds the plank at any angle,
            // as the diagonal of 8 by 38 is about 39.
            Canvas plank(room, room);
            // The long side lies across the way. A plank is 1 wider than the spacing, so
            // neighbours overlap and no water shows through.
            const Shape shape = placed(box({}, plankWidth + 1, 38, 1), plank.center(), 1,
                                       std::atan2(step.y, step.x) * 180 / float(M_PI));
            plank.fill(shape, colorOf("#b98a54"));
            plank.stroke(shape, 1.2f, colorOf("brown"));
            canvas.draw(plank, int(at.x) - room / 2, int(at.y) - room / 2);
        }
        along -= length;
    }
}

// Paints from the ground up: ground, road, water, bridges, props, landmark, border. The order
// matters, as each layer covers the ones before it, and all chance comes from a single `Dice`, so
// a seed fixes the whole map.
void sceneMap(Canvas& canvas, const Recipe& recipe) {
    const Land& land = landOf(recipe);
    const float width = canvas.width(), height = canvas.height();
    const Color ground = colorOf(land.ground), dust = colorOf(land.road);
    Dice dice{recipe.seed()};
    const Shape frame = box(canvas.center(), width, height, 20);
    canvas.fill(frame, Paint(lighter(ground, 0.1f), darker(ground, 0.12f), 0, height));
    // Large faint spots, lighter and darker by turns, that keep the ground from looking even.
    for (int i = 0; i < 90; ++i)
        canvas.glow({dice(0, width), dice(0, height)}, dice(40, 120),
                    faded(i % 2 ? lighter(ground, 0.4f) : darker(ground, 0.4f), 0.4f));

    // Water and road are both asked for at every pixel by several fills and then by `scatter`, so
    // they are sampled once.
    const Shape water = sampled(canvas, land.relief.water());
    const std::vector<Point> way = roadOf(land.relief);
    const Shape road = sampled(canvas, through(way, 15));
    // The road's dark rim: 3 wider than the road and painted before it.
    canvas.fill([&](Point p) { return road(p) - 3; }, darker(ground, 0.35f), 3);
    canvas.fill(road, dust);
    for (const Point step : way) canvas.glow(step, 5, darker(dust, 0.45f));
    // The water runs over the finished road and cuts it; the bridges that follow close the gaps.
    paintWater(canvas, water, land, dice);
    layBridges(canvas, way, water);

    scatter(canvas, land, dice, 1, [&](Point foot) {
        const auto isOnPlace = [&](Point place) {
            // Props rise from their feet, so the room kept free reaches further below a place than
            // above it: from 40 above to 110 below, and 72 to either side.
            return std::abs(foot.x - place.x) < 72 && std::abs(foot.y - place.y - 35) < 75;
        };
        // The second look at the road, 40 above the foot, keeps a prop from standing just below
        // the road and hiding it.
        return foot.y > 30 && road(foot) > 12 && road({foot.x, foot.y - 40}) > 4 && water(foot) > 8 &&
               std::ranges::none_of(places, isOnPlace);
    });
    // Painted after the scattered props, so nothing covers it.
    stand(canvas, land.props[3], landmarkFoot, 1);

    canvas.fill([&](Point p) { return -frame(p); }, faded(colorOf("ink"), 0.55f), 70);
    canvas.stroke(frame, 4, Paint(colorOf("pale"), darker(colorOf("gold"), 0.3f), 0, height));
    // Has to be last: glows, props and the shade of the border all spill over the rounded corners.
    canvas.clip(frame);
}

// ---- A prop by itself, as on a place of the map or beside a scene's name

void landmark(Canvas& canvas, const Recipe& recipe) {
    // An index into the land's four props, so it must be from 0 to 3; without one it is the
    // landmark.
    const Prop& prop = landOf(recipe).props[int(recipe.number("prop", 3))];
    // The prop's own height cancels out in `stand`, so each kind fills 0.82 of the canvas: on one
    // 100 high it stands at 90 and reaches up to about 8.
    stand(canvas, prop, {canvas.center().x, canvas.height() * 0.9f}, canvas.height() * 0.82f / prop.height);
}

// Painted after the lid and the glow, so that the front covers the lower edge of both.
void chestBody(const Pen& pen) {
    pen(box({0, -0.24f}, 0.96f, 0.46f, 0.05f), colorOf("#a8522f"));
    pen.flat(box({-0.32f, -0.24f}, 0.1f, 0.46f) | box({0.32f, -0.24f}, 0.1f, 0.46f), colorOf("gold"));
    pen(box({0, -0.4f}, 0.18f, 0.22f, 0.04f), colorOf("pale"));
}

void chest(Canvas& canvas, const Recipe& recipe) {
    const Pen pen{canvas, {canvas.center().x, canvas.height() * 0.92f}, canvas.width() * 0.88f};
    const bool isOpen = recipe.number("open", 0);
    // Shut, the lid spans -0.77 to -0.43 and dips behind the body's top at -0.47. Open, it is
    // taller and darker, since its inside is seen.
    pen(box({0, isOpen ? -0.7f : -0.6f}, 0.98f, isOpen ? 0.44f : 0.34f, 0.15f),
        colorOf(isOpen ? "#5c2c1c" : "#c2663a"));
    if (isOpen)
        pen.glow({0, -0.52f}, 0.5f, colorOf("pale"));
    else
        pen.flat(box({-0.32f, -0.6f}, 0.1f, 0.32f) | box({0.32f, -0.6f}, 0.1f, 0.32f), colorOf("gold"));
    chestBody(pen);
}

// ---- The slanted cards of the page before a battle: the hero's "mask", its "back" and "frame", or an
// "empty" place

void slantedCard(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height(), slant = width * 0.35f;
    // All parts use this same outline, so that on canvases of equal size they lie exactly on top
    // of each other. The margin of 3 to 4 leaves room for the strokes.
    const Shape shape =
        polygon({{4, height - 3}, {slant + 2, 3}, {width - 4, 3}, {width - slant - 2, height - 3}}, 2);
    // A part that matches none of the four names leaves the canvas empty.
    const std::string part = recipe.text("part");
    const Color ink = colorOf("ink");
    if (part == "mask") canvas.fill(shape, colorOf("white"));
    // Back and frame are grey: a hero's grade tints them.
    if (part == "back") canvas.fill(shape, Paint(colorOf("#c0c0c0"), colorOf("#505050"), 0, height));
    if (part == "frame") {
        canvas.fill(shape, Paint(faded(ink, 0), faded(ink, 0.85f), height * 0.62f, height * 0.92f));
        // The ink stroke is wider than the light one painted over it and stays visible as a dark
        // edge.
        canvas.stroke(shape, 6.5f, ink);
        canvas.stroke(shape, 5, Paint(colorOf("white"), colorOf("#b0b0b0"), 0, height));
    }
    if (part == "empty") {
        canvas.fill(shape, faded(ink, 0.45f));
        canvas.stroke(shape, 2, faded(colorOf("sky"), 0.45f));
    }
}

// ---- Animations

Canvas painted(void (*look)(Canvas&, const Recipe&), int size,
               std::map<std::string, std::string> values = {}) {
    // A recipe made by hand lets a still look serve as a picture in a clip. Values that are not
    // given fall back to the look's own defaults, so the shut chest needs none.
    Recipe recipe;
    recipe.values = std::move(values);
    Canvas canvas(size, size);
    look(canvas, recipe);
    return canvas;
}

Canvas light(int size, Color color) {
    Canvas canvas(size, size);
    canvas.glow(canvas.center(), size / 2.f, color);
    canvas.fill(placed(symbolOf("spark"), canvas.center(), size * 0.3f), lighter(color, 0.7f));
    return canvas;
}

// "run1" rattles until it is opened, "run2" opens it.
Clip rattlingChest(const Recipe&) {
    Canvas glow(130, 130);  // No spark: its tips would look out behind the chest like ears.
    glow.glow(glow.center(), 65, colorOf("gold"));
    Clip clip;
    // "run2" starts at frame 36, where "run1" ends, and lasts until 65; the keyframes of the
    // layers below count through both.
    clip.motions = {{"run1", 0, 36, true}, {"run2", 36, 30, false}};
    clip.pictures = {{"shut", painted(chest, 76), {38, 38}},
                     {"open", painted(chest, 76, {{"open", "1"}}), {38, 38}},
                     {"light", glow, {65, 65}}};
    Layer shut{0, {}};
    // The chest shakes up to frame 14, rests until 36 so that the loop has a pause, then shakes
    // again as it opens.
    for (int frame = 0; frame <= 46; frame += 2)
        shut.poses.push_back({.frame = frame, .angle = frame < 14 || frame > 36 ? 9 * wave(frame / 8.f) : 0});
    // At frame 47 the shut chest vanishes and the open one appears at 1.25 of its size, settling
    // by 54. Its pose at 46 with no alpha keeps it hidden until then. Move these frames together.
    shut.poses.push_back({.frame = 47, .alpha = 0});
    clip.layers = {
        shut,
        {1, {{.alpha = 0}, {.frame = 46, .alpha = 0}, {.frame = 47, .scale = 1.25f}, {.frame = 54}}},
        {2,
         {{.alpha = 0.5f},
          {.frame = 18},
          {.frame = 36, .alpha = 0.5f},
          {.frame = 50, .scale = 1.6f},
          {.frame = 65, .alpha = 0}}}};
    return clip;
}

// Lights that rise and go out, over "width" and "height".
Clip motes(const Recipe& recipe) {
    constexpr int length = 96;
    const float width = recipe.number("width", 130), height = recipe.number("height", 90);
    const int count = int(recipe.number("count", 7));
    Dice dice{recipe.seed()};
    Clip clip;
    clip.motions = {{"run", 0, length, true}};
    clip.pictures = {{"mote", light(24, recipe.color("color", "gold")), {12, 12}}};
    for (int i = 0; i < count; ++i) {
        // Drawn once for each mote, which keeps its column and size throughout.
        const float x = dice(-width / 2, width / 2), size = dice(0.6f, 1.1f);
        // This reference holds until the next `emplace_back`, which may move the layers.
        Layer& layer = clip.layers.emplace_back(Layer{0, {}});
        for (int frame = 0; frame < length; frame += 3) {
            // How much of its life a mote has behind it, wrapped to stay below 1 and offset so
            // that the motes are spread evenly. Of 7, number 3 at frame 72 has 0.75 + 0.43 = 1.18,
            // so 0.18. Over the whole length the age grows by exactly 1, so the loop closes.
            const float age = std::fmod(float(frame) / length + float(i) / count, 1.f);
            // Rises from 0.3 of the height below the centre to 0.7 above it. The alpha is held at
            // 0 or more, as the formula can fall below that.
            layer.poses.push_back({frame, x + 8 * wave(age * 2), height * (0.3f - age), 0, size,
                                   std::max(0.f, 1.2f * wave(age / 2) - 0.2f)});
        }
    }
    return clip;
}

// A compass rose that turns to and fro.
Clip compass(const Recipe&) {
    Canvas rose(72, 72);
    rose.stroke(disc(rose.center(), 24), 2, colorOf("gold"));
    // The smaller star, turned by 45 degrees, goes first, so the main points lie over it.
    rose.fill(placed(star(4, 0.22f), rose.center(), 24, 45), darker(colorOf("gold"), 0.3f));
    rose.fill(placed(star(4, 0.2f), rose.center(), 37), colorOf("pale"));
    Clip clip;
    clip.motions = {{"run", 0, 120, true}};
    clip.pictures = {{"rose", rose, rose.center()}};
    // The last frame, 119, has the angle of the first, so the loop shows no jump.
    clip.layers = {{0, {{.angle = -14}, {.frame = 60, .angle = 14}, {.frame = 119, .angle = -14}}}};
    return clip;
}

// A bank of clouds that sways.
Clip clouds(const Recipe& recipe) {
    constexpr int length = 144;
    Canvas puff(300, 150);
    // One joined shape, so that the shading runs across the whole cloud and no seams show between
    // the discs.
    puff.fill(disc({95, 85}, 42) | disc({150, 66}, 50) | disc({205, 86}, 38) | box({150, 102}, 250, 50, 25),
              Paint(colorOf("white"), colorOf("#b8c8e4"), 30, 130), 14);
    Dice dice{recipe.seed()};
    Clip clip;
    clip.motions = {{"run", 0, length, true}};
    clip.pictures = {{"puff", puff, puff.center()}};
    for (const Point at : {Point{-60, 70}, {70, 30}, {-30, -20}, {90, -70}}) {
        // Each cloud starts at its own point of the sway, so they don't move as one. The phase
        // advances by exactly 1 over the motion, which joins its end to its start.
        const float phase = dice(0, 1), size = dice(0.9f, 1.2f);
        Layer& layer = clip.layers.emplace_back(Layer{0, {}});
        for (int frame = 0; frame < length; frame += 8)
            layer.poses.push_back(
                {frame, at.x + 22 * wave(phase + float(frame) / length), at.y, 0, size, 0.88f});
    }
    return clip;
}

// Two swords that strike each other.
Clip clash(const Recipe&) {
    Canvas sword(130, 130);
    sign(sword, "sword", sword.center(), 58, goldPaint(65, 110));
    Clip clip;
    clip.motions = {{"run", 0, 10, true}};
    clip.pictures = {{"sword", sword, sword.center()}, {"spark", light(150, colorOf("orange")), {75, 75}}};
    // The spark is held invisible until frame 4 and flashes at 5, the frame in which the swords
    // meet; it then grows and fades until 9.
    clip.layers = {{1,
                    {{.alpha = 0},
                     {.frame = 4, .alpha = 0},
                     {.frame = 5, .y = -15},
                     {.frame = 9, .y = -15, .scale = 1.4f, .alpha = 0}}}};
    for (const float side : {-1.f, 1.f}) {
        // The two swords share one picture, turned by 0 on the left and -90 on the right when they
        // cross. Apart, each leans 50 degrees back to its own side: -50 and -40.
        const float crossed = side < 0 ? 0 : -90, apart = crossed + side * 50;
        clip.layers.push_back(
            {0, {{0, side * 60, 0, apart}, {5, side * 8, 0, crossed}, {9, side * 55, 0, apart}}});
    }
    return clip;
}

// The names by which recipes ask for these painters. "treasure" is in both tables: here as a still
// chest, below as the clip that rattles and opens.
const Looks looks = {
    {"scenemap", sceneMap}, {"landmark", landmark}, {"treasure", chest}, {"slanted", slantedCard}};
const AnimationKinds kinds = {{"treasure", rattlingChest},
                              {"motes", motes},
                              {"compass", compass},
                              {"clouds", clouds},
                              {"clash", clash}};

}  // namespace
}  // namespace campaign
