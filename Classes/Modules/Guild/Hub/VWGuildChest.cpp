/*
 * Turns two layers of light in opposite directions behind the chest, and on a tap closes the
 * dialog and opens the list of level awards.
 */
#include "Classes/Modules/Guild/Hub/VWGuildChest.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

const ViewBindings<VWGuildChest> VWGuildChest::bindings = {
    {"m_pNodeAward", &VWGuildChest::m_pNodeAward},
    {"onMenuLevelAward", &VWGuildChest::onMenuLevelAward},
    {"onMenuCloseAward", &VWGuildChest::exit},
};

void VWGuildChest::onLoaded() {
    at(m_pNodeAward, 0).run(act::forever(act::rotateBy(0.8, -180)));
    at(m_pNodeAward, 1).run(act::forever(act::rotateBy(1, 180)));
}

void VWGuildChest::onMenuLevelAward() {
    // A second tap while the dialog is leaving would open the awards twice.
    if (isLeaving()) return;
    exit();
    MGuild::showAward();
}
