#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Tasks/Task/MTask.h"

// The welfare hub: which pages it lists and what waits on them, worked out from what other managers know.
class MExtraTask : public Module {
public:
    enum Type { Newbie, MoonCard, FirstSeven, FirstCharge, CheckIn, Fund, LevelGifts, TodaysGoal, Cards };
    // Of the fund, or a pack for a level.
    struct Step {
        int level = 0;
        JsonValue award;
    };

    static MExtraTask* instance();

    static std::vector<Type> listedPages();
    static std::string taskNameOfType(Type type);
    static int countOfType(Type type);  // Awards that wait there.
    static int activeNum();             // On all listed pages.

    // The steps that are still to be claimed, the lowest level first.
    static std::vector<Step> fundData();
    static std::vector<Step> lvRewardData();

    // --- The goals of the first week
    static Task goalOfDay(int day);  // Of a day without one the next day's; else one without an id.
    static int percentOfGoal(const Task& goal);
    static int todaysGoalNum() { return MTask::hasGoalToClaim(); }  // 1 while one can be claimed.
    static bool todaysGoal_is888();
    // One of them goes by the player's rank in the arena.
    static void requestArenaRank(Node* page);
    void onLogout() override { m_arenaRank = 0; }

    // --- Pages
    // {"goals": true} opens it on the goals.
    void openPage(const JsonValue& parameters, View* owner) override;
    static void directShowView();  // On tomorrow's goal.
    // The greeting of the first week, once a day: tomorrow's awards, or on the last day the goals.
    static void show7DaysAwards(Node* parent);
    // For a page of the hub: the hub closes, and the top-up opens.
    static void turnToCharge(Node& page);

private:
    static bool takeTodaysGreeting();

    int m_arenaRank = 0;  // As last known.
};
