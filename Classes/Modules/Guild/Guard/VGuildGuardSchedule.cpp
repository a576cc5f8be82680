/*
 * Shows both guard windows of a chosen day. The tabs, changes of the model and the timer for
 * midnight all lead to load, which turns a side into a day and fills one panel per window. load
 * also stores the side in m_side, so that a refresh stays on the tab the player chose.
 */
#include "Classes/Modules/Guild/Guard/VGuildGuardSchedule.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"
#include "engine/scene/Bindings.h"
#include "libs/UI/UITool.h"

const ViewBindings<VGuildGuardSchedule> VGuildGuardSchedule::bindings = {
    {"m_pNodeTabs", &VGuildGuardSchedule::m_pNodeTabs},
    {"m_pLabelDate", &VGuildGuardSchedule::m_pLabelDate},
    {"m_pNodeWindows", &VGuildGuardSchedule::m_pNodeWindows},
    {"onMenuBack", &VGuildGuardSchedule::onMenuBack, PressSound{"higher.mp3"}},
};

// The tabs must exist before the first load, which selects one of them. The timer aims one second
// past midnight: asked 100 seconds into a day it gives 100 - 99 + 86400, one second into the next
// day; asked at midnight itself, it gives one second later.
void VGuildGuardSchedule::build() {
    m_tabs = addDayTabs(m_pNodeTabs, [this](int side) {
        load(side);
        UITool::appearWith(m_pNodeWindows, 0.1);
    });
    load(value()["day"].asInt());
    followModel([this] { load(m_side); });
    // After midnight the days have other names; in its very second a guard still counts for the day before.
    askAgain(
        *this, [this] { load(m_side); },
        [](long asked) { return asked - ServerClock::clockOfTime(asked - 1) + durations::day; });
}

void VGuildGuardSchedule::load(int side) {
    // Only the sign of side counts. The day is an offset from today, with 0 for today.
    const int day = side < 0 ? MGuild::lastDayOfGuard() : side > 0 ? MGuild::nextDayOfGuard() : 0;
    selectDayTab(*m_tabs, m_side = side);
    // Days beyond tomorrow go by their weekday: if today is 5 and day is 3, (5 + 3) % 7 gives
    // weekday 1.
    at(m_pLabelDate)
        .text(day > 1 ? MLanguage::weekDay((ServerClock::nowWeek() + day) % 7) : nameOfPastDay(day));
    for (const int slot : {0, 1}) fill(at(m_pNodeWindows, slot), {day, slot});
}

void VGuildGuardSchedule::fill(At panel, MGuild::Window window) {
    enum { Boss, Time, Points, Outcome, Ranking, NoBoss };
    const bool isGuardDay = MGuild::hasGuard(window.day), takesPart = MGuild::isGuardScehdued(window);
    const int kills = MGuild::successOfGuard(window);
    if (auto* boss = panel.child(Boss).visible(isGuardDay).as<BossPortrait>())
        boss->setBoss(MGuild::bossOfGuard(window));
    panel.child(NoBoss).visible(!isGuardDay);
    // On a day without a guard, slot -1 is passed instead of a real window.
    panel.child(Time).text(MGuild::timeOfGuard(isGuardDay ? window.slot : -1));
    panel.child(Points).text(takesPart ? std::to_string(MGuild::GPOfGuard(window))
                                       : MLanguage::getString("暂无"));
    // Below zero there is no outcome to show. 0 gives the failure text in the bad style, 2 the
    // number of kills in the good one.
    panel.child(Outcome)
        .visible(kills >= 0)
        .style(kills > 0 ? "good" : "bad")
        .text(MLanguage::getString(kills > 0 ? "击杀: %1%" : "未能击杀", {kills}));
    panel.child(Ranking).visible(takesPart).pressed([window] { MGuild::showGuardGuild(window); });
}

void VGuildGuardSchedule::onMenuBack() { MGuild::showGuard(false); }
