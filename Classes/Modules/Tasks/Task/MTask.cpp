#include "Classes/Modules/Tasks/Task/MTask.h"

#include <algorithm>
#include <set>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"

namespace {

constexpr const char* ArrowSetting = "show_task_arrow";
constexpr int DailyPlaces = 100;
constexpr std::string_view OfGrowth = "2", OfFirstWeek = "3";  // A row's "pattern".

}  // namespace

MTask* MTask::instance() { return Session::manager<MTask>(); }

// A list shows one task at each of its places; what has no place there can't be claimed.
int MTask::countClaimable(const JsonValue& states, int places) const {
    std::set<int> taken;
    for (const auto& [id, state] : states.members()) {
        const int place = m_tasks[id]["sequence"].toInt();
        if (state["status"].asInt() == Claimable && place >= 1 && place <= places) taken.insert(place);
    }
    return std::ssize(taken);
}

int MTask::numofDailyReward() {
    // The diamonds of the monthly and the quarter card are claimed among the welfare pages.
    JsonValue tasks = instance()->m_player.daily;
    tasks.remove("daily_task_1012");
    tasks.remove("daily_task_1024");
    return instance()->countClaimable(tasks, DailyPlaces);
}

int MTask::numofGrowReward() {
    int places = 0;
    for (const auto& [id, row] : instance()->m_tasks.rows().members())
        places += row["pattern"].textView() == OfGrowth;
    return instance()->countClaimable(instance()->m_player.growth, places);
}

bool MTask::updateTili_Task_for_city() {
    bool isTime = false;
    for (const char* id : {"daily_task_1005", "daily_task_1006", "daily_task_1007", "daily_task_1008"}) {
        if (!instance()->m_tasks.has(id) || !ServerClock::isAvailable(instance()->m_tasks[id])) continue;
        isTime = true;
        if (JsonValue& daily = instance()->m_player.daily; daily[id].isObject())
            daily.edit(id).set("status", Claimable);
    }
    return isTime;
}

int MTask::remained_7rrw_Day() {
    constexpr long Turn = 5 * durations::hour;
    const long created = MPlayerData::getCreateTime(), clock = ServerClock::clockOfTime(created);
    const long firstTurn = created - clock + Turn + (clock <= Turn ? 0 : durations::day);
    const long since = ServerClock::durationAfter(firstTurn);
    return since < 0 ? 7 : static_cast<int>(std::max(0L, 6 - since / durations::day));
}

JsonValue MTask::get7rrwTaskOfTask() {
    JsonValue tasks = JsonValue::list();
    if (!instance()->m_player.isKnown) return tasks;
    for (const auto& [id, row] : instance()->m_tasks.rows().members()) {
        if (row["pattern"].textView() != OfFirstWeek) continue;
        const JsonValue& state = instance()->m_player.firstWeek[id];
        JsonValue task = row;
        task.set("id", id);
        task.set("status", state.isNull() ? Claimed : state["status"].asInt());
        tasks.append(task);
    }
    return tasks;
}

bool MTask::isGetted_888_7rrw_task() {
    return std::ranges::any_of(get7rrwTaskOfTask().items(), [](const JsonValue& task) {
        return task["id"].textView() == "guide_001" && task["status"].asInt() == Claimed;
    });
}

void MTask::updateData(const JsonValue& data) {
    m_player.isKnown |= data.has("task");
    mergeMember(m_player.daily, data["task"], "day_task");
    mergeMember(m_player.growth, data["task"], "grow_task");
    mergeMember(m_player.firstWeek, data["task"], "guide_task");
}

bool MTask::isPointedAt() { return PlayerSettings::getBoolForKey(ArrowSetting, true); }

void MTask::showView(const JsonValue&, View*) {
    if (isPointedAt()) PlayerSettings::setBoolForKey(ArrowSetting, false);
    notYet("任务", Instead::City);
}
