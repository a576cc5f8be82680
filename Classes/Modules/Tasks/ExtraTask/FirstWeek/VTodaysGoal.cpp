/*
 * Draws the chosen day of the first week: login award, goal, days left and the dots on the day
 * strip. The strip holds the chosen day, and showDay reads it from there, so a change of day and a
 * change of the model take the same path. Most of the wording and visibility follows from
 * comparing the chosen day with today's. A claim looks the goal up again and goes through
 * claimGoal.
 */
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/VTodaysGoal.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/FirstWeek/GoalClaims.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Welfare/DayStrip.h"
#include "Classes/Widgets/Welfare/NamedAwards.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr int AwardsOfDay = 3;

// True the first time that this player looks at the day on this device.
bool takeFirstLookAt(int day) {
    // The store belongs to the device and not to the player, so the id is part of the key: id "51"
    // and day 3 give "513".
    const std::string setting = MPlayerData::UID() + std::to_string(day);
    if (Settings::device().getBool(setting)) return false;
    Settings::device().keep(setting, true);
    return true;
}

}  // namespace

const ViewBindings<VTodaysGoal> VTodaysGoal::bindings = {
    {"m_pNodeDays", &VTodaysGoal::m_pNodeDays},         {"m_pNodeLogin", &VTodaysGoal::m_pNodeLogin},
    {"m_pNodeRewards", &VTodaysGoal::m_pNodeRewards},   {"m_pNodeProgress", &VTodaysGoal::m_pNodeProgress},
    {"m_pNodeTaken", &VTodaysGoal::m_pNodeTaken},       {"m_pNodeGlow", &VTodaysGoal::m_pNodeGlow},
    {"m_pSpriteSeal", &VTodaysGoal::m_pSpriteSeal},     {"m_pLabelLogin", &VTodaysGoal::m_pLabelLogin},
    {"m_pLabelCaption", &VTodaysGoal::m_pLabelCaption}, {"m_pDesc", &VTodaysGoal::m_pDesc},
    {"m_pLabelPeriod", &VTodaysGoal::m_pLabelPeriod},   {"m_pDayNum", &VTodaysGoal::m_pDayNum},
    {"m_pMenuItemGet", &VTodaysGoal::m_pMenuItemGet},   {"onMenuGet", &VTodaysGoal::onMenuGet},
};

Ref<VTodaysGoal> VTodaysGoal::createFromCCB(int day) {
    const Ref<VTodaysGoal> page = loadView<VTodaysGoal>("city_xdhd_new7day.ccbi");
    if (!page || !page->m_pNodeDays) return nullptr;
    // A plain pointer, since the page itself leads to the holders of this callback; a Ref would
    // let the page keep itself alive.
    const auto show = [self = page.get()] { self->showDay(); };
    // The strip must be stored before a day is selected, because showDay takes the day from
    // m_days.
    page->m_days = DayStrip::on(*page->m_pNodeDays, show);
    page->m_days->select(day);
    page->followModel(show);
    playEffect(
        page->m_pNodeGlow,
        {.folder = "download/animates/city/", .name = "challenges", .blend = LightBlend, .loops = true});
    return page;
}

void VTodaysGoal::onEnter() {
    View::onEnter();
    // Entering again does not start the lesson a second time.
    if (!isFirstEntry() || !Lessons::SevenDays.isDue()) return;
    // The hub is still growing.
    blockTouchesFor(*this, 0.4);
    // The same 0.4 seconds as the block on touches, so the player cannot tap ahead of the lesson.
    once(0.4, "lesson", [this] { Lesson::teach("first goal", this, m_guide); });
}

void VTodaysGoal::showDay() {
    const int day = m_days->day();
    const Task goal = MExtraTask::goalOfDay(day);
    showLoginAward(day);
    showGoal(day, goal);
    showDaysLeft(day, goal);
    // Days still ahead get no dot, even if their goal could be claimed by its status.
    m_days->showDots([](int each) {
        return each <= MTask::dayOfFirstWeek() && MExtraTask::goalOfDay(each).status == Task::Claimable;
    });
}

void VTodaysGoal::showLoginAward(int day) {
    // The check-in is asked just about days that have come. On day 3, an untaken day 2 reads as
    // expired and day 4 as not yet reached.
    const bool hasCome = day <= MTask::dayOfFirstWeek(), isSent = hasCome && MCheckIn::isLoginDayTaken(day);
    showNamedAwards(m_pNodeLogin, Element::elementsOfData(MCheckIn::awardOfLoginDay(day)), AwardsOfDay);
    at(m_pLabelLogin)
        .text(MLanguage::getString(isSent    ? "奖励已发往邮箱请注意查收"
                                   : hasCome ? "已过期"
                                             : "尚未达成"))
        .style(isSent ? "good" : "gold");
    at(m_pSpriteSeal).visible(isSent);
    // The look is recorded whether or not the award was sent, since that call stands first.
    // Swapping the two conditions would change on which visit the stamp drops.
    if (takeFirstLookAt(day) && isSent) dropStamp(at(m_pSpriteSeal), 0.4);
}

void VTodaysGoal::showGoal(int day, const Task& goal) {
    const int today = MTask::dayOfFirstWeek();
    std::vector<Element> rewards = Element::elementsOfData(goal.reward());
    // Changes the order on screen alone; goal.reward(), which onMenuGet passes on, stays as it is.
    if (day == 4 || day == 5) std::ranges::reverse(rewards);
    showNamedAwards(m_pNodeRewards, rewards, AwardsOfDay);
    at(m_pNodeGlow).visible(!rewards.empty());
    at(m_pLabelCaption)
        .text(day == today ? MLanguage::getString("今日目标")
                           : formatPrintf(MLanguage::getString("第%d天"), {day}));
    at(m_pDesc).text(goal.desc());

    // The status may run ahead of the calendar, so both the taken mark and the button also need
    // the day to have come.
    const bool isTaken = day <= today && goal.status == Task::Claimed;
    // A claimable goal shows a full bar whatever percentOfGoal would work out from the current
    // numbers.
    const int percent = goal.status == Task::Claimable ? 100 : MExtraTask::percentOfGoal(goal);
    at(m_pNodeProgress).visible(!isTaken).child(0).percent(percent, 100);
    at(m_pNodeProgress, 1).text(std::to_string(percent) + "%");
    at(m_pNodeTaken).visible(isTaken);
    at(m_pMenuItemGet).visible(day <= today && goal.status == Task::Claimable);
}

void VTodaysGoal::showDaysLeft(int day, const Task& goal) {
    const int today = MTask::dayOfFirstWeek();
    // On day 3, day 4 is ahead. Day 2 is done if its goal is claimable or claimed, and shows the
    // days left if it is still open. Today's goal keeps the countdown even once claimed, because
    // isDone asks for an earlier day.
    const bool isAhead = day > today, isDone = day < today && goal.status != Task::Open;
    at(m_pLabelPeriod).visible(!isAhead && !isDone);
    at(m_pDayNum)
        .text(isAhead  ? MLanguage::getString("尚未到达")
              : isDone ? MLanguage::getString("已完成")
                       : MLanguage::getString("%1%天", {MTask::remained_7rrw_Day()}))
        .style(isDone ? "good" : "bad");
}

void VTodaysGoal::onMenuGet() {
    m_guide.stop();
    // Looked up at the tap, so the id and the reward belong to the day chosen now.
    const Task goal = MExtraTask::goalOfDay(m_days->day());
    claimGoal(goal.id, gainOf(goal.reward()));
}
