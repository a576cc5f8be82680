// The publisher's account platform: customers by their mail addresses, behind sessions that last an hour.
// Under the sanitizers GCC 12 suspects its own <regex>.
#pragma GCC diagnostic ignored "-Wmaybe-uninitialized"
#include <regex>

#include "Classes/ModuleBase/ClientSettings.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "libs/support/Soap.h"
#include "tools/server/Secrets.h"
#include "tools/server/WebPages.h"

namespace standin {

namespace {

// These travel as the errorId of a refusal and reach the client as its faultcode.
constexpr int AccessDenied = 2, SessionExpired = 5;

// Made at the first call and then the same for the whole run. The client gets it through its
// settings, and both the SOAP login and the hashes of the forms are checked against it.
const std::string& apiKey() {
    static const std::string key = secrets::fresh().substr(0, 14);
    return key;
}

// --- Sessions and customers. What is wrong is thrown as a refusal; each page tells of it in its own form.

std::string openSession(Visit& visit) {
    const std::string id = secrets::fresh();
    // Maps the session to the moment of its end. Sessions lie in memory, customers in saved.
    visit.memory.edit("platform").set(id, Turn::now() + calendar::hour);
    return id;
}

// The end is fixed when the session opens: use does not prolong it, and at that very second the
// session is already refused.
void requireSession(const Visit& visit, const JsonValue& id) {
    Turn::require(Turn::now() < visit.memory["platform"][id.asText()].asTime(), "session_expired",
                  SessionExpired);
}

// Writes the whole record and replaces any that this mail had, so a caller who wants to keep the
// account must pass its old id. A new salt each time gives the same password another hash. Whether
// the mail is taken is addCustomer's check, not done here.
void keepCustomer(Visit& visit, const std::string& mail, const std::string& password, const std::string& id) {
    Turn::require(!password.empty(), "请输入密码");
    const std::string salt = secrets::fresh();
    visit.saved.edit("platform")
        .set(mail, JsonValue::object(
                       {{"id", id}, {"salt", salt}, {"hash", secrets::hashOfPassword(password, salt)}}));
}

// For mails that are new to the platform. The id is the caller's choice: a fresh one for a new
// customer, the guest's own when a guest is bound to a mail.
void addCustomer(Visit& visit, const std::string& mail, const std::string& password, const std::string& id) {
    Turn::require(mail.find('@') != mail.npos, "请输入正确的邮箱");
    Turn::require(!visit.saved["platform"].has(mail), "该邮箱已被注册");
    keepCustomer(visit, mail, password, id);
}

// Checks the password and returns the account's id in one step, by hashing what was given with the
// stored salt. The refusal does not tell a wrong mail from a wrong password.
std::string customerOf(const Visit& visit, const JsonValue& mail, const JsonValue& password) {
    const JsonValue& customer = visit.saved["platform"][mail.asText()];
    const std::string hash = secrets::hashOfPassword(password.asText(), customer["salt"].asText());
    Turn::require(secrets::areSame(hash, customer["hash"].asText()), "账号或密码错误");
    return customer["id"].asText();
}

// --- SOAP

std::string answerCall(Visit& visit) {
    // The reader wants the body first, and no two elements of one name.
    const std::regex header("<soapenv:Header/>");
    // An item with the key "password" and the value "abc" becomes one element named password that
    // holds abc, so the fields can be looked up by name below. It matches keys of word characters
    // and values with no elements inside.
    const std::regex item("<item><key[^>]*>(\\w+)</key><value[^>]*>([^<]*)</value></item>");
    const JsonValue call =
        soap2json(std::regex_replace(std::regex_replace(visit.body, header, ""), item, "<$1>$2</$1>"));
    // The one call that needs no session, since it opens one. It asks for the key instead.
    if (call.has("urn:login")) {
        Turn::require(call["urn:login"]["apiKey"].asText() == apiKey(), "Access denied.", AccessDenied);
        return "<ns1:loginResponse><loginReturn>" + openSession(visit) + "</loginReturn></ns1:loginResponse>";
    }
    if (const JsonValue& create = call["urn:customerCustomerCreate"]; create.isObject()) {
        requireSession(visit, create["sessionId"]);
        const JsonValue& customer = create["customerData"];
        addCustomer(visit, customer["email"].asText(), customer["password"].asText(), secrets::fresh());
        return "<ns1:customerCustomerCreateResponse><result>1</result></ns1:customerCustomerCreateResponse>";
    }
    // Whatever is neither of the two calls above is handled as a customer's login, and must pass
    // the session check first.
    const JsonValue& login = call["urn:customerCustomerLogin"];
    requireSession(visit, login["sessionId"]);
    // The id is not needed here. What counts is that wrong data throws and so skips the reply
    // below.
    customerOf(visit, login["filters"]["filter"]["email"], login["filters"]["filter"]["password"]);
    return "<ns1:customerCustomerLoginResponse><result>1</result></ns1:customerCustomerLoginResponse>";
}

// A refusal becomes a fault inside the same envelope as a good answer. An outdated session, for
// one, gives faultcode 5 with "session_expired".
void answerSoap(Visit& visit) {
    std::string body;
    try {
        body = answerCall(visit);
    } catch (const Turn::Refusal& refusal) {
        body = "<SOAP-ENV:Fault><faultcode>" + std::to_string(refusal.errorId) + "</faultcode><faultstring>" +
               refusal.reason + "</faultstring></SOAP-ENV:Fault>";
    }
    visit.reply = "<SOAP-ENV:Envelope><SOAP-ENV:Body>" + body + "</SOAP-ENV:Body></SOAP-ENV:Envelope>";
}

// --- Forms

template <JsonValue (*work)(Visit&)>
void answerForm(Visit& visit) {
    // The work is a template argument, so each instance is a plain function that fits the table of
    // pages. The session is checked before the work starts. State 1 comes with the work's result,
    // state 0 with the reason of the refusal.
    try {
        requireSession(visit, visit.fields["sessionId"]);
        visit.answer(JsonValue::object({{"state", 1}, {"message", work(visit)}}));
    } catch (const Turn::Refusal& refusal) {
        visit.answer(JsonValue::object({{"state", 0}, {"message", refusal.reason}}));
    }
}

// Joins the values in the order of the list, with nothing between them, and puts the key at the
// end: "a", "b" and "c" are hashed as "abc" and the key. The client must use the same order.
void requireHash(const Visit& visit, std::initializer_list<const char*> fields) {
    std::string values;
    for (const char* name : fields) values += visit.fields[name].asText();
    Turn::require(visit.fields["hash"].asText() == CMD5Checksum::GetMD5OfString(values + apiKey()),
                  "签名错误");
}

// The id serves both as the account's id and as the front of its mail, whose "@guest" satisfies
// addCustomer. The password must be told now, as the record holds just its hash.
JsonValue makeGuest(Visit& visit) {
    const std::string id = secrets::fresh(), password = secrets::fresh();
    addCustomer(visit, id + "@guest", password, id);
    return JsonValue::object({{"email", id + "@guest"}, {"password", password}});
}

JsonValue bindGuest(Visit& visit) {
    requireHash(visit, {"tmp_email", "tmp_password", "email", "password"});
    const JsonValue& form = visit.fields;
    // The guest's password is checked while the arguments are worked out, before anything is
    // written. The new mail takes over the guest's id, so the game account stays the same. The
    // guest's entry goes last, and remains if the new mail is refused.
    addCustomer(visit, form["email"].asText(), form["password"].asText(),
                customerOf(visit, form["tmp_email"], form["tmp_password"]));
    visit.saved.edit("platform").remove(form["tmp_email"].asText());
    return "";
}

JsonValue changePassword(Visit& visit) {
    requireHash(visit, {"email", "password", "new_password"});
    const JsonValue& form = visit.fields;
    // The old password is checked before the record is replaced, and the id it yields is stored
    // again.
    keepCustomer(visit, form["email"].asText(), form["new_password"].asText(),
                 customerOf(visit, form["email"], form["password"]));
    return "";
}

// The game account hangs on the customer's id, not on the mail, so it survives bindGuest and
// changePassword. Refusals take a third form here, with error, faultcode and faultstring.
void logIntoGame(Visit& visit) {
    const JsonValue msg = JsonValue::parse(visit.fields["msg"].asText());
    try {
        requireSession(visit, msg["sessionId"]);
        visit.answer(
            visit.logIn("platform", customerOf(visit, msg["filter"]["email"], msg["filter"]["password"])));
    } catch (const Turn::Refusal& refusal) {
        visit.answer(JsonValue::object(
            {{"error", 1}, {"faultcode", refusal.errorId}, {"faultstring", refusal.reason}}));
    }
}

const WebPages pages = {
    {"platform/api/v2_soap/", answerSoap},
    {"platform/customer/account/createTempCustomer/", answerForm<makeGuest>},
    {"platform/customer/account/apiCustomerConfirm/", answerForm<bindGuest>},
    {"platform/customer/account/apiPasswordChange/", answerForm<changePassword>},
    {"platform/login.html", logIntoGame},
};

// These paths must agree with the keys of the table of pages above.
const WebAddress address{[](ClientSettings& settings, const std::string& url) {
    settings.platformUrl = url + "platform/";
    settings.platformLoginUrl = url + "platform/login.html";
    settings.platformKey = apiKey();
}};

}  // namespace

}  // namespace standin
