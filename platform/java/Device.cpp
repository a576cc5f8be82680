/*
 * Carries out the device, browser and notification calls by asking one Java class, through ask.
 * The only state on this side is whether the note that opened the game is to be forgotten; all
 * other answers come from Java at each call.
 */
#include "platform/Device.h"

#include "engine/core/Files.h"
#include "platform/Browser.h"
#include "platform/LocalNotifications.h"
#include "platform/java/Java.h"

namespace {

// The signature is JNI's and must fit both the Java method and the arguments:
// "(JLjava/lang/String;)V" takes a long and a string and returns nothing.
JsonValue ask(const char* method, const char* signature, std::initializer_list<JsonValue> arguments = {}) {
    return Java::call("com/zozereror/game/MDevice", method, signature, arguments);
}

}  // namespace

std::string Device::appVersion() { return ask("getAppVersion", "()Ljava/lang/String;").asText(); }
std::string Device::packageName() { return ask("getPackageName", "()Ljava/lang/String;").asText(); }
std::string Device::macAddress() { return ask("getMacAddress", "()Ljava/lang/String;").asText(); }
bool Device::isWiFiActive() { return ask("isWiFiActive", "()Z").asBool(); }
bool Device::lowMemory() { return ask("lowMemory", "()Z").asBool(); }
void Device::copyText(const std::string& text) { ask("pasteboard_copy", "(Ljava/lang/String;)V", {text}); }

double Device::durationOfSound(const std::string& name) {
    // Java counts in whole milliseconds: 2500 becomes 2.5. Dividing by 1000 without the point
    // would lose the fraction.
    return ask("getSoundDuration", "(Ljava/lang/String;)I", {Files::fullPath(name)}).asInt() / 1000.0;
}

void Browser::show(const std::string& url) { ask("openURL", "(Ljava/lang/String;)V", {url}); }

void Browser::writeMail(const std::string& address, const std::string& text) {
    ask("sendBugEmail", "(Ljava/lang/String;Ljava/lang/String;)V", {address, text});
}

// --- Notifications

namespace {

// A kind without a row here would be scheduled by nobody, and without a word.
constexpr struct {
    LocalNotifications::Kind kind;
    const char* schedule;
    const char* hasOpened;
} Kinds[] = {
    {LocalNotifications::Kind::Stamina, "schedulePushVerify", "isFromPushVerify"},
    {LocalNotifications::Kind::Reward, "schedulePushReward", "isFromPushReward"},
    {LocalNotifications::Kind::Expedition, "schedulePushTansuo", "isFromPushTansuo"},
    {LocalNotifications::Kind::GuildWar, "scheduleLocalNotification", "isFromPushWar"},
};

// Java goes on saying by which one the game was opened. Only one that is scheduled later can be news.
bool isOpenerForgotten = false;

}  // namespace

void LocalNotifications::schedule(Note note) {
    isOpenerForgotten = false;
    for (const auto& kind : Kinds)
        if (kind.kind == note.kind) ask(kind.schedule, "(JLjava/lang/String;)V", {note.seconds, note.text});
}

void LocalNotifications::cancelAll() { ask("cancelAllLocalNotifications", "()V"); }

// Asks in the order of the table; the first yes decides.
std::optional<LocalNotifications::Kind> LocalNotifications::openedFrom() {
    if (isOpenerForgotten) return std::nullopt;
    for (const auto& kind : Kinds)
        if (ask(kind.hasOpened, "()Z").asBool()) return kind.kind;
    return std::nullopt;
}

// Which kind it was isn't kept: none silences openedFrom until the next schedule, any kind lets it
// ask Java again.
void LocalNotifications::setOpenedFrom(std::optional<Kind> kind) { isOpenerForgotten = !kind; }
