/*
 * Keeps the guard page current by redrawing it from MGuild once a second. build sets what stays
 * the same and starts that timer; revalidate does the rest and holds no state but the boss last
 * shown. Whether a guard is running decides the countdown, the glow, the caption of the start
 * button and what a press on it does.
 */
#include "Classes/Modules/Guild/Guard/VGuildGuard.h"

#include <algorithm>
#include <utility>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildGuard> VGuildGuard::bindings = {
    {"m_pBoss", &VGuildGuard::m_pBoss},
    {"m_pWGuildHead", &VGuildGuard::m_pWGuildHead},
    {"m_pLabelWindow", &VGuildGuard::m_pLabelWindow},
    {"m_pLabelTime", &VGuildGuard::m_pLabelTime},
    {"m_pLabelState", &VGuildGuard::m_pLabelState},
    {"m_pLabelCountdown", &VGuildGuard::m_pLabelCountdown},
    {"m_pLabelCount", &VGuildGuard::m_pLabelCount},
    {"m_pLabelPrompt", &VGuildGuard::m_pLabelPrompt},
    {"m_pMenuItemStart", &VGuildGuard::m_pMenuItemStart},
    {"m_pLabelCost", &VGuildGuard::m_pLabelCost},
    {"m_pMenuItemConfig", &VGuildGuard::m_pMenuItemConfig},
    {"onMenuBack", &VGuildGuard::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuStart", &VGuildGuard::onMenuStart},
    {"onMenuConfig", &VGuildGuard::onMenuConfig},
    {"onMenuSchedule", &VGuildGuard::onMenuSchedule},
    {"onMenuKillAward", &VGuildGuard::onMenuKillAward},
    {"onMenuAward", &VGuildGuard::onMenuAward},
    {"onMenuRule", &VGuildGuard::onMenuRule},
};

void VGuildGuard::build() {
    if (m_pWGuildHead) m_pWGuildHead->setCityVisible(false);
    letShine(at(m_pLabelPrompt));
    at(m_pLabelCost).text(MLanguage::getString("每次挑战消耗战力 %1%", {MGuild::costOfGuard()}));
    // Laid before the timer starts, since revalidate switches it on and off.
    m_glow = VWButton::layOn(m_pMenuItemStart, "kszd");
    everySecond(*this, [this] { revalidate(); });
}

void VGuildGuard::onEnter() {
    // Raised before the base class enters and lowered after it has left, so MGuild counts the page
    // as shown during all of the base's work.
    MGuild::guardShown(true);
    GuildPage::onEnter();
}

void VGuildGuard::onExit() {
    GuildPage::onExit();
    MGuild::guardShown(false);
}

void VGuildGuard::revalidate() {
    const MGuild::Window window = MGuild::dayTimeOfGuard();
    const bool isRunning = MGuild::isGuardRunning();
    // exchange stores the new boss and returns the old one, so the portrait is set only when the
    // boss differs, not every second. m_boss starts empty, which lets the first boss through.
    if (m_pBoss && std::exchange(m_boss, MGuild::bossOfGuard(window)) != m_boss) m_pBoss->setBoss(m_boss);
    at(m_pLabelWindow).text(MLanguage::getString(window.slot == 0 ? "早场" : "晚场"));
    at(m_pLabelTime).text(MGuild::timeOfGuard(window.slot));
    at(m_pLabelState).text(MLanguage::getString(isRunning ? "距离结束" : "距离开战"));
    // Counts to the end of a running guard, otherwise to the start of the next. A negative value
    // shows dashes, while 0 is still written as a time.
    const long left = isRunning ? MGuild::remainOfGuard() : ServerClock::durationBefore(MGuild::nextGuard());
    at(m_pLabelCountdown).text(left < 0 ? "--:--:--" : MTool::toStringHourMinuteSecond(left));
    // The count can be below zero when there is no result; it is shown as 0 here.
    at(m_pLabelCount).text(MLanguage::getString("击杀: %1%", {std::max(MGuild::successOfGuard(window), 0)}));
    at(m_glow).visible(isRunning);
    at(m_pMenuItemStart, 0).text(MLanguage::getString(isRunning ? "开始战斗" : "战前布阵"));
}

// The seasoned check comes first and holds for both ways on. Without a running guard the press
// leads to the formation, as the caption says; battle points are checked only when a fight would
// really start.
void VGuildGuard::onMenuStart() {
    MTalkingData::trackEvent("gurad");
    if (!MGuild::checkSeasoned()) return;
    if (!MGuild::isGuardRunning()) return onMenuConfig();
    if (MGuild::checkBP(MGuild::costOfGuard()))
        MLevel::showAttack(JsonValue::object({{"type", Launch::GuildGuard}}));
}

void VGuildGuard::onMenuConfig() {
    // Tested here rather than at the button, so that onMenuStart, which also comes this way, obeys
    // it too.
    if (!MGuild::canChangeFormation()) return toast("公会战已开始，不能再更换阵型");
    MFormation::instance()->showView(JsonValue::object({{"team", MFormation::GuildTeam}}), nullptr);
}

void VGuildGuard::onMenuSchedule() { MGuild::showGuardSchedule(); }

void VGuildGuard::onMenuKillAward() { MGuild::showGuardBossAward(); }

void VGuildGuard::onMenuAward() { MGuild::showGuardAward(); }

void VGuildGuard::onMenuRule() { MGuild::showGuardRule(); }
