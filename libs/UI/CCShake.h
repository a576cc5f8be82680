#pragma once

#include "engine/time/Actions.h"

// Jitters a node around its place, more and more, and puts it back: node->run(CCShake::create(0.5, 10)).
struct CCShake {
    static act::Timed create(double seconds, float strength) {
        return act::shake(seconds, strength, strength);
    }
    static act::Timed createWithStrength(double seconds, float strengthX, float strengthY) {
        return act::shake(seconds, strengthX, strengthY);
    }
};
