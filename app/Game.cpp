/*
 * Sets up the engine and the managers, starts the logo, and carries the game through the player's
 * absences. The constructor wires the features first and then hands the settings to the managers;
 * start comes after it and puts up the stage. toBackground and toForeground work as a pair through
 * m_isAway and m_leftAt: leaving schedules reminders, stores notes and stops the loop, and coming
 * back undoes this and chooses by the length of the absence between going on, syncing and logging
 * in again.
 */
#include "app/Game.h"

#include <cmath>
#include <filesystem>

#include "Classes/Channel/Analytics.h"
#include "Classes/Channel/MCTovel.h"
#include "Classes/Channel/MChannel.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/NoteFolder.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Collection/MCollection.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Wiring/LevelUp.h"
#include "Classes/Wiring/ManagerLists.h"
#include "Classes/Wiring/Widgets.h"
#include "Classes/Wiring/Wiring.h"
#include "app/Requests.h"
#include "engine/Audio.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/Sprite.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "engine/work/Http.h"

namespace {

// Both limits are exclusive: 5 seconds away bring nothing, 6 to 1800 a sync, 1801 a new login.
constexpr int ShortAbsence = 5, LongAbsence = 1800;  // Seconds.

// Two minutes ahead, and not for one who is still being shown round the guild.
long secondsToCallToGuard() {
    // With the guard 600 seconds off this gives 480. With 60 left it gives -60, which becomes 0
    // below, so no call is made for what is nearly there.
    const long seconds = ServerClock::durationBefore(MGuild::nextGuard()) - 120;
    return seconds > 0 && MGuild::hasGuild() && !MTutorial::isForcingGuild() ? seconds : 0;
}

// What calls the player back, if they allow it.
struct Reminder {
    const char* setting;
    long (*seconds)();  // 0: nothing to say.
    void (*schedule)(int seconds, const std::string& text);
    const char* text;
};
// Two reminders share one setting, so noon_push turns off the evening's call as well. The seconds
// are asked anew at each leave.
const Reminder Reminders[] = {
    {"noon_push", [] { return ServerClock::getSecToTime("12:00:00"); }, &MDevice::schedulePushVerify,
     "体力领取时间到了"},
    {"noon_push", [] { return ServerClock::getSecToTime("18:00:00"); }, &MDevice::schedulePushReward,
     "体力领取时间到了"},
    {"night_push", [] { return MExploration::get_remained_time_int(MExploration::get_explore_ex_area()); },
     &MDevice::schedulePushTansuo, "探索完成拉，快去看看武将们带回了什么吧！"},
    {"war_push", secondsToCallToGuard, &MDevice::scheduleLocalNotification, "公会战开始喽"},
};

// Which recipes have been found is kept among them, and stays.
void removeDownloads() {
    // The second path is the one spared while the rest below the folder goes.
    Files::removeFilesBelow(Files::writableDir() + "download",
                            Files::writableDir() + MCollection::ObtainedFile);
    Files::removeTree(Files::writableDir() + ResConfig::Record);  // Or what has gone would count as there.
}

}  // namespace

void Game::setFolders(const std::string& resources, const std::string& data) {
    Files::setPackageRoots({std::filesystem::absolute(resources)});
    Files::setWritableDir(data);
    // Folder names are joined to it without a separator, so it has to end in a slash.
    const std::string own = Files::writableDir();
    // Order matters: the stored files come before the shipped ones, so a downloaded image hides
    // the shipped image of the same name.
    Files::setSearchPaths({own, own + "download/images", own + "download/images/jp", own + "download/formula",
                           own + "download", "general/download/images", "general/download/images/jp",
                           "general/download/formula", "general/download", "general/images", "general", "jp",
                           std::to_string(ClientSettings::PackNumber)});
}

Game::Game(const ClientSettings& settings) {
    Http::setTimeouts(10, 20);
    // Must precede the first instance() below, since managers may already use the hooks.
    wireFeatures();
    registerWidgets();
    Notifications::observe(MPlayerData::instance(), "level_up", [](const std::string&) { celebrateLevel(); });
    MNetwork::instance()->setUp(settings, requestHost());
    MLoginServer::instance()->setUp(settings.routerUrl, settings.passwordUrl);
    MPlugin::instance()->setUp(settings.channelFile, settings.channelUrl);
    MCTovel::instance()->setPlatform({settings.platformUrl, settings.platformLoginUrl, settings.platformKey});
    MChannel::listenToShell();
    MBathhouse::instance()->setUp(settings.chatUrl);
    MDevice::setSupportAddress(settings.supportAddress);
    Analytics::newPlayerToken = settings.newPlayerToken;
    MUpdate::instance()->registDependencies(ManagerLists::loading(), [] { MGameServer::instance()->go(); });
}

// Runs while the managers' session still stands, because both calls need what lives in it.
Game::~Game() {
    NoteFolder::storeAll();
    MBathhouse::endChat();
}

void Game::start() {
    addEdges();
    // The message of a full disk waits for this overlay and is silent before it.
    Director::instance().setOverlay(make<Node>());
    MLoginServer::initNotificationNode();
    ResConfig::sharedResConfig()->fetchWhatIsMissing();
    GameTerms::loadHintJson();
    wipeOldDownloads();
    MLoginServer::enterLogo();
    Settings::device().getBool("recnow", true) ? MRecNow::showToolbar() : MRecNow::hideToolbar();
}

void Game::addEdges() {
    const Size frame = Director::instance().frameSize();
    // The width is taken against the height: 1024 by 768 gives 1.33 and the iPad's edges, 1136 by
    // 640 gives 1.78 and the iPhone's. Exactly 1.5 counts as iPhone.
    const std::string folder = frame.width / frame.height < 1.5f ? "edge/iPad/" : "edge/iPhone/";
    Director::instance().setEdges(Sprite::create(folder + "up.png"), Sprite::create(folder + "down.png"));
}

// Resources of another version of the app don't fit this one.
void Game::wipeOldDownloads() {
    Settings& settings = Settings::device();
    const std::string version = MDevice::getAppVersion();
    // On the first start there is no version to compare with, so nothing is removed and the
    // present one is noted. Later, a noted "1.2" under an app "1.3" clears the downloads.
    const bool isFirst = !settings.getBool("hot_big_version_once");
    if (!isFirst && settings.getText("hot_big_version") == version) return;
    if (!isFirst) removeDownloads();
    // Noted after the removal: if the process ends in between, the old version still stands and
    // the next start removes again.
    settings.set("hot_big_version_once", true);
    settings.set("hot_big_version", version);
    settings.flush();
}

void Game::toBackground(double leftAt) {
    // Read before stopLoop below, which makes a repeated call find the loop at rest. If the loop
    // ran on while m_isAway was still set, a new leave is news again, and the earlier reminders
    // are cancelled before others are made.
    const bool isNews = Director::instance().isLooping();  // A shell may say it twice.
    // The end of a store's sheet lets the game go on without a word that the player is back.
    if (std::exchange(m_isAway, true) && isNews) MDevice::cancelAllLocalNotifications();
    // A repeated call skips this, so it neither schedules twice nor moves m_leftAt.
    if (isNews && MPlayerData::instance()->isInGame()) {
        for (const Reminder& reminder : Reminders) {
            const long seconds = reminder.seconds();
            // A reminder is on until the player turns it off, for a missing setting counts as
            // true.
            if (seconds != 0 && Settings::device().getBool(reminder.setting, true))
                reminder.schedule(static_cast<int>(seconds), MLanguage::getString(reminder.text));
        }
        // Takes off the delay with which the leave became known: heard at server time 1000, 8
        // seconds late by the steady clock, it gives 992.
        m_leftAt = ServerClock::nowTime() - std::lround(Clock::steady() - leftAt);
    }
    NoteFolder::storeAll();
    Notifications::post("enter_background");
    Director::instance().touches().cancelAll();
    Director::instance().stopLoop();
    Audio::pauseMusic();
    Audio::stopStartedEffects();
}

void Game::toForeground() {
    if (!std::exchange(m_isAway, false)) return;  // The window was maximized, not away.
    Director::instance().restartLoop();
    // The player is here, so what was scheduled on leaving must no longer call.
    MDevice::cancelAllLocalNotifications();
    MSound::resumeBackgroundMusic();
    if (!MPlayerData::instance()->isInGame()) return;
    const long away = ServerClock::durationAfter(m_leftAt);
    // Returns before the opening push is forgotten, so it is still there during the new login.
    if (away > LongAbsence) return MLoginServer::relogin();
    MDevice::forgetOpeningPush();  // The player is back where they were.
    if (away > ShortAbsence) MPlayerData::instance()->sync();
}
