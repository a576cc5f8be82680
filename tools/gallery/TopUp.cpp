// For scripts: what no page of the game leads to, or only a long way.
#include "Classes/Channel/MCTovel.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Shop/PayMentVip/VWPayMentVip.h"
#include "Classes/Modules/Shop/PayMentVip/VWPaySelect.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "tools/driver/PageSteps.h"

namespace {

const PageOpener sale("sale", [](const JsonValue&) {
    const auto page = VWPayMentVip::createFromCCB();
    page->show();
    page->initTW_pay();
});

// The script's "items" are handed over before the dialog is shown, so that it appears with them.
const PageOpener paySelect("pay_select", [](const JsonValue& parameters) {
    const auto dialog = loadView<VWPaySelect>("pay");
    dialog->setDropSprites(parameters["items"]);
    dialog->show();
});

// The list of servers follows in the answer to the registration, not at once.
const PageOpener guest("platform_guest", [](const JsonValue&) {
    MCTovel::instance()->registTemp({VScene::running(), [](VScene&) { MGameServer::showServerList(); }});
});

// Changes the password, and tries the new one.
const PageOpener password("platform_password", [](const JsonValue& said) {
    // Same name, two passwords: the old one goes with the request, the new one is for the login
    // after it.
    const MCTovel::Account account{said["name"].asText(), said["old"].asText()};
    const MCTovel::Account changed{account.name, said["new"].asText()};
    // Holds a copy of `changed`, as the answer comes after this function has returned. The login
    // waits for that answer, because the new password does not count before it, and the toast
    // waits for the login.
    const auto logIn = [changed](VScene& page) {
        MCTovel::instance()->login(changed, {&page, [](VScene&) { toast("修改成功"); }});
    };
    MCTovel::instance()->modifyPassword(account, changed.password, {VScene::running(), logIn});
});

}  // namespace
