/*
 * Carries calls between the game and the channel's classes in the phone's shell. Outgoing calls go
 * to Shell::call() or, for login, payment and logout of the channel, to MPlugin. For the other
 * direction listenToShell() has to register the handlers first; login and payment results arrive
 * there as JSON text and go through the session's MChannel to MLoginServer and MPayMentVip.
 */
#include "Classes/Channel/MChannel.h"

#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Busy.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "platform/Shell.h"

namespace {
// Class names in JNI form, with slashes in place of dots.
constexpr const char* ChannelClass = "com/zozereror/game/MChannel";
constexpr const char* TitleClass = "com/zozereror/game/VELKORU";
}  // namespace

MChannel* MChannel::instance() { return Session::manager<MChannel>(); }

void MChannel::login(const JsonValue& parameters) { MPlugin::instance()->plugin_init(parameters); }
void MChannel::pay(const JsonValue& parameters) { MPlugin::instance()->plugin_pay(parameters); }
void MChannel::loginSdkOut() { MPlugin::instance()->plugin_logout(); }

// The shell's method gets one argument, the whole object written as JSON text.
JsonValue MChannel::callWith(const char* method, const JsonValue& parameters) {
    return Shell::call(ChannelClass, method, {parameters.write()});
}

std::string MChannel::getExteralPakageDir() {
    return Shell::call(ChannelClass, "getExteralPakageDir").asText();
}

void MChannel::loginOut() { Shell::call(TitleClass, "loginOutMsg"); }
void MChannel::openFacebook() { Shell::call(TitleClass, "openFaceBook"); }
void MChannel::openTwitter() { Shell::call(TitleClass, "openTwitter"); }

// --- What the shell calls

void MChannel::listenToShell() {
    // The instance is looked up at each call and not captured, since it belongs to the session
    // while the handler stays registered.
    Shell::handle("onLogin",
                  [](const JsonValue& said) { instance()->onLogin(JsonValue::parse(said[0].asText())); });
    Shell::handle("onPay",
                  [](const JsonValue& said) { instance()->onPay(JsonValue::parse(said[0].asText())); });
    Shell::handle("onfbShare", [](const JsonValue&) {
        if (MPlayerData::instance()->isInGame()) onfbShare();  // It may have been said to an earlier game.
    });
    Shell::handle("startAnimations", [](const JsonValue&) { MPayMentVip::back_to_resumeGame(); });
    for (const char* withoutEffect : {"onLogout", "onShare"})
        Shell::handle(withoutEffect, [](const JsonValue&) {});
}

void MChannel::onLogin(const JsonValue& user) {
    // A missing uid is how a failed login shows; the session is not touched then.
    if (user["uid"].toText().empty()) return Notifications::post("vantorix_login_fail");
    MLoginServer::sdkLogin_setUid_session(user["uid"].toText(), user["sessionId"].toText());
}

// The app is only just coming back from the store. Each result has a timer of its own.
void MChannel::onPay(const JsonValue& result) {
    // The counter keeps the names apart: two results within half a second become "pay result 1"
    // and "pay result 2", and neither takes the other's timer. The result is captured by value
    // because it is used only after this call has returned.
    Director::instance().scheduler().start(
        *this, {.name = "pay result " + std::to_string(++m_payResults), .interval = 0.5, .times = 1},
        [result](double) { MPayMentVip::onPaymentFinished(result); });
}

void MChannel::onfbShare() {
    // Serves for touch and drawing alike: touch priorities count downwards, hence the minus below,
    // while a higher zOrder lies on top.
    constexpr int Front = 10000;
    Loading::show(false, true);
    const auto dialog = VWConfirmExt::createFromCCB(nullptr, {.body = MLanguage::getString("分享成功")});
    if (!dialog) return;
    dialog->setTouchPriority(-Front);
    dialog->addTo(Director::instance().overlay(), JSON_NULL, {.zOrder = Front});
}
