/*
 * Puts an animation on a parent node, plays it, and takes it away when it has ended. lightAt
 * prepares the settings for an effect that adds its light, and playEffect carries them out.
 */
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

EffectAnimation lightAt(const std::string& path, Vec2 place, int z) {
    // Without a slash rfind gives npos, and adding 1 wraps it to 0: the folder is then empty and
    // the whole path is the name.
    const std::size_t name = path.rfind('/') + 1;
    return {.folder = path.substr(0, name),
            .name = path.substr(name),
            .place = place,
            .blend = LightBlend,
            .z = z};
}

CCHierarchiesSprite* playEffect(Node* parent, EffectAnimation effect) {
    if (!parent) return nullptr;
    const Ref<CCHierarchiesSprite> sprite = CCHierarchiesSprite::create(effect.folder, effect.name);
    if (!sprite) {
        // A looping effect has no end to report, so its `then` is left out here too.
        if (effect.then && !effect.loops) parent->run(act::call(effect.then));
        return nullptr;
    }
    sprite->setPosition(effect.place);
    sprite->setBlendFunc(effect.blend);
    parent->addChild(sprite, effect.z, effect.tag);
    // Held weakly, because the callback is handed to the sprite itself: a strong reference in it
    // could keep the sprite alive for good.
    const auto leave = [sprite = Weak<CCHierarchiesSprite>(sprite), then = effect.then] {
        sprite->removeFromParent();
        if (then) then();
    };
    sprite->play(effect.animation,
                 {.loops = effect.loops, .speed = effect.speed, .pause = effect.pause, .then = leave});
    return sprite;
}
