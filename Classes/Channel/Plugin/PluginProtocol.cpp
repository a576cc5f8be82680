/*
 * Joins three parties: the plugin in the shell, the channel's user center, and the game through
 * its listener. Calls go out by Shell::call, and their results come back later through the
 * handlers of listenToShell(). A login is verified by the user center before the listener hears of
 * success; a payment first gets an order there, and only then opens the store. Where this client
 * has to report the payment itself, PaidOrders keeps it on disk until the game's server has heard.
 * Answers reach the plugin through weak references, so it may go away at any time.
 */
#include "Classes/Channel/Plugin/PluginProtocol.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "platform/Shell.h"

namespace {

constexpr const char* WrapperClass = "org/plugin/protocols/PluginWrapper";
// Named once because listenToShell() both registers it and compares with it when the plugin is
// gone.
constexpr const char* PayResult = "nativeOnPayResult";
constexpr double UserCenterPatience = 10;  // Seconds.

// Each field brings its own "&", so the address must already hold its "?". Values are encoded and
// names aren't: a value "a&b" is sent as "a%26b".
std::string withFields(std::string address,
                       std::initializer_list<std::pair<const char*, std::string_view>> fields) {
    for (const auto& [name, value] : fields) address += std::string("&") + name + '=' + percentEncoded(value);
    return address;
}

// Gives a reply's value the form of text that the plugin takes: true becomes "1", and 6.50 becomes
// "6.5".
std::string orderFieldOf(const JsonValue& value) {
    if (value.isBool()) return value.asBool() ? "1" : "0";
    return value.isDouble() ? formatPrintf("%g", {value.asDouble()}) : value.toText();
}

}  // namespace

// The class name is built from m_config, as the parameter has been moved from by then. This needs
// m_config to be declared before m_className.
PluginProtocol::PluginProtocol(PluginConfig config, PluginListener& listener, Send send)
    : m_config(std::move(config)),
      m_listener(listener),
      m_send(std::move(send)),
      m_className("org/plugin/plugins/" + m_config.pluginName) {}

// The text that initPlugin returns names the object for all later calls. Handlers are registered
// only once there is one, so a failed load leaves none behind.
Ref<PluginProtocol> PluginProtocol::load(PluginConfig config, PluginListener& listener, Send send) {
    const auto plugin = make<PluginProtocol>(std::move(config), listener, std::move(send));
    plugin->m_object = Shell::call(WrapperClass, "initPlugin", {plugin->m_className}).asText();
    if (plugin->m_object.empty()) {
        logInfo("Can't find java class %s", plugin->m_className.c_str());
        return nullptr;
    }
    plugin->listenToShell();
    return plugin;
}

// The shell says [class name, result, message]. Each handler holds its own copy of the class name,
// as it may outlive the plugin, and drops what is meant for another class.
void PluginProtocol::listenToShell() {
    const auto on = [this](const char* name, auto handler) {
        Shell::handle(name, [self = Weak<PluginProtocol>(this), className = m_className, name,
                             handler](const JsonValue& said) {
            // What is no number must not read as success.
            if (said[0].textView() != className || !said[1].isInt()) return;
            // std::invoke lets the same line serve the lambda and the member functions registered
            // below.
            if (self) return std::invoke(handler, *self, said[1].asInt(), said[2].asText());
            // The store says it only once, perhaps between two games of one process. The next login tells it.
            if (std::string_view(name) == PayResult && said[1].asInt() == 0)
                PaidOrders::pay(said[2].asText(), {});
        });
    };
    on("nativeOnConfigResult",
       [](PluginProtocol& self, int ret, const std::string&) { self.m_listener.onConfigResult(ret); });
    on(PayResult, &PluginProtocol::onPayResult);
    on("nativeOnLoginResult", &PluginProtocol::onLoginResult);
    on("nativeOnLogoutResult", &PluginProtocol::onLogoutResult);
}

// The address is put together before this returns, so the views in `fields` may point to
// temporaries. The answer is dropped if the plugin has gone, which is why callbacks handed to
// tellPayment() may hold a plain `this`.
void PluginProtocol::httpRequest(const std::string& address, Fields fields, Answer answer) {
    m_send({.url = m_config.routed(withFields(address, fields)),
            .headers = {"User-Agent: libcurl"},
            .connectTimeout = UserCenterPatience,
            .timeout = UserCenterPatience},
           [self = Weak<PluginProtocol>(this), answer = std::move(answer)](const HttpAnswer& reply) {
               if (self) answer(*self, reply);
           });
}

void PluginProtocol::configDeveloperInfo() {
    Shell::call(m_object, "configDeveloperInfo", {m_config.getDeveloperInfo()});
}

// --- In and out

void PluginProtocol::login(const std::string& loginType) {
    JsonValue info = m_config.login;
    info.set("loginType", loginType);
    Shell::call(m_object, "login", {info});
}

// A negative result goes straight to the listener. Any other starts the check, and the listener
// then gets 0 with the user center's body as the message.
void PluginProtocol::onLoginResult(int ret, const std::string& msg) {
    if (ret < 0) return m_listener.onLoginResult(ret, msg);
    // A second login would void the tokens of the first, with which the game goes on.
    if (m_listener.isLoggedIn() || std::exchange(m_isVerifying, true)) return;
    m_listener.onWaiting(true);
    httpRequest(m_config.loginPage + "?gameid=" + percentEncoded(m_config.gameId),
                {{"platformid", m_config.platformId},
                 {"mac_address", client.macAddress},
                 {"ver", client.version},
                 {"idfa", client.idfa},
                 {"client_platform", client.platform},
                 {"loginurl", client.loginUrl},
                 {"msg", msg}},
                [](PluginProtocol& self, const HttpAnswer& reply) {
                    // Cleared whatever the reply was, or no later login could be verified.
                    self.m_isVerifying = false;
                    self.m_listener.onWaiting(false);
                    reply.ok() ? self.m_listener.onLoginResult(0, reply.body)
                               : self.m_listener.onLoginUnverified();
                });
}

void PluginProtocol::logout() { Shell::call(m_object, "logout", {m_config.logout}); }

void PluginProtocol::onLogoutResult(int ret, const std::string& msg) {
    // A failed logout needs no report. After a successful one the listener gets 0 even if the
    // request fails, so an unreachable user center can't keep the player in.
    if (ret != 0) return m_listener.onLogoutResult(ret);
    m_listener.onWaiting(true);  // The game ends with the answer.
    // The user center wants no "?" here, and this uid of everybody.
    httpRequest(m_config.logoutPage,
                {{"gameid", m_config.gameId},
                 {"platformid", m_config.platformId},
                 {"ver", client.version},
                 {"mac_address", client.macAddress},
                 {"idfa", client.idfa},
                 {"client_platform", client.platform},
                 {"uid", "1000010001"},
                 {"msg", msg}},
                [](PluginProtocol& self, const HttpAnswer&) { self.m_listener.onLogoutResult(0); });
}

// --- Paying

void PluginProtocol::payment(const JsonValue& info, const std::string& shownPrice) {
    for (const char* needed : {"servId", "uid", "prodId", "prodNum"})
        if (info[needed].textView().empty())
            return m_listener.onOrderFailed(formatPrintf("接口参数错误（%s）", {needed}));
    if (m_ordering != 0) return;
    // m_orders only counts up, while m_ordering falls back to 0. If order 1 is dropped by
    // onLogout() and a new one gets number 2, a late reply to 1 no longer matches and is ignored.
    m_ordering = ++m_orders;
    m_listener.onWaiting(true);
    // The product's fields come first, and the caller's only fill the gaps. The reply's extra
    // fields are added later in the same way, so neither can change the price from the table.
    JsonValue order = m_config.getProductInfo(info["prodId"].asText(), shownPrice);
    for (const auto& [name, value] : info.members())
        if (!order.has(name)) order.set(name, value);
    httpRequest(m_config.paymentPage + "?gameid=" + percentEncoded(m_config.gameId),
                {{"platformid", m_config.platformId},
                 {"ver", client.version},
                 {"mac_address", client.macAddress},
                 {"idfa", client.idfa},
                 {"client_platform", client.platform},
                 {"server_id", info["servId"].textView()},
                 {"orderurl", client.orderUrl},
                 {"producturl", client.productUrl},
                 {"uid", info["uid"].textView()},
                 {"prodid", info["prodId"].textView()},
                 {"prodnum", info["prodNum"].textView()},
                 {"msg", ""}},
                [order, number = m_ordering](PluginProtocol& self, const HttpAnswer& reply) {
                    if (self.m_ordering != number) return;
                    // Before either outcome, so that the waiting ends and the next order can start
                    // even if this one failed.
                    self.endOrdering();
                    if (!reply.ok()) return self.m_listener.onOrderFailed("用户中心返回异常");
                    self.onOrderResult(order, JsonValue::parse(reply.body));
                });
}

void PluginProtocol::endOrdering() {
    m_ordering = 0;
    m_listener.onWaiting(false);
}

void PluginProtocol::onOrderResult(JsonValue order, const JsonValue& reply) {
    // A number that isn't whole was too long for one and has lost its last digits: nobody could credit it.
    const JsonValue& id = reply["data"];
    const std::string orderId = id.asInt64() > 0 ? id.toText() : id.asText();
    // An empty text passes as an order without a number, while a missing "data" or a "0" is a
    // failure.
    if (reply["error"].asInt() != 0 || (orderId.empty() && !id.isText()) || orderId == "0")
        return m_listener.onOrderFailed("下单失败");
    // Comes before the lines on "notifyUrl", which may arrive only with this reply.
    for (const auto& [name, value] : reply.members())
        if (name != "error" && name != "data" && !order.has(name) && !orderFieldOf(value).empty())
            order.set(name, orderFieldOf(value));
    order.set("orderId", orderId);
    if (order.has("notifyUrl")) order.set("notifyUrl", m_config.routed(order["notifyUrl"].asText()));
    // Where the store numbers its orders itself, they still have to be told apart.
    m_lastOrder = orderId.empty() ? formatPrintf("%.6f/%d", {Clock::now(), m_orders}) : orderId;
    constexpr std::string_view Yes[] = {"TRUE", "True", "YES", "Yes"};
    // The order is noted before the store opens: should the client end during the payment, a later
    // start can still match the store's word to it. The address is built from the "notifyUrl"
    // routed above.
    if (order.has("notifyUrl") && std::ranges::count(Yes, order["notifySelf"].textView()))
        PaidOrders::expect(m_lastOrder, notificationOf(order));
    Shell::call(m_object, "payForProduct", {order});
}

// Complete but for the store's word, which tellPayment() adds as "data". It is kept in the order's
// note, so a later start needs nothing else to send it.
std::string PluginProtocol::notificationOf(const JsonValue& order) const {
    return withFields(order["notifyUrl"].asText() + "?gameid=" + percentEncoded(m_config.gameId),
                      {{"pid", m_config.platformId},
                       {"mac_address", client.macAddress},
                       {"ver", client.version},
                       {"idfa", client.idfa},
                       {"client_platform", client.platform},
                       {"loginurl", client.loginUrl},
                       {"orderurl", client.orderUrl},
                       {"producturl", client.productUrl}});
}

void PluginProtocol::onPayResult(int ret, const std::string& msg) {
    // After a failure "paid" may yet follow, on the same sheet or at a later start.
    const auto payment = ret == 0 ? PaidOrders::pay(msg, m_lastOrder) : std::nullopt;
    // Failures, unknown orders and payments already heard of need no request. Otherwise the
    // listener gets 0 once the request has ended, whether the server heard or not; if not, the
    // note stays for tellPayments().
    if (!payment) return m_listener.onPayResult(ret, msg);
    // The game's server has to know before the game asks it.
    tellPayment(*payment, [this, msg](bool) { m_listener.onPayResult(0, msg); });
}

void PluginProtocol::tellPayment(const PaidOrders::Payment& payment, std::function<void(bool isHeard)> told) {
    // Keeps tellPayments() from sending the same payment again while this request is under way.
    m_telling.insert(payment.id);
    httpRequest(payment.address, {{"data", payment.word}},
                [payment, told = std::move(told)](PluginProtocol& self, const HttpAnswer& reply) {
                    const JsonValue said = JsonValue::parse(reply.body);
                    // Some say with a good status that something went wrong, or are a page on the way there.
                    const bool isHeard = reply.status / 100 == 2 && reply.code == 0 &&
                                         !isWebPage(reply.body) && said["error"].toInt() == 0;
                    // What has other things to say may be the server or a hotel's network.
                    const bool isClear = reply.ok() && (reply.body.empty() || reply.body == "{}" ||
                                                        said["error"].toText() == "0");
                    // Doubt is allowed once. If the first answer is heard but unclear, the payment
                    // is settled as doubtful and told again after the next login; a second such
                    // answer settles it for good.
                    const bool isDoubtful = isHeard && !isClear && !payment.isDoubtful;
                    // Only a payment already in doubt can be refused. An error on any other leaves
                    // its note unheard, to be sent again. Hearing needs an "error" of 0 and
                    // refusal another number, so at most one of the two notes below is written.
                    const bool isRefused = payment.isDoubtful && reply.ok() && said["error"].toInt() != 0;
                    self.m_telling.erase(payment.id);
                    // Holds the payment back until onLogout() clears the set, as repeating it at
                    // once would likely meet the same network.
                    if (isDoubtful || isRefused) self.m_doubtful.insert(payment.id);
                    if (isHeard) PaidOrders::settle(payment, isDoubtful);
                    if (isRefused) PaidOrders::refuse(payment);
                    // Last, so that a listener that calls tellPayments() from here finds the notes
                    // and both sets up to date.
                    told(isHeard);
                });
}

void PluginProtocol::tellPayments() {
    for (const PaidOrders::Payment& payment : PaidOrders::payments())
        if (!m_telling.contains(payment.id) && !m_doubtful.contains(payment.id))
            tellPayment(payment, [this](bool isHeard) {
                // A payment that wasn't heard is passed over in silence and stays for the next
                // call.
                if (isHeard) m_listener.onPaymentTold();
            });
    PaidOrders::forgetOld();  // Last: an old order may still have to say which payment is untold.
}
