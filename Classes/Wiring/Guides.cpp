// What MTutorial says of the guides of all rooms together.

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"

bool MTutorial::isInTutorial() {
    return isForcing() || isForcingDrift() || isDriftEnding() || MTask::is888Start() || isForcingTask() ||
           isForcingLimitLevel() || isForcing_forge_new() || isForcingFarm() || isSeedStart() ||
           isFarmSeed() || isInBathhouseGuide() || isForcingGuild() || isForcingArena() ||
           MGoblin::isForcingGoblin() || isForcingExplore() || isForcingTitle() ||
           isForcing_duanzao_hecheng();
}

// Where the player is led when a step is done.
void MTutorial::goOn(const std::string& finished) {
    if (!isPending("equip") && Lessons::Merging.isDue()) MCity::showEquMergeGuide();
    if (Lessons::Potential.isInPhase(Lessons::Begun)) MHero::instance()->showPotentialTutorial();
    if (Lessons::Strengthening.isDue()) goHome();
    // From the city the first step leads into the farm.
    if (finished == "enter_farm") MFarm::instance()->showView();
}
