#include "Classes/Modules/Bag/VWBagUse.h"
#include "Classes/Modules/Equip/MEquip.h"
#include "Classes/Modules/Equip/VEquipMain.h"
#include "Classes/Modules/Tutorial/MTutorial.h"
#include "tools/driver/PageSteps.h"

namespace {

// The dialogs that other rooms open when something has run short.
const PageOpener shortages[] = {
    {"stamina", [](const JsonValue&) { VWBagUse::offer(Pool::AP); }},
    {"drift_energy", [](const JsonValue&) { VWBagUse::offer(Pool::DP); }},
    {"battle_points", [](const JsonValue&) { VWBagUse::offer(Pool::BP); }},
    {"boss_energy", [](const JsonValue&) { VWBagUse::offer(Pool::SP); }},
};

const PageOpener inlay("inlay", MEquip::quickEquipMosaic);
// As if the stage that begins this guide had just been won.
const PageOpener strengtheningGuide("strengthening_guide", [](const JsonValue&) {
    if (MTutorial::isStartForcing_forge("dungeon_1_5_5")) VEquipMain::createFromCCB()->show();
});

}  // namespace
