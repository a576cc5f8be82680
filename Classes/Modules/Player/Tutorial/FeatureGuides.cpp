/*
 * Works out which feature guides the player still has to go through. isPending() reads one mark of
 * the tutorial record, isDue() adds the gate of the feature, and the isForcing functions join
 * these with level, guild or forge state where a guide needs more. Nothing is stored here, so an
 * answer changes as soon as the record or the player's data does.
 */
#include "Classes/Modules/Player/Tutorial/FeatureGuides.h"

#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

namespace {

// Whoever is further than this has found the smithy alone.
bool isNewToSmithy() {
    // The upper bound is inclusive: with a gate level of 10, level 13 still counts as new and
    // level 14 does not.
    return Gates::SmithyMerge.isOpen() && MPlayerData::level() <= Gates::SmithyMerge.level() + 3;
}

}  // namespace

// A mark of 0 means still to be shown; whatever other number stands there counts as done.
bool FeatureGuides::isPending(std::string_view flag) {
    return MTutorial::record()["pemoki_step"][flag].asInt() == 0;
}

bool FeatureGuides::isDue(const Gate& gate, std::string_view flag) {
    return gate.isOpen() && isPending(flag);
}

// One unmarked stage out of the five keeps the drift guide due, whatever the order in which they
// are marked. "ending" is left out, because isDriftEnding() asks for it once "boss" is marked.
bool FeatureGuides::isForcingDrift() {
    return Gates::Drift.isOpen() &&
           (isDriftStart() || isDriftEye() || isDriftSlide() || isDriftChest() || isPending("boss"));
}

bool FeatureGuides::isForcingTask() { return isDue(Gates::GrowthTasks, "growup_task"); }

bool FeatureGuides::isForcingLimitLevel() { return isDue(Gates::LimitedStages, "activity_stage"); }

// Needs two opposite marks: "hero_strength_start" must already be set, while "hero_strength" must
// still be 0. No gate is asked.
bool FeatureGuides::isForcingHeroStrenth() { return isHeroStrenthStart() && isPending("hero_strength"); }

bool FeatureGuides::isForcingFarm() { return Gates::Farm.isOpen() && (isFarmStart() || isFarmResource()); }

// Either stage is enough, so the guide outlasts the first mark and ends only with the second.
bool FeatureGuides::isForcingGuild() {
    return isDue(Gates::Guild, "clan") && MPlayerData::myGuildId().empty();
}

bool FeatureGuides::isForcingPotential() { return isDue(Gates::Potential, "samurai_wash"); }

bool FeatureGuides::isForcingArena() { return isDue(Gates::Arena, "arena"); }

bool FeatureGuides::isForcingExplore() { return isDue(Gates::Expeditions, "explore"); }

bool FeatureGuides::isForcingTitle() { return isDue(Gates::Titles, "title"); }

// Asks no gate: a forging already begun or left open is what makes this guide due.
bool FeatureGuides::isForcing_forge_new() {
    return isPending("forge_new") && (MTutorial::isForgeBegun() || ForgeGuide::isLeftOpen());
}

bool FeatureGuides::isForcing_forge_award() {
    return MPlayerData::level() >= MTutorial::start_newadd_StrenGuideLv() && isPending("forge_award");
}

bool FeatureGuides::isForcing_duanzao_hecheng() { return isNewToSmithy() && isPending("m_equip"); }

// Same span of levels as the merging guide but a mark of its own, so the materials can be settled
// while the merging is still to be taught.
bool FeatureGuides::isForcing_duanzao_hecheng_facailiao() { return isNewToSmithy() && isPending("equip"); }
