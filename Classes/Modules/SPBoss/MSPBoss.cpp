/*
 * Holds what the server tells about this boss and answers from it whether the boss can be met now.
 * Whether coins are doubled comes from the activity configuration, and the points come from
 * MPlayerData, so no second copy of them is kept here.
 */
#include "Classes/Modules/SPBoss/MSPBoss.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Config/MConfig.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"

MSPBoss* MSPBoss::instance() { return Session::manager<MSPBoss>(); }

bool MSPBoss::isAvailable() { return MGameServer::isAvailable(m_player.hours["sp_time"]); }

bool MSPBoss::isDoubleSPCoin(long time) {
    return MGameServer::isAvailable(MConfig::activity("special_double"), time);
}

int MSPBoss::SP() { return MPlayerData::SP(); }
int MSPBoss::SPMax() { return MPlayerData::SPMax(); }

void MSPBoss::updateData(const JsonValue& data) {
    mergeMember(m_player.hours, data, "sp_piaoliu_time");
    mergeMember(m_player.record, data, "spboss");
    // Messages may carry just some of the parts. Without this check, one that lacks the number
    // would overwrite the stored count.
    if (data.has("spboss_help_num")) m_player.callsForHelp = data["spboss_help_num"].asInt();
}

void MSPBoss::showBoss(const std::string&, const JsonValue&) { notYet("超级首领", Instead::City); }
void MSPBoss::showMyBoss(const JsonValue&) { notYet("超级首领", Instead::City); }
void MSPBoss::showReport(const JsonValue&) { notYet("超级首领", Instead::City); }
