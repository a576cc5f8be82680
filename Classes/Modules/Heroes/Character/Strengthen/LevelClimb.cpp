/*
 * Works out how an experience bar moves: how full it is within a level, and which runs take it to
 * a given total. Experience is counted as a running total, not from the start of the level.
 */
#include "Classes/Modules/Heroes/Character/Strengthen/LevelClimb.h"

#include "Classes/Modules/Heroes/Character/MHero.h"

LevelClimb LevelClimb::ofKey(std::string_view key) {
    return {MHero::expTypeOfKey(key), MHero::levelOfKey(key), MHero::maxLvOfKey(key),
            MHero::curExpOfkey(key)};
}

float LevelClimb::shareWith(int more) const {
    const double start = MHero::lvExpOfLvAndType(level, curve),
                 end = MHero::lvExpOfLvAndType(level + 1, curve);
    if (level >= cap || end <= start) return 0;
    // With levels starting at 100 and 300, a total of 150 gives 50 / 200 = 0.25, and 50 more gives
    // 0.5.
    return static_cast<float>(std::clamp((exp - start + more) / (end - start), 0.0, 1.0));
}

std::vector<LevelClimb::Step> LevelClimb::stepsTo(int finalExp) const {
    std::vector<Step> steps;
    // Climbs on a copy. From level 1 with 40, levels 2 and 3 starting at 100 and 300, a final 150
    // gives two steps: level 2, share 1, 50 left; then level 2, share 0.25, 0 left.
    for (LevelClimb now = *this; now.level < cap && now.exp < finalExp;) {
        const int next = MHero::lvExpOfLvAndType(now.level + 1, curve);
        if (next <= 0) break;  // The server may know more levels than the table.
        const bool gainsLevel = finalExp >= next;
        now.exp = gainsLevel ? std::max(now.exp, next) : finalExp;
        now.level += gainsLevel;
        steps.push_back({now.level, gainsLevel ? 1 : now.shareWith(), finalExp - now.exp});
    }
    return steps;
}
