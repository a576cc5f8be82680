#include "Classes/Modules/Guild/MGuildMission.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"

MGuildMission* MGuildMission::instance() { return Session::manager<MGuildMission>(); }

int MGuildMission::countOfCompletingMissions() {
    int count = 0;
    for (const auto& [id, mission] : instance()->m_player.missions.members())
        count += mission["status"].asInt() == 1;
    return count;
}

bool MGuildMission::canTakeFinalAward() {
    const Player& player = instance()->m_player;
    return player.finished >= player.needed && player.awardsTaken <= 0;
}

void MGuildMission::updateData(const JsonValue& data) {
    const JsonValue& task = data["task"];
    if (task.has("clan_task")) m_player.missions = task["clan_task"];
    if (task.has("clan_day_finish")) m_player.finished = task["clan_day_finish"].asInt();
    if (task.has("clan_task_max_finish_times")) m_player.needed = task["clan_task_max_finish_times"].asInt();
    if (task.has("clan_task_award")) m_player.awardsTaken = task["clan_task_award"].asInt();
}

void MGuildMission::showView(const JsonValue&, View*) { notYet("公会任务"); }
void MGuildMission::showGuildLevel(const JsonValue&) { notYet("公会副本", Instead::City); }
