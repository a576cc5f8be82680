/*
 * Plays the light effects and the rising numbers of the smithy pages. flash runs an animation once
 * and takes a callback, while shine loops and returns its node to the caller.
 */
#include "Classes/Widgets/Items/SmithyShow.h"

#include "engine/text/BitmapLabel.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr int LightZ = 2;

}  // namespace

void flash(Node* parent, const std::string& animation, Vec2 place, std::function<void()> then) {
    EffectAnimation light = lightAt("download/" + animation, place, LightZ);
    light.then = std::move(then);
    playEffect(parent, std::move(light));
}

Node* shine(Node* parent, const std::string& animation, Vec2 place) {
    EffectAnimation light = lightAt("download/" + animation, place, LightZ);
    light.loops = true;
    return playEffect(parent, std::move(light));
}

void raiseGain(Node* parent, Vec2 place, int amount, std::function<void()> then, float rise) {
    const Ref<BitmapLabel> label = make<BitmapLabel>("+" + std::to_string(amount), "ui/atlaslabel/cg.fnt");
    label->setPosition(place);
    // The steps before the callback take 0.5 + 0.05 + 0.2 + 0.8 + 0.4 = 1.95 seconds; it runs when
    // the number has faded, just before the label is removed.
    label->run(
        act::sequence({act::moveBy(0.5, {0, rise}), act::wait(0.05), act::scaleTo(0.2, 1.5f), act::wait(0.8),
                       act::fadeOut(0.4), then ? act::call(std::move(then)) : nullptr, act::remove()}));
    // One layer above the lights, so that they don't cover the number.
    if (parent) parent->addChild(label, LightZ + 1);
}
