#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/NotYet.h"

namespace {

int dayOfFirstWeek() { return 8 - MTask::remained_7rrw_Day(); }

int countDueOfFund() {
    if (!MPlayerData::getBuyCash()) return 0;
    int count = 0;
    for (const JsonValue& step : MActivity::get_activity_lj().items()) {
        const int level = step["lv"].toInt();
        const auto isThis = [=](const JsonValue& claimed) { return claimed.toInt() == level; };
        count += level <= MPlayerData::level() &&
                 std::ranges::none_of(MPlayerData::getCashArray().items(), isThis);
    }
    return count;
}

}  // namespace

MExtraTask* MExtraTask::instance() { return Session::manager<MExtraTask>(); }

int MExtraTask::activeNum() {
    const int cards = (PlayerVip::isBuy_month_vip() && MTask::canClaimDaily("daily_task_1012")) +
                      (PlayerVip::isBuy_quarter_vip() && MTask::canClaimDaily("daily_task_1024"));
    return countDueOfFund() + cards + todaysGoalNum();
}

int MExtraTask::todaysGoalNum() {
    return std::ranges::any_of(MTask::get7rrwTaskOfTask().items(), [](const JsonValue& task) {
        return task["effect_day"].toInt() <= dayOfFirstWeek() && task["status"].asInt() == MTask::Claimable;
    });
}

bool MExtraTask::todaysGoal_is888() {
    const int today = dayOfFirstWeek();
    for (const JsonValue& task : MTask::get7rrwTaskOfTask().items()) {
        const int day = task["effect_day"].toInt();
        if (day == today || (today != 7 && day == today + 1)) return task["id"].textView() == "guide_001";
    }
    return false;
}

void MExtraTask::showView(const JsonValue&, View*) { notYet("福利"); }
