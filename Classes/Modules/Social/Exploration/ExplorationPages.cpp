/*
 * Decides which page an expedition request leads to: the farm while the lesson is due, else the
 * exploration page.
 */
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Exploration/VExploration.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MExploration::openPage(const JsonValue&, View*) {
    // The lesson begins on the farm.
    Lessons::Expedition.isDue() && isAvailable() ? MFarm::instance()->showView() : goOn(false);
}

// Checks the gate itself, since it can be called without `openPage`; a closed one shows its prompt
// and opens nothing. The flag reaches the page as "chosen".
void MExploration::goOn(bool hasChosenHeroes) {
    if (!isAvailable()) return toast(Gates::Expeditions.prompt());
    runPage<VExploration>(JsonValue::object({{"chosen", hasChosenHeroes}}));
}

// Pushes the page directly when both conditions hold, and otherwise takes the module's usual way.
void MExploration::pushView() {
    const bool isUntaught = instance()->isAvailable() && MTutorial::getIsCompleteExplore();
    isUntaught ? pushPage<VExploration>() : instance()->showView();
}
