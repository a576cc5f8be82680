#include "Classes/Modules/Player/Tutorial/FeatureGuides.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"

namespace {

bool isDue(const Gate& gate, std::string_view flag) {
    return gate.isOpen() && FeatureGuides::isPending(flag);
}

// Whoever is further than this has found the smithy alone.
bool isNewToSmithy() {
    return Gates::SmithyMerge.isOpen() && MPlayerData::level() <= Gates::SmithyMerge.level() + 3;
}

}  // namespace

bool FeatureGuides::isPending(std::string_view flag) {
    return MTutorial::record()["pemoki_step"][flag].asInt() == 0;
}

bool FeatureGuides::isForcingDrift() {
    return Gates::Drift.isOpen() &&
           (isDriftStart() || isDriftEye() || isDriftSlide() || isDriftChest() || isPending("boss"));
}

bool FeatureGuides::is888Start() {
    return isDue(Gates::Event888, "guide888") && MTask::remained_7rrw_Day() > 0;
}

bool FeatureGuides::isForcingTask() { return isDue(Gates::GrowthTasks, "growup_task"); }

bool FeatureGuides::isForcingLimitLevel() { return isDue(Gates::LimitedStages, "activity_stage"); }

bool FeatureGuides::isSwearEquipStart() {
    return isPending("swear_new") &&
           (!isPending("forge_new") || !MLevel::isStageNew(MTutorial::ForgeStage)) &&
           !Lessons::Forging.isInPhase(Lessons::Begun);
}

bool FeatureGuides::shouldTutorialFormationBack() {
    const int team = MFormation::defaultFormation();
    const bool hasRoom =
        MFormation::heroInFormation(team, 3).empty() || MFormation::heroInFormation(team, 4).empty();
    return isPending("formation_back") && hasRoom && MFormation::canJoinMore(team);
}

bool FeatureGuides::isForcingHeroStrenth() { return isHeroStrenthStart() && isPending("hero_strength"); }

bool FeatureGuides::isForcingFarm() { return Gates::Farm.isOpen() && (isFarmStart() || isFarmResource()); }

bool FeatureGuides::isForcingSeed() {
    return Gates::Farm.isOpen() && MFarm::isAssarted(1) && !isSeedStart() && isFarmSeed();
}

bool FeatureGuides::isForcingGuild() {
    return isDue(Gates::Guild, "clan") && MPlayerData::myGuildId().empty();
}

bool FeatureGuides::isForcingPotential() { return isDue(Gates::Potential, "samurai_wash"); }

bool FeatureGuides::isForcingArena() { return isDue(Gates::Arena, "arena"); }

bool FeatureGuides::isForcingArenaNewQiri() {
    return isPending("guide_task") && MTask::remained_7rrw_Day() == 7 && MExtraTask::todaysGoalNum() == 1;
}

bool FeatureGuides::isForcingExplore() { return isDue(Gates::Expeditions, "explore"); }

bool FeatureGuides::isForcingTitle() { return isDue(Gates::Titles, "title"); }

bool FeatureGuides::isForcing_forge_new() {
    return Lessons::Forging.isInPhase(Lessons::Begun) && isPending("forge_new");
}

bool FeatureGuides::isForcing_forge_award() {
    return MPlayerData::level() >= MTutorial::start_newadd_StrenGuideLv() && isPending("forge_award");
}

bool FeatureGuides::isForcing_duanzao_hecheng() { return isNewToSmithy() && isPending("m_equip"); }

bool FeatureGuides::isForcing_duanzao_hecheng_facailiao() { return isNewToSmithy() && isPending("equip"); }

bool FeatureGuides::isForcingGoblin() {
    return Gates::Spirits.isOpen() && (isGoblinExchange() ? MGoblin::canExchange() : isGoblinEquip());
}
