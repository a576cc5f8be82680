/*
 * Decides which pages the hub lists and counts the awards waiting on them, reading tasks,
 * check-in, activities and player data afresh on each call. The arena rank is the one value kept
 * here: it is fetched by request, used for one goal's percentage and cleared on logout. Fund and
 * level gifts share one filter for unclaimed steps and one count of those within the player's
 * level.
 */
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/Task/MTask.h"

namespace {

std::vector<MExtraTask::Step> unclaimedSteps(const JsonValue& steps, const JsonValue& claimed,
                                             JsonValue (*awardOf)(const JsonValue& step)) {
    // Steps are matched by level and keep the order of the source: levels 10, 20 and 30 with 20
    // claimed leave 10 and 30.
    std::vector<MExtraTask::Step> left;
    for (const JsonValue& step : steps.items())
        if (std::ranges::count(claimed.items(), step["lv"].toInt(), &JsonValue::toInt) == 0)
            left.push_back({step["lv"].toInt(), awardOf(step)});
    return left;
}

int countReached(const std::vector<MExtraTask::Step>& steps) {
    return static_cast<int>(std::ranges::count_if(
        steps, [](const MExtraTask::Step& step) { return step.level <= MPlayerData::level(); }));
}

// A card counts if it is bought and its daily task has this status, so the result is 0, 1 or 2.
int countCards(Task::Status status) {
    return (PlayerVip::isBuy_month_vip() && MTask::statusOfDailyTask(MTask::MonthCard) == status) +
           (PlayerVip::isBuy_quarter_vip() && MTask::statusOfDailyTask(MTask::QuarterCard) == status);
}

// Multiplied before dividing, as 1 / 3 alone would give 0 and not 33. A whole of 0 gives 0, and
// results outside 0 to 100 are cut to the nearer end.
int percentOf(long long part, long long whole) {
    return whole == 0 ? 0 : static_cast<int>(std::clamp(part * 100 / whole, 0LL, 100LL));
}

// How much harder a stage is than the campaign's beginning.
int wayToStage(const std::string& stage) { return leadingInt(MLevel::getStageRecCombat(stage)) - 300; }

}  // namespace

MExtraTask* MExtraTask::instance() { return Session::manager<MExtraTask>(); }

std::vector<MExtraTask::Type> MExtraTask::listedPages() {
    const bool hasOffers = !GameTerms::isSwitchedOff(GameTerms::huodongOfStem());
    std::vector<Type> pages;
    if (MTask::remained_7rrw_Day() > 0) pages.push_back(TodaysGoal);
    if (hasOffers && !fundData().empty()) pages.push_back(Fund);
    if (hasOffers && PlayerVip::getPayMoney() < 1) pages.push_back(FirstCharge);
    // The page goes once both cards are bought and claimed. A card not bought adds nothing to the
    // count, so its offer keeps the page listed.
    if (!GameTerms::isSwitchedOff(GameTerms::ykOfStem()) && countCards(Task::Claimed) < 2)
        pages.push_back(Cards);
    // Added without a condition, so the list is never empty; the hub relies on this when it takes
    // the front.
    pages.push_back(CheckIn);
    return pages;
}

std::string MExtraTask::taskNameOfType(Type type) {
    // Indexed by Type, so the names must stand in the order of the enum, and a new type needs its
    // name at the same place.
    constexpr const char* Names[] = {"七日任务", "超值月卡", "新手福利",  "首冲豪礼", "每月签到",
                                     "成长基金", "升级送礼", "新手の7日", "尊享卡"};
    return MLanguage::getString(Names[type]);
}

int MExtraTask::countOfType(Type type) {
    switch (type) {
        case Newbie:
            return static_cast<int>(
                std::ranges::count(MTask::get7rrwTaskOfTask(), Task::Claimable, &Task::status));
        case MoonCard:
            return MTask::statusOfDailyTask(MTask::MonthCard) == Task::Claimable;
        case FirstSeven:
            return MCheckIn::hasQIRI_reward();
        case Fund:
            // Steps reached without having bought the fund do not count as waiting.
            return MPlayerData::getBuyCash() ? countReached(fundData()) : 0;
        case LevelGifts:
            return countReached(lvRewardData());
        case TodaysGoal:
            return todaysGoalNum();
        case Cards:
            return countCards(Task::Claimable);
        default:
            return 0;
    }
}

int MExtraTask::activeNum() {
    int count = 0;
    for (const Type page : listedPages()) count += countOfType(page);
    return count;
}

std::vector<MExtraTask::Step> MExtraTask::fundData() {
    return unclaimedSteps(MActivity::get_activity_lj(), MPlayerData::getCashArray(),
                          [](const JsonValue& step) {
                              return JsonValue::object({{"gold", step["gold"].toAmount()}});
                          });
}

std::vector<MExtraTask::Step> MExtraTask::lvRewardData() {
    return unclaimedSteps(MActivity::get_activity_lb(), MPlayerData::getPresentArray(),
                          [](const JsonValue& step) { return step["present"]; });
}

// The first match in the list wins. With goals for days 2 and 4, day 3 gets that of day 4. The
// last day takes no goal but its own.
Task MExtraTask::goalOfDay(int day) {
    for (const Task& goal : MTask::get7rrwTaskOfTask())
        if (goal.day() == day || (day != MTask::WeekDays && goal.day() == day + 1)) return goal;
    return {};
}

int MExtraTask::percentOfGoal(const Task& goal) {
    const Amount target = goal.parameter().toAmount();
    // This goal's parameter names a stage, not a number. Both sides are measured from a base of
    // 300: with strengths 800 and 1300 the player is at 500 of 1000, so 50 percent.
    if (goal.id == MTask::Goal888)
        return percentOf(wayToStage(MLevel::lastStage()), wayToStage(goal.parameter().asText()));
    if (goal.id == "guide_002") return percentOf(MPlayerData::level(), target);
    // Turned round, because a lower rank is better: target 100 at rank 400 gives 25, and rank 50
    // is cut to 100. An unknown rank of 0 gives 0.
    if (goal.id == "guide_004") return percentOf(target, instance()->m_arenaRank);
    if (goal.id == "guide_005") return percentOf(PlayerVip::guildGP(), target);
    if (goal.id == "guide_003" || goal.id == "guide_007")
        return percentOf(MFormation::getMaxStrengthofFormation(), target);
    return percentOf(goal.num, target);
}

bool MExtraTask::todaysGoal_is888() { return goalOfDay(MTask::dayOfFirstWeek()).id == MTask::Goal888; }

void MExtraTask::requestArenaRank(Node* page) {
    // With the arena closed nothing is asked, and the last known rank stays.
    if (Gates::Arena.isOpen())
        MArena::requestGetRank({page, [](Node&, int rank) { instance()->m_arenaRank = rank; }});
}

bool MExtraTask::takeTodaysGreeting() {
    const int today = MTask::dayOfFirstWeek();
    const std::string setting = "7DaysAwardsShow_" + std::to_string(today);
    // The first day has no greeting. On day 3 the key ends in "_3"; it is set right after this
    // check, so a second call that day returns false.
    if (today < 2 || today > MTask::WeekDays || PlayerSettings::getBoolForKey(setting)) return false;
    PlayerSettings::setBoolForKey(setting, true);
    return true;
}
