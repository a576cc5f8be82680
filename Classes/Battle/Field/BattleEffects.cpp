/*
 * Plays effects that are either particles or sprite animations, on a parent node that then owns
 * them. play() runs one once and reports its length and its hit and shake moments; loop() repeats
 * it and returns the node. Both start animations through addAnimation(), which has read() keep
 * their files on the Shelf until forgetAll(). An animation that can't be shown yet is skipped,
 * with an empty Timing or null.
 */
#include "Classes/Battle/Field/BattleEffects.h"

#include <map>

#include "Classes/ModuleBase/Session.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace effects {

namespace {

// What keeps the files of each in the caches.
struct Shelf : Module {
    static auto& sprites() { return Session::manager<Shelf>()->m_sprites; }

    std::map<std::string, Ref<Object>> m_sprites;
};

void put(Node& parent, Ref<Node> effect, const How& how, int z) {
    effect->setPosition(how.place);
    effect->setScale(how.scale);
    parent.addChild(effect, z, how.tag);
}

Node* addParticles(Node& parent, const EffectArt& art, const How& how, float duration) {
    const Ref<Particles> particles = Particles::create(art.folder + art.name, duration);
    if (!particles) return nullptr;
    particles->setBlend(art.blend);
    particles->setRemovedWhenFinished(true);
    put(parent, particles, how, how.z);
    return particles;
}

struct Animated {
    CCHierarchiesSprite* sprite = nullptr;
    Ref<CCHierarchiesAnimate> run;
};

Animated addAnimation(Node& parent, const EffectArt& art, const How& how) {
    const Ref<CCHierarchiesSprite> sprite = CCHierarchiesSprite::create(art.folder, art.name);
    // One that is still being fetched would show a figure in its place.
    if (!sprite || sprite->isWaiting()) return {};
    read(art);
    const auto run = CCHierarchiesAnimate::create("run", sprite->getAnimation());
    if (!run) return {};
    // Done before play() reads the length, so the hit and shake moments stretch with it.
    run->setLength(run->length() * how.stretch);
    sprite->setBlend(art.blend);
    // A negative depth set by the sprite itself wins over how.z.
    put(parent, sprite, how, sprite->getZorder() < 0 ? sprite->getZorder() : how.z);
    return {sprite, run};
}

void runOnce(const Animated& effect, double delay) {
    effect.sprite->setVisible(delay <= 0);
    effect.sprite->run(
        act::sequence({delay > 0 ? act::wait(delay) : nullptr, act::show(), effect.run, act::remove()}));
}

}  // namespace

// From 0 to 63 and the same for equal names in one run; different names can share a depth.
int depthOf(const EffectArt& art) { return static_cast<int>(std::hash<std::string>()(art.name) % 64); }

void read(const EffectArt& art) {
    const std::string path = art.folder + art.name;
    // A failed read leaves no entry, so the next call tries again.
    if (art && !art.isParticles() && !Shelf::sprites().contains(path))
        if (auto files = CCHierarchiesSprite::read(art.folder, art.name)) Shelf::sprites()[path] = files;
}

// The shelf keeps only the files; the object returned is the caller's to hold, as BattleSplash
// does in m_art. Null for particles.
Ref<Object> prepare(const EffectArt& art) {
    read(art);
    return art && !art.isParticles() ? CCHierarchiesSprite::prepare(art.folder, art.name) : nullptr;
}

void forgetAll() { Shelf::sprites().clear(); }

Timing play(Node* parent, const EffectArt& art, const How& how) {
    if (!parent || !art) return {};
    // Particles give no Timing and ignore the delay.
    if (art.isParticles()) {
        addParticles(*parent, art, how, how.burst);
        return {};
    }
    const Animated effect = addAnimation(*parent, art, how);
    if (!effect.sprite) return {};
    runOnce(effect, how.delay);
    // The related sprite runs along with the same How, but the timing is that of the first alone.
    if (effect.sprite->isExistRelationSp()) {
        const EffectArt beside{art.folder, effect.sprite->getRelationSp(), art.blend};
        if (const Animated related = addAnimation(*parent, beside, how); related.sprite)
            runOnce(related, how.delay);
    }

    // A mark is a share of the run: at 0.5 of a stretched length of 2 s the hit comes after 1 s,
    // not counting the delay.
    Timing timing{.length = effect.run->length()};
    const CCHierarchiesSpriteAnimation& animation = *effect.sprite->getAnimation();
    if (const auto mark = animation.getActionEvent("run", "be_atk"))
        timing.hit = timing.length * mark->share();
    if (const auto mark = animation.getActionEvent("run", "shake"))
        timing.shake = timing.length * mark->share();
    return timing;
}

// How::delay isn't read here: a caller that wants a later start has to delay the call itself, as
// the cut-ins do with callAt().
Node* loop(Node* parent, const EffectArt& art, const How& how) {
    if (!parent || !art) return nullptr;
    if (art.isParticles()) return addParticles(*parent, art, how, Particles::Endless);
    const Animated effect = addAnimation(*parent, art, how);
    if (effect.sprite)
        effect.sprite->run(
            act::forever(act::sequence({effect.run, how.pause > 0 ? act::wait(how.pause) : nullptr})));
    return effect.sprite;
}

}  // namespace effects
