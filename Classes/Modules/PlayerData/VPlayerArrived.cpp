/*
 * Shows the name, server, level and gold of the player in the game, with a way to log out. The
 * labels are filled on entering and again at each "update_data" notification, so they follow
 * changes while the page is open.
 */
#include "Classes/Modules/PlayerData/VPlayerArrived.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/LoginServer/MLoginServer.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/Notifications.h"

const ViewBindings<VPlayerArrived> VPlayerArrived::bindings = {
    {"m_pLabelName", &VPlayerArrived::m_pLabelName},   {"m_pLabelServer", &VPlayerArrived::m_pLabelServer},
    {"m_pLabelLevel", &VPlayerArrived::m_pLabelLevel}, {"m_pLabelGold", &VPlayerArrived::m_pLabelGold},
    {"onMenuLogout", &VPlayerArrived::onMenuLogout},
};

void VPlayerArrived::onEnter() {
    VScene::onEnter();
    // The observer runs only at the next notification, so the first filling has to happen here.
    refresh();
    Notifications::observe(this, "update_data", [this](const std::string&) { refresh(); });
}

void VPlayerArrived::refresh() {
    at(m_pLabelName).text(MPlayerData::name());
    at(m_pLabelServer).text(MGameServer::getServerName());
    at(m_pLabelLevel).text(MTool::toStringLevel(MPlayerData::level()));
    at(m_pLabelGold).text(MPlayerData::gold());
}

void VPlayerArrived::onMenuLogout() { MLoginServer::relogin(); }
