/*
 * Draws a fighter's figure and plays its motions, returning to a resting one when a motion ends.
 * Figure motions, fades and flashes run on the sprite, while the knock moves the body node around
 * it, so they don't disturb one another. The sprite is replaced when the fighter turns, so rest,
 * grey and dark are kept here and put on the new one. Without a sprite, motions take 0 seconds.
 */
#include "Classes/Battle/Field/Units/HeroBody.h"

#include <algorithm>
#include <numbers>

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

// Figures are drawn for pages, and a battle's clock runs at least twice as fast as theirs.
constexpr double Unhurried = 1.8;

enum BodyAction { Motion, Fade, Flash, Knock };

act::Step motionOf(const CCHierarchiesSprite* sprite, const std::string& name, double stretch = 1) {
    if (!sprite || !sprite->getAnimation()->getAnimationByName(name)) return nullptr;
    const act::Step motion = CCHierarchiesAnimate::create(name, sprite->getAnimation());
    // A motion of 1 second with a stretch of 1 takes 1.8.
    motion->setLength(motion->length() * stretch * Unhurried);
    return motion;
}

// There and back, so many times.
act::Step swing(double seconds, Vec2 way, int times) {
    return act::custom(seconds, [=](Node& node, float t) {
        // The sine's absolute value starts and ends at 0, so the node comes back to its origin;
        // with 3 times it goes out and back three times.
        node.setPosition(way * std::abs(std::sin(t * times * std::numbers::pi_v<float>)));
    });
}

}  // namespace

void runInstead(Node& node, int tag, const act::Step& action) {
    node.stopByTag(tag);
    // A null action just stops the old one; playIlde and fadeTo use this.
    if (!action) return;
    action->setTag(tag);
    node.run(action);
}

HeroBody::HeroBody(std::string model, bool isFront) : m_model(std::move(model)), m_isFront(isFront) {
    build();
}

HeroBody::~HeroBody() = default;

void HeroBody::face(bool isFront) {
    if (std::exchange(m_isFront, isFront) != isFront) build();
}

void HeroBody::build() {
    const Ref<CCHierarchiesSprite> old =
        std::exchange(m_sprite, m_isFront ? HeroTypes::frontOfId(m_model) : HeroTypes::backOfId(m_model));
    if (old) old->removeFromParent();
    if (!m_sprite) return;

    m_sprite->setPosition({});
    // Shifts the sprite so that its shadow point falls on the body's origin, where the feet are.
    // It is measured with the sprite at zero, or an earlier offset would count twice.
    if (const Vec2 shadow = m_sprite->getShadowPoint(); shadow != Vec2{})
        m_sprite->setPosition(Vec2{} - m_sprite->toParent() * shadow);
    addChild(m_sprite);
    // Needed after a turn in the middle of a motion: the step that would have led back to rest
    // went with the old sprite.
    playIlde();
    showShade();
    m_extent = {m_sprite->box().width, std::max(100.f, m_sprite->box().top())};
}

void HeroBody::setRest(Rest rest) {
    // During a motion the new rest is only noted, and playIlde takes it up when the motion ends.
    if (std::exchange(m_rest, rest) != rest && !m_isPerforming) playIlde();
}

void HeroBody::playIlde() {
    m_isPerforming = false;
    if (!m_sprite) return;
    // With its motion stopped and no other begun, the figure holds the pose it had.
    if (m_rest == Rest::Frozen) return m_sprite->stopByTag(Motion);
    act::Step motion = m_rest == Rest::Numb ? motionOf(m_sprite, "weak") : nullptr;
    // Each breathes at a pace of its own, or a row of one kind would move as one.
    if (!motion) motion = motionOf(m_sprite, "idle", 0.92 + 0.16 * randomUnit());
    runInstead(*m_sprite, Motion, motion ? act::forever(motion) : nullptr);
}

double HeroBody::perform(const std::string& motion, double stretch) {
    const act::Step played = m_rest == Rest::Frozen ? nullptr : motionOf(m_sprite, motion, stretch);
    if (!played) return 0;
    m_isPerforming = true;
    runInstead(*m_sprite, Motion, act::sequence({played, act::call([this] { playIlde(); })}));
    return played->length();
}

void HeroBody::performFor(const std::string& motion, double seconds) {
    // The plain length already holds the factor 1.8, so it cancels out: a motion of 1 second has
    // 1.8, and for 0.9 seconds gets a stretch of 0.5.
    if (const act::Step plain = motionOf(m_sprite, motion); plain && plain->length() > 0)
        perform(motion, seconds / plain->length());
}

std::string HeroBody::anyAttack() const {
    std::vector<std::string> names;
    if (m_sprite)
        for (const auto& motion : m_sprite->getAnimation()->getAnimationList())
            if (contains(motion.name, "attack")) names.push_back(motion.name);
    // With fewer than two to choose from, the plain name is given, even if the figure has no such
    // motion; perform then returns 0.
    return names.size() < 2 ? "attack" : names[randomInt(0, static_cast<int>(names.size()) - 1)];
}

void HeroBody::recoil(Recoil kind, float away) {
    perform(kind == Recoil::Dodge ? "defense" : "be_atk");
    if (kind == Recoil::Dodge) return runInstead(*this, Knock, swing(0.9, {60 * away, 0}, 1));
    const bool isBlow = kind == Recoil::Blow;
    runInstead(*this, Knock, isBlow ? swing(0.4, {40 * away, -10 * away}, 1) : swing(1.2, {24, 12}, 3));
    if (!m_sprite) return;
    // White costs a draw call for each fighter, and a skill may reach them all.
    isBlow ? m_sprite->setShade(Shade::White) : m_sprite->setColor({255, 110, 100});
    // Goes back through showShade rather than to plain colours, so that a grey or dark figure is
    // grey or dark again.
    runInstead(*m_sprite, Flash,
               act::sequence({act::wait(isBlow ? 0.1 : 0.3), act::call([this] { showShade(); })}));
}

void HeroBody::fadeTo(int opacity, double seconds) {
    if (!m_sprite) return;
    if (seconds <= 0) m_sprite->setOpacity(opacity);
    // At 0 seconds the null action ends a running fade, which would otherwise overwrite the
    // opacity just set.
    runInstead(*m_sprite, Fade, seconds > 0 ? act::fadeTo(seconds, opacity) : nullptr);
}

void HeroBody::setGrey(bool isGrey) {
    if (std::exchange(m_isGrey, isGrey) != isGrey) showShade();
}

void HeroBody::setDark(bool isDark) {
    m_isDark = isDark;
    showShade();
}

void HeroBody::showShade() {
    if (!m_sprite) return;
    m_sprite->setShade(m_isGrey ? Shade::Grey : Shade::Normal);
    m_sprite->setColor(m_isDark ? Color{51, 51, 51} : Color{});
}
