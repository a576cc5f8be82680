#pragma once

#include <functional>

#include "Classes/ModuleBase/Module.h"

// The login of the channel that the game was installed from. Without a plugin, as on a desk, there is none:
// players then use the game's own accounts.
class MPlugin : public Module {
public:
    struct Plugin {
        std::function<void(const JsonValue& value)> init;   // {"type": the way of the last login}
        std::function<void(const JsonValue& value)> login;  // {"loginType": "FACEBOOK" or "DORVA"}
        std::function<void()> logout;
    };

    static MPlugin* instance();
    void setPlugin(Plugin plugin) { m_plugin = std::move(plugin); }

    bool isAvailable() override { return static_cast<bool>(m_plugin.login); }
    void plugin_init(const JsonValue& value);
    void plugin_login(const JsonValue& value);
    void plugin_logout();

private:
    Plugin m_plugin;
};
