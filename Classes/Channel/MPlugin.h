#pragma once

#include <optional>
#include <string>

#include "Classes/Channel/Plugin/PluginProtocol.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ViewBase/Busy.h"

// Drives the plugin of the channel that the game was installed from, and carries its results into the session
// and the top-up. Until plugin_init() has loaded one, nothing can be bought and nobody logs in through it.
class MPlugin : public Module, private PluginListener {
public:
    static MPlugin* instance();
    void setUp(const std::string& configFile, const std::string& userCenter,
               PluginProtocol::Send send = Http::send);

    // The channel's accounts take the place of the game's own.
    bool isAvailable() override { return m_config && m_config->hasLogin; }
    void onLogout() override;

    void plugin_init(const JsonValue& value);   // {"type": the way of the last login}
    void plugin_login(const JsonValue& value);  // {"loginType": "FACEBOOK" or "DORVA"}
    void plugin_logout();
    void plugin_pay(const JsonValue& value);  // {"product_id": …}

    // Payments that the game's server may have missed.
    void tellPayments();

    // A field of a store's text, which is JSON with or without escaped quotes, or only looks like it.
    static std::string subMsg(std::string text, const std::string& tag);

private:
    void onConfigResult(int ret) override;
    void onLoginResult(int ret, const std::string& msg) override;
    void onLoginUnverified() override;
    void onLogoutResult(int ret) override;
    void onPayResult(int ret, const std::string& msg) override;
    void onWaiting(bool waits) override { Connecting::show(waits, Connecting::UserCenter); }
    void onOrderFailed(const std::string& why) override;
    void onPaymentTold() override;
    bool isLoggedIn() const override;

    std::optional<PluginConfig> m_config;
    PluginProtocol::Send m_send;
    Ref<PluginProtocol> m_pPlugin;
    bool m_logsInWhenConfigured = false;
    std::string m_reportedOrder;
};
