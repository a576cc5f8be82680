/*
 * Sends logins and registrations to the login server and sorts the replies. A request that is
 * refused outright ends in a message here, and the caller's callback isn't run. Otherwise the
 * callback hears the outcome, after an accepted result has been stored in MLoginServer and passed
 * on to MGameServer.
 */
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {
constexpr int WrongPassword = 100173, UnknownName = 100330;
}

MLoginAccount* MLoginAccount::instance() { return Session::manager<MLoginAccount>(); }

void MLoginAccount::newLogin(const std::string& name, const std::string& password,
                             ForView<Verdict> answered) {
    MNetwork::requestLogin({"account.login", name, password},
                           {.answered =
                                [=, this](const JsonValue& reply) {
                                    if (reply["err_id"].asInt() != 0) return showRefusal(reply);
                                    // The request went through, but the data can still carry a
                                    // refusal. 100173 becomes WrongPassword and 100330
                                    // UnknownName; any other value, 0 among them, counts as
                                    // Accepted.
                                    const int error = reply["data"]["error"].toInt();
                                    const Verdict verdict = error == WrongPassword ? Verdict::WrongPassword
                                                            : error == UnknownName ? Verdict::UnknownName
                                                                                   : Verdict::Accepted;
                                    // Who was turned away isn't logged in.
                                    if (verdict == Verdict::Accepted) remainNative(reply["data"], "NewLogin");
                                    answered(verdict);
                                },
                            .takesErrors = true});
}

void MLoginAccount::newRegister(const Registration& account, ForView<> registered) {
    MNetwork::requestLogin(
        {"account.register", account.name, account.password, account.mail, account.isNew ? 1 : 0},
        {.answered =
             [=, this](const JsonValue& reply) {
                 if (reply["err_id"].asInt() != 0) return showRefusal(reply);
                 // Done before the callback, so that MLoginServer::isLogin() already holds when
                 // the form goes on.
                 remainNative(reply["data"], "NewRegister");
                 registered();
             },
         .takesErrors = true});
}

void MLoginAccount::showRefusal(const JsonValue& reply) {
    const std::string why = reply["data"]["msg"].asText();
    // The server's own words come first; the general text for the refusal stands in when there are
    // none.
    ask({.body = why.empty() ? MNetwork::textOfRefusal(reply) : why}, nullptr);
}

// The result is taken by value because the kind is written into it. It is stored before
// MGameServer gets it, so whoever asks isLogin() from there on finds somebody logged in.
void MLoginAccount::remainNative(JsonValue result, const char* kind) {
    result.set("type", kind);
    MLoginServer::setLoginResult(result);
    MGameServer::instance()->showView(result, nullptr);
}
