/*
 * Passes the game's requests on to the platform's device, browser and notification services. The
 * only state kept here is the support address, which must be set before a mail is written. A
 * scheduled note carries a Kind, and the isFromPush functions compare the kind that opened the
 * game with their own.
 */
#include "Classes/ModuleBase/MDevice.h"

#include "platform/Browser.h"
#include "platform/Device.h"
#include "platform/LocalNotifications.h"

namespace {

using Kind = LocalNotifications::Kind;

// Built at the first call, so the order in which files are initialized doesn't matter. The
// reference lets the setter write to it.
std::string& supportAddress() {
    static std::string address;
    return address;
}

}  // namespace

std::string MDevice::getAppVersion() { return Device::appVersion(); }
std::string MDevice::getPackageName() { return Device::packageName(); }
std::string MDevice::getMacAddress() { return Device::macAddress(); }
bool MDevice::isWiFiActive() { return Device::isWiFiActive(); }
bool MDevice::lowMemory() { return Device::lowMemory(); }

void MDevice::openURL(const std::string& url) { Browser::open(url); }
void MDevice::pasteboard_copy(const std::string& text) { Device::copyText(text); }
void MDevice::sendBugEmail(const std::string& text) { Browser::writeMail(supportAddress(), text); }
void MDevice::setSupportAddress(std::string address) { supportAddress() = std::move(address); }

void MDevice::schedulePushVerify(int seconds, const std::string& text) {
    LocalNotifications::schedule({Kind::Stamina, seconds, text});
}
void MDevice::schedulePushReward(int seconds, const std::string& text) {
    LocalNotifications::schedule({Kind::Reward, seconds, text});
}
void MDevice::schedulePushTansuo(int seconds, const std::string& text) {
    LocalNotifications::schedule({Kind::Expedition, seconds, text});
}
// Despite its general name, this schedules the note that isFromPushWar() recognizes.
void MDevice::scheduleLocalNotification(int seconds, const std::string& text) {
    LocalNotifications::schedule({Kind::GuildWar, seconds, text});
}
void MDevice::cancelAllLocalNotifications() { LocalNotifications::cancelAll(); }

// At most one of these four is true. An empty openedFrom() equals no kind, so then they are all
// false.
bool MDevice::isFromPushVerify() { return LocalNotifications::openedFrom() == Kind::Stamina; }
bool MDevice::isFromPushReward() { return LocalNotifications::openedFrom() == Kind::Reward; }
bool MDevice::isFromPushTansuo() { return LocalNotifications::openedFrom() == Kind::Expedition; }
bool MDevice::isFromPushWar() { return LocalNotifications::openedFrom() == Kind::GuildWar; }
void MDevice::forgetOpeningPush() { LocalNotifications::setOpenedFrom(std::nullopt); }
