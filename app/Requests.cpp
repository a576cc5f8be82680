#include "app/Requests.h"

#include "Classes/ManagerLists.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Busy.h"

RequestHost requestHost() {
    RequestHost host;
    host.showBusy = &Connecting::show;
    host.merge = [](const JsonValue& data) {
        for (Module* manager : ManagerLists::merging()) manager->updateData(data);
    };
    host.learnClock = [](int sentAt, const JsonValue& data) {
        MGameServer::instance()->updateGMT(sentAt, data);
    };
    host.translate = [](const std::string& text) { return MLanguage::getString(text); };
    host.errorText = &MPlayerData::errorOfId;
    return host;
}
