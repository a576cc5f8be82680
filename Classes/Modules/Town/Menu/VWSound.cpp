/*
 * Runs the settings dialog, whose switches come in two kinds. Music and effects are copied into
 * members on loading and reach MSound only through the OK button. The three reminders have no
 * copy: a tap writes them to the device's settings at once. After a change of either kind
 * showSwitches() draws all five again. The remaining buttons lead to help, the social pages, a bug
 * report and the logout.
 */
#include "Classes/Modules/Town/Menu/VWSound.h"

#include "Classes/Channel/MChannel.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Town/City/Features.h"

namespace {

// The keys under which the device keeps the reminders. Renaming one loses the player's choice, and
// the reminder counts as on again.
constexpr const char *NoonSetting = "noon_push", *NightSetting = "night_push", *WarSetting = "war_push";

// A reminder that was never set counts as on, so the first tap on it stores false.
bool isReminderOn(const char* setting) { return Settings::device().getBool(setting, true); }

}  // namespace

const ViewBindings<VWSound> VWSound::bindings = {
    {"m_pNodeBGMOff", &VWSound::m_pNodeBGMOff},
    {"m_pNodeBGMOn", &VWSound::m_pNodeBGMOn},
    {"m_pMenuItemBGM", &VWSound::m_pMenuItemBGM},
    {"onMenuBGM", &VWSound::onMenuBGM},
    {"m_pNodeEffectOff", &VWSound::m_pNodeEffectOff},
    {"m_pNodeEffectOn", &VWSound::m_pNodeEffectOn},
    {"m_pMenuItemEffect", &VWSound::m_pMenuItemEffect},
    {"onMenuEffect", &VWSound::onMenuEffect},
    {"m_pNodeNoonOff", &VWSound::m_pNodeNoonOff},
    {"m_pNodeNoonOn", &VWSound::m_pNodeNoonOn},
    {"m_pMenuItemNoon", &VWSound::m_pMenuItemNoon},
    {"onMenuNoon", &VWSound::onMenuNoon},
    {"m_pNodeNightOff", &VWSound::m_pNodeNightOff},
    {"m_pNodeNightOn", &VWSound::m_pNodeNightOn},
    {"m_pMenuItemNight", &VWSound::m_pMenuItemNight},
    {"onMenuNight", &VWSound::onMenuNight},
    {"m_pNodeWarOff", &VWSound::m_pNodeWarOff},
    {"m_pNodeWarOn", &VWSound::m_pNodeWarOn},
    {"m_pMenuItemWar", &VWSound::m_pMenuItemWar},
    {"onMenuWar", &VWSound::onMenuWar},
    {"m_pUIMenuItemRaiders", &VWSound::m_pUIMenuItemRaiders},
    {"m_pSendBug", &VWSound::m_pSendBug},
    {"m_MenuShareFB", &VWSound::m_MenuShareFB},
    {"m_MenuShareTW", &VWSound::m_MenuShareTW},
    {"m_pLoginOutMenu", &VWSound::m_pLoginOutMenu},
    {"m_pMenuItemOK", &VWSound::m_pMenuItemOK},
    {"onMenuOK", &VWSound::onMenuOK},
    {"onMenuRaiders", &VWSound::onMenuRaiders},
    {"onShareFB", &VWSound::onShareFB},
    {"onShareTW", &VWSound::onShareTW},
    {"onSendBug", &VWSound::onSendBug},
    {"onLoginOut", &VWSound::onLoginOut},
};

void VWSound::onLoaded() {
    // Copies to work on: leaving the dialog without OK drops what was changed in them.
    m_hasMusic = MSound::isBGMOn();
    m_hasEffects = MSound::isEffectsOn();
    showSwitches();
}

void VWSound::showSwitches() {
    // Each switch is a pair of nodes of which one is visible at a time.
    const auto show = [](Node* off, Node* on, bool isOn) { at(off).visible(!isOn), at(on).visible(isOn); };
    show(m_pNodeBGMOff, m_pNodeBGMOn, m_hasMusic);
    show(m_pNodeEffectOff, m_pNodeEffectOn, m_hasEffects);
    show(m_pNodeNoonOff, m_pNodeNoonOn, isReminderOn(NoonSetting));
    show(m_pNodeNightOff, m_pNodeNightOn, isReminderOn(NightSetting));
    show(m_pNodeWarOff, m_pNodeWarOn, isReminderOn(WarSetting));
}

// Touches only the value passed in and the picture; MSound hears nothing of it before onMenuOK().
void VWSound::flip(bool& choice) {
    choice = !choice;
    showSwitches();
}

void VWSound::flipReminder(const char* setting) {
    // Has to be stored before the switches are drawn, since showSwitches() reads the setting
    // afresh.
    Settings::device().keep(setting, !isReminderOn(setting));
    showSwitches();
}

void VWSound::onMenuNoon() { flipReminder(NoonSetting); }

void VWSound::onMenuNight() { flipReminder(NightSetting); }

void VWSound::onMenuWar() { flipReminder(WarSetting); }

void VWSound::onMenuOK() {
    // Both choices are handed over, changed or not, before the dialog leaves.
    MSound::setBGMOn(m_hasMusic);
    MSound::setEffectsOn(m_hasEffects);
    exit();
}

void VWSound::onMenuRaiders() { Features::Help.open(); }

void VWSound::onShareFB() { MChannel::openFacebook(); }

void VWSound::onShareTW() { MChannel::openTwitter(); }

void VWSound::onSendBug() {
    // The name is a key into MLanguage, and the value follows the text found there directly. The
    // mail gets four such facts, parted by commas: server, player ID, player name and level.
    const auto fact = [](const char* name, const std::string& value) {
        return MLanguage::getString(name) + value;
    };
    MDevice::sendBugEmail(fact("区服", MGameServer::getServerName()) + "," +
                          fact("玩家ID", MPlayerData::UID()) + "," + fact("玩家名称", MPlayerData::name()) +
                          "," + fact("玩家等级", std::to_string(MPlayerData::level())));
}

void VWSound::onLoginOut() {
    MChannel::loginOut();
    // A channel's shell sees to the rest; the game's own accounts have none.
    if (!MPlugin::instance()->isAvailable()) MLoginServer::relogin();
}
