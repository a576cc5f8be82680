#pragma once

#include "engine/Action.h"
#include "engine/Node.h"

// Jitters a node around its place, more and more, and puts it back: node->run(CCShake::create(0.5, 10)).
class CCShake : public TimedAction {
public:
    CCShake(double seconds, Vec2 strength) : TimedAction(seconds), m_strength(strength) {}
    static Ref<CCShake> create(double seconds, float strength) {
        return createWithStrength(seconds, strength, strength);
    }
    static Ref<CCShake> createWithStrength(double seconds, float strengthX, float strengthY) {
        return make<CCShake>(seconds, Vec2{strengthX, strengthY});
    }
    Ref<Action> copy() const override { return like(make<CCShake>(length(), m_strength)); }
    void stop() override;

protected:
    void begin() override;
    void step(float t) override;
    void end() override;

private:
    Vec2 m_strength;
    Vec2 m_start;
    Weak<Node> m_shaken;  // Only while it lasts: a sequence stops also what has ended.
};
