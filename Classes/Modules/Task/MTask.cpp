/*
 * Keeps the states of the daily, growth and first week's tasks as the server sends them, and
 * answers questions about them by joining them with the rows of m_tasks. The counts and lists are
 * worked out anew at each call, so they follow updateData without any further step.
 */
#include "Classes/Modules/Task/MTask.h"

#include <algorithm>

#include "Classes/ModuleBase/Durations.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"

MTask* MTask::instance() { return Session::manager<MTask>(); }

// A state whose id has no row in m_tasks is not counted, even if it is claimable.
int MTask::countClaimable(const JsonValue& states) const {
    int count = 0;
    for (const auto& [id, state] : states.members())
        count += m_tasks.has(id) && state["status"].asInt() == Claimable;
    return count;
}

// The two cards are taken out of a local value; m_player.daily itself has to keep them.
int MTask::numofDailyReward() {
    // The diamonds of the monthly and the quarter card are claimed among the welfare pages.
    JsonValue tasks = instance()->m_player.daily;
    tasks.remove("daily_task_1012");
    tasks.remove("daily_task_1024");
    return instance()->countClaimable(tasks);
}

int MTask::numofGrowReward() { return instance()->countClaimable(instance()->m_player.growth); }

bool MTask::updateTili_Task_for_city() {
    bool isTime = false;
    // All four are gone through without stopping at the first, so that each one now available is
    // marked. The result tells only of the time: it is true even if the player's record has no
    // such task to mark.
    for (const char* id : {"daily_task_1005", "daily_task_1006", "daily_task_1007", "daily_task_1008"}) {
        if (!instance()->m_tasks.has(id) || !MGameServer::isAvailable(instance()->m_tasks[id])) continue;
        isTime = true;
        if (JsonValue& daily = instance()->m_player.daily; daily[id].isObject())
            daily.edit(id).set("status", Claimable);
    }
    return isTime;
}

int MTask::remained_7rrw_Day() {
    constexpr long Turn = 5 * durations::hour;
    const long created = MPlayerData::getCreateTime(), clock = MGameServer::clockOfTime(created);
    // The days turn at 5:00. A player created at 3:00 has the first turn at 5:00 that day, one
    // created at 8:00 at 5:00 the next day. Before it 7 days remain, in the 24 hours after it 6,
    // and from six full days after it 0.
    const long firstTurn = created - clock + Turn + (clock <= Turn ? 0 : durations::day);
    const long since = MGameServer::durationAfter(firstTurn);
    return since < 0 ? 7 : static_cast<int>(std::max(0L, 6 - since / durations::day));
}

JsonValue MTask::get7rrwTaskOfTask() {
    JsonValue tasks = JsonValue::list();
    for (const auto& [id, row] : instance()->m_tasks.rows().members()) {
        if (row["pattern"].textView() != "3") continue;
        const JsonValue& state = instance()->m_player.firstWeek[id];
        JsonValue task = row;
        task.set("id", id);
        // A task that the player's record lacks counts as claimed.
        task.set("status", state.isNull() ? Claimed : state["status"].asInt());
        tasks.append(task);
    }
    return tasks;
}

// By the rule above this is also true while the record has no "guide_001".
bool MTask::isGetted_888_7rrw_task() {
    return std::ranges::any_of(get7rrwTaskOfTask().items(), [](const JsonValue& task) {
        return task["id"].textView() == "guide_001" && task["status"].asInt() == Claimed;
    });
}

void MTask::updateData(const JsonValue& data) {
    mergeMember(m_player.daily, data["task"], "day_task");
    mergeMember(m_player.growth, data["task"], "grow_task");
    mergeMember(m_player.firstWeek, data["task"], "guide_task");
}

void MTask::showView(const JsonValue&, View*) { notYet("任务", Instead::City); }
