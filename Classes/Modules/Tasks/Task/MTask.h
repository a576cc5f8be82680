#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/Time/Patience.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Tasks/Task/Task.h"

// Daily tasks with their boxes of activity, tasks of growth and the goals of the first seven days. It keeps
// the server's states by id, and works the lists out from them, the table and the clock when asked.
class MTask : public Module, public MUpdateDependency {
public:
    // Daily tasks that are claimed among the welfare pages, and on no list.
    static constexpr const char *MonthCard = "daily_task_1012", *QuarterCard = "daily_task_1024";
    static constexpr const char* Goal888 = "guide_001";
    static constexpr int Boxes = 3, WeekDays = 7;

    static MTask* instance();

    static const JsonValue& rowOf(std::string_view id) { return instance()->m_tasks[id]; }
    static const JsonValue& getRewardByIdNative(std::string_view id) { return rowOf(id)["reward"]; }
    void onUpdateFinished() override;

    // --- The lists: what can be claimed first, else by "sequence".
    static std::vector<Task> getDailyTaskOfTask();
    static std::vector<Task> getGrowTaskOfTask();
    static int numofDailyReward();
    static int numofGrowReward();
    static bool hasReward() { return numofDailyReward() + numofGrowReward() > 0; }
    static int statusOfDailyTask(std::string_view id);  // One that isn't listed counts as claimed.
    static bool isPointedAt();  // By an arrow in the city, until the player has once asked for the tasks.

    // --- The first week
    // 7 on the day of the player's creation, 0 after the first week. Days turn at 5:00.
    static int remained_7rrw_Day();
    static int dayOfFirstWeek() { return WeekDays + 1 - remained_7rrw_Day(); }
    static std::vector<Task> get7rrwTaskOfTask();  // None before the server has told of tasks.
    static bool isGetted_888_7rrw_task();
    static bool hasGoalToClaim();  // Today's, or an earlier one.
    // --- Which of its guides is due
    static bool is888Start();
    static bool isForcingArenaNewQiri();

    // --- The day's activity; boxes count from 1.
    static int activePoints() { return instance()->m_player.activity["point"].asInt(); }
    static int costOfBox(int box);  // Out of reach where only a newer table knows it.
    static const JsonValue& rewardOfBox(int box) { return ofBox("reward", box); }
    static bool isActiveRewardEnable(int box) { return activePoints() >= costOfBox(box); }
    static bool isActiveRecieved(int box);
    static int percentOfActivity();  // The boxes stand at 40, 69 and 100.

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Requests
    static void completeTask(const std::string& id, ForView<> claimed);
    static void gainActiveReward(int box, ForView<JsonValue> awarded);
    // Asks for new lists once the day has turned, or so many seconds later. For pages that stay open: it may
    // be called every second. Each has a patience of its own, so that one which opens asks at once, however
    // often others have failed.
    static void keepUpToDate(Patience& patience, int lag = 0);

    // --- Pages
    void openPage(const JsonValue& parameters, View* owner) override;
    // Goes to where a task is done, by the "route" of its row; commissions and guild missions have such rows
    // too. False when the player was stopped on the way, and told why. Written in Wiring/TaskJumps.cpp.
    static bool task_goto(const JsonValue& row, const WayBack& back = {});

private:
    struct Player {
        JsonValue daily, growth, firstWeek;  // By task id; null for one that has left.
        JsonValue activity;
        long renewsAt = 0;  // 0 until the server has told of tasks.
    };

    static const JsonValue& ofBox(const char* column, int box);
    static void stopPointing();
    std::vector<Task> listOf(const JsonValue& states, int places) const;
    void getTaskClientData();

    Table m_tasks{"json/task.json"}, m_boxes{"json/task_active.json"};
    int m_growthPlaces = 0;
    std::vector<std::string> m_goalIds;
    Player m_player;
};
