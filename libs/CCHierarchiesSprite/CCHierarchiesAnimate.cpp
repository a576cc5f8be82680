/*
 * Plays a named range of frames on a sprite by turning the progress of a timed action into a frame
 * index. create() looks up the range, begin() finds the sprite, and step() picks the frame once
 * follow() has switched to the animation the sprite now holds.
 */
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"

#include <cmath>

#include "engine/core/Log.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

Ref<CCHierarchiesAnimate> CCHierarchiesAnimate::create(const std::string& name,
                                                       Ref<CCHierarchiesSpriteAnimation> animation) {
    if (!animation) {
        logWarning("CCHierarchiesAnimate: arguments must be non-nil");
        return nullptr;
    }
    const auto* range = animation->getAnimationByName(name);
    if (!range) {
        logWarning("no animation (%s) when create CCHierarchiesAnimate", name.c_str());
        return nullptr;
    }
    return make<CCHierarchiesAnimate>(animation, *range);
}

CCHierarchiesAnimate::CCHierarchiesAnimate(Ref<CCHierarchiesSpriteAnimation> animation,
                                           const CCHierarchiesSpriteAnimation::Animation& range)
    : TimedAction(animation->getSeconds(range)), m_animation(animation), m_range(range) {}

void CCHierarchiesAnimate::startAlone(Node& node) {
    // Set before start(), as begin() leaves it alone.
    m_loops = m_range.loop;
    start(node);
}

void CCHierarchiesAnimate::begin() {
    TimedAction::begin();
    m_passed = 0;
    // Null for any other kind of node; step() then does nothing.
    m_sprite = dynamic_cast<CCHierarchiesSprite*>(&node());
}

void CCHierarchiesAnimate::step(float t) {
    if (!m_sprite) return;
    if (m_loops && length() > 0) {
        // A round ends on its last frame; the next begins with the step after.
        const double rounds = (elapsed() - m_passed) / length();
        t = static_cast<float>(std::min(1.0, rounds));
        // With a length of 2, elapsed 2.1 gives 1.05 rounds: t is capped at 1 and m_passed becomes
        // 2, so at 2.2 t is 0.1.
        m_passed += std::floor(rounds) * length();
    }
    follow(*m_sprite->getAnimation());
    const auto start = static_cast<float>(m_range.startFrameIndex),
               end = static_cast<float>(m_range.endFrameIndex);
    // The cast cuts off: from 10 to 14, t = 0.99 still gives 13.
    m_sprite->displayFrameAtIndex(static_cast<int>(start + t * (end - start)));
}

// A sprite that got its files in the meantime has other frames under the same name.
void CCHierarchiesAnimate::follow(CCHierarchiesSpriteAnimation& shown) {
    if (&shown == m_animation.get()) return;
    const auto* range = shown.getAnimationByName(m_range.name);
    const CCHierarchiesSpriteAnimation::Animation still{.name = m_range.name};
    // How far the action is stretched against the range's own time, so it is taken before both
    // members change. Length 4 for a range of 2 seconds gives 2; a new range of 3 then lasts 6.
    const double factor = length() / m_animation->getSeconds(m_range);
    m_range = range ? *range : still;
    m_animation = &shown;
    setLength(factor * shown.getSeconds(m_range));
}
