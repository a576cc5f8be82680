/*
 * Plays lights, rising numbers and a button's sheen over the nodes of a page. flash and shine
 * build the same effect through lightOf and part only at its end: the one hands on a callback, the
 * other loops and returns the node that playEffect gives. Gains are drawn one layer above the
 * lights.
 */
#include "Classes/Modules/Equip/SmithyShow.h"

#include "Classes/ViewBase/Pieces/VWButton.h"
#include "engine/text/BitmapLabel.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr int LightZ = 2;

EffectAnimation lightOf(const std::string& animation, Vec2 place) {
    // The prefix makes sure that a slash is found: "a/b" gives the folder "download/a/" and the
    // name "b", a bare "b" the folder "download/".
    const std::string path = "download/" + animation;
    const std::size_t name = path.rfind('/') + 1;
    return {.folder = path.substr(0, name),
            .name = path.substr(name),
            .place = place,
            .blend = {770, 772},
            .z = LightZ};
}

}  // namespace

void flash(Node* parent, const std::string& animation, Vec2 place, std::function<void()> then) {
    EffectAnimation light = lightOf(animation, place);
    light.then = std::move(then);
    playEffect(parent, std::move(light));
}

Node* shine(Node* parent, const std::string& animation, Vec2 place) {
    EffectAnimation light = lightOf(animation, place);
    light.loops = true;
    return playEffect(parent, std::move(light));
}

void raiseGain(Node* parent, Vec2 place, int amount, std::function<void()> then) {
    const Ref<BitmapLabel> label = make<BitmapLabel>("+" + std::to_string(amount), "ui/atlaslabel/cg.fnt");
    label->setPosition(place);
    // `then` is called once the label has faded, after 1.95 seconds, and just before the label
    // removes itself.
    label->run(
        act::sequence({act::moveBy(0.5, {0, 120}), act::wait(0.05), act::scaleTo(0.2, 1.5f), act::wait(0.8),
                       act::fadeOut(0.4), then ? act::call(std::move(then)) : nullptr, act::remove()}));
    if (parent) parent->addChild(label, LightZ + 1);
}

Node* addSheen(Node* button, const std::string& name) {
    const Ref<VWButton> sheen = VWButton::create(name, "bottom");
    if (!button || !sheen) return nullptr;
    sheen->setAnchor({0.5f, 0.5f});
    sheen->setPosition(button->size().middle());
    button->addChild(sheen, LightZ);
    return sheen;
}
