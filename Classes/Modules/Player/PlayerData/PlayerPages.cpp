#include "Classes/Channel/MPlugin.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Player/PlayerData/FirstScene.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/VPlayerDataCreate.h"
#include "Classes/Modules/Player/PlayerData/VPlayerDataWidget.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Town/Notice/MNotice.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

void MPlayerData::init() {
    m_player.isInGame = false;  // They may have been, and be back at the server list.
    PlayerRecord::instance()->load(begin, MGameServer::leaveEntryIfFailed);
}

void MPlayerData::begin() {
    // Whoever came in without a record would be taken for a new player.
    if (record().empty()) return toast("登陆失败");
    instance()->enterGame();
    MNotice::startUpdateNotice();
    showCheckInOrVcity();
    if (level() > 0) MVantorix::trackSignin(UID(), name(), MGameServer::getServerName(), level());
    MPayMentVip::checkReceipts();
    MPlugin::instance()->tellPayments();
    MBathhouse::finishLeaving();
}

void MPlayerData::showCheckInOrVcity() {
    // Some first scenes ask the server before they open, and may be refused.
    if (VScene* entry = VScene::running()) ifStillHere(*entry, [] { goHome(); });
    openFirstScene(chooseFirstScene());
    MDevice::forgetOpeningPush();  // The next login has nothing to do with it.
}

void MPlayerData::showCreation() {
    if (const auto page = VPlayerDataCreate::create())
        page->runScene(JsonValue::object({{"loginType", "loginCh"}, {"registType", "fastLogin"}}));
}

void MPlayerData::showCard(const std::string& uid) { VPlayerDataWidget::showFor(uid); }
