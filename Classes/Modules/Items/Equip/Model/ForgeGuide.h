#pragma once

#include <string>

// Two guides around one stage. The first defeat there brings a gift, with which the player learns to
// strengthen equipment; whoever has fought it, and isn't learning that, learns to wear what they have.
struct ForgeGuide {
    static bool isSwearEquipStart();
    // When a stage was lost: does the guide begin? Without its equipment it is skipped for good.
    static bool isStartForcing_forge(const std::string& stage);
    // Who left that fight, or whose client ended before the gift was used, is still to have it.
    static bool isLeftOpen();
};
