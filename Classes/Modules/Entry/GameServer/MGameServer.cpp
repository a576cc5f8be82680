/*
 * Keeps two states: the login result with the chosen server's index, and the session opened on a
 * server. openPage or newSelectServer sets the index, newChLogin opens the session with that
 * server's uid and token, and go leads into the game or to the making of a player, which
 * newCreateLogin asks for. The getters read from either state, so after another choice they can
 * speak of different servers until newChLogin is answered.
 */
#include "Classes/Modules/Entry/GameServer/MGameServer.h"

#include "Classes/Channel/Analytics.h"
#include "Classes/ModuleBase/Above.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Settings.h"

namespace {

constexpr const char* Remembered = "serverIdIndex";  // The index plus 1; 0: none.
constexpr const char* Recommended = "3";

// Index 0 is kept as 1, so that it differs from 0 for none; openPage takes the 1 off again.
void remember(int index) { Settings::device().keep(Remembered, index + 1); }

}  // namespace

MGameServer* MGameServer::instance() { return Session::manager<MGameServer>(); }

// --- Choosing a server

void MGameServer::openPage(const JsonValue& loginResult, View*) {
    m_loginResult = loginResult;
    const JsonValue& servers = m_loginResult["game_server"];
    // Nothing remembered gives -1, which fails the range check below.
    const int last = Settings::device().getInt(Remembered) - 1;
    // A remembered server that has gone counts as none.
    if (last >= 0 && last < servers.size()) {
        m_chosen = last;
        return;
    }
    // The first server stands if none is recommended.
    m_chosen = 0;
    for (int i = 0; i < servers.size(); ++i) {
        if (servers[i]["server_status"].toText() != Recommended) continue;
        m_chosen = i;
        break;
    }
    // From now on this choice wins over a later recommendation, as long as its index is in the
    // list.
    remember(m_chosen);
}

void MGameServer::newSelectServer(int index) {
    // An index outside the list changes nothing, neither the choice nor what is remembered.
    if (m_loginResult["game_server"][index].isNull()) return;
    m_chosen = index;
    remember(index);
    // Whoever was in the game already is nobody here: nothing may be asked for them any more.
    if (!isSessionOfChosenServer()) Above::forgetPlayer();
}

// --- Opening a session

void MGameServer::newChLogin(ForView<bool> opened) {
    const JsonValue player = JsonValue::object({{"uid", getUid()}, {"salt", getSalt()}});
    const JsonValue parameters =
        JsonValue::object({{"player_data", player}, {"select_token", get_select_token()}});
    // The server is noted when the request leaves. If the player chooses another before the
    // answer, the session still bears the one it was opened on, and isSessionOfChosenServer says
    // no.
    MNetwork::request({"game.load", parameters},
                      {.answered = [this, opened, server = m_chosen](const JsonValue& reply) {
                          const JsonValue& data = reply["data"];
                          m_session = {data, data["resources"], server};
                          // The resources must be set before checkUpdate is asked, and the session
                          // stored before the page hears of it, since it may go on at once.
                          MUpdate::instance()->setResources(data["resources"]);
                          opened(MUpdate::instance()->checkUpdate());
                      }});
}

void MGameServer::newCreateLogin(const NewPlayer& player, ForView<> refused) {
    const JsonValue details = JsonValue::object(
        {{"uid", getUid()}, {"salt", getSalt()}, {"name", player.name}, {"samurai_key", player.hero}});
    const JsonValue parameters =
        JsonValue::object({{"player_data", details}, {"select_token", get_select_token()}});
    MNetwork::request({"game.create_player", parameters},
                      {.answered =
                           [this, name = player.name](const JsonValue& reply) {
                               // Only the data is replaced; the resources and the server stay from
                               // newChLogin. It comes first because playerUid reads the new data.
                               m_session.data = reply["data"];
                               Analytics::playerCreated(playerUid(), getServerName(), name);
                               MPlayerData::instance()->init();
                           },
                       .ended =
                           [this, refused] {
                               // Success is judged by the session: with a sid the player exists
                               // and init has been called.
                               if (!sessionId().empty()) return;
                               // Maybe only the answer was lost: the server list has to ask again.
                               m_session.server = -1;
                               refused();
                           }});
}

// An empty sid means that the server knows no player for this account yet.
void MGameServer::go() {
    if (sessionId().empty())
        MPlayerData::showCreation();
    else
        MPlayerData::instance()->init();
}

// Does nothing for whoever isn't logged in or is already in the game.
void MGameServer::leaveEntryIfFailed() {
    if (MLoginServer::isLogin() && !MPlayerData::instance()->isInGame()) MGameServer::showServerList();
}

// --- What the session knows

std::string MGameServer::sessionId() { return instance()->m_session.data["sid"].asText(); }
std::string MGameServer::playerUid() { return instance()->m_session.data["uid"].toText(); }
std::string MGameServer::getSalt() { return instance()->m_loginResult["salt"].toText(); }
int MGameServer::getServerNum() { return instance()->chosenServer()["server_id"].toInt(); }
std::string MGameServer::getServerName() { return instance()->chosenServer()["server_name"].asText(); }
std::string MGameServer::get_select_token() { return instance()->chosenServer()["select_token"].toText(); }
std::string MGameServer::getUid() { return instance()->chosenServer()["uid"].toText(); }
int MGameServer::get_use_num() { return instance()->chosenServer()["code_num"]["use_num"].toInt(); }

// Gives an empty object if the server has no counts, so callers needn't check for it.
JsonValue MGameServer::get_code_num() {
    const JsonValue& counts = instance()->chosenServer()["code_num"];
    return counts.isObject() ? counts : JsonValue::object();
}

std::string MGameServer::gameServerGateway() {
    const std::string url = instance()->chosenServer()["game_url"].asText();
    return url.empty() || !MLoginServer::isLogin() ? "" : url + "/server.do";
}

std::string MGameServer::get_upgrade_url() {
    return instance()->m_loginResult["current"]["upgrade_url"].asText();
}
std::string MGameServer::getDownloadSound() { return instance()->m_session.resources["url_sound"].asText(); }
// Read from the data that newCreateLogin replaces, so it belongs to the time before the player is
// made.
JsonValue MGameServer::getSamuraiList() { return instance()->m_session.data["samurai_list_leader"]; }

// Changes the chosen server's entry inside the login result, where get_use_num and get_code_num
// then find the new counts.
void MGameServer::updateInviteCode(const JsonValue& counts) {
    Module::updateData(m_loginResult.edit("game_server").editItem(m_chosen).edit("code_num"), counts);
}
