/*
 * Fills a RequestHost with functions that lead to the login, the game server, the texts and the
 * dialogs, so that the request client needs none of them itself. Questions to the player pass
 * through showAboveAll(), which also remembers a dialog that ends the login; isEndingLogin reads
 * that memory. The other functions mostly hand a call straight on.
 */
#include "app/Requests.h"

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/PlayerRecord.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Director.h"

namespace {

// Weak, so remembering the dialog doesn't keep it alive. A later farewell takes the place of an
// earlier one.
Weak<VWidget> farewell;  // Says that the login has ended.

// Above all pages, and of all that takes touches the first.
void showAboveAll(const Ref<VWidget>& dialog, bool endsLogin) {
    constexpr int Front = 10000;
    // Without a dialog the earlier farewell stays remembered.
    if (!dialog) return;
    if (endsLogin) farewell = dialog;
    // The sign differs from the one in zOrder: touches go to the lowest number first, drawing puts
    // the highest on top.
    dialog->setTouchPriority(-Front);
    dialog->addTo(Director::instance().overlay(), View::JSON_NULL, {.zOrder = Front});
}

}  // namespace

RequestHost requestHost() {
    RequestHost host;
    host.showBusy = [](bool visible) { Connecting::show(visible); };
    host.prompt = [](const RequestHost::Prompt& prompt) {
        // An empty function where the player can't give up, though the label for that button is
        // passed all the same.
        const auto giveUp = prompt.canGiveUp ? std::function(&MLoginServer::relogin) : nullptr;
        showAboveAll(VWPrompt::createFromCCB(prompt.then, {.body = prompt.text,
                                                           .ok = prompt.button,
                                                           .richText = !prompt.isPlain,
                                                           .other = MLanguage::getString("返回登录"),
                                                           .otherwise = giveUp}),
                     prompt.endsLogin);
    };
    // Counts as a farewell each time, while a prompt says for itself whether it ends the login.
    host.confirm = [](const std::string& text, std::function<void()> then) {
        showAboveAll(VWConfirmExt::createFromCCB(std::move(then), {.body = text}), true);
    };
    host.isEndingLogin = [] { return farewell != nullptr; };
    host.toast = [](const std::string& text) { toast(text); };
    host.merge = ManagerLists::merge;
    host.doubt = [] { PlayerRecord::instance()->doubt(); };
    host.learnClock = [](long sentAt, const JsonValue& data) {
        ServerClock::instance()->updateGMT(sentAt, data);
    };
    // Gathered anew at each call rather than once here, since the servers, the ids and the version
    // can change after the host was made.
    host.session = [] {
        return RequestHost::Session{.isLoggedIn = MLoginServer::isLogin(),
                                    .gameServer = MGameServer::gameServerGateway(),
                                    .loginServer = MLoginServer::getNewLoginUrl(),
                                    .sessionId = MGameServer::sessionId(),
                                    .gameUid = MGameServer::getUid(),
                                    .loginUid = MLoginServer::playerUid(),
                                    .hotVersion = MUpdate::instance()->getHotversion()};
    };
    host.logInAgain = &MLoginServer::relogin;
    host.askRouter = [] { MLoginServer::rout(); };
    host.newestVersion = &MLoginServer::getVersion;
    host.openUpgradePage = [] {
        // With no address to go to, nothing is opened.
        if (const std::string url = MGameServer::get_upgrade_url(); !url.empty()) MDevice::openURL(url);
    };
    host.translate = [](const std::string& text) { return MLanguage::getString(text); };
    host.errorText = &GameTerms::errorOfId;
    return host;
}
