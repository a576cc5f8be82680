#pragma once

#include <string>

// The smithy's guide begins with a gift, after the first defeat at one stage; until then a hero puts on what
// the player has.
struct ForgeGuide {
    static bool isSwearEquipStart();
    // When a stage was lost: does the guide begin? Without its equipment it is skipped for good.
    static bool isStartForcing_forge(const std::string& stage);
};
