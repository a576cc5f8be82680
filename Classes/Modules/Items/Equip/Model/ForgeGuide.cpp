/*
 * Decides from the state of the forging stage, the pending lessons and the guided piece which part
 * of the forging lessons applies. Two of the questions only read that state. isStartForcing_forge
 * also changes it, so it should be asked only when the lesson may really begin.
 */
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

namespace {

constexpr const char* GuidedPiece = "equip_1202";

}  // namespace

bool ForgeGuide::isLeftOpen() {
    return !MLevel::isStageNew(MTutorial::ForgeStage) && !MLevel::isStageClear(MTutorial::ForgeStage) &&
           MEquip::equipNum(GuidedPiece) > 0;
}

bool ForgeGuide::isSwearEquipStart() {
    // The forging lesson must be over, or its stage no longer new, before this one starts.
    return MTutorial::isPending("swear_new") &&
           (!MTutorial::isPending("forge_new") || !MLevel::isStageNew(MTutorial::ForgeStage)) &&
           !MTutorial::isForcing_forge_new();
}

bool ForgeGuide::isStartForcing_forge(const std::string& stage) {
    if (stage != MTutorial::ForgeStage || !MTutorial::isPending("forge_new") || MLevel::isStageClear(stage))
        return false;
    // Who has left the first fight hears of the gift later, but nobody twice.
    if (!MLevel::isStageNew(stage) && !MTutorial::isPending("forge_award")) return false;
    // Without the guided piece there is nothing to forge, so the lesson is closed instead of
    // begun.
    const bool hasEquipment = MEquip::equipNum(GuidedPiece) > 0;
    if (hasEquipment)
        MTutorial::progressOf(MTutorial::Forging).phase = MTutorial::Begun;
    else
        MTutorial::finishTutorial("forge_new");
    return hasEquipment;
}
