/*
 * Shows the player's battle points, the guild's pool and the countdown to a guild event, all
 * looked at anew on the base's beat of a second. showEvent() picks the event and keeps its time in
 * m_countsTo, from which revalidate() writes the countdown. The same look may announce a guard
 * that has begun, and a mark kept by MGuild stops it from doing so twice.
 */
#include "Classes/Widgets/Bars/VWHeadBP.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Town/City/Features.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UITutorial.h"

namespace {

// True once for each guard that has begun, when nothing else has the player's attention.
bool takeNoticeOfGuard(const JsonValue& event) {
    if (event["status"].asInt() != 1 || !Gates::Guild.isOpen()) return false;
    // These cases return before the mark is set, so the guard is tried again at the next look.
    if (MTutorial::isInTutorial() || UITutorial::instance()->parent() || MAnnounce::getIsInCity())
        return false;
    const long began = event["now"].asInt64() - event["begin"].asInt64();
    if (MGuild::guardNoticedAt() >= began) return false;
    // Marked before the last questions: if one of them keeps the announcement back now, it isn't
    // made up for later.
    MGuild::markGuardNoticed();
    return !MGuild::isShownGuard() && !(MGuild::hasGuild() && MGuild::isNewMember(MPlayerData::UID()));
}

}  // namespace

const ViewBindings<VWHeadBP> VWHeadBP::bindings = {
    VWPointMeter::bindings,
    {
        {"m_pSpriteBP", &VWHeadBP::m_pBar},
        {"m_pLabelBP", &VWHeadBP::m_pLabelPoints},
        {"m_pSpriteTouchBP", &VWHeadBP::m_pNodeTouch},
        {"m_pMenuItemGuard", &VWHeadBP::m_pMenuItemGuard},
        {"m_pLabelTimer", &VWHeadBP::m_pLabelTimer},
        {"m_pSpriteBPPool", &VWHeadBP::m_pSpriteBPPool},
        {"m_pLabelBPPool", &VWHeadBP::m_pLabelBPPool},
        {"m_pSpriteTouchPublic", &VWHeadBP::m_pSpriteTouchPublic},
        {"m_pNodeInfoPublic", &VWHeadBP::m_pNodeInfoPublic},
        {"onMenuGuard", &VWHeadBP::onMenuGuard},
    }};

void VWHeadBP::onLoaded() {
    showWhileHeld(m_pSpriteTouchPublic, m_pNodeInfoPublic);
    VWPointMeter::onLoaded();
}

void VWHeadBP::revalidate() {
    setVisible(Gates::Guild.isOpen());
    showEvent();
    // After showEvent(), or the text would count towards the former event for one more look.
    at(m_pLabelTimer).text(textOfCountdown(ServerClock::durationBefore(m_countsTo)));
    if (m_updatesItself) updateBP(-1);
    updateBPPool();
    showPanel();
    // isOnStage() is asked first because takeNoticeOfGuard() leaves a mark: off stage the guard
    // stays unmarked and can still be announced.
    if (isOnStage() && takeNoticeOfGuard(m_event)) MGuild::showGuardStart();
}

void VWHeadBP::showEvent() {
    m_event = MGuild::isVersusShown() ? MGuild::timeStatusOfVersus() : MGuild::timeStatusOfGuard();
    const bool isRunning = m_event["status"].asInt() == 1;
    // With a status other than 0 or 1 the last time and picture stay.
    if (!isRunning && m_event["status"].asInt() != 0) return;
    // The same time means the same picture. A new one at each look would start the blinking over.
    if (std::exchange(m_countsTo, m_event["time"].asInt64()) == m_event["time"].asInt64()) return;
    const Ref<Sprite> look = Sprite::create(isRunning ? "text/jl_js.png" : "text/jl_ks.png");
    if (isRunning) look->run(act::blink(0.3));
    m_pMenuItemGuard->setNormalImage(look);
}

// Names the largest unit alone, rounded down: 47 hours read as 1 day, 90 minutes as 1 hour.
std::string VWHeadBP::textOfCountdown(long seconds) {
    if (seconds >= durations::day) return MLanguage::getString("%1%天", {seconds / durations::day});
    if (seconds >= durations::hour) return MLanguage::getString("%1%小时", {seconds / durations::hour});
    return MTool::toStringMinuteSecond(seconds);
}

void VWHeadBP::updateBP(int points) {
    // A figure handed in by a page jumps into place, while the player's own glides when on stage.
    points < 0 ? showPoints(PlayerPoints::BP(), glide()) : showPoints(points, 0);
}

void VWHeadBP::updateBPPool() {
    const int points = MGuild::BPPool(), maximum = MGuild::BPPoolMax();
    fillBar(m_pSpriteBPPool, points, maximum, glide());
    at(m_pLabelBPPool).text(formatText("%1%/%2%", {points, maximum}));
}

void VWHeadBP::onMenuGuard() { Features::GuildGuard.open(); }
