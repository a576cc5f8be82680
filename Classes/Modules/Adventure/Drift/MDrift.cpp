#include "Classes/Modules/Adventure/Drift/MDrift.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

MDrift* MDrift::instance() { return Session::manager<MDrift>(); }

void MDrift::onUpdateFinished() {
    const bool isNew = m_areas.load();
    m_subAreas.load();
    if (!isNew) return;
    for (const auto& [id, subArea] : m_subAreas.rows().members())
        if (const std::string area = subArea["drift_id"].asText(); m_areas.has(area))
            m_areas.editRows().edit(area).edit("areas").append(id);
    m_ordinary.clear();
    m_special.clear();
    for (const auto& [id, area] : m_areas.rows().members())
        (isSPDrift(std::string(id)) ? m_special : m_ordinary).emplace_back(id);
    for (auto* list : {&m_ordinary, &m_special})
        std::ranges::stable_sort(*list, {}, [](Id area) { return row(area)["lv"].asInt(); });
}

std::string MDrift::areaAtIndex(int index) {
    const auto& areas = instance()->m_ordinary;
    return index >= 0 && index < std::ssize(areas) ? areas[index] : "";
}

bool MDrift::isAvailable() { return Gates::Drift.isOpen(); }

bool MDrift::isAvailable(Id area) {
    return !isSPDrift(area) || ServerClock::isAvailable(instance()->m_player.hours[area]);
}

// An area with a condition, and all behind it, wait until every area before it has been finished.
bool MDrift::isOpen(Id area) {
    bool areAllFinished = true;
    for (Id other : isSPDrift(area) ? instance()->m_special : instance()->m_ordinary) {
        if (!isAvailable(other)) continue;
        if (row(other)["condition"].asInt() > 0 && !areAllFinished) return false;
        if (other == area) return true;
        areAllFinished &= instance()->m_player.areas[other]["finish_times"].asInt() != 0;
    }
    return false;
}

bool MDrift::isThereBoss(Id area, Id subArea) {
    return std::ranges::any_of(instance()->m_player.areas[area]["boss"].items(), [&](const JsonValue& boss) {
        return boss["area"].textView() == subArea && boss["hp"].asInt64() > 0;
    });
}

bool MDrift::canAttackBoss(Id area, Id subArea) {
    const int step = instance()->m_player.areas[area]["area"][subArea]["current_num"].asInt();
    return isThereBoss(area, subArea) && step > instance()->m_subAreas[subArea]["linear"].asInt();
}

int MDrift::DP() { return PlayerPoints::DP(); }
int MDrift::DPMax() { return PlayerPoints::DPMax(); }
int MDrift::nextDPRecover() { return PlayerPoints::nextDPRecover(); }
int MDrift::allDPRecover() { return PlayerPoints::allDPRecover(); }

void MDrift::updateDP(const JsonValue& data) {
    const JsonValue& drift = data["piaoliu"];
    if (drift.has("spmonster_time")) m_player.superBossTime = drift["spmonster_time"].asInt();
    if (drift.has("spmonster_share")) m_player.superBossShared = drift["spmonster_share"].asInt();
}

void MDrift::updateData(const JsonValue& data) {
    mergeMember(m_player.areas, data["piaoliu"], "piaoliu_list");
    mergeMember(m_player.tasks, data["piaoliu"], "task");
    mergeMember(m_player.hours, data, "piaoliu_time");
    // There is no way back into an area that has been passed.
    if (const std::string passed = data["pass_area"].asText(); !passed.empty())
        for (const std::string& setting : {passed, std::string("drift")})
            PlayerSettings::setStringForKey(setting, "");
}

void MDrift::showLevelLimit() { toast(Gates::Drift.prompt()); }

void MDrift::showView(const JsonValue&, View*) {
    if (!isAvailable()) return showLevelLimit();
    notYet("漂流", Instead::City);
}

bool MDrift::showMap(Id, Id, bool) {
    notYet("漂流", Instead::City);
    return true;
}
void MDrift::showScene(Id, Id) { notYet("漂流", Instead::City); }
void MDrift::showBossResult(Id, Id) { notYet("漂流", Instead::City); }
void MDrift::findBoss(Id) { notYet("漂流"); }
