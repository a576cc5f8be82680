/*
 * Works the settings dialog: switches for sound and reminders, and buttons for help, sharing, a
 * bug mail and logging out. The two sound switches change only the dialog's own flags, which
 * onMenuOK() hands to MSound, while the reminder switches write to the device's settings at each
 * press. All of them are made by makeSwitch(), which keeps the state in the visible picture and
 * not in a variable.
 */
#include "Classes/Modules/Menu/VWSound.h"

#include "Classes/Channel/MChannel.h"
#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/City/Features.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/LoginServer/MLoginServer.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"

namespace {

// Beside the button's menu stands a node with the two looks: 0 off, 1 on.
void makeSwitch(Node* button, bool isOn, std::function<void(bool)> changed) {
    // The bool itself is the index of the look to show, so the two children must keep their order.
    const At looks = at(button).parent().parent().child(0).onlyChild(isOn);
    at(button).pressed([looks, changed = std::move(changed)] {
        // Must be read before onlyChild() changes the looks. From off, wasOn is false, so child 1
        // appears and changed(true) is called.
        const bool wasOn = looks.child(1).node()->isVisible();
        looks.onlyChild(!wasOn);
        changed(!wasOn);
    });
}

// A reminder never set on this device counts as on. The handler keeps the bare pointer to the
// setting's name, so pass a literal or another string that outlives the button.
void makeReminderSwitch(Node* button, const char* setting) {
    makeSwitch(button, Settings::device().getBool(setting, true), [setting](bool isOn) {
        Settings::device().set(setting, isOn);
        Settings::device().flush();
    });
}

}  // namespace

const ViewBindings<VWSound> VWSound::bindings = {
    {"m_pMenuItemBGM", &VWSound::m_pMenuItemBGM},
    {"m_pMenuItemEffect", &VWSound::m_pMenuItemEffect},
    {"m_pMenuItemNoon", &VWSound::m_pMenuItemNoon},
    {"m_pMenuItemNight", &VWSound::m_pMenuItemNight},
    {"m_pMenuItemWar", &VWSound::m_pMenuItemWar},
    {"m_pMenuItemOK", &VWSound::m_pMenuItemOK},
    {"onMenuOK", &VWSound::onMenuOK},
    {"onMenuRaiders", &VWSound::onMenuRaiders},
    {"onShareFB", &VWSound::onShareFB},
    {"onShareTW", &VWSound::onShareTW},
    {"onSendBug", &VWSound::onSendBug},
    {"onLoginOut", &VWSound::onLoginOut},
};

void VWSound::onLoaded() {
    // Copies of the present state: leaving the dialog by another way than onMenuOK() leaves the
    // sound as it was.
    m_hasMusic = MSound::isBGMOn();
    m_hasEffects = MSound::isEffectsOn();
    makeSwitch(m_pMenuItemBGM, m_hasMusic, [this](bool isOn) { m_hasMusic = isOn; });
    makeSwitch(m_pMenuItemEffect, m_hasEffects, [this](bool isOn) { m_hasEffects = isOn; });
    makeReminderSwitch(m_pMenuItemNoon, "noon_push");
    makeReminderSwitch(m_pMenuItemNight, "night_push");
    makeReminderSwitch(m_pMenuItemWar, "war_push");
}

void VWSound::onMenuOK() {
    MSound::setBGMOn(m_hasMusic);
    MSound::setEffectsOn(m_hasEffects);
    exit();
}

void VWSound::onMenuRaiders() { Features::Help.open(); }

void VWSound::onShareFB() { MChannel::openFacebook(); }

void VWSound::onShareTW() { MChannel::openTwitter(); }

// Puts the server, player id, name and level into the mail as translated labels, each directly
// followed by its value and parted by commas.
void VWSound::onSendBug() {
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
