#pragma once

#include <functional>
#include <set>
#include <string>

#include "Classes/Channel/Plugin/PaidOrders.h"
#include "Classes/Channel/Plugin/PluginConfig.h"
#include "engine/core/Ref.h"
#include "engine/work/Http.h"

// Hears how each call of a plugin has ended; a `ret` of 0 is success. A `msg` may hold secrets.
class PluginListener {
public:
    virtual ~PluginListener() = default;
    virtual void onConfigResult(int ret) = 0;
    virtual void onLoginResult(int ret, const std::string& msg) = 0;
    virtual void onLogoutResult(int ret) = 0;
    virtual void onPayResult(int ret, const std::string& msg) = 0;
    // The user center has failed, where the plugin itself has shown nothing.
    virtual void onLoginUnverified() = 0;
    // The player waits for the user center.
    virtual void onWaiting(bool waits) = 0;
    // The game's server has heard of a payment that it had missed.
    virtual void onPaymentTold() = 0;
    virtual void onOrderFailed(const std::string& why) = 0;
    virtual bool isLoggedIn() const = 0;
};

// A channel's plugin in the phone's shell, and the requests to its user center that go with each call: an
// order before a payment, a check after a login, a report after a logout. None of them holds up the frame.
class PluginProtocol : public Object {
public:
    // What the user center is told of this client.
    struct Client {
        std::string version, macAddress, idfa, platform;
        std::string loginUrl, orderUrl, productUrl;
    };
    using Send = std::function<void(HttpRequest, Http::Handler)>;

    // Null when the shell has no such plugin. The listener has to outlive it.
    static Ref<PluginProtocol> load(PluginConfig config, PluginListener& listener, Send send);
    PluginProtocol(PluginConfig config, PluginListener& listener, Send send);

    Client client;

    void configDeveloperInfo();
    void login(const std::string& loginType);
    void logout();
    // {"servId", "uid", "prodId", "prodNum"}. Does nothing while an order is on its way.
    void payment(const JsonValue& info, const std::string& shownPrice);
    // What was paid and the game's server hasn't heard of, if only this client can tell it.
    void tellPayments();
    // The order on its way, if any, is not to be paid. The next login tells once more what is doubtful.
    void onLogout() {
        endOrdering();
        m_doubtful.clear();
    }

private:
    using Fields = std::initializer_list<std::pair<const char*, std::string_view>>;
    using Answer = std::function<void(PluginProtocol&, const HttpAnswer&)>;

    void listenToShell();
    void endOrdering();
    void onOrderResult(JsonValue order, const JsonValue& reply);
    std::string notificationOf(const JsonValue& order) const;
    void tellPayment(const PaidOrders::Payment& payment, std::function<void(bool isHeard)> told);
    void onPayResult(int ret, const std::string& msg);
    void onLoginResult(int ret, const std::string& msg);
    void onLogoutResult(int ret, const std::string& msg);
    void httpRequest(const std::string& address, Fields fields, Answer answer);

    PluginConfig m_config;
    PluginListener& m_listener;
    Send m_send;
    std::string m_className, m_object;  // In the shell.
    std::string m_lastOrder;            // That was accepted.
    std::set<std::string> m_telling;    // Payments that the game's server is being told of.
    std::set<std::string> m_doubtful;   // It may have heard of these since the login.
    bool m_isVerifying = false;         // A login.
    int m_orders = 0;
    int m_ordering = 0;  // The number of the one on its way.
};
