/*
 * Maps property names to the calls they make on a node, and parses the values for those calls.
 * SceneValue::read() keeps the whole text along with the numbers it starts with, and an entry of
 * the table takes whichever form it needs. Most entries test the node's class through with(), so a
 * property that doesn't suit the node does nothing. Entries that end in `true` glide: Timelines
 * blends their numbers between two keys, while the others switch at a key.
 */
#include <algorithm>
#include <cstdlib>

#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/Row.h"
#include "engine/Sprite.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "engine/scene/ParsedScene.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

namespace {

constexpr float LargestNumber = 1e8;  // Above every z order, and still an int.

// Calls the function only when the node is a T or derived from it, so an entry can try several
// classes in a row.
template <class T, class Function>
void with(Node& node, Function function) {
    if (T* kind = dynamic_cast<T*>(&node)) function(*kind);
}

// Makes a new sprite only once the node has proved to be a menu item.
void setFace(Node& node, MenuItem::Face face, const std::string& picture) {
    with<MenuItem>(node, [&](MenuItem& item) { item.setFace(face, Sprite::create(picture)); });
}

// Every property that a line may have, in the order in which they take effect.
const ScenePropertyKind PropertyKinds[] = {
    {"picture",
     [](Node& node, const SceneValue& value) {
         with<Sprite>(node, [&](Sprite& sprite) { sprite.setPicture(value.text); });
         with<NineSlice>(node, [&](NineSlice& slice) {
             slice.setPicture(Picture::find(value.text));
             // The slice first takes the size of its picture. `size` comes further down the table,
             // so a line that has both ends up with its own size.
             if (slice.picture()) slice.setSize(slice.picture()->size());
         });
         with<Bar>(node, [&](Bar& bar) { bar.setPicture(Picture::find(value.text)); });
         setFace(node, MenuItem::Normal, value.text);
     }},
    {"selected", [](Node& node, const SceneValue& value) { setFace(node, MenuItem::Selected, value.text); }},
    {"disabled", [](Node& node, const SceneValue& value) { setFace(node, MenuItem::Disabled, value.text); }},
    {"insets",
     [](Node& node, const SceneValue& value) {
         // Sets the picture that the slice already has once more, now with insets. That is why
         // this entry has to follow `picture`, which passes none.
         with<NineSlice>(node, [&](NineSlice& slice) {
             slice.setPicture(slice.picture(),
                              {value.numbers[0], value.numbers[1], value.numbers[2], value.numbers[3]});
         });
     }},
    {"font",
     [](Node& node, const SceneValue& value) {
         with<BitmapLabel>(node, [&](BitmapLabel& label) { label.setFontFile(value.text); });
         with<Label>(node, [&](Label& label) {
             // Changes one field in a copy of the style, so the rest of it is handed back as it
             // was.
             Label::Style style = label.style();
             style.font = value.text;
             label.setStyle(std::move(style));
         });
     }},
    {"fontsize",
     [](Node& node, const SceneValue& value) {
         with<Label>(node, [&](Label& label) { label.setFontSize(value.numbers[0]); });
         with<EditBox>(node, [&](EditBox& box) { box.setFont("", value.numbers[0]); });
     }},
    {"room",
     [](Node& node, const SceneValue& value) {
         with<Label>(node, [&](Label& label) { label.setRoom(value.numbers[0]); });
     }},
    {"figures",
     [](Node& node, const SceneValue& value) {
         // Makes the same call as `room`, but for numbers. It comes later, so on a line with both
         // this is the last call.
         with<Label>(node, [&](Label& label) { label.setRoom(value.numbers[0], Label::Holds::Numbers); });
     }},
    {"align",
     [](Node& node, const SceneValue& value) {
         // Looks for the words anywhere in the text, so their order doesn't matter. A direction
         // that isn't named is centred: "left" alone means left and middle. If a value has both
         // "left" and "right", "left" wins.
         const auto has = [&](const char* word) { return value.text.find(word) != std::string::npos; };
         with<Label>(node, [&](Label& label) {
             label.setAlign(has("left")    ? AlignX::Left
                            : has("right") ? AlignX::Right
                                           : AlignX::Middle,
                            has("top")      ? AlignY::Top
                            : has("bottom") ? AlignY::Bottom
                                            : AlignY::Middle);
         });
         // A row takes the same words as fractions: "right" becomes 1, 0.5.
         with<Row>(node, [&](Row& row) { row.setAlign(value.side()); });
     }},
    {"gap",
     [](Node& node, const SceneValue& value) {
         with<Row>(node, [&](Row& row) { row.setGap(value.numbers[0]); });
     }},
    {"size",
     [](Node& node, const SceneValue& value) {
         // A label takes the value as the box for its text instead of the node's size, so only one
         // of the two calls may be made.
         if (auto* label = dynamic_cast<Label*>(&node))
             label->setBox(value.size());
         else
             node.setSize(value.size());
     },
     true},
    {"face",
     [](Node& node, const SceneValue& value) {
         with<MenuItem>(node, [&](MenuItem& item) {
             const Ref<NineSlice> face = NineSlice::create(value.text);
             // `size` has been applied by now, so with `size=200,60` the face is stretched to 200
             // by 60. An item that has no width yet leaves the face at its own size.
             if (item.size().width > 0) face->setSize(item.size());
             item.setFace(MenuItem::Normal, face);
         });
     }},
    {"dulls",
     [](Node& node, const SceneValue& value) {
         with<MenuItem>(node, [&](MenuItem& item) { item.setDullsWhenDisabled(value.isYes()); });
     }},
    {"at", [](Node& node, const SceneValue& value) { node.setPosition(value.point()); }, true},
    {"anchor", [](Node& node, const SceneValue& value) { node.setAnchor(value.point()); }, true},
    {"byanchor", [](Node& node, const SceneValue& value) { node.setPlacedByAnchor(value.isYes()); }},
    {"scale", [](Node& node, const SceneValue& value) { node.setScale(value.point().x, value.point().y); },
     true},
    {"rotation", [](Node& node, const SceneValue& value) { node.setRotation(value.numbers[0]); }, true},
    {"skew", [](Node& node, const SceneValue& value) { node.setSkew(value.pair()); }, true},
    {"color", [](Node& node, const SceneValue& value) { node.setColor(value.color()); }},
    {"opacity",
     [](Node& node, const SceneValue& value) { node.setOpacity(static_cast<int>(value.numbers[0])); }, true},
    {"visible", [](Node& node, const SceneValue& value) { node.setVisible(value.isYes()); }},
    {"flip",
     [](Node& node, const SceneValue& value) {
         with<Sprite>(node, [&](Sprite& sprite) {
             // A missing letter turns that flip off again: "xy" flips both ways, "x" only
             // sideways.
             sprite.setFlipX(value.text.find('x') != std::string::npos);
             sprite.setFlipY(value.text.find('y') != std::string::npos);
         });
     }},
    {"blend",
     [](Node& node, const SceneValue& value) {
         // Both numbers were limited when they were read, so the casts to int stay in range.
         const Blend blend{static_cast<int>(value.numbers[0]), static_cast<int>(value.numbers[1])};
         with<Sprite>(node, [&](Sprite& sprite) { sprite.setBlend(blend); });
         with<ColorLayer>(node, [&](ColorLayer& layer) { layer.setBlend(blend); });
         with<Particles>(node, [&](Particles& particles) { particles.setBlend(blend); });
     }},
    {"outline",
     [](Node& node, const SceneValue& value) {
         with<Label>(node, [&](Label& label) {
             // The width follows the comma and is 2 without one: "#000000,3" gives 3, "#000000"
             // gives 2. When isYes() doesn't hold, the width is 0 whatever the text says.
             const auto comma = value.text.find(',');
             const float width =
                 comma == std::string::npos ? 2 : std::strtof(value.text.c_str() + comma + 1, nullptr);
             label.setOutline({value.color(), value.isYes() ? width : 0});
         });
     }},
    {"shadow",
     [](Node& node, const SceneValue& value) {
         with<Label>(node, [&](Label& label) {
             // Without a yes the shadow is still set, but with opacity 0, so a later value can
             // take back an earlier shadow.
             label.setShadow({.color = value.color(), .opacity = value.isYes() ? 160 : 0, .offset = {1, -2}});
         });
     }},
    {"percent",
     [](Node& node, const SceneValue& value) {
         with<Bar>(node, [&](Bar& bar) { bar.setPercent(value.numbers[0]); });
     },
     true},
    {"midpoint",
     [](Node& node, const SceneValue& value) {
         with<Bar>(node, [&](Bar& bar) { bar.setMidpoint(value.point()); });
     }},
    {"growth",
     [](Node& node, const SceneValue& value) {
         with<Bar>(node, [&](Bar& bar) { bar.setGrowth(value.pair()); });
     }},
    {"priority",
     [](Node& node, const SceneValue& value) { node.setTouchPriority(static_cast<int>(value.numbers[0])); }},
    {"enabled",
     [](Node& node, const SceneValue& value) {
         with<MenuItem>(node, [&](MenuItem& item) { item.setEnabled(value.isYes()); });
         with<EditBox>(node, [&](EditBox& box) { box.setEnabled(value.isYes()); });
     }},
    {"longest",
     [](Node& node, const SceneValue& value) {
         // The cast drops a fraction, so 12.7 becomes 12.
         with<EditBox>(node, [&](EditBox& box) { box.setLongest(static_cast<int>(value.numbers[0])); });
     }},
    {"password",
     [](Node& node, const SceneValue& value) {
         with<EditBox>(node, [&](EditBox& box) { box.setPassword(value.isYes()); });
     }},
    {"placeholder",
     [](Node& node, const SceneValue& value) {
         with<EditBox>(node, [&](EditBox& box) { box.setPlaceholder(value.text, {112, 90, 72}); });
     }},
    {"text",
     [](Node& node, const SceneValue& value) {
         // Last in the table, so the font, its size, the room and the longest length have been set
         // when the text arrives.
         with<Label>(node, [&](Label& label) { label.setText(value.text); });
         with<BitmapLabel>(node, [&](BitmapLabel& label) { label.setText(value.text); });
         with<EditBox>(node, [&](EditBox& box) { box.setText(value.text); });
     }},
};

}  // namespace

// The result points into the static table, so it stays good and there is one address for a name.
// Timelines relies on that when it compares kinds by pointer. An unknown name gives null.
const ScenePropertyKind* ScenePropertyKind::find(std::string_view name) {
    const auto kind = std::find_if(std::begin(PropertyKinds), std::end(PropertyKinds),
                                   [&](const ScenePropertyKind& other) { return name == other.name; });
    return kind == std::end(PropertyKinds) ? nullptr : kind;
}

// Reads up to four numbers with commas between them and stops at the first thing that doesn't fit.
// "10,20" gives two, "3x,4" only the 3, "left" none; a fifth number is ignored. The text is kept
// whole in each case, for the properties that read words or colours.
SceneValue SceneValue::read(std::string text) {
    SceneValue value;
    value.text = std::move(text);
    // Points into the value's own text, so that text has to be in place before and must not change
    // during the loop.
    const char* at = value.text.c_str();
    while (value.count < 4) {
        char* end = nullptr;
        const float number = std::strtof(at, &end);
        // strtof leaves `end` where it began when there is no number, as after the comma in "5,",
        // which therefore counts one.
        if (end == at) break;
        // 1e20 becomes 1e8, while infinity and NaN become 0. Other code casts these numbers to
        // int, which is undefined for a float out of range.
        value.numbers[value.count++] =
            std::isfinite(number) ? std::clamp(number, -LargestNumber, LargestNumber) : 0;
        if (*end != ',') break;
        at = end + 1;
    }
    return value;
}

// Gives fractions from the bottom left: "right,top" is 1, 1 and "top" is 0.5, 1. A direction
// without a word stays at the middle.
Vec2 SceneValue::side() const {
    const auto has = [&](const char* word) { return text.find(word) != std::string::npos; };
    return {has("left") ? 0 : has("right") ? 1 : 0.5f, has("bottom") ? 0 : has("top") ? 1 : 0.5f};
}

// Reads at most six hex digits after the #, so the width in an outline's "#ff8000,3" doesn't
// disturb it. Text without a # gives the default colour.
Color SceneValue::color() const {
    if (!text.starts_with('#')) return {};
    const auto bits = std::strtoul(text.substr(1, 6).c_str(), nullptr, 16);
    // The casts keep the low eight bits: ff8000 shifted by 8 is ff80, of which 80 remains, so the
    // colour is 255, 128, 0.
    return {static_cast<std::uint8_t>(bits >> 16), static_cast<std::uint8_t>(bits >> 8),
            static_cast<std::uint8_t>(bits)};
}
