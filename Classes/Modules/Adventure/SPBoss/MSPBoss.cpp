#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/NotYet.h"

MSPBoss* MSPBoss::instance() { return Session::manager<MSPBoss>(); }

bool MSPBoss::isAvailable() { return ServerClock::isAvailable(m_player.hours["sp_time"]); }

bool MSPBoss::isDoubleSPCoin(long time) {
    return ServerClock::isAvailable(MConfig::activity("special_double"), time);
}

int MSPBoss::SP() { return PlayerPoints::SP(); }
int MSPBoss::SPMax() { return PlayerPoints::SPMax(); }

void MSPBoss::updateData(const JsonValue& data) {
    mergeMember(m_player.hours, data, "sp_piaoliu_time");
    mergeMember(m_player.record, data, "spboss");
    if (data.has("spboss_help_num")) m_player.callsForHelp = data["spboss_help_num"].asInt();
}

void MSPBoss::showBoss(const std::string&, const JsonValue&) { notYet("超级首领", Instead::City); }
void MSPBoss::showMyBoss(const JsonValue&) { notYet("超级首领", Instead::City); }
void MSPBoss::showReport(const JsonValue&) { notYet("超级首领", Instead::City); }
