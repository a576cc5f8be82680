/*
 * Stands between the channel's plugin and the rest of the game. setUp() only reads the
 * configuration; plugin_init() loads the plugin and has it configured, and until then m_pPlugin is
 * null, which the methods that use it check. Results come back through the PluginListener
 * overrides: a login is passed to MLoginServer and the server view, a payment to MPayMentVip.
 */
#include "Classes/Channel/MPlugin.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "platform/Device.h"

MPlugin* MPlugin::instance() { return Session::manager<MPlugin>(); }

void MPlugin::setUp(const std::string& configFile, const std::string& userCenter, PluginProtocol::Send send) {
    m_config = PluginConfig::read(configFile, userCenter);
    m_send = std::move(send);
    // Drops a plugin loaded with the earlier configuration, so that the next plugin_init() loads
    // one with the new.
    m_pPlugin = nullptr;
}

void MPlugin::onLogout() {
    if (m_pPlugin) m_pPlugin->onLogout();
}

void MPlugin::plugin_init(const JsonValue& value) {
    // Forgets a login asked for before this call; only one asked for from now on is repeated by
    // onConfigResult().
    m_logsInWhenConfigured = false;
    Settings::device().keep("loginType_jp", value["type"].asText());
    // One that is loaded stays: its store may still report a payment.
    if (!m_pPlugin && m_config) m_pPlugin = PluginProtocol::load(*m_config, *this, m_send);
    if (!m_pPlugin) return logInfo("There is no channel plugin");
    // Filled in again at every call, for a plugin kept from earlier too, and before the
    // configuration starts.
    m_pPlugin->client = {.version = MDevice::getAppVersion(),
                         .macAddress = MDevice::getMacAddress(),
                         .platform = "android",
                         .loginUrl = MLoginServer::getUrl()};
    m_pPlugin->configDeveloperInfo();
}

void MPlugin::onConfigResult(int ret) {
    if (ret != 0) return logInfo("The channel's configuration ended with %d", ret);
    // Repeats a login that was asked for before the configuration was ready. No type is given this
    // time, so the plugin receives an empty one.
    if (m_logsInWhenConfigured && !isLoggedIn()) plugin_login({});
}

// --- In and out

void MPlugin::plugin_login(const JsonValue& value) {
    if (!m_pPlugin) return;
    m_pPlugin->login(value["loginType"].asText());
    m_logsInWhenConfigured = true;
}

void MPlugin::onLoginResult(int ret, const std::string& msg) {
    // A second result is ignored once somebody is logged in, so it cannot replace the running
    // session.
    if (ret != 0 || isLoggedIn()) return;
    const JsonValue result = JsonValue::parse(msg);
    // A zero ret alone is not enough: the text must also be free of an error and name a uid.
    if (result["error"].toInt() != 0 || result["uid"].toText().empty()) return onLoginUnverified();
    Loading::show(false, true);
    MLoginServer::setLoginResult(result);
    MGameServer::instance()->showView(result, nullptr);
    MLoginServer::sdkLogin_setUid_session(result["uid"].toText(), result["sessionId"].toText());
}

bool MPlugin::isLoggedIn() const { return MLoginServer::isLogin(); }

void MPlugin::onLoginUnverified() {
    Loading::show(false, true);
    Notifications::post("vantorix_login_fail");
}

void MPlugin::plugin_logout() {
    if (m_pPlugin) m_pPlugin->logout();
}

void MPlugin::onLogoutResult(int ret) {
    // A logout that failed or was given up leaves the game running; a completed one also closes
    // the app.
    if (ret != 0) return;
    MLoginServer::logout();
    Device::quit();
}

// --- Paying

void MPlugin::plugin_pay(const JsonValue& value) {
    Loading::show(false, true);
    if (!m_pPlugin) return onOrderFailed("there is no channel plugin");
    m_pPlugin->client.orderUrl = m_pPlugin->client.productUrl = MLoginServer::getUrl();
    const std::string product = value["product_id"].toText();
    // Every field goes out as text, even the server's number and the quantity. The price is looked
    // up by product and not taken from the caller.
    m_pPlugin->payment(JsonValue::object({{"servId", std::to_string(MGameServer::getServerNum())},
                                          {"uid", MGameServer::getUid()},
                                          {"prodId", product},
                                          {"prodNum", "1"}}),
                       MPayMentVip::getPriceByItemId(product));
}

void MPlugin::tellPayments() {
    if (m_pPlugin) m_pPlugin->tellPayments();
}

// Else what was paid for would come with the next login.
void MPlugin::onPaymentTold() {
    MNetwork::untilHeard("credit", [] { MPayMentVip::updateUserData(); });
}

void MPlugin::onOrderFailed(const std::string& why) {
    logInfo("No order: %s", why.c_str());
    toast("下单失败");
}

// This is anybody's word: it only makes the game ask its server.
void MPlugin::onPayResult(int ret, const std::string& msg) {
    Loading::show(false, true);
    if (ret != 0) return logInfo("The payment ended with %d", ret);
    const std::string order = subMsg(msg, "orderId");
    // An order reported twice in a row is pushed once, but one without an id is pushed each time,
    // as it can't be told from another. Only the last id is remembered. The request for the
    // player's data below is made in either case.
    if (order.empty() || order != m_reportedOrder) {
        m_reportedOrder = order;
        MVantorix::_bCharge = true;
        MPayMentVip::pushOrdInfo(order, subMsg(msg, "productId"));
    }
    // Asking would take from a finger what it holds, such as the next price.
    Director::instance().scheduler().start(*this, {.name = "credit"}, [this](double) {
        // The timer keeps coming back until no finger is down, then stops itself before asking, so
        // one result leads to one request.
        if (Director::instance().touches().isDown()) return;
        Director::instance().scheduler().stop(*this, "credit");
        MPayMentVip::updateUserData();
    });
}

std::string MPlugin::subMsg(std::string text, const std::string& tag) {
    // Proper JSON is answered here; what follows is for text that does not parse or lacks the tag
    // at its top level.
    if (const JsonValue fields = JsonValue::parse(text); fields.has(tag)) return fields[tag].toText();
    // Takes the backslash from each escaped quote, so that {\"orderId\":\"A1\"} reads
    // {"orderId":"A1"} and the search below can find the quoted tag.
    for (std::size_t at; (at = text.find("\\\"")) != text.npos;) text.erase(at, 1);
    const std::size_t name = text.find('"' + tag + '"');
    if (name == text.npos) return {};
    // The 2 counts the quotes around the tag. From there colons and spaces are skipped, up to the
    // value or its opening quote.
    const std::size_t begin = text.find_first_not_of(": ", name + tag.size() + 2);
    if (begin == text.npos) return {};
    // Steps over an opening quote if there is one, so "A1" and a bare 12 are both read from their
    // first character.
    const std::size_t value = begin + (text[begin] == '"');
    // The value ends at a quote, comma or brace. If none follows, the length is larger than what
    // is left and substr() takes the rest of the text.
    return text.substr(value, text.find_first_of("\",}", value) - value);
}
