#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Daily tasks, tasks of growth and those of the first seven days: how many wait to be claimed. Their pages
// aren't built yet.
class MTask : public Module, public MUpdateDependency {
public:
    static MTask* instance();

    static int numofDailyReward();
    static int numofGrowReward();
    static bool hasReward() { return numofDailyReward() + numofGrowReward() > 0; }
    static bool canClaimDaily(std::string_view id) {
        return instance()->m_player.daily[id]["status"].asInt() == Claimable;
    }
    // Is it the hour of a gift of stamina? Then that can be claimed.
    static bool updateTili_Task_for_city();

    // 7 on the day of the player's creation, 0 after the first week. Days turn at 5:00.
    static int remained_7rrw_Day();
    // The table's rows, each with its "id" and "status"; none before the server has told of tasks.
    static JsonValue get7rrwTaskOfTask();
    static bool isGetted_888_7rrw_task();
    static bool isPointedAt();  // By an arrow in the city, until the player has once asked for the tasks.
    enum Status { Open, Claimable, Claimed };

    // Goes to where a task is done, by the "route" of its row; commissions and guild missions have such rows
    // too. False when the player was stopped on the way, and told why. Written in Wiring/TaskJumps.cpp.
    static bool task_goto(const JsonValue& row);

    void onUpdateFinished() override { m_tasks.load(); }
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    struct Player {
        JsonValue daily, growth, firstWeek;  // By task id.
        bool isKnown = false;
    };

    int countClaimable(const JsonValue& states, int places) const;

    Table m_tasks{"json/task.json"};
    Player m_player;
};
