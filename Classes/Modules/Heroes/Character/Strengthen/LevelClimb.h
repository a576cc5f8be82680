#pragma once

#include <vector>

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"

// A hero on its curve of experience.
struct LevelClimb {
    // One run of the bar: to its end, where a level is gained, or as far as the experience goes.
    struct Step {
        int level = 0;    // Afterwards.
        float share = 0;  // Of the bar, from 0 to 1.
        int left = 0;     // Experience for the steps after it.
    };

    HeroTypes::ExpType curve = HeroTypes::CurveA;
    int level = 0, cap = 0;
    int exp = 0;

    static LevelClimb ofKey(std::string_view key);

    // How far so much more experience gets within the level; 0 at the cap.
    float shareWith(int more = 0) const;
    std::vector<Step> stepsTo(int finalExp) const;
};
