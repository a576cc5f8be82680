#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

bool ForgeGuide::isSwearEquipStart() {
    return MTutorial::isPending("swear_new") &&
           (!MTutorial::isPending("forge_new") || !MLevel::isStageNew(MTutorial::ForgeStage)) &&
           !MTutorial::isForgeBegun();
}

bool ForgeGuide::isStartForcing_forge(const std::string& stage) {
    if (stage != MTutorial::ForgeStage || !MTutorial::isPending("forge_new") || !MLevel::isStageNew(stage))
        return false;
    const bool hasEquipment = MEquip::equipNum("equip_1202") > 0;
    if (hasEquipment)
        MTutorial::progressOf(MTutorial::Forging).phase = MTutorial::Begun;
    else
        MTutorial::finishTutorial("forge_new");
    return hasEquipment;
}
