/*
 * Lays a shade over the stage with holes and rings around its targets, and decides which places
 * take a touch. instance() keeps one tutorial for the present overlay. show() attaches it, and
 * after the delay appear() lays it out and fades it in. lay() measures the targets first, because
 * spotlights, indicators and takes() all rely on those rectangles. hide() fades everything out but
 * leaves the node attached; destroy() also gives up the slot and has the node removed.
 */
#include "libs/UI/UITutorial.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ClipNode.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/input/Touch.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

constexpr int Priority = -9990, ShadeOpacity = 178;
constexpr double FadeTime = 0.5;

// A tenth more; but the ring must clear a small button, and stay close to a long row.
float withMargin(float length) { return length + std::clamp(length / 10, 24.f, 32.f); }
// A round ring has to go around the corners, too.
float withRoundMargin(float length) { return length + std::clamp(length * 0.4f, 24.f, 80.f); }

// Where an indicator sits on its target, by direction. It taps away from the target and back.
struct Seat {
    bool mirrored;
    // The point of the indicator that is put on `place`.
    Vec2 anchor;
    Vec2 place;  // Share of the target's rectangle.
    Vec2 tap;
};
// Both ways at once this makes a step of about 10, as long as the straight ones.
constexpr float Slant = 7.07f;
// Indexed by a target's direction, so the order counts. Direction 0 puts the indicator's upper
// right corner on the target's lower left one and taps down to the left. In the mirrored seats the
// flip makes the indicator extend to the right of its anchor.
constexpr Seat Seats[] = {
    {false, {1, 1}, {0, 0}, {-Slant, -Slant}},  {false, {1, 0.5f}, {0, 0.5f}, {-10, 0}},
    {false, {1, 0}, {0, 1}, {-Slant, Slant}},   {false, {1, 0}, {0.5f, 1}, {-Slant, Slant}},
    {true, {1, 0}, {0.5f, 1}, {Slant, Slant}},  {true, {1, 0}, {1, 1}, {Slant, Slant}},
    {true, {1, 0.5f}, {1, 0.5f}, {10, 0}},      {true, {1, 1}, {1, 1}, {Slant, -Slant}},
    {true, {1, 1}, {0.5f, 0}, {Slant, -Slant}}, {false, {1, 1}, {0.5f, 0}, {-Slant, -Slant}},
};

// The present tutorial, and the overlay of the stage that it belongs to.
struct Slot {
    Ref<UITutorial> tutorial;
    Weak<Node> overlay;
};

Slot& slot() {
    static Slot present;
    return present;
}

// The node's upright rectangle in the world, a point smaller or larger at its left and lower edge.
Rect rectOf(const Node& node, float inset) {
    Vec2 scale{node.scaleX(), node.scaleY()};
    // The size has to be scaled by every node above, as only the position goes through toWorld().
    // Rotation is not considered. The node must have a parent.
    for (const Node* above = node.parent(); above; above = above->parent())
        scale = {scale.x * above->scaleX(), scale.y * above->scaleY()};
    const Vec2 anchor = node.isPlacedByAnchor() ? node.anchor() : Vec2{};
    const Vec2 place = node.parent()->toWorld(node.position());
    const Size size{scale.x * node.size().width, scale.y * node.size().height};
    // The corner moves by the inset and the size shrinks by as much, so the right and upper edges
    // stay where they are.
    return {place.x - size.width * anchor.x + inset, place.y - size.height * anchor.y + inset,
            size.width - inset, size.height - inset};
}

bool isLit(const UITutorialTarget& target) {
    return target.node && target.spotlight && target.spotlight->size().width > 0;
}

// The middle of the line that a ring's picture has around its box.
std::vector<Vec2> outlineOf(const Rect& ring, bool isRound) {
    constexpr float Inset = 7, Corner = 11, RoundInset = 0.04f;
    constexpr int Steps = 12;  // To a quarter.
    const Vec2 middle = ring.middle();
    // Half the ring less the inset: a ring of 100 x 60 with corners gives 43 x 23, a round one 46
    // x 27.6.
    const float width = ring.width / 2 - (isRound ? RoundInset * ring.width : Inset),
                height = ring.height / 2 - (isRound ? RoundInset * ring.height : Inset);
    // A round outline is all curve, so its four quarters form one ellipse. Otherwise a corner is
    // never larger than the half side it sits on.
    const Vec2 curve =
        isRound ? Vec2{width, height} : Vec2{std::min(Corner, width), std::min(Corner, height)};
    std::vector<Vec2> outline;
    for (int quarter = 0; quarter < 4; ++quarter)
        for (int step = 0; step <= Steps; ++step) {
            // Runs counterclockwise from the right. Each quarter includes both of its ends, and
            // the straight sides arise where the end of one is joined to the start of the next.
            const float angle = (quarter + step / static_cast<float>(Steps)) * std::numbers::pi_v<float> / 2;
            const float right = quarter == 0 || quarter == 3 ? 1.f : -1.f, up = quarter < 2 ? 1.f : -1.f;
            outline.push_back(middle + Vec2{right * (width - curve.x) + curve.x * std::cos(angle),
                                            up * (height - curve.y) + curve.y * std::sin(angle)});
        }
    return outline;
}

}  // namespace

UITutorial::UITutorial() : m_container(make<Node>()) {
    addChild(m_container);
    setVisible(false);
    setTouchPriority(Priority);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

UITutorial* UITutorial::instance() {
    Node* overlay = Director::instance().overlay();
    // A tutorial belongs to its overlay; once the director has another, a new one takes its place.
    if (!slot().tutorial || slot().overlay.get() != overlay) slot() = {make<UITutorial>(), overlay};
    return slot().tutorial;
}

void UITutorial::show(double delay) {
    Node* overlay = Director::instance().overlay();
    // During the delay it already has a parent, so a second call does not start another.
    if (m_shown || parent() || !overlay) return;
    overlay->addChild(this, -1);  // What has just been said in a toast stays readable.
    Director::instance().touches().overtake();
    once(delay, "appear", [this] { appear(); });
}

void UITutorial::hide(double duration) {
    if (!m_shown) return;
    m_hiding = true;
    // At once, not after the fade: from here on takes() no longer looks at the targets.
    m_shown = false;
    // Also ends the fading in and the endless tapping of the indicators.
    UITool::stopAllActionsWith(this);
    UITool::walk(*this, [&](Node& node) { node.run(act::fadeTo(duration, 0)); });
    run(act::sequence({act::wait(duration), act::hide(), act::call([this] {
                           m_hiding = false;
                           // destroy() may have been called during the fade, and then leaves the
                           // removal to this.
                           if (m_destroyPending) removeFromParent();
                       })}));
}

void UITutorial::destroy(double duration) {
    // The slot may hold the last reference, and it is cleared below.
    const Ref<UITutorial> keep(this);
    m_destroyPending = true;
    if (slot().tutorial == this) slot().tutorial = nullptr;
    // A shown tutorial fades first, and one that is already fading is removed when that ends. One
    // that still waits for its delay goes at once.
    if (m_shown)
        hide(duration);
    else if (!m_hiding)
        removeFromParent();
}

bool UITutorial::takes(Vec2 place) const {
    // If m_block is set, a clickable target is a gap in what is taken; if not, it is the only
    // thing taken. Before the tutorial appears and while it fades out, m_block alone decides.
    if (m_shown)
        for (const UITutorialTarget& target : m_targets)
            if (target.clickable && target.rect.width > 0 && target.rect.contains(place)) return !m_block;
    return m_block;
}

void UITutorial::appear() {
    m_shown = true;
    // Measured only now, so that the rings fit where the targets are after the delay.
    lay();
    if (m_whenShown) m_whenShown();
    setVisible(true);
    UITool::setOpacityWith(this, 0);
    UITool::fadeInWith(this, FadeTime);
    if (!m_shadeLayer) return;
    // The fade above would take the shade to full opacity like the rest; it is stopped in favour
    // of one that ends at 178 of 255.
    m_shadeLayer->stopActions();
    m_shadeLayer->run(act::fadeTo(FadeTime, ShadeOpacity));
}

void UITutorial::lay() {
    m_container->removeAllChildren();
    m_shadeLayer = nullptr;
    for (UITutorialTarget& target : m_targets) {
        // A target that has left its parent cannot be measured; without its node it gets neither
        // ring nor hole.
        if (!target.node || !target.node->parent()) {
            target.node = nullptr;
            continue;
        }
        target.rect = rectOf(*target.node, m_block ? 1.f : -1.f);
        if (isLit(target)) placeSpotlight(target);
        if (target.indicator) placeIndicator(target);
    }
    const bool hasLight = std::ranges::any_of(m_targets, isLit);
    if (m_shade || hasLight) {
        m_shadeLayer = make<ColorLayer>(Color{0, 0, 0}, 128);
        if (hasLight) {
            Ref<ClipNode> clip = make<ClipNode>(holes());
            // Inverted, the shade shows everywhere but in the holes.
            clip->setInverted(true);
            clip->addChild(m_shadeLayer);
            m_container->addChild(clip);
        } else {
            m_container->addChild(m_shadeLayer);
        }
    }
    // Added after the shade so that the rings lie above it, and the indicators above the rings.
    for (const UITutorialTarget& target : m_targets)
        if (isLit(target)) m_container->addChild(ringOf(target));
    for (const UITutorialTarget& target : m_targets)
        if (target.indicator) m_container->addChild(target.indicator);
}

void UITutorial::placeSpotlight(UITutorialTarget& target) {
    // A target 100 wide gets a ring of 124 with corners, or of 140 if it is round.
    const auto lit = target.isRound ? withRoundMargin : withMargin;
    target.spotlight->setSize({lit(target.rect.width), lit(target.rect.height)});
    target.spotlight->setAnchor({0.5f, 0.5f});
    target.spotlight->setPosition(target.rect.middle());
}

// The holes in the shade, without that of `except`.
Ref<Shape> UITutorial::holes(const UITutorialTarget* except) const {
    const Ref<Shape> holes = make<Shape>();
    for (const UITutorialTarget& target : m_targets)
        if (&target != except && isLit(target))
            holes->addPolygon(outlineOf(target.spotlight->box(), target.isRound), {});
    return holes;
}

// Rings that meet become one around all that they light.
Ref<Node> UITutorial::ringOf(const UITutorialTarget& target) const {
    if (m_targets.size() < 2) return target.spotlight;
    // Each ring is left out where it crosses the hole of another, so only the outer line of the
    // group remains.
    const Ref<ClipNode> clip = make<ClipNode>(holes(&target));
    clip->setInverted(true);
    clip->addChild(target.spotlight);
    return clip;
}

void UITutorial::placeIndicator(UITutorialTarget& target) {
    // A direction outside the table leaves the indicator where it is, without tapping.
    if (target.direction < 0 || target.direction >= static_cast<int>(std::size(Seats))) return;
    const Seat& seat = Seats[target.direction];
    Node& indicator = *target.indicator;
    // Set rather than multiplied, so that laying out again does not flip it back.
    if (seat.mirrored) indicator.setScale(-1, indicator.scaleY());
    indicator.setAnchor(seat.anchor);
    indicator.setPosition(target.rect.origin() + target.rect.size().at(seat.place));
    // The second step undoes the first exactly, so the indicator does not drift however long it
    // taps.
    indicator.run(act::forever(act::sequence({act::moveBy(0.2, seat.tap), act::moveBy(0.2, seat.tap * -1)})));
}
