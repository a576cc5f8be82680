#include "Classes/Modules/Social/Exploration/MExploration.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Settings.h"

namespace {

constexpr int MostChosen = 100;  // Against a settings file that says otherwise.

std::string settingOfChosen(const std::string& ending) {
    return MPlayerData::UID() + "exploration_" + ending;
}

}  // namespace

MExploration* MExploration::instance() { return Session::manager<MExploration>(); }

bool MExploration::isAvailable() { return Gates::Expeditions.isOpen(); }

long MExploration::get_remained_time_int(const std::string& area) {
    const long length = std::max(0, instance()->m_routes[area]["time_limit"].toInt());
    if (get_explore_ex_time() == 0) return 0;
    return std::clamp(length - ServerClock::durationAfter(get_explore_ex_time()), 0L, length);
}

std::vector<std::string> MExploration::get_m_hero_array() {
    std::vector<std::string> keys;
    for (int i = 0; i < std::min(Settings::device().getInt(settingOfChosen("num")), MostChosen); ++i)
        keys.push_back(Settings::device().getText(settingOfChosen(std::to_string(i))));
    std::erase(keys, "");
    return keys;
}

void MExploration::getDataFrom_VStren(const std::vector<std::string>& keys) {
    for (std::size_t i = 0; i < keys.size(); ++i)
        Settings::device().set(settingOfChosen(std::to_string(i)), keys[i]);
    Settings::device().set(settingOfChosen("num"), keys.size());
    Settings::device().flush();
}

int MExploration::get_strengthofheros() {
    int sum = 0;
    if (get_explore_ex_time() == 0)
        for (const std::string& key : get_m_hero_array()) sum = bounded(sum + MHero::strengthOfKey(key));
    else
        for (const JsonValue& key : instance()->m_player.state["samurai"].items())
            sum = bounded(sum + MHero::strengthOfKey(key.asText()));
    return sum;
}

void MExploration::showView(const JsonValue&, View*) {
    if (!isAvailable()) return toast(Gates::Expeditions.prompt());
    notYet("探索", Instead::City);
}
