#include "Classes/Modules/Tasks/Task/MTask.h"

#include <algorithm>
#include <map>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/GameDay.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

namespace {

constexpr const char* ArrowSetting = "show_task_arrow";
constexpr int DailyPlaces = 100;
constexpr std::string_view OfGrowth = "2", OfFirstWeek = "3";  // A row's "pattern".
constexpr std::string_view TimedGifts[] = {"daily_task_1005", "daily_task_1006", "daily_task_1007",
                                           "daily_task_1008"};
enum TaughtClaim { OfGrowthLesson = 1, OfFirstGoalLesson };

bool isClaimable(const Task& task) { return task.status == Task::Claimable; }

// A gift goes by the clock, whatever the server said last. False once its last hours of the day have passed.
bool setGiftByClock(Task& gift) {
    const JsonValue hours = ServerClock::getTimeStatus(gift.row);
    gift.status = hours["status"].asInt() == 1 ? Task::Claimable : Task::Open;
    return hours["status"].asInt() != 0 || ServerClock::isToday(hours["time"].asTime());
}

}  // namespace

MTask* MTask::instance() { return Session::manager<MTask>(); }

void MTask::onUpdateFinished() {
    m_tasks.load();
    m_boxes.load();
    m_growthPlaces = 0;
    m_goalIds.clear();
    for (const auto& [id, row] : m_tasks.rows().members()) {
        m_growthPlaces += row["pattern"].textView() == OfGrowth;
        if (row["pattern"].textView() == OfFirstWeek) m_goalIds.emplace_back(id);
    }
}

// A list has one task at each of its places: a claimable one, or else the first by id.
std::vector<Task> MTask::listOf(const JsonValue& states, int places) const {
    std::map<int, Task> byPlace;
    for (const auto& [id, state] : states.members()) {
        if (state.isNull() || id == MonthCard || id == QuarterCard) continue;
        Task task{std::string(id), m_tasks[id], state["status"].asInt(), state["num"].asAmount()};
        if (task.status == Task::Claimed)
            continue;  // A server may mark it instead of taking it off the list.
        const int place = task.row["sequence"].toInt();
        if (place < 1 || place > places) continue;
        if (std::ranges::count(TimedGifts, id) && !setGiftByClock(task)) continue;
        const auto taken = byPlace.find(place);
        if (taken == byPlace.end() || isClaimable(task) > isClaimable(taken->second))
            byPlace[place] = std::move(task);
    }
    std::vector<Task> tasks;
    for (auto& [place, task] : byPlace) tasks.push_back(std::move(task));
    std::ranges::stable_partition(tasks, isClaimable);
    return tasks;
}

std::vector<Task> MTask::getDailyTaskOfTask() {
    return instance()->listOf(instance()->m_player.daily, DailyPlaces);
}

std::vector<Task> MTask::getGrowTaskOfTask() {
    return instance()->listOf(instance()->m_player.growth, instance()->m_growthPlaces);
}

int MTask::numofDailyReward() {
    return static_cast<int>(std::ranges::count_if(getDailyTaskOfTask(), isClaimable));
}

int MTask::numofGrowReward() {
    return static_cast<int>(std::ranges::count_if(getGrowTaskOfTask(), isClaimable));
}

int MTask::statusOfDailyTask(std::string_view id) {
    const JsonValue& state = instance()->m_player.daily[id];
    return state.isNull() ? Task::Claimed : state["status"].asInt();
}

bool MTask::isPointedAt() { return PlayerSettings::getBoolForKey(ArrowSetting, true); }

void MTask::stopPointing() {
    if (isPointedAt()) PlayerSettings::setBoolForKey(ArrowSetting, false);
}

int MTask::remained_7rrw_Day() {
    const long firstTurn = nextTurnOfDay(MPlayerData::getCreateTime() - 1);
    const long since = ServerClock::durationAfter(firstTurn);
    return since < 0 ? WeekDays : static_cast<int>(std::max(0L, WeekDays - 1 - since / durations::day));
}

std::vector<Task> MTask::get7rrwTaskOfTask() {
    const MTask& self = *instance();
    std::vector<Task> goals;
    if (self.m_player.renewsAt == 0) return goals;
    for (const std::string& id : self.m_goalIds) {
        const JsonValue& state = self.m_player.firstWeek[id];
        goals.push_back({id, self.m_tasks[id], state.isNull() ? Task::Claimed : state["status"].asInt(),
                         state["num"].asAmount()});
    }
    return goals;
}

bool MTask::isGetted_888_7rrw_task() {
    return std::ranges::any_of(get7rrwTaskOfTask(), [](const Task& goal) {
        return goal.id == Goal888 && goal.status == Task::Claimed;
    });
}

const JsonValue& MTask::ofBox(const char* column, int box) {
    return instance()->m_boxes[instance()->m_player.activity["id"].toInt()][column + std::to_string(box)];
}

bool MTask::hasGoalToClaim() {
    const int today = dayOfFirstWeek();
    return today <= WeekDays && std::ranges::any_of(get7rrwTaskOfTask(), [=](const Task& goal) {
               return goal.day() <= today && isClaimable(goal);
           });
}

bool MTask::is888Start() { return MTutorial::isDue(Gates::Event888, "guide888") && remained_7rrw_Day() > 0; }

bool MTask::isForcingArenaNewQiri() {
    return MTutorial::isPending("guide_task") && remained_7rrw_Day() == WeekDays && hasGoalToClaim();
}

bool MTask::isActiveRecieved(int box) {
    return std::ranges::count(instance()->m_player.activity["award"].items(),
                              JsonValue("cost" + std::to_string(box))) > 0;
}

int MTask::costOfBox(int box) {
    const JsonValue& cost = ofBox("cost", box);
    return cost.isNumber() || cost.toInt() > 0 ? cost.toInt() : MostAmount;
}

int MTask::percentOfActivity() {
    constexpr int PercentAtBox[] = {0, 40, 69, 100};
    const int points = std::max(0, activePoints());
    for (int box = 1; box <= Boxes; ++box) {
        const double from = box == 1 ? 0 : costOfBox(box - 1), to = costOfBox(box);
        if (points > to) continue;
        const double share = to > from ? (points - from) / (to - from) : 0;
        return static_cast<int>(PercentAtBox[box - 1] + (PercentAtBox[box] - PercentAtBox[box - 1]) * share);
    }
    return 100;
}

void MTask::updateData(const JsonValue& data) {
    if (!data.has("task")) return;
    if (m_player.renewsAt == 0) m_player.renewsAt = turnAfterAnswer();
    // A server may write "nothing has changed" as [].
    const auto merge = [&tasks = data["task"]](JsonValue& known, const char* list) {
        if (isWholeRecord() || tasks[list].isObject()) mergeMember(known, tasks, list);
    };
    merge(m_player.daily, "day_task");
    merge(m_player.growth, "grow_task");
    merge(m_player.firstWeek, "guide_task");
    merge(m_player.activity, "active_task");
}

void MTask::completeTask(const std::string& id, ForView<> claimed) {
    const bool endsLesson = MTutorial::isForcingTask();
    JsonValue command = JsonValue::list({"Task.complete_task", id});
    if (endsLesson || isForcingArenaNewQiri())
        command.append(endsLesson ? OfGrowthLesson : OfFirstGoalLesson);
    MNetwork::request(MNetwork::Command(command), {.answered = [=](const JsonValue&) {
                          if (endsLesson) MTutorial::progressOf(MTutorial::Tasks).phase = MTutorial::Ending;
                          claimed();
                      }});
}

void MTask::gainActiveReward(int box, ForView<JsonValue> awarded) {
    MNetwork::request({"Task.get_active_award", "cost" + std::to_string(box)},
                      {.answered = [awarded](const JsonValue& reply) { awarded(reply["data"]["award"]); }});
}

void MTask::keepUpToDate(Patience& patience, int lag) {
    const long turn = instance()->m_player.renewsAt;
    const bool isDue = turn != 0 && ServerClock::nowTime() >= turn + lag;
    if (patience.allows(isDue, MNetwork::instance()->running() > 0)) instance()->getTaskClientData();
}

void MTask::getTaskClientData() {
    JsonValue command = JsonValue::list({"Task.get_client_data"});
    if (MTutorial::isForcingTask()) command.append(OfGrowthLesson);
    MNetwork::requestSilently(MNetwork::Command(command), {.answered = [this](const JsonValue& reply) {
                                  if (!reply["data"].has("task")) return;
                                  m_player = {.activity = m_player.activity};
                                  updateData(reply["data"]);
                              }});
}
