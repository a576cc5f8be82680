#include "Classes/Modules/Social/Farm/MFarm.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {
constexpr int Fields = 3;
}  // namespace

MFarm* MFarm::instance() { return Session::manager<MFarm>(); }

bool MFarm::isAvailable() { return Gates::Farm.isOpen(); }

bool MFarm::isAssarted(int field) {
    return field >= 1 && field <= Fields && instance()->m_player.farm["land"].has(std::to_string(field));
}

bool MFarm::isRipe() {
    for (int field = 1; field <= Fields; ++field) {
        const JsonValue& land = instance()->m_player.farm["land"][std::to_string(field)];
        if (land.isNull()) continue;
        const long age = ServerClock::durationAfter(land["start_time"].asTime());
        if (age >= MItem::cycleOfSeed(land["plant"].asText())) return true;
    }
    return false;
}

bool MFarm::canSearchResource() {
    for (const char* place : {"mountain", "river", "forest"})
        if (ServerClock::nowTime() >= instance()->m_player.gatherTimes[place].asTime()) return true;
    return false;
}

void MFarm::updateData(const JsonValue& data) {
    const JsonValue before = m_player.farm;
    mergeMember(m_player.farm, data, "farm");
    // The city tells of a field that has opened since the login.
    for (int field = 1; field <= Fields && !before.isNull(); ++field)
        if (isAssarted(field) && !before["land"].has(std::to_string(field)))
            PlayerSettings::setBoolForKey("Field" + std::to_string(field) + "Open", true);
    mergeMember(m_player.gatherTimes, data, "farm_resource_time");
}

void MFarm::showLevelLimit() { toast(Gates::Farm.prompt()); }

void MFarm::showView(const JsonValue&, View*) {
    if (!isAvailable()) return showLevelLimit();
    notYet("农场", Instead::City);
}

void MFarm::getHelp() { notYet("农场"); }
