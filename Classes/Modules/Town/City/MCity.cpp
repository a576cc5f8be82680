/*
 * Leads from the city to the pages of other modules, reports the player's role and sends in codes
 * for packs. What it remembers is one flag on the session's instance, which onLogout clears so
 * that the next player is reported too.
 */
#include "Classes/Modules/Town/City/MCity.h"

#include "Classes/Channel/MChannel.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "engine/core/Text.h"

MCity* MCity::instance() { return Session::manager<MCity>(); }

// The map chooses the scene by itself.
void MCity::showLevels() { MLevel::showSceneStage({.world = MLevel::currentWorld()}); }

void MCity::showFormation() { MFormation::instance()->showView(); }

void MCity::showCheckIn() { MCheckIn::instance()->showView(); }

void MCity::reportRole() {
    // The flag is read and set in one step, before the report goes out, so a second call in the
    // session returns here.
    if (std::exchange(instance()->m_isRoleReported, true)) return;
    MChannel::setRole_tw(JsonValue::object({{"url", MLoginServer::getUrl()},
                                            {"serverId", std::to_string(MGameServer::getServerNum())},
                                            {"roleId", MPlayerData::UID()},
                                            {"roleName", MPlayerData::name()}}));
}

void MCity::getPacksByCode(const std::string& code, ForView<JsonValue> awarded) {
    // The caller gets only the reward part of the reply, not the whole of it.
    MNetwork::request({"code.use_sn", code},
                      {.answered = [awarded](const JsonValue& reply) { awarded(reply["data"]["reward"]); }});
}
