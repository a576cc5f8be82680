/*
 * Keeps the state of a session in one instance: the router's reply, the login result and whether
 * the channel has reported a user. The static functions reach it through instance(). A login
 * result that isn't null is what being logged in means here, so setLoginResult and logout decide
 * what isLogin says. setUp has to come before rout, which sends its request to the address given
 * there.
 */
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"

#include "Classes/ModuleBase/Above.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/Director.h"

MLoginServer* MLoginServer::instance() { return Session::manager<MLoginServer>(); }

void MLoginServer::setUp(std::string routerUrl, std::string passwordUrl) {
    m_routerUrl = std::move(routerUrl);
    m_passwordUrl = std::move(passwordUrl);
}

// --- The router

void MLoginServer::rout(ForView<> answered) {
    const std::string form = MNetwork::formOf({{"ver", MDevice::getAppVersion()},
                                               {"pack_num", std::to_string(ClientSettings::PackNumber)},
                                               {"idfa", MDevice::getIdfa()},
                                               {"mac_address", MDevice::getMacAddress()},
                                               {"client_platform", "android"}});
    // Without its answer the channel's login can't begin.
    MNetwork::requestForm(instance()->m_routerUrl, form,
                          {.answered =
                               [answered](const JsonValue& reply) {
                                   // Stored before the callback runs, so the callback can already
                                   // use getUrl, getVersion and getNewLoginUrl.
                                   instance()->m_router = reply["data"];
                                   answered();
                               },
                           .insists = true});
}

std::string MLoginServer::getUrl() { return instance()->m_router["url"].asText(); }
std::string MLoginServer::getVersion() { return instance()->m_router["ver"].asText(); }
std::string MLoginServer::getNewLoginUrl() { return instance()->m_router["login_server"].asText(); }
std::string MLoginServer::passwordURL() { return instance()->m_passwordUrl; }

// --- In and out

void MLoginServer::login() {
    // A channel's login may be answered while the logo stands.
    if (isLogin()) return MGameServer::showServerList();
    // The kind depends on whether an account has been chosen on this device before.
    const char* kind = SavedAccounts::chosenName().empty() ? "loginNew" : "loginCh";
    MLoginAccount::instance()->showView(JsonValue::object({{"loginType", kind}}), nullptr);
}

bool MLoginServer::isLogin() { return !instance()->m_loginResult.isNull(); }
void MLoginServer::setLoginResult(const JsonValue& result) { instance()->m_loginResult = result; }
// Asks isLogin first, so after a logout the uid is empty whatever MGameServer may still hold.
std::string MLoginServer::playerUid() { return isLogin() ? MGameServer::playerUid() : std::string(); }

// The result is emptied first, so isLogin() is already false while the player is being forgotten.
// m_channelLogin isn't reset here, which is why the entry page asks for both before it takes the
// channel's login as done.
void MLoginServer::logout() {
    instance()->m_loginResult = nullptr;
    Above::forgetPlayer();
}

// Prompts go before the logout, so none of them can act on a player who is just being forgotten.
// The scenes below are dropped before the logo starts, and the opening music comes last because
// the lines above silence everything.
void MLoginServer::relogin() {
    initNotificationNode();
    logout();
    MSound::stopBackgroundMusic();
    MSound::stopAllSounds(false);
    Director::instance().removeScenesBelow();
    enterLogo();
    MSound::playBackgroundMusic(Music::Opening);
}

bool MLoginServer::getLoginSdk() { return instance()->m_channelLogin; }

void MLoginServer::initNotificationNode() {
    Node* overlay = Director::instance().overlay();
    // Without an overlay there is nothing to clear.
    if (!overlay) return;
    // Prompts that are thrown away were not answered: none of them may ask or log in again.
    VWidget::silence(*overlay);
    overlay->removeAllChildren();
    // The removal took the two busy overlays along with the prompts. They are put back and then
    // hidden, so that a request cut off halfway doesn't leave one standing.
    overlay->addChild(Connecting::instance());
    Connecting::show(false);
    overlay->addChild(Loading::instance());
    Loading::show(false, true);
}
