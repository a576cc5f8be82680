#include "Classes/Modules/Activities/Activity/MAnnounce.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "engine/core/Settings.h"

MAnnounce* MAnnounce::instance() { return Session::manager<MAnnounce>(); }

bool MAnnounce::getIsInCity() {
    JsonValue& isDue = instance()->m_player.isDue;
    // The greeting of this login has been shown, the board not yet.
    const auto isThisLogin = [](const char* setting) {
        return Settings::device().getInt(setting + MPlayerData::UID()) == MPlayerData::accumulate_login();
    };
    if (isDue.isNull()) isDue = isThisLogin("current_accumulate_login") && !isThisLogin("gsb_gg");
    return isDue.asBool();
}

void MAnnounce::showView(const JsonValue&, View*) {
    m_player.isDue = false;
    notYet("公告");
}
