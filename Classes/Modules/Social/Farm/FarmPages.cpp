/*
 * Opens the farm's pages for the models MFarm and MFarmKitchen, each after its own condition: a
 * level, a check of the water, a server reply or a gate.
 */
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Social/Farm/Compose/VItemMerge.h"
#include "Classes/Modules/Social/Farm/Help/VFarmHelp.h"
#include "Classes/Modules/Social/Farm/Kitchen/VFarmKitchen.h"
#include "Classes/Modules/Social/Farm/Land/VFarm.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

// The callback holds its own copy of the parameters, so it stays valid even if it runs after this
// call has returned.
void MFarm::openPage(const JsonValue& parameters, View*) {
    if (!isAvailable()) return showLevelLimit();
    checkWater([parameters] { runPage<VFarm>(parameters); });
}

// The page starts from the answer, so it opens on a list that has just been fetched.
void MFarm::getHelp() {
    MNetwork::request({"Friend.get_water_list"},
                      {.answered = [](const JsonValue&) { runPage<VFarmHelp>(); }});
}

void MFarm::showItemMergeDetail(const std::string& id) {
    runPage<VItemMerge>(JsonValue::object({{"id", id}}));
}

void MFarmKitchen::show(const WayBack& back) {
    Gates::Kitchen.isOpen() ? runPage<VFarmKitchen>({}, back) : toast(Gates::Kitchen.prompt());
}
