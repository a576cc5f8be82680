#pragma once

#include "engine/time/Action.h"

class Label;

// Counts a label from the number that it shows to another: label->run(CCLabelCountTo::create(1, gold)).
class CCLabelCountTo : public TimedAction {
public:
    CCLabelCountTo(double seconds, long long target) : TimedAction(seconds), m_target(target) {}
    static Ref<CCLabelCountTo> create(double seconds, long long target) {
        return make<CCLabelCountTo>(seconds, target);
    }
    Ref<Action> copy() const override { return like(create(length(), m_target)); }

protected:
    void begin() override;
    void step(float t) override;

private:
    long long m_target;
    long long m_start = 0;
};

// For a balance that is looked at again and again: it counts only after a change, and at once without
// seconds. Whatever else ran on the label ends.
void countTo(Label* label, long long balance, double seconds = 0.2);
