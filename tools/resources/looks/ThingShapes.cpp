// What the things look like. y grows downwards.

#include <algorithm>
#include <map>
#include <stdexcept>

#include "Things.h"
#include "tools/resources/Symbols.h"

namespace {

using enum Thing::Stuff;
using Things = std::map<std::string, Thing>;
// Goes third in a part. paintParts lays such a part on in one faded colour, without the outline
// and the shading that other parts get.
constexpr bool Flat = true;
constexpr float Aslant = 45;

Shape sign(const char* name, Point at, float scale) { return placed(symbolOf(name), at, scale); }
// The outer radius must be the larger one, or nothing is left. The bow's 0.98 and 0.85 give a band
// 0.13 wide.
Shape hoop(Point at, float outer, float inner) { return disc(at, outer) - disc(at, inner); }
Shape rod(float top, float bottom, float radius) { return line({0, top}, {0, bottom}, radius); }
Shape above(float y) { return box({0, y - 2}, 4, 4); }
Shape below(float y) { return box({0, y + 2}, 4, 4); }
// With its mirror image.
Shape paired(const Shape& half) {
    // A shape gives a distance that is negative inside, so the smaller of two is their union. The
    // point is mirrored, not the shape: at x = -0.5 the half is also asked about x = 0.5. The half
    // is captured by value because the returned shape outlives the call.
    return [half](Point p) { return std::min(half(p), half({-p.x, p.y})); };
}

// Coordinates start from the thing's middle, and 1 is the radius that paintParts chooses. Parts
// are painted in the order of the list, so what lies behind comes first and what hides a joint
// comes later.
Things weapons() {
    // The right half of a double blade, for paired. The halves meet on the axis from -0.62 to
    // -0.3, and the axe's gold box, from -0.67 to -0.25, covers that seam.
    const Shape axeBlade =
        polygon({{0, -0.62f}, {0.5f, -0.82f}, {0.62f, -0.45f}, {0.5f, -0.08f}, {0, -0.3f}}, 0.02f);
    // The shafts of the spear and the halberd begin at its notch, -0.5, so they have to move
    // together.
    const Shape spearHead = polygon({{0, -1.15f}, {0.17f, -0.68f}, {0, -0.5f}, {-0.17f, -0.68f}});
    // The wedge gives the straight sides and the disc the round top: the disc reaches -0.7, just
    // short of the wedge's flat edge at -0.75. The fan cuts discs with the same centre out of it,
    // 0.5 for the gap near the pivot and 1.12 for a border 0.18 wide.
    const Shape fanLeaf = disc({0, 0.6f}, 1.3f) & polygon({{0, 0.65f}, {-1.5f, -0.75f}, {1.5f, -0.75f}});
    // The bow's string comes first so that the limb covers its ends: at y = 0.12 the hoop runs
    // from x = 0.73 to 0.88, and the string ends at 0.8. The halberd's crescent is a disc with a
    // slightly larger one, further out, cut away, which leaves 0.18 to 0.39 along its middle. The
    // box taken from the staff's hoop opens it at the top.
    return {
        {"sword",
         {{{polygon({{0, -1.15f}, {0.14f, -0.88f}, {0.14f, 0.42f}, {-0.14f, 0.42f}, {-0.14f, -0.88f}})},
           {rod(-0.9f, 0.38f, 0.022f), Shine, Flat},
           {rod(0.5f, 0.92f, 0.07f), Accent},
           {box({0, 0.46f}, 0.62f, 0.14f, 0.07f) | disc({0, 0.98f}, 0.11f), Gold},
           {disc({0, 0.46f}, 0.07f), Accent}},
          Aslant}},
        {"sabre",
         {{{polygon({{-0.16f, -1.12f},
                     {0.22f, -0.72f},
                     {0.24f, -0.2f},
                     {0.13f, 0.42f},
                     {-0.1f, 0.42f},
                     {-0.06f, -0.4f}})},
           {line({0.15f, -0.68f}, {0.1f, 0.3f}, 0.03f), Shine, Flat},
           {rod(0.5f, 0.85f, 0.07f), Accent},
           {oval({0, 0.46f}, 0.27f, 0.08f) | hoop({0, 0.98f}, 0.14f, 0.06f), Gold}},
          Aslant}},
        {"hammer",
         {{{rod(-0.3f, 1.02f, 0.07f), Wood},
           {rod(0.6f, 0.95f, 0.085f), Accent},
           {box({0, -0.5f}, 0.95f, 0.58f, 0.12f)},
           {paired(box({0.3f, -0.5f}, 0.1f, 0.6f)), Gold},
           {sign("spark", {0, -0.5f}, 0.2f), Shine, Flat}},
          Aslant}},
        {"axe",
         {{{rod(-0.9f, 1.05f, 0.06f), Wood},
           {rod(0.55f, 0.95f, 0.08f), Accent},
           {paired(axeBlade)},
           {paired(line({0.5f, -0.68f}, {0.52f, -0.22f}, 0.035f)), Shine, Flat},
           {box({0, -0.46f}, 0.22f, 0.42f, 0.05f), Gold}},
          Aslant}},
        {"spear",
         {{{rod(-0.5f, 1.12f, 0.05f), Wood},
           {polygon({{0, -0.55f}, {0.26f, -0.15f}, {0, -0.27f}, {-0.26f, -0.15f}}, 0.03f), Accent},
           {spearHead},
           {disc({0, -0.5f}, 0.09f) | rod(1, 1.12f, 0.07f), Gold}},
          Aslant}},
        {"halberd",
         {{{rod(-0.5f, 1.12f, 0.05f), Accent},
           {line({-0.3f, -0.45f}, {0.3f, -0.45f}, 0.05f) | rod(1, 1.12f, 0.07f), Gold},
           {paired(disc({0.5f, -0.45f}, 0.32f) - disc({0.72f, -0.45f}, 0.33f))},
           {spearHead}},
          Aslant}},
        {"bow",
         {{{line({-0.8f, 0.12f}, {0.8f, 0.12f}, 0.015f), Paper},
           {hoop({0, 0.55f}, 0.98f, 0.85f) & above(0.16f)},
           {rod(-0.75f, 0.7f, 0.025f), Wood},
           {polygon({{0, -1.05f}, {0.13f, -0.72f}, {-0.13f, -0.72f}}), Steel},
           {paired(polygon({{0, 0.45f}, {0.15f, 0.6f}, {0.15f, 0.85f}, {0, 0.7f}})), Accent}},
          Aslant}},
        {"staff",
         {{{rod(-0.35f, 1.1f, 0.06f)},
           {hoop({0, -0.66f}, 0.38f, 0.26f) - box({0, -1.05f}, 0.22f, 0.4f)},
           {disc({0, -0.66f}, 0.18f), Accent},
           {disc({-0.05f, -0.71f}, 0.06f), Shine, Flat},
           {box({0, -0.22f}, 0.24f, 0.1f, 0.04f), Gold}},
          Aslant}},
        {"flute",
         {{{line({0.08f, 0.6f}, {0.42f, 0.62f}, 0.025f) | oval({0.5f, 0.62f}, 0.16f, 0.08f), Accent},
           {box({}, 0.24f, 2.1f, 0.06f)},
           {box({0, -0.85f}, 0.26f, 0.08f) | box({0, 0.62f}, 0.26f, 0.08f), Gold},
           {disc({0, -0.6f}, 0.055f) | disc({0, -0.15f}, 0.055f) | disc({0, 0.1f}, 0.055f) |
                disc({0, 0.35f}, 0.055f),
            Dark, Flat}},
          Aslant}},
        {"fan",
         {{{fanLeaf - disc({0, 0.6f}, 0.5f)},
           {fanLeaf - disc({0, 0.6f}, 1.12f), Accent, Flat},
           {rod(-0.5f, 0.8f, 0.02f) | paired(line({-0.08f, 0.8f}, {0.45f, -0.4f}, 0.02f) |
                                             line({-0.15f, 0.75f}, {0.92f, -0.22f}, 0.035f)),
            Wood},
           {disc({0, 0.62f}, 0.08f), Gold}}}},
        {"lantern",
         {{{rod(-1, 0.95f, 0.035f) | oval({0, 0.92f}, 0.1f, 0.17f), Accent},
           {oval({0, -0.08f}, 0.7f, 0.58f)},
           {oval({0, -0.08f}, 0.42f, 0.56f), Shine, Flat},
           {sign("flame", {0, -0.08f}, 0.32f), Accent, Flat},
           {box({0, -0.66f}, 0.6f, 0.16f, 0.05f) | box({0, 0.5f}, 0.6f, 0.16f, 0.05f), Gold}}}},
    };
}

Things clothes() {
    // Shared by the plate and the vest, so a change shows in both. The sides narrow to 0.42 at the
    // waist and widen to 0.58 at the hem, and the oval cuts the neck down to -0.55.
    const Shape torso = polygon({{-0.55f, -0.72f},
                                 {0.55f, -0.72f},
                                 {0.42f, 0.25f},
                                 {0.58f, 0.85f},
                                 {-0.58f, 0.85f},
                                 {-0.42f, 0.25f}},
                                0.04f) -
                        oval({0, -0.8f}, 0.27f, 0.25f);
    // The robe's sleeves and the helmet's plume come before the bodies that cover their ends. The
    // helmet's dome is cut flat at 0.2, and the gold band from 0.115 to 0.285 hides that edge. The
    // robe's collar is not paired, because one side runs on across the other, which stops where
    // they meet near (0, -0.38). The hood uses one oval twice, whole in Dark and below 0.1 in
    // Accent, so both must keep the same size.
    return {
        {"plate",
         {{{torso},
           {paired(box({0.25f, 0.62f}, 0.03f, 0.44f)) | box({0, 0.62f}, 1, 0.03f), Dark, Flat},
           {paired(placed(oval({}, 0.36f, 0.24f), {0.66f, -0.52f}, 1, 35))},
           {box({0, 0.28f}, 0.94f, 0.17f, 0.04f), Accent},
           {disc({0, -0.18f}, 0.23f), Gold},
           {disc({-0.05f, -0.23f}, 0.09f), Shine, Flat}}}},
        {"vest",
         {{{torso - paired(oval({0.68f, -0.38f}, 0.26f, 0.32f))},
           {line({-0.34f, -0.66f}, {0.36f, 0.2f}, 0.07f), Wood},
           {box({0, 0.3f}, 0.94f, 0.16f, 0.04f) | line({0.15f, 0.35f}, {0.28f, 0.8f}, 0.06f), Accent},
           {box({0, 0.3f}, 0.22f, 0.22f, 0.04f), Gold}}}},
        {"robe",
         {{{paired(polygon({{0.3f, -0.75f}, {0.98f, -0.2f}, {0.85f, 0.42f}, {0.35f, 0}}, 0.03f))},
           {polygon(
               {{-0.36f, -0.78f}, {0.36f, -0.78f}, {0.34f, 0}, {0.55f, 0.92f}, {-0.55f, 0.92f}, {-0.34f, 0}},
               0.03f)},
           {line({-0.24f, -0.76f}, {0, -0.38f}, 0.055f) | line({0.24f, -0.76f}, {-0.2f, -0.08f}, 0.055f),
            Paper},
           {box({0, 0.04f}, 0.74f, 0.18f, 0.03f) | paired(line({0.02f, 0.1f}, {0.13f, 0.62f}, 0.045f)),
            Accent}}}},
        {"helmet",
         {{{sign("flame", {0, -0.72f}, 0.32f), Accent},
           {paired(polygon({{0.36f, 0.1f}, {0.68f, 0.1f}, {0.86f, 0.8f}, {0.4f, 0.85f}}, 0.03f))},
           {disc({0, 0.18f}, 0.68f) & above(0.2f)},
           {placed(oval({}, 0.2f, 0.08f), {-0.28f, -0.2f}, 1, -45), Shine, Flat},
           {box({0, 0.2f}, 1.46f, 0.17f, 0.06f) |
                polygon({{0, -0.3f}, {0.16f, 0.1f}, {0, 0.5f}, {-0.16f, 0.1f}}),
            Gold}}}},
        {"hat",
         {{{paired(line({0.45f, 0.3f}, {0, 0.72f}, 0.03f) | line({0, 0.72f}, {0.16f, 0.92f}, 0.03f)), Accent},
           {polygon({{0, -0.62f}, {1, 0.22f}, {-1, 0.22f}}, 0.02f) | oval({0, 0.22f}, 1, 0.18f)},
           {paired(line({0, -0.55f}, {0.42f, 0.34f}, 0.015f)) | rod(-0.55f, 0.36f, 0.015f), Dark, Flat},
           {polygon({{0, -0.7f}, {0.26f, -0.38f}, {-0.26f, -0.38f}}, 0.03f), Accent}}}},
        {"hood",
         {{{polygon({{0, -0.85f},
                     {0.55f, -0.35f},
                     {0.6f, 0.35f},
                     {0.82f, 0.8f},
                     {-0.82f, 0.8f},
                     {-0.6f, 0.35f},
                     {-0.55f, -0.35f}},
                    0.08f)},
           {oval({0, 0}, 0.42f, 0.46f), Dark},
           {oval({0, 0}, 0.42f, 0.46f) & below(0.1f), Accent},
           {paired(placed(oval({}, 0.11f, 0.04f), {0.18f, -0.08f}, 1, -15)), Paper, Flat},
           {disc({0, 0.62f}, 0.1f), Gold}}}},
        {"crown",
         {{{line({-0.95f, 0.4f}, {0.95f, 0.4f}, 0.04f) | disc({0.92f, 0.4f}, 0.1f), Gold},
           {paired(placed(oval({}, 0.24f, 0.55f), {0.42f, -0.02f}, 1, 28))},
           {oval({0, -0.18f}, 0.32f, 0.68f)},
           {box({0, 0.5f}, 1.1f, 0.3f, 0.1f), Gold},
           {disc({0, 0.5f}, 0.11f) | sign("drop", {0, -0.15f}, 0.2f), Accent}}}},
    };
}

Things treasures() {
    // The cord runs to 0.7 and the tuft begins at 0.55, so no gap opens between them. The knot and
    // the pendant list it first, and their bodies hide part of the cord; it shows again through
    // the pendant's hole.
    const Shape tassel = rod(-1, 0.7f, 0.03f) | polygon({{0, 0.55f}, {0.15f, 1}, {-0.15f, 1}});
    // The bell's lip, from 0.19 to 0.37, covers the dome's cut at 0.25. The mirror's glass of 0.48
    // on a disc of 0.6 leaves a gold rim of 0.12. The feather's notches run out to 0.4, past the
    // vane's half width of 0.32, so that they open at its edge.
    return {
        {"knot",
         {{{tassel | paired(hoop({0.6f, -0.12f}, 0.22f, 0.11f))},
           {placed(box({}, 0.8f, 0.8f, 0.1f), {0, -0.12f}, 1, 45)},
           {placed(box({}, 0.8f, 0.04f) | box({}, 0.04f, 0.8f), {0, -0.12f}, 1, 45), Dark, Flat},
           {disc({0, -0.12f}, 0.13f) | disc({0, 0.56f}, 0.09f), Gold}}}},
        {"bell",
         {{{rod(0.2f, 0.6f, 0.02f) | box({0, 0.78f}, 0.26f, 0.42f, 0.03f), Accent},
           {hoop({0, -0.8f}, 0.18f, 0.09f), Gold},
           {(oval({0, 0.1f}, 0.55f, 0.78f) & above(0.25f)) | box({0, 0.28f}, 1.35f, 0.18f, 0.08f)},
           {line({-0.25f, -0.35f}, {-0.34f, 0.05f}, 0.05f), Shine, Flat}}}},
        {"pendant",
         {{{tassel, Accent},
           {hoop({0, -0.1f}, 0.66f, 0.2f)},
           {hoop({0, -0.1f}, 0.48f, 0.42f), Shine, Flat},
           {disc({0, -0.8f}, 0.09f) | disc({0, 0.62f}, 0.09f), Gold}}}},
        {"mirror",
         {{{rod(0.3f, 1, 0.09f), Accent},
           {placed(symbolOf("flower"), {0, -0.35f}, 0.75f) | disc({0, -0.35f}, 0.6f), Gold},
           {disc({0, -0.35f}, 0.48f)},
           {line({-0.3f, -0.3f}, {0.25f, -0.55f}, 0.05f), Shine, Flat}},
          Aslant}},
        {"gourd",
         {{{box({0, -0.85f}, 0.22f, 0.26f, 0.05f), Wood},
           {disc({0, -0.42f}, 0.37f) | disc({0, 0.35f}, 0.6f)},
           {line({-0.26f, -0.13f}, {0.26f, -0.13f}, 0.06f) | line({0.26f, -0.13f}, {0.75f, 0.2f}, 0.05f),
            Accent},
           {sign("spark", {0, 0.38f}, 0.3f), Shine, Flat}}}},
        {"feather",
         {{{oval({0, -0.2f}, 0.32f, 0.88f) - paired(polygon({{0.08f, 0.1f}, {0.4f, -0.25f}, {0.4f, -0.1f}}))},
           {oval({0, -0.2f}, 0.32f, 0.88f) & above(-0.6f), Accent, Flat},
           {rod(-0.75f, 1.05f, 0.025f), Paper}},
          Aslant}},
    };
}

Things provisions() {
    // Belongs to the bowl. The strokes end at -0.45, clear of the opening's upper edge at -0.1 -
    // 0.22 = -0.32.
    const Shape steam = line({-0.25f, -0.85f}, {-0.32f, -0.45f}, 0.05f) |
                        line({0.05f, -0.95f}, {-0.02f, -0.5f}, 0.05f) |
                        line({0.35f, -0.85f}, {0.28f, -0.45f}, 0.05f);
    // The bun is cut at 0.62, the height of its plate, instead of reaching down to 0.86. The
    // bowl's straight cut at -0.1 lies under a flat oval of the same half width, 0.85. The
    // potion's bottle is Steel and its liquid Main, so the recipe's colour tints the drink and not
    // the glass; 0.56 inside 0.64 leaves a wall of 0.08.
    return {
        {"bun",
         {{{oval({0, 0.62f}, 0.95f, 0.22f), Accent},
           {(oval({0, 0.2f}, 0.78f, 0.66f) & above(0.62f)) | disc({0, -0.48f}, 0.14f)},
           {paired(line({0.06f, -0.38f}, {0.42f, -0.05f}, 0.02f)) | rod(-0.35f, 0.05f, 0.02f), Wood, Flat}}}},
        {"drumstick",
         {{{rod(0, 0.85f, 0.09f) | paired(disc({0.11f, 0.9f}, 0.13f)), Paper},
           {disc({0, -0.45f}, 0.5f) |
            polygon({{-0.44f, -0.25f}, {0.44f, -0.25f}, {0.12f, 0.42f}, {-0.12f, 0.42f}}, 0.03f)},
           {oval({-0.2f, -0.5f}, 0.1f, 0.22f), Shine, Flat}},
          Aslant}},
        {"jar",
         {{{oval({0, 0.22f}, 0.72f, 0.7f) & above(0.85f)},
           {box({0, -0.52f}, 0.7f, 0.2f, 0.06f) |
                polygon({{-0.2f, -0.6f}, {-0.42f, -0.9f}, {0.42f, -0.9f}, {0.2f, -0.6f}}, 0.03f),
            Accent},
           {placed(box({}, 0.56f, 0.56f), {0, 0.22f}, 1, 45), Accent},
           {sign("swords", {0, 0.22f}, 0.22f), Paper, Flat}}}},
        {"bowl",
         {{{steam, Shine, Flat},
           {(oval({0, -0.1f}, 0.85f, 0.85f) & below(-0.1f)) | box({0, 0.76f}, 0.6f, 0.16f, 0.04f)},
           {oval({0, -0.1f}, 0.85f, 0.22f), Accent},
           {sign("leaf", {0, 0.4f}, 0.22f), Accent, Flat}}}},
        {"pill",
         {{{box({0, 0.6f}, 1.5f, 0.5f, 0.1f), Wood},
           {oval({0, 0.38f}, 0.62f, 0.16f), Accent},
           {disc({0, -0.15f}, 0.55f)},
           {sign("up", {0, -0.17f}, 0.34f), Paper, Flat}}}},
        {"potion",
         {{{box({0, -0.82f}, 0.34f, 0.26f, 0.05f), Wood},
           {disc({0, 0.28f}, 0.64f) | box({0, -0.45f}, 0.36f, 0.5f) | box({0, -0.68f}, 0.54f, 0.12f, 0.05f),
            Steel},
           {disc({0, 0.28f}, 0.56f) & below(0), Main, Flat},
           {disc({0.2f, 0.3f}, 0.08f) | disc({-0.05f, 0.55f}, 0.06f) | oval({-0.32f, 0.05f}, 0.07f, 0.18f),
            Shine, Flat}}}},
        {"sprout",
         {{{rod(-0.3f, 0.3f, 0.05f) | paired(placed(oval({}, 0.42f, 0.2f), {0.38f, -0.5f}, 1, -30)), Accent},
           {oval({0, 0.48f}, 0.52f, 0.42f)},
           {oval({-0.2f, 0.36f}, 0.14f, 0.08f), Shine, Flat}}}},
        {"wisp",
         {{{sign("flame", {}, 0.95f)},
           {sign("flame", {0, 0.32f}, 0.5f), Shine, Flat},
           {paired(oval({0.16f, 0.35f}, 0.06f, 0.11f)), Dark, Flat}}}},
    };
}

// The key is turned by 45 degrees, the die and the charm by 15. An angle other than 0 selects the
// larger radius in paintParts, so even this slight tilt makes them bigger.
Things tools() {
    // The eye's white is the overlap of two discs: centres at 0.6 and -0.6 with a radius of 1.08
    // leave a lens from -0.48 to 0.48, just taller than the iris of 0.4. The trap's ring is listed
    // between the back teeth and the front teeth that stand before it. The chest's lid is a
    // rounded box cut at -0.05, where the body begins, so it is round at the top and flat at the
    // joint. The die's two dots become four through paired, and the middle one makes five.
    return {
        {"token",
         {{{hoop({0, -0.82f}, 0.18f, 0.1f), Accent},
           {polygon({{-0.25f, -0.7f},
                     {0.25f, -0.7f},
                     {0.52f, -0.4f},
                     {0.45f, 0.6f},
                     {0, 0.92f},
                     {-0.45f, 0.6f},
                     {-0.52f, -0.4f}},
                    0.03f)},
           {box({0, 0.05f}, 0.62f, 0.9f, 0.08f), Accent},
           {sign("sword", {0, 0.05f}, 0.36f), Paper, Flat}}}},
        {"scroll",
         {{{box({}, 1.3f, 1.2f), Paper},
           {paired(line({0.72f, -0.85f}, {0.72f, 0.85f}, 0.07f)), Gold},
           {paired(box({0.72f, 0}, 0.32f, 1.4f, 0.08f))},
           {hoop({}, 0.46f, 0.39f) | sign("star", {}, 0.34f), Main, Flat}}}},
        {"eye",
         {{{sign("sun", {}, 1), Gold},
           {disc({0, 0.6f}, 1.08f) & disc({0, -0.6f}, 1.08f), Paper},
           {disc({}, 0.4f)},
           {oval({}, 0.12f, 0.28f), Dark, Flat},
           {disc({-0.14f, -0.16f}, 0.09f), Shine, Flat}}}},
        {"trap",
         {{{paired(polygon({{0.05f, -0.35f}, {0.2f, -0.85f}, {0.35f, -0.3f}}) |
                   polygon({{0.45f, -0.25f}, {0.68f, -0.7f}, {0.78f, 0}})),
            Steel},
           {oval({0, 0.15f}, 0.92f, 0.55f) - oval({0, 0.15f}, 0.72f, 0.37f)},
           {oval({0, 0.15f}, 0.3f, 0.16f), Accent},
           {paired(polygon({{0.08f, 0.55f}, {0.25f, 0.15f}, {0.4f, 0.5f}})), Steel}}}},
        {"rune",
         {{{polygon({{-0.4f, -0.8f},
                     {0.35f, -0.85f},
                     {0.68f, -0.2f},
                     {0.55f, 0.8f},
                     {-0.55f, 0.8f},
                     {-0.7f, -0.1f}},
                    0.06f)},
           {sign("bolt", {}, 0.55f), Accent}}}},
        {"clover",
         {{{oval({}, 0.9f, 0.8f)},
           {placed(paired(disc({0.26f, 0}, 0.22f)) | disc({0, 0.26f}, 0.22f) | disc({0, -0.26f}, 0.22f), {},
                   1.1f, 45),
            Accent},
           {disc({}, 0.08f), Gold}}}},
        {"die",
         {{{box({}, 1.1f, 1.1f, 0.2f)},
           {paired(disc({0.28f, 0.28f}, 0.1f) | disc({0.28f, -0.28f}, 0.1f)), Dark, Flat},
           {disc({}, 0.13f), Accent, Flat}},
          15}},
        {"charm",
         {{{box({}, 0.72f, 1.6f, 0.03f)},
           {sign("sun", {0, -0.48f}, 0.24f) | sign("bolt", {0, 0.1f}, 0.32f) | box({0, 0.52f}, 0.44f, 0.05f) |
                box({0, 0.64f}, 0.44f, 0.05f),
            Accent, Flat}},
          15}},
        {"bead",
         {{{disc({}, 0.7f)},
           {sign("drop", {0, 0.05f}, 0.42f), Accent, Flat},
           {placed(oval({}, 0.2f, 0.1f), {-0.33f, -0.38f}, 1, -40), Shine, Flat}}}},
        {"map",
         {{{polygon({{-0.9f, -0.6f},
                     {-0.3f, -0.75f},
                     {0.3f, -0.58f},
                     {0.9f, -0.75f},
                     {0.9f, 0.6f},
                     {0.3f, 0.75f},
                     {-0.3f, 0.58f},
                     {-0.9f, 0.75f}})},
           {polygon({{-0.7f, -0.05f}, {-0.45f, -0.45f}, {-0.2f, -0.05f}}) |
                line({-0.6f, 0.42f}, {0, 0.3f}, 0.03f) | line({0, 0.3f}, {0.3f, -0.05f}, 0.03f),
            Wood, Flat},
           {sign("cross", {0.5f, -0.22f}, 0.25f), Accent, Flat}}}},
        {"key",
         {{{rod(-0.3f, 0.95f, 0.08f) | box({0.18f, 0.85f}, 0.36f, 0.14f) | box({0.15f, 0.58f}, 0.3f, 0.14f) |
            disc({0, -0.58f}, 0.4f)},
           {disc({0, -0.58f}, 0.19f), Accent}},
          Aslant}},
        {"purse",
         {{{oval({0, 0.25f}, 0.78f, 0.64f) |
            polygon({{-0.15f, -0.35f}, {-0.48f, -0.82f}, {0.48f, -0.82f}, {0.15f, -0.35f}}, 0.05f)},
           {line({-0.3f, -0.4f}, {0.3f, -0.4f}, 0.07f), Gold},
           {sign("coin", {0, 0.28f}, 0.36f), Gold, Flat}}}},
        {"pouch",
         {{{sign("gem", {0, -0.55f}, 0.45f), Accent},
           {oval({0, 0.35f}, 0.8f, 0.55f) | box({0, -0.2f}, 1.05f, 0.26f, 0.1f)},
           {line({-0.5f, -0.04f}, {0.5f, -0.04f}, 0.05f) | line({0.2f, 0}, {0.35f, 0.4f}, 0.04f), Gold}}}},
        {"gift",
         {{{paired(placed(oval({}, 0.3f, 0.17f), {0.28f, -0.66f}, 1, -30)), Gold},
           {box({0, 0.3f}, 1.3f, 1.05f, 0.05f)},
           {box({0, -0.3f}, 1.55f, 0.36f, 0.06f)},
           {box({0, 0.17f}, 0.26f, 1.3f), Gold}}}},
        {"chest",
         {{{box({0, 0.35f}, 1.65f, 0.8f, 0.05f)},
           {box({0, -0.1f}, 1.65f, 1.1f, 0.35f) & above(-0.05f)},
           {paired(box({0.52f, 0.06f}, 0.15f, 1.38f)) | box({}, 0.34f, 0.42f, 0.08f), Gold},
           {rod(-0.05f, 0.08f, 0.05f), Dark, Flat}}}},
        {"card",
         {{{box({-0.1f, 0.05f}, 1.25f, 1.6f, 0.1f), Paper},
           {sign("person", {-0.1f, -0.2f}, 0.42f) | box({-0.15f, 0.52f}, 0.8f, 0.08f), Main, Flat},
           {line({0.85f, -0.55f}, {0.45f, 0.35f}, 0.07f), Accent},
           {polygon({{0.36f, 0.3f}, {0.55f, 0.38f}, {0.3f, 0.7f}}, 0.02f), Dark}}}},
        {"banner",
         {{{line({-0.62f, -0.88f}, {-0.62f, 0.92f}, 0.05f), Wood},
           {polygon({{-0.55f, -0.78f}, {0.85f, -0.78f}, {0.55f, -0.25f}, {0.85f, 0.28f}, {-0.55f, 0.28f}})},
           {sign("shield", {0, -0.25f}, 0.34f), Paper, Flat}}}},
    };
}

// Outlines that are used more than once are named first, then placed with a size and an angle of
// their own, so a change to one reaches each copy.
Things materials() {
    const Shape rock = polygon({{-0.85f, 0.55f},
                                {-0.65f, -0.25f},
                                {-0.1f, -0.7f},
                                {0.55f, -0.45f},
                                {0.88f, 0.3f},
                                {0.5f, 0.72f},
                                {-0.4f, 0.72f}},
                               0.03f);
    // Its point is at -1 and its flat foot at 0.6, so it is not centred: turning it about (0, 0)
    // swings the point further than the foot.
    const Shape prism = polygon({{0, -1}, {0.28f, -0.6f}, {0.22f, 0.6f}, {-0.22f, 0.6f}, {-0.28f, -0.6f}});
    const Shape scale = polygon(
        {{-0.6f, -0.6f}, {0, -0.8f}, {0.6f, -0.6f}, {0.55f, 0.2f}, {0, 0.85f}, {-0.55f, 0.2f}}, 0.08f);
    // The log's cut face has a half width of 0.31 to match the trunk's 0.62. The ingot's front and
    // top share the edge at -0.1 between -0.62 and 0.62, and moving one alone would open a gap.
    // The cloth's roll, from -0.7 to -0.14, hides the top of the hanging piece at -0.3. The
    // crystal's middle foot, at 0.1 + 1.05 * 0.6 = 0.73, disappears behind the oval from 0.6 to
    // 0.92.
    return {
        {"ore",
         {{{rock},
           {polygon({{-0.6f, -0.2f}, {-0.1f, -0.62f}, {0.1f, -0.05f}}), Shine, Flat},
           {disc({0.4f, 0.05f}, 0.14f) | disc({-0.3f, 0.35f}, 0.12f) | disc({0.15f, 0.48f}, 0.08f),
            Accent}}}},
        {"meteor",
         {{{placed(symbolOf("flame"), {0, -0.15f}, 0.95f), Accent},
           {placed(rock, {0, 0.35f}, 0.55f)},
           {sign("spark", {0, 0.35f}, 0.25f), Paper, Flat}},
          Aslant}},
        {"log",
         {{{box({}, 0.62f, 1.6f, 0.12f) | line({0.2f, -0.1f}, {0.5f, -0.4f}, 0.09f)},
           {line({-0.12f, -0.6f}, {-0.12f, 0.1f}, 0.015f) | line({0.1f, -0.2f}, {0.1f, 0.4f}, 0.015f), Dark,
            Flat},
           {oval({0, 0.72f}, 0.31f, 0.22f), Paper},
           {hoop({0, 0.72f}, 0.13f, 0.09f), Wood, Flat}},
          Aslant}},
        {"hide",
         {{{oval({}, 0.55f, 0.85f) | paired(line({0.3f, -0.35f}, {0.72f, -0.62f}, 0.16f) |
                                            line({0.3f, 0.35f}, {0.72f, 0.65f}, 0.16f))},
           {oval({0, -0.35f}, 0.34f, 0.06f) | oval({}, 0.42f, 0.06f) | oval({0, 0.35f}, 0.34f, 0.06f), Accent,
            Flat}}}},
        {"cloth",
         {{{polygon({{-0.7f, -0.3f}, {0.6f, -0.3f}, {0.75f, 0.78f}, {0.1f, 0.62f}, {-0.55f, 0.8f}}, 0.02f)},
           {sign("flower", {0, 0.28f}, 0.26f), Accent, Flat},
           {box({0, -0.42f}, 1.6f, 0.56f, 0.24f)},
           {oval({0.66f, -0.42f}, 0.17f, 0.27f), Accent}}}},
        {"ingot",
         {{{polygon({{-0.62f, -0.1f}, {0.62f, -0.1f}, {0.9f, 0.55f}, {-0.9f, 0.55f}}, 0.03f)},
           {polygon({{-0.42f, -0.5f}, {0.42f, -0.5f}, {0.62f, -0.1f}, {-0.62f, -0.1f}}, 0.03f)},
           {polygon({{-0.38f, -0.46f}, {0.38f, -0.46f}, {0.54f, -0.14f}, {-0.54f, -0.14f}}), Shine, Flat},
           {sign("spark", {0, 0.24f}, 0.22f), Accent, Flat}}}},
        {"scale",
         {{{placed(scale, {-0.3f, -0.15f}, 0.8f, 20), Accent},
           {placed(scale, {0.2f, 0.1f}, 0.9f, -10)},
           {line({0.12f, -0.4f}, {0.28f, 0.55f}, 0.04f), Shine, Flat}}}},
        {"dust",
         {{{polygon({{-0.85f, 0.62f}, {0, -0.25f}, {0.85f, 0.62f}}, 0.1f)},
           {sign("spark", {-0.5f, -0.4f}, 0.22f) | sign("spark", {0.45f, -0.55f}, 0.3f), Paper, Flat},
           {disc({-0.2f, 0.35f}, 0.05f) | disc({0.1f, 0.1f}, 0.05f) | disc({0.35f, 0.48f}, 0.05f), Shine,
            Flat}}}},
        {"shards",
         {{{placed(prism, {-0.42f, 0.15f}, 0.65f, -35)},
           {placed(prism, {0.4f, 0}, 0.75f, 25)},
           {line({0.52f, -0.4f}, {0.25f, 0.25f}, 0.04f), Shine, Flat}}}},
        {"crystal",
         {{{paired(placed(prism, {0.42f, 0.28f}, 0.68f, 32))},
           {placed(prism, {0, 0.1f}, 1.05f)},
           {line({-0.08f, -0.55f}, {-0.06f, 0.45f}, 0.05f), Shine, Flat},
           {oval({0, 0.76f}, 0.62f, 0.16f), Accent}}}},
    };
}

// Each stat has its cut: a rim, a table and a gleam.
Things gems() {
    // The outline is shrunk about (0, 0), so it must be drawn around that point. The light copy at
    // 0.58 is mostly covered by the one at 0.5, and a bright line remains. The shift of 0.03
    // widens it at the top: for the round gem it is 0.493 - 0.395 = 0.098 there and 0.493 - 0.455
    // = 0.038 at the bottom.
    const auto cut = [](const Shape& outline) {
        return Thing{{{outline},
                      {placed(outline, {}, 0.58f), Shine, Flat},
                      {placed(outline, {0, 0.03f}, 0.5f), Main, Flat},
                      {sign("spark", {-0.3f, -0.32f}, 0.3f), Paper, Flat}}};
    };
    // The square gem's corners would lie 1.1 from the middle, but the second square, turned by 45
    // degrees, ends at 0.925 and trims them, which leaves eight sides.
    return {
        {"gem_heart", cut(symbolOf("heart"))},
        {"gem_point", cut(polygon({{0, -0.95f}, {0.9f, 0.62f}, {-0.9f, 0.62f}}, 0.06f))},
        {"gem_square", cut(box({}, 1.55f, 1.55f) & placed(box({}, 1.85f, 1.85f), {}, 1, 45))},
        {"gem_rhombus", cut(polygon({{0, -1}, {0.68f, 0}, {0, 1}, {-0.68f, 0}}, 0.04f))},
        {"gem_round", cut(disc({}, 0.85f))},
        {"gem_star", cut(symbolOf("star"))},
    };
}

}  // namespace

// An unknown name throws. The reference points into a static map that does not change once it is
// built, so paintParts can hold it without a copy.
const Thing& thingOf(const std::string& name) {
    // Built once, on the first call. The families ask symbolOf for symbols, and the language does
    // not fix the order in which static objects of different files are set up, so a global map
    // could be built too early.
    static const Things all = [] {
        Things things;
        // merge leaves behind an entry whose name is already taken, without an error. A second
        // "bow" among the clothes would be lost to the weapon, so names must differ across
        // families. A new family must join this list to be found.
        for (auto* family : {weapons, clothes, treasures, provisions, tools, materials, gems})
            things.merge(family());
        return things;
    }();
    const auto found = all.find(name);
    if (found == all.end()) throw std::runtime_error("There is no thing \"" + name + "\"");
    return found->second;
}
