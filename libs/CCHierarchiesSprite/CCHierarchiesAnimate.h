#pragma once

#include <string>

#include "engine/time/Action.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteAnimation.h"

class CCHierarchiesSprite;

// Plays a named animation on a CCHierarchiesSprite. As a step of another action it plays once; run by itself
// it goes on for ever if its file says that it loops. A slow frame skips pictures, and their events.
class CCHierarchiesAnimate : public TimedAction {
public:
    // Null, with a log line, when there is no such animation.
    static Ref<CCHierarchiesAnimate> create(const std::string& name,
                                            Ref<CCHierarchiesSpriteAnimation> animation);
    CCHierarchiesAnimate(Ref<CCHierarchiesSpriteAnimation> animation,
                         const CCHierarchiesSpriteAnimation::Animation& range);

    const std::string& getAnimationName() const { return m_range.name; }

    void startAlone(Node& node) override;
    double untilEvent() const override { return m_loops ? Never : TimedAction::untilEvent(); }
    Ref<Action> copy() const override { return like(make<CCHierarchiesAnimate>(m_animation, m_range)); }

private:
    void begin() override;
    void step(float t) override;
    bool isDone() const override { return !m_loops && TimedAction::isDone(); }
    void follow(CCHierarchiesSpriteAnimation& shown);

    Ref<CCHierarchiesSpriteAnimation> m_animation;
    CCHierarchiesSpriteAnimation::Animation m_range;
    CCHierarchiesSprite* m_sprite = nullptr;
    double m_passed = 0;  // Length of the rounds that are over.
    bool m_loops = false;
};
