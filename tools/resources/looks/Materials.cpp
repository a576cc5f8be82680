// What the screens are made of: lacquer, gilt frames, paper and buttons. Most are nine-slices, so whatever is
// drawn on them keeps to the outer thirds.
#include <algorithm>
#include <cmath>

#include "../Looks.h"
#include "../Symbols.h"

namespace {

const Color white = colorOf("white"), black = colorOf("black"), soot = colorOf("soot"),
            gold = colorOf("gold"), pale = colorOf("pale"), amber = colorOf("amber"),
            cinnabar = colorOf("cinnabar"), bronze = colorOf("#7a4a1e");

// A shape gives the distance to its outline, negative inside. Taking `by` off moves the outline
// outwards: a point 2 outside gets -1 when grown by 3. A negative `by` shrinks it.
Shape grown(Shape shape, float by) {
    return [=](Point p) { return shape(p) - by; };
}

// y grows downwards, so asking the shape about a point higher up moves the picture of it down.
Shape lowered(Shape shape, float by) {
    return [=](Point p) { return shape({p.x, p.y - by}); };
}

// A band of that width, `inset` inside the outline.
Shape rim(Shape shape, float inset, float width) {
    // Zero at both edges of the band and most negative along its middle. With inset 0 and width
    // 3.5, distances 0 and -3.5 give 0, and -1.75 gives -1.75. A negative inset starts outside: -1
    // with width 2 runs from 1 outside to 1 inside.
    return [=](Point p) { return std::abs(shape(p) + inset + width / 2) - width / 2; };
}

// Needs at least two points, as the first two are read unchecked. Each further point wraps the
// shape once more, so long paths cost more for every pixel.
Shape path(const std::vector<Point>& points, float radius) {
    Shape whole = line(points[0], points[1], radius);
    for (std::size_t i = 2; i < points.size(); ++i) whole = whole | line(points[i - 1], points[i], radius);
    return whole;
}

// A cloud's scroll: from its outer end, at `degrees` from the right, inwards.
Shape curl(Point center, float radius, float thickness, float degrees, float turns = 1.4f) {
    constexpr int Steps = 28;
    std::vector<Point> points;
    for (int i = 0; i <= Steps; ++i) {
        // As y grows downwards, growing angles turn clockwise. From 60 degrees, 1.4 turns end at
        // 564, which is 204.
        const float part = float(i) / Steps, angle = (degrees / 360 + part * turns) * 2 * float(M_PI);
        // The reach shrinks evenly to a fifth: a curl of radius 20 ends 4 from its centre.
        const float reach = radius * (1 - 0.8f * part);
        points.push_back({center.x + reach * std::cos(angle), center.y + reach * std::sin(angle)});
    }
    return path(points, thickness / 2);
}

// What is drawn from the left end of the middle line, at both ends.
Shape atBothEnds(const Canvas& canvas, Shape shape) {
    const Point middle = canvas.center();
    // Folds the right half onto the left: in a picture 400 wide, x 390 is looked up as 10. The
    // shape's y is 0 on the middle line, negative above it.
    return [=](Point p) { return shape({middle.x - std::abs(p.x - middle.x), p.y - middle.y}); };
}

// What is drawn along the upper edge from a corner, along both edges of all four.
Shape inEachCorner(const Canvas& canvas, float margin, Shape shape) {
    const Point middle = canvas.center();
    // Folds all four quarters onto the upper left one, then mirrors along its diagonal.
    return [=](Point p) {
        const float x = middle.x - std::abs(p.x - middle.x) - margin,
                    y = middle.y - std::abs(p.y - middle.y) - margin;
        // The shape is only asked where x is at least y: the point 5,40 is looked up as 40,5.
        // Whatever a shape has below the diagonal is therefore never seen.
        return shape({std::max(x, y), std::min(x, y)});
    };
}

// Cast metal with a dark edge, lit from above.
void gild(Canvas& canvas, const Shape& shape, float bevel = 2.5f, Color metal = gold) {
    canvas.fill(grown(shape, 1.2f), faded(soot, 0.85f));
    // Asks the shape once for every pixel of the canvas and twice more for those inside, so
    // elaborate shapes on big pictures are slow.
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const Point p{x + 0.5f, y + 0.5f};
            const float distance = shape(p);
            if (distance >= 0.5f) continue;
            // The slope of the distance along the light, which falls from above and slightly from
            // the left. The two samples lie about 1.7 apart, so the result stays near -1 to 1:
            // positive at upper edges, negative at lower ones.
            const float facing = (shape({p.x - 0.3f, p.y - 0.8f}) - shape({p.x + 0.3f, p.y + 0.8f})) / 1.7f;
            // Full strength at the outline, 0.3 at a depth of `bevel`, flat metal from 1.3 times
            // that: 3.25 pixels for a bevel of 2.5.
            const float light = facing * std::clamp(1.3f + distance / bevel, 0.f, 1.f);
            canvas.blend(x, y,
                         light > 0 ? mix(metal, white, light * 0.7f) : mix(metal, bronze, -light * 0.8f),
                         std::min(1.f, 0.5f - distance));
        }
}

// Darkens or lightens the inside of a shape along its outline.
void tintEdge(Canvas& canvas, const Shape& shape, const Shape& from, float softness, Color color) {
    // On a layer of its own, so that clipping to the shape cuts the soft colour only and not what
    // the canvas already holds.
    Canvas layer(canvas.width(), canvas.height());
    // Negated, `from` is filled on its outside, and the softness lets that colour seep inwards.
    // With the shape itself the tint is even all round; a shifted `from` makes it heavier on one
    // side.
    layer.fill([&](Point p) { return -from(p); }, color, softness);
    layer.clip(shape);
    canvas.draw(layer, 0, 0);
}

// Lacquer: deep at the bottom, with the light of the room along its upper edge.
void lacquer(Canvas& canvas, const Shape& shape, Color color, float alpha = 1) {
    canvas.fill(shape, Paint(faded(mix(color, pale, 0.06f), alpha), faded(mix(color, soot, 0.4f), alpha), 0,
                             canvas.height()));
    canvas.stroke(grown(shape, -1), 1.2f,
                  Paint(faded(pale, 0.26f), faded(pale, 0.03f), 0, canvas.height() * 0.4f));
    canvas.stroke(shape, 1, faded(soot, 0.7f * alpha));
}

Shape whole(const Canvas& canvas, float radius, float margin = 0) {
    return box(canvas.center(), canvas.width() - 2 * margin, canvas.height() - 2 * margin, radius);
}

// The outermost frame: a red beam between gilt mouldings, fittings on its corners, and its shadow in a
// margin.
void frame(Canvas& canvas, const Recipe& recipe) {
    const float margin = recipe.number("margin", 30);
    // The 13 between the two is the beam's breadth: with a margin of 30 the inner surface starts
    // at 43.
    const Shape outer = whole(canvas, 10, margin), inner = whole(canvas, 4, margin + 13);
    canvas.fill(lowered(outer, 6), faded(black, 0.7f), margin * 1.5f);
    // Fills the whole of the frame; the lacquer then covers its middle and leaves the beam
    // showing.
    canvas.fill(outer, Paint(mix(cinnabar, soot, 0.15f), mix(cinnabar, soot, 0.5f), 0, canvas.height()));
    lacquer(canvas, inner, recipe.color("color", "#4a2d2e"));
    // Measured from the margin, not from the picture's edge. The farthest curl reaches at most
    // 121, or 151 with a margin of 30, so pictures from 453 pixels on keep it in their outer
    // thirds.
    const Shape clouds =
        curl({52, 52}, 20, 3, 45, 1.7f) | curl({88, 36}, 12, 2.5f, 130) | curl({113, 29}, 7, 2, 150);
    canvas.fill(inEachCorner(canvas, margin, clouds), faded(gold, 0.07f));
    // After the clouds, so that they sink into the shade too, but before the gilding, which has to
    // stay bright.
    tintEdge(canvas, inner, inner, 44, faded(soot, 0.75f));
    gild(canvas, rim(outer, 0, 3.5f) | rim(inner, -1, 2));

    const Shape fitting = disc({13, 13}, 18) | disc({37, 8}, 11.5f) | disc({55, 6}, 8) |
                          polygon({{55, 1}, {88, 2}, {57, 12}}, 0.5f);
    canvas.fill(lowered(inEachCorner(canvas, margin, fitting), 3), faded(black, 0.5f), 6);
    gild(canvas, inEachCorner(canvas, margin, fitting), 3.5f);
    canvas.fill(
        inEachCorner(canvas, margin, curl({38, 8}, 7.5f, 1.7f, 120) | curl({56, 6}, 4.5f, 1.4f, 120, 1.1f)),
        bronze);
    canvas.fill(inEachCorner(canvas, margin, disc({13, 13}, 11)), bronze);
    // Not folded like the rest: mirroring would turn the highlight to another side in each corner.
    // Here every stone has it at its upper left, and a gradient that follows its own y.
    for (const float x : {margin + 13, canvas.width() - margin - 13})
        for (const float y : {margin + 13, canvas.height() - margin - 13}) {
            canvas.fill(disc({x, y}, 9), Paint(colorOf("#12665a"), colorOf("#5fd6ae"), y - 8, y + 9));
            canvas.fill(oval({x - 2, y - 4}, 3.5f, 2), faded(white, 0.75f));
        }
}

// A surface. With `inset` it is a page's panel, in a thin frame with a key pattern in each corner.
void panel(Canvas& canvas, const Recipe& recipe) {
    const bool isFramed = recipe.number("inset", 1);
    const Shape shape = whole(canvas, recipe.number("radius", isFramed ? 6 : 12), isFramed ? 1 : 0);
    lacquer(canvas, shape, recipe.color("color", "lacquer"), recipe.number("alpha", 0.96f));
    if (isFramed) gild(canvas, rim(shape, 0, 2.5f), 2, mix(gold, bronze, 0.25f));
    // The key is made for the default corners, so a radius of one's own leaves it out. Folded
    // along the diagonal, its first path closes into a square from 7.5 to 13.5.
    if (isFramed && !recipe.has("radius")) {
        const Shape key = path({{7.5f, 7.5f}, {13.5f, 7.5f}, {13.5f, 13.5f}}, 0.9f) |
                          path({{13.5f, 13.5f}, {19.5f, 13.5f}, {19.5f, 7.5f}, {25, 7.5f}}, 0.9f);
        canvas.fill(inEachCorner(canvas, 0, key), gold);
    }
    caption(canvas, recipe, 34, canvas.center());
}

// Sunk into what it lies on, whatever the colour of that.
void well(Canvas& canvas, const Recipe& recipe) {
    const Shape shape = whole(canvas, recipe.number("radius", 10));
    canvas.fill(shape, faded(soot, recipe.number("alpha", 0.6f)));
    // Lowered by 3, the outline leaves a strip uncovered at the top, so the shadow falls mostly
    // from the upper edge.
    tintEdge(canvas, shape, lowered(shape, 3), 9, faded(black, 0.5f));
    canvas.stroke(shape, 1,
                  Paint(faded(pale, 0), faded(pale, 0.13f), canvas.height() * 0.8f, canvas.height()));
}

void field(Canvas& canvas, const Recipe& recipe) {
    const Color color = recipe.color("color", "paper");
    const Shape shape = whole(canvas, recipe.number("radius", 8));
    canvas.fill(shape, Paint(color, mix(color, gold, 0.25f), 0, canvas.height()));
    tintEdge(canvas, shape, shape, 14, faded(bronze, 0.4f));
    canvas.stroke(shape, 1, faded(soot, 0.7f));
}

void track(Canvas& canvas, const Recipe&) {
    // Half the shorter side makes the ends full half circles: 6 for a track of 300 by 12.
    const Shape shape = whole(canvas, std::min(canvas.width(), canvas.height()) / 2.f);
    canvas.fill(shape, Paint(black, mix(soot, bronze, 0.2f), 0, canvas.height()));
    canvas.stroke(shape, 1.2f, Paint(faded(bronze, 0.8f), mix(bronze, gold, 0.4f), 0, canvas.height()));
}

// Enamel in a gilt rim. A wide one has clipped corners and a cloud at each end; a square one is round.
void button(Canvas& canvas, const Recipe& recipe) {
    const float width = canvas.width(), height = canvas.height();
    const float edge = height >= 56 ? 3 : height >= 30 ? 1.8f : 1, drop = height >= 56 ? 2 : 0;
    const Color color = recipe.color("color", "peacock");
    // Raised by half the drop to leave room for the shadow below. At a height of 60 the drop is 2,
    // the middle 29 and h 54, so the button spans 2 to 56.
    const Point middle{width / 2, height / 2 - drop / 2};
    const float w = width - 2 - drop, h = height - 2 - drop * 2;
    // Giving a radius, even 0, turns a wide button into a plain rounded box; the radius is held to
    // half its height.
    const bool isCartouche = !recipe.has("radius") && width > height;
    // A tall box and a wider, lower one together leave the corners stepped. With h 54, the full
    // height is about 12 narrower than w, and the full width only about 33 high.
    const Shape shape = isCartouche
                            ? box(middle, w - h * 0.22f, h, h * 0.17f) | box(middle, w, h * 0.62f, h * 0.2f)
                        : width > height ? box(middle, w, h, std::min(h / 2, recipe.number("radius", 0)))
                                         : box(middle, h, h, std::min(h / 2, recipe.number("radius", h)));
    if (drop > 0) canvas.fill(lowered(shape, drop + 0.5f), faded(black, 0.5f), 2);
    const Color light = mix(color, colorOf("#fff2b0"), 0.3f), deep = mix(color, colorOf("#401008"), 0.3f);
    canvas.fill(shape, Paint(light, color, 0, height * 0.5f));
    // Starts transparent, just above where the first gradient ends, so the two blend without a
    // seam.
    canvas.fill(shape, Paint(faded(deep, 0), deep, height * 0.45f, height));
    tintEdge(canvas, shape, grown(shape, -edge), edge * 4, faded(mix(color, soot, 0.65f), 0.6f));
    canvas.stroke(grown(shape, -edge - 2), 1.2f,
                  Paint(faded(white, 0.55f), faded(white, 0), 0, height * 0.45f));
    if (isCartouche && width >= height * 1.9f)
        canvas.fill(atBothEnds(canvas, curl({h * 0.3f, -1}, h * 0.15f, 1.8f, 60)), faded(pale, 0.3f));
    gild(canvas, rim(shape, 0, edge), 2);
    if (recipe.has("symbol"))
        sign(canvas, recipe.text("symbol"), middle, height * 0.25f, Paint(white, pale, 0, height * 0.7f));
    if (recipe.has("text"))
        canvas.write(recipe.text("text"), {.at = middle,
                                           .size = recipe.number("size", height * 0.42f),
                                           .width = width * 0.84f,
                                           .paint = white,
                                           .edge = mix(color, soot, 0.8f),
                                           .edgeWidth = std::min(2.2f, height / 24),
                                           .typeface = Typeface::Brush});
}

// The red tablet of a title between two gilt clouds. With a text it is only as wide as that needs.
void plaque(Canvas& canvas, const Recipe& recipe) {
    constexpr float TextSize = 34, Padding = 84, Shortest = 300;
    const float words = widthOf(recipe.text("text"), TextSize, Typeface::Brush);
    // A text 100 wide would need 268 and gets 300; one of 200 gets 368. The picture's own width is
    // the limit, however long the text.
    const float width = recipe.has("text")
                            ? std::min<float>(canvas.width(), std::max(Shortest, words + 2 * Padding))
                            : canvas.width();
    // What is left free at each end; the clouds move inwards by it to stay at the tablet.
    const float spare = (canvas.width() - width) / 2;
    const auto atEnds = [&](const Shape& shape) { return atBothEnds(canvas, placed(shape, {spare, 0}, 1)); };
    const Shape clouds =
        atEnds(disc({42, 5}, 16) | disc({23, 9}, 10) | polygon({{2, 8}, {22, 11}, {22, 18.5f}}, 0.5f));
    // The tall box begins 58 from the end, just where the bigger disc of the cloud stops; the low
    // one begins at 49 and overlaps it. The tablet is filled after the clouds and so covers their
    // inner ends.
    const Shape tablet = box(canvas.center(), width - 116, 58, 10) | box(canvas.center(), width - 98, 36, 13);
    canvas.fill(lowered(tablet | clouds, 2), faded(black, 0.55f), 5);
    gild(canvas, clouds, 3.5f);
    canvas.fill(atEnds(curl({41, 5}, 11, 1.9f, 20) | curl({22, 9}, 6, 1.5f, 20, 1.2f)), bronze);
    // Half of the tablet's 58 above the middle, so that the gradient spans the tablet and not the
    // whole picture.
    const float top = canvas.center().y - 29;
    canvas.fill(tablet, Paint(mix(cinnabar, amber, 0.15f), mix(cinnabar, soot, 0.4f), top, top + 58));
    tintEdge(canvas, tablet, tablet, 22, faded(soot, 0.6f));
    gild(canvas, rim(tablet, 0, 3.5f));
    caption(canvas, recipe, TextSize, canvas.center());
}

// A stroke that fades towards its ends.
void band(Canvas& canvas, const Recipe& recipe) {
    const Color color = faded(recipe.color("color", "soot"), recipe.number("alpha", 1));
    const float width = canvas.width(), fade = width / 3;
    for (int y = 0; y < canvas.height(); ++y)
        for (int x = 0; x < canvas.width(); ++x) {
            const float toEnd = std::min(x + 0.5f, width - x - 0.5f);
            // Rises from 0 to 1 over the outer third, then is smoothed so that no edge shows where
            // it becomes solid. In a width of 300, 25 from the end gives 0.25 and a strength of
            // about 0.16.
            const float part = std::min(1.f, toEnd / fade);
            canvas.blend(x, y, color, part * part * (3 - 2 * part));
        }
}

const Looks materials = {{"frame", frame}, {"panel", panel},   {"well", well},     {"field", field},
                         {"track", track}, {"button", button}, {"plaque", plaque}, {"band", band}};

}  // namespace
