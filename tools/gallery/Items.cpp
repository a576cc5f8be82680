#include "Classes/Modules/Items/Bag/VWBagUse.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "tools/driver/PageSteps.h"

namespace {

// The dialogs that other rooms open when something has run short.
const PageOpener shortages[] = {
    {"stamina", [](const JsonValue&) { VWBagUse::offer(Pool::AP); }},
    {"battle_points", [](const JsonValue&) { VWBagUse::offer(Pool::BP); }},
    {"boss_energy", [](const JsonValue&) { VWBagUse::offer(Pool::SP); }},
};

const PageOpener inlay("inlay",
                       [](const JsonValue& piece) { EquipPages::quickEquipMosaic(piece["equip"].asText()); });
const PageOpener chooser("equipment_chooser", EquipPages::showEquipBag);
// As if the stage that begins this guide had just been won.
const PageOpener strengtheningGuide("strengthening_guide", [](const JsonValue&) {
    if (ForgeGuide::isStartForcing_forge("dungeon_1_5_5")) goHome();
});
}  // namespace
