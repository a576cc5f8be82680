#include "Classes/Channel/MPlugin.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Settings.h"

MPlugin* MPlugin::instance() { return Session::manager<MPlugin>(); }

void MPlugin::plugin_init(const JsonValue& value) {
    Settings::device().keep("loginType_jp", value["type"].asText());
    if (m_plugin.init) m_plugin.init(value);
}

void MPlugin::plugin_login(const JsonValue& value) {
    if (m_plugin.login) m_plugin.login(value);
}

void MPlugin::plugin_logout() {
    if (m_plugin.logout) m_plugin.logout();
}
