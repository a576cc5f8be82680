#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"

MInviteCode* MInviteCode::instance() { return Session::manager<MInviteCode>(); }

bool MInviteCode::hasNewReward() {
    if (!MPlayerData::getUseCode().empty() && MPlayerData::getuser_code_reward() == 0) return true;
    for (const auto& [count, award] : MGameServer::get_code_num().members())
        if (award["type"].asInt() == 1) return true;
    return false;
}

void MInviteCode::showView(const JsonValue&, View*) { notYet("邀请码"); }
