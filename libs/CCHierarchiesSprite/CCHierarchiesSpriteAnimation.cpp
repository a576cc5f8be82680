/*
 * Reads an animation file into tables and works out which poses stand on a given frame. Frames are
 * numbered through the whole file, and an animation is a named range of them that includes both
 * ends. The constructor fills the tables in a fixed order and stops at the first required section
 * that isn't there, leaving the later ones empty. getFrameElementsAtIndex() then searches the key
 * frames of each layer and blends neighbouring poses with Element::lerp(), and
 * Element::transform() turns a pose into the matrix by which a picture is placed.
 */
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteAnimation.h"

#include <algorithm>
#include <cmath>

#include "libs/CCHierarchiesSprite/Xml.h"

namespace {

using Animations = CCHierarchiesSpriteAnimation;

constexpr float Radians = 0.017453292519943295f;
constexpr float Degrees = 57.29577951308232f;

float mix(float from, float to, float t) { return from + t * (to - from); }

// Between two angles on the shorter way round.
float turn(float from, float to, float t) {
    // Each angle becomes the point (cos, sin) of its half, and the blend runs along the arc
    // between the two points. From 350 to 10 at t = 0.5 the halves are 175 and 5; the second is
    // flipped to 185, the middle is 180, and doubled that is a full turn, the same as 0. Results
    // may thus differ from the expected angle by whole turns.
    const float halfFrom = from * Radians / 2, halfTo = to * Radians / 2;
    float cosTo = std::cos(halfTo), sinTo = std::sin(halfTo);
    float dot = std::cos(halfFrom) * cosTo + std::sin(halfFrom) * sinTo;
    // The opposite point stands for the same angle, a full turn further. Taking it when the two
    // lie more than a quarter circle apart gives the shorter way.
    if (dot < 0) cosTo = -cosTo, sinTo = -sinTo, dot = -dot;
    float shareFrom = 1 - t, shareTo = t;
    // For nearly equal angles the sine below would come close to 0 as a divisor; plain shares are
    // exact enough there.
    if (1 - dot > 0.001f) {
        const float angle = std::acos(dot);
        shareFrom = std::sin(shareFrom * angle) / std::sin(angle);
        shareTo = std::sin(shareTo * angle) / std::sin(angle);
    }
    // atan2 needs only the direction, so the blended point need not lie on the circle. If either
    // angle is NaN the result is NaN, which lerp() makes use of.
    return 2 * Degrees *
           std::atan2(shareFrom * std::sin(halfFrom) + shareTo * sinTo,
                      shareFrom * std::cos(halfFrom) + shareTo * cosTo);
}

Animations::Channel mixChannel(const Animations::Channel& from, const Animations::Channel& to, float t) {
    // The amount is cut to a whole number: halfway from 0 to 5 gives 2.
    return {mix(from.percent, to.percent, t),
            static_cast<int>(mix(static_cast<float>(from.amount), static_cast<float>(to.amount), t))};
}

bool readElement(const XmlNode& node, Animations::Element& e) {
    // Only the rotation may come out as NaN; lerp() takes that as the sign that the skews alone
    // describe the turn.
    return XmlEntry(node)
        .read("symbolIndex", e.symbolIndex)
        .read("x", e.x)
        .read("y", e.y)
        .read("anchorX", e.anchorX)
        .read("anchorY", e.anchorY)
        .read("scaleX", e.scaleX)
        .read("scaleY", e.scaleY)
        .readNumberOrNan("rotation", e.rotation)
        .read("skewX", e.skewX)
        .read("skewY", e.skewY)
        .read("depth", e.depth)
        .read("color_alpha_percent", e.alpha.percent)
        .read("color_alpha_amount", e.alpha.amount)
        .read("color_red_percent", e.red.percent)
        .read("color_red_amount", e.red.amount)
        .read("color_green_percent", e.green.percent)
        .read("color_green_amount", e.green.amount)
        .read("color_blue_percent", e.blue.percent)
        .read("color_blue_amount", e.blue.amount)
        .isComplete();
}

bool readKeyFrame(const XmlNode& node, Animations::KeyFrame& key) {
    if (!XmlEntry(node)
             .read("id", key.id)
             .read("duration", key.duration)
             .read("isMotion", key.isMotion)
             .isComplete())
        return false;
    // Reached only when the key frame's own attributes are complete; otherwise its elements aren't
    // read.
    key.elements = readEntries<Animations::Element>(node, "Element", readElement);
    return true;
}

bool readLayer(const XmlNode& node, Animations::Layer& layer) {
    if (!XmlEntry(node).read("name", layer.name).isComplete()) return false;
    layer.keyFrames = readEntries<Animations::KeyFrame>(node, "KeyFrame", readKeyFrame);
    return true;
}

bool readItem(const XmlNode& node, Animations::Item& item) {
    // The dye part is given as an index into the same list of items, so the order of that list
    // matters.
    return XmlEntry(node)
        .read("name", item.name)
        .read("left", item.left)
        .read("bottom", item.bottom)
        .read("dyeingPartItemIndex", item.dyeingPartItemIndex)
        .isComplete();
}

bool readSymbol(const XmlNode& node, Animations::Symbol& symbol) {
    return XmlEntry(node)
        .read("name", symbol.name)
        .read("defaultItemIndex", symbol.defaultItemIndex)
        .isComplete();
}

bool readAnimation(const XmlNode& node, Animations::Animation& animation) {
    const bool isComplete = XmlEntry(node)
                                .read("name", animation.name)
                                .read("startFrameIndex", animation.startFrameIndex)
                                .read("endFrameIndex", animation.endFrameIndex)
                                .read("loop", animation.loop)
                                .isComplete();
    // The start is set right first, since the end is measured against it: -3 to -1 becomes 0 to 0.
    // Every range therefore has at least one frame.
    animation.startFrameIndex = std::max(0, animation.startFrameIndex);
    animation.endFrameIndex = std::max(animation.startFrameIndex, animation.endFrameIndex);
    return isComplete;
}

// Events and messages look alike.
template <class Entry>
bool readNote(const XmlNode& node, Entry& entry) {
    // In a message frameId holds the kind of message and not a frame;
    // CCHierarchiesSprite::message() compares it that way.
    return XmlEntry(node).read("frameId", entry.frameId).read("content", entry.content).isComplete();
}

}  // namespace

std::uint8_t Animations::Channel::value() const {
    // The share is a fraction of 1, and the amount is added on top: 0.5 and 20 give 147.5, stored
    // as 147. The limits are applied before the cast, because a float outside the byte's range has
    // no defined result.
    const float value = percent * 255 + static_cast<float>(amount);
    return value > 0 ? static_cast<std::uint8_t>(std::min(value, 255.f)) : 0;  // Also when it is no number.
}

Animations::Element Animations::Element::lerp(const Element& to, float t) const {
    // Starting from a copy, the symbol, the anchor and the depth stay those of the earlier pose;
    // only what is set below is blended.
    Element e = *this;
    e.x = mix(x, to.x, t), e.y = mix(y, to.y, t);
    e.scaleX = mix(scaleX, to.scaleX, t), e.scaleY = mix(scaleY, to.scaleY, t);
    // Must come before the skews, which choose their way of blending by this result.
    e.rotation = turn(rotation, to.rotation, t);
    // The skews tell themselves how far they turn; only without a rotation they take the shorter way.
    float (*const between)(float, float, float) = std::isnan(e.rotation) ? turn : mix;
    // With a rotation, a skew from 0 to 720 passes 360 halfway and so makes its full turns; the
    // shorter way would see no movement at all.
    e.skewX = between(skewX, to.skewX, t), e.skewY = between(skewY, to.skewY, t);
    e.alpha = mixChannel(alpha, to.alpha, t), e.red = mixChannel(red, to.red, t);
    e.green = mixChannel(green, to.green, t), e.blue = mixChannel(blue, to.blue, t);
    return e;
}

Transform Animations::Element::transform(const Item& item) const {
    // Only the length of a scale counts: what is mirrored is skewed by 180°.
    const float width = std::abs(scaleX), height = std::abs(scaleY);
    // (a, b) is where the picture's x axis points and (c, d) its y axis, in the file's directions.
    // The rotation isn't used: the skews carry the whole turn.
    const float a = width * std::cos(skewY * Radians), b = width * std::sin(skewY * Radians);
    const float c = -height * std::sin(skewX * Radians), d = height * std::cos(skewX * Radians);
    // The picture's lower left corner as seen from the anchor, which itself lands on the element's
    // x and y. With scale 1, no skew, anchor (0, 0), left -10 and bottom 20, an element at (100,
    // 50) puts that corner at (90, -70) on the stage.
    const float left = item.left - anchorX, bottom = item.bottom - anchorY;
    // The file's y runs downwards, the stage's upwards.
    return {a, -b, -c, d, left * a + bottom * c + x, -(left * b + bottom * d + y)};
}

CCHierarchiesSpriteAnimation::CCHierarchiesSpriteAnimation(const std::string& path) {
    const XmlFile file(path);
    const XmlNode* root = file.find("Hierarchies");
    // Each early return leaves a usable object with empty tables. An empty list of symbols is what
    // CCHierarchiesSprite takes as the sign of a broken file.
    if (!root || !XmlEntry(*root).read("version", m_version).read("frameRate", m_frameRate).isComplete())
        return;
    // getSeconds() divides by this.
    m_frameRate = std::max(1, m_frameRate);
    const XmlNode* list = file.find("items", root);
    if (!list) return;
    m_items = readEntries<Item>(*list, "Item", readItem);
    if (!(list = file.find("symbols", root))) return;
    m_symbols = readEntries<Symbol>(*list, "Symbol", readSymbol);
    if (!(list = file.find("anims", root))) return;
    m_animations = readEntries<Animation>(*list, "Animation", readAnimation);
    // Noted before the sort below, after which the order of the file is lost. getActionEvent()
    // depends on it.
    if (!m_animations.empty()) m_firstAnimation = m_animations[0].name;
    for (const Animation& animation : m_animations)
        m_lastFrame = std::max(m_lastFrame, animation.endFrameIndex);
    // Of two with one name the first counts.
    std::ranges::stable_sort(m_animations, {}, &Animation::name);
    // Only neighbours are compared, hence the sort; as it is stable, the one that came first in
    // the file is kept.
    const auto doubles = std::ranges::unique(m_animations, {}, &Animation::name);
    m_animations.erase(doubles.begin(), doubles.end());
    if (!(list = file.find("events", root))) return;
    m_events = readEntries<Event>(*list, "Event", readNote<Event>);
    // Messages are optional: without them the layers are still read.
    if ((list = root->first_node("msgs"))) m_msgs = readEntries<Msg>(*list, "Msg", readNote<Msg>);
    if ((list = file.find("layers", root))) m_layers = readEntries<Layer>(*list, "Layer", readLayer);
}

double CCHierarchiesSpriteAnimation::getSeconds(const Animation& animation) const {
    // Both ends count, hence the 1: frames 10 to 33 at 24 frames a second last exactly one second.
    return static_cast<double>(animation.endFrameIndex - animation.startFrameIndex + 1) / m_frameRate;
}

const Animations::Animation* CCHierarchiesSpriteAnimation::getAnimationByName(std::string_view name) const {
    const auto found = std::ranges::find(m_animations, name, &Animation::name);
    return found == m_animations.end() ? nullptr : &*found;
}

const Animations::Event* CCHierarchiesSpriteAnimation::getEventByFrameId(int frame) const {
    // Of several events on one frame only the first in the file is found.
    const auto found = std::ranges::find(m_events, frame, &Event::frameId);
    return found == m_events.end() ? nullptr : &*found;
}

int CCHierarchiesSpriteAnimation::getItemByNameReturnIndex(std::string_view name) const {
    // The index is the one by which slots, dye parts and texture pieces refer to an item, so
    // m_items must keep the order of the file.
    const auto found = std::ranges::find(m_items, name, &Item::name);
    return found == m_items.end() ? -1 : static_cast<int>(found - m_items.begin());
}

std::vector<Animations::Element> CCHierarchiesSpriteAnimation::getFrameElementsAtIndex(int frame) const {
    std::vector<Element> elements;
    if (!hasFrame(frame)) return elements;
    // The list runs from back to front: the file's last layer comes first, and its first layer
    // ends up on top when the quads are drawn in order.
    for (auto layer = m_layers.rbegin(); layer != m_layers.rend(); ++layer) {
        const auto key = std::ranges::find_if(layer->keyFrames,
                                              [frame](const KeyFrame& each) { return each.contains(frame); });
        // A layer may be empty on this frame; then it adds nothing.
        if (key == layer->keyFrames.end()) continue;
        const auto next = key + 1;
        // Only a single element can be matched with a single successor. A duration of 1 is left
        // out because the division below would be by zero, and the next key frame is tested for
        // existence before it is looked into.
        const bool isTween = key->isMotion && key->duration != 1 && key->elements.size() == 1 &&
                             next != layer->keyFrames.end() && next->elements.size() == 1;
        if (isTween) {
            // Its last frame already shows the next pose.
            const float t = static_cast<float>(frame - key->id) / static_cast<float>(key->duration - 1);
            // For a key frame at 10 with a duration of 5, frame 12 gives t = 0.5 and frame 14
            // gives t = 1.
            elements.push_back(key->elements[0].lerp(next->elements[0], t));
        } else {
            // Without a tween the poses stand unchanged for the whole key frame.
            elements.insert(elements.end(), key->elements.begin(), key->elements.end());
        }
    }
    return elements;
}

std::optional<Animations::ActionEvent> CCHierarchiesSpriteAnimation::getActionEvent(
    std::string_view animation, std::string_view content) const {
    // Answers only for the animation that came first in the file; any other name gives nothing,
    // even if it exists.
    const Animation* range = animation == m_firstAnimation ? getAnimationByName(animation) : nullptr;
    if (!range || content.empty()) return std::nullopt;
    for (const Event& event : m_events) {
        const bool isWithin =
            event.frameId >= range->startFrameIndex && event.frameId <= range->endFrameIndex;
        // Gives the length in steps and the event's distance from the start: in a range from 10 to
        // 30 an event at 22 gives 20 and 12. The length is at least 1, also for a range of a
        // single frame. If several events fit, the first in the file counts.
        if (isWithin && event.content == content)
            return ActionEvent{std::max(1, range->endFrameIndex - range->startFrameIndex),
                               event.frameId - range->startFrameIndex};
    }
    return std::nullopt;
}
