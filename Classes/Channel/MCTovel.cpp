/*
 * Talks to the account platform by SOAP through call() and by web forms through post(), and to the
 * game's login address through loginGame(). All three wrap their request in an Operation and give
 * it to start(), which fetches a session first if m_sessionId is empty. An operation reads
 * m_sessionId when it is sent, not when it is made, so renew() can replace an expired session and
 * send the same operation again. Only accepted replies reach the Passed callbacks, which save
 * accounts and begin the next step.
 */
#include "Classes/Channel/MCTovel.h"

#include <utility>

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"
#include "Classes/ViewBase/Toolbox.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "libs/richtext/AsWritten.h"
#include "libs/support/Soap.h"

namespace {

constexpr const char* SoapPage = "api/v2_soap/";
// Also stands in for a failure that comes without words, and for a platform that has not been set
// up.
constexpr const char* Unreachable = "网络连接失败！";
constexpr int SessionExpired = 5;  // A fault's code.

JsonValue typed(const char* type) { return JsonValue::object({{"xsi:type", type}}); }

// The platform's words may quote what was typed: they are no markup.
std::string complaintOf(const std::string& words) { return words.empty() ? Unreachable : asWritten(words); }

// A guest is known by other keys, and never becomes the chosen account.
void rememberAccount(const MCTovel::Account& account) {
    // loginGame() comes here for guests as well, which is why registTemp() calls keepGuest()
    // before it logs in.
    if (account.name == SavedAccounts::guestId()) return;
    SavedAccounts::add(account.name, account.password);
    SavedAccounts::choose(account.name, account.password);
}

}  // namespace

MCTovel* MCTovel::instance() { return Session::manager<MCTovel>(); }

// start() refuses every operation until all three are set, so no request goes to an empty address.
bool MCTovel::isAvailable() {
    return !m_platform.url.empty() && !m_platform.loginUrl.empty() && !m_platform.key.empty();
}

// --- Operations

void MCTovel::regist(const Account& account, ForView<> done) {
    const JsonValue customer = JsonValue::object({{"attrs", typed("urn:customerCustomerEntityToCreate")},
                                                  {"email", account.name},
                                                  {"password", account.password},
                                                  {"store_id", 1},
                                                  {"website_id", 1}});
    // The reply itself is not needed: getting here means there was no fault, so the account exists
    // and is remembered even if the game login after it fails.
    call("customerCustomerCreate", JsonValue::object({{"customerData", customer}}),
         [=, this](const JsonValue&) {
             rememberAccount(account);
             loginGame(account, done);
         });
}

void MCTovel::registTemp(ForView<> done) {
    post("customer/account/createTempCustomer/", {}, [=, this](const JsonValue& reply) {
        // On success "message" is an object with the new keys; on failure post() reads the same
        // field as text.
        const Account guest{reply["message"]["email"].toText(), reply["message"]["password"].toText()};
        // Nothing but these keys leads back to an earlier guest.
        if (guest.name.empty()) return toast(Unreachable);
        // The guest's real keys are kept apart. The list of accounts gets only the translated
        // label with an empty password, and bind() later finds the entry by that label.
        SavedAccounts::keepGuest(guest.name, guest.password);
        SavedAccounts::add(MLanguage::getString("游客"), "");
        SavedAccounts::choose(MLanguage::getString("游客"), "");
        loginGame(guest, done);
    });
}

void MCTovel::bind(const Account& guest, const Account& account, ForView<> done) {
    Form form{{"tmp_email", guest.name},
              {"tmp_password", guest.password},
              {"email", account.name},
              {"password", account.password}};
    // Computed before the hash itself is appended and before post() puts the session in front, so
    // it covers just the four values above. A new signed field has to go in before this line.
    form.emplace_back("hash", hashOf(form));
    post("customer/account/apiCustomerConfirm/", form, [=, this](const JsonValue&) {
        // It takes the guest's place in the list, and nobody else's.
        if (const int place = SavedAccounts::find(MLanguage::getString("游客")))
            SavedAccounts::replace(place, account.name, account.password);
        // Still needed after the replacement above, which is skipped when the list has no guest
        // entry.
        rememberAccount(account);
        loginGame(account, done);
    });
}

void MCTovel::login(const Account& account, ForView<> done) {
    const auto item = [](const char* key, const std::string& value) {
        return JsonValue::object({{"key", key}, {"value", value}});
    };
    JsonValue filter = JsonValue::object(
        {{"attrs", typed("urn:associativeArray")},
         {"item", JsonValue::list({item("email", account.name), item("password", account.password)})}});
    // typed() gives only the node's own type; an array in SOAP encoding also names the type of its
    // elements.
    filter.edit("attrs").set("soapenc:arrayType", "urn:associativeEntity[]");
    const JsonValue filters = JsonValue::object({{"attrs", typed("urn:filters")}, {"filter", filter}});
    call("customerCustomerLogin", JsonValue::object({{"filters", filters}}), [=](const JsonValue&) {
        rememberAccount(account);
        done();
    });
}

void MCTovel::modifyPassword(const Account& account, const std::string& newPassword, ForView<> done) {
    Form form{{"email", account.name}, {"password", account.password}, {"new_password", newPassword}};
    // Covers the address, the old password and the new one, in that order and without the session.
    form.emplace_back("hash", hashOf(form));
    post("customer/account/apiPasswordChange/", form, [done](const JsonValue&) { done(); });
}

void MCTovel::loginGame(const Account& account, ForView<> done) {
    // The form is built inside the operation, so that sending it again after renew() carries the
    // new session. Here the session travels inside "msg" and the reply has its own shape, so
    // post() would not fit.
    start({[=, this](const Operation& operation) {
        const auto answered = [=, this](const JsonValue& text) {
            const JsonValue reply = JsonValue::parse(text.textView());
            const std::string fault = reply["faultstring"].asText();
            // Comes before the general check, because an expired session can still be cured by a
            // renewal while other errors go straight to the player.
            if (reply["faultcode"].toInt() == SessionExpired) return renew(operation, fault);
            if (reply["error"].toInt() != 0 || reply["uid"].toText().empty()) return tell(complaintOf(fault));
            rememberAccount(account);
            MLoginServer::setLoginResult(reply);
            MGameServer::instance()->showView(reply, nullptr);
            // Runs last, when the login result is stored and the server view has been given the
            // reply.
            done();
        };
        const JsonValue filter = JsonValue::object({{"email", account.name}, {"password", account.password}});
        const Form form{{"gameid", "3"},
                        {"platformid", std::to_string(ClientSettings::PackNumber)},
                        {"idfa", ""},
                        {"client_platform", "ios"},
                        {"loginurl", MLoginServer::getUrl()},
                        {"mac_address", MDevice::getMacAddress()},
                        {"ver", MDevice::getAppVersion()},
                        {"msg", JsonValue::object({{"filter", filter}, {"sessionId", m_sessionId}}).write()}};
        MNetwork::requestPost(m_platform.loginUrl, MNetwork::formOf(form), {.answered = answered});
    }});
}

// --- The session

void MCTovel::start(Operation operation) {
    if (!isAvailable()) return toast(Unreachable);
    // The operation is handed to itself so that its answer handler can pass it on to renew().
    m_sessionId.empty() ? getSession(std::move(operation)) : operation.send(operation);
}

void MCTovel::getSession(Operation operation) {
    const JsonValue key = JsonValue::object({{"apiKey", m_platform.key}, {"username", m_platform.key}});
    const auto answered = [=, this](const JsonValue& reply) {
        m_sessionId = reply["ns1:loginResponse"]["loginReturn"].toText();
        // The reply is not judged here: the operation goes out with whatever session was read, and
        // its own answer handler reports a refusal.
        operation.send(operation);
    };
    MNetwork::requestSoap(m_platform.url + SoapPage, json2soap("login", key), {.answered = answered});
}

void MCTovel::renew(Operation operation, const std::string& complaint) {
    // Cleared even if this operation gives up below, so the next one begins with a fresh session.
    m_sessionId.clear();
    // The first expiry finds mayRenew true, sets it to false and sends the operation again; a
    // second expiry finds false and tells the player. One operation is thus sent at most twice,
    // while each new one starts with its own permission.
    if (!std::exchange(operation.mayRenew, false)) return toast(complaintOf(complaint));
    getSession(std::move(operation));
}

// --- The two ways to ask

void MCTovel::call(const char* method, JsonValue parameters, Passed passed) {
    start({[=, this](const Operation& operation) {
        const auto answered = [=, this](const JsonValue& reply) {
            // Anything but an object holds neither a result nor a fault to quote.
            if (!reply.isObject()) return tell(Unreachable);
            if (!reply.has("SOAP-ENV:Fault")) return passed(reply);
            const JsonValue& fault = reply["SOAP-ENV:Fault"];
            const std::string why = fault["faultstring"].asText();
            fault["faultcode"].toInt() == SessionExpired ? renew(operation, why) : toast(complaintOf(why));
        };
        // Works on a copy, as the captured parameters must stay without a session for a possible
        // second sending.
        JsonValue all = parameters;
        all.set("sessionId", m_sessionId);
        MNetwork::requestSoap(m_platform.url + SoapPage, json2soap(method, all), {.answered = answered});
    }});
}

void MCTovel::post(const char* page, Form form, Passed passed) {
    start({[=, this](const Operation& operation) {
        const auto answered = [=, this](const JsonValue& text) {
            const JsonValue reply = JsonValue::parse(text.textView());
            if (!reply.isObject()) return tell(Unreachable);
            // Only state 1 is success. An expired session shows here as the text
            // "session_expired", not as the code that the SOAP faults use.
            if (reply["state"].toInt() == 1) return passed(reply);
            const std::string why = reply["message"].asText();
            why == "session_expired" ? renew(operation, "") : toast(complaintOf(why));
        };
        Form all = form;
        all.emplace(all.begin(), "sessionId", m_sessionId);
        MNetwork::requestPost(m_platform.url + page, MNetwork::formOf(all), {.answered = answered});
    }});
}

// Of the plain values, in their order.
std::string MCTovel::hashOf(const Form& form) const {
    std::string values;
    // Names and separators take no part: the values "a", "b" and "c" with the key "k" give the MD5
    // of "abck". Changing the order of a form's fields therefore changes its hash.
    for (const auto& [name, value] : form) values += value;
    return CMD5Checksum::GetMD5OfString(values + m_platform.key);
}
