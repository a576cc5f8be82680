#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Exploration/VExploration.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MExploration::showView(const JsonValue& parameters, View*) {
    if (!isAvailable()) return toast(Gates::Expeditions.prompt());
    const std::string from = parameters["from"].asText();
    if (from == "VBeStrong" && MTutorial::getIsCompleteExplore()) return pushPage<VExploration>();
    // The lesson begins on the farm, and goes on after the choice of heroes.
    const bool isOnItsWay = from == "farm" || from == "heroes";
    if (!isOnItsWay && Lessons::Expedition.isDue()) return MFarm::instance()->showView({}, nullptr);
    runPage<VExploration>(parameters);
}
