/*
 * Holds those functions of MLoginAccount and MLoginServer that open or look for a page.
 */
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountNew.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/Logo/VLogo.h"

void MLoginAccount::openPage(const JsonValue& parameters, View*) {
    // Only the text "true" counts; a missing entry is an ordinary entry.
    const bool isAfterLogout = parameters["logout"].asText() == "true";
    if (const auto page = VLoginAccountNew::create(isAfterLogout)) page->runScene(parameters);
}

void MLoginServer::enterLogo() {
    if (const Ref<VLogo> logo = VLogo::createFromCCB()) logo->runSceneSurely();
}

void MLoginServer::sdkLogin_setUid_session(const std::string&, const std::string&) {
    // The flag is set even if another page is running; only the wait for the login result needs
    // the entry page.
    instance()->m_channelLogin = true;
    if (auto* entry = VScene::running<VLoginAccountNew>()) entry->sche_gotoGameServer();
}
