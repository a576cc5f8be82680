#pragma once

#include <map>
#include <memory>
#include <string_view>

#include "Voice.h"

// One note as a hand or a breath makes it.
struct Stroke {
    int pitch;  // Half steps above middle C.
    float seconds;
    float force = 1;      // Also makes it brighter.
    float slide = 0;      // Half steps from where it glides in.
    float cents = 0;      // Out of tune, as players of a group are.
    unsigned chance = 0;  // No two are alike.
};

// What makes one kind of sound for a piece. It remembers what notes have in common.
class Instrument {
public:
    static std::unique_ptr<Instrument> named(std::string_view name);
    virtual ~Instrument() = default;
    // From silence to silence.
    virtual Samples play(const Stroke& stroke) = 0;
};
