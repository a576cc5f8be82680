/*
 * Answers questions about expeditions from three sources: the route table, the player's state as
 * the server last sent it, and the choice for the next trip in the device's settings. A choice is
 * stored first, read back by `explore_go` and sent with the request. It survives the start, and is
 * forgotten when the server answers the finish or the giving up. Time and price are worked out
 * from the start in the state and the length in the table.
 */
#include "Classes/Modules/Social/Exploration/MExploration.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/core/Settings.h"

namespace {

constexpr int MostChosen = 100;  // Against a settings file that says otherwise.

// The player's id comes first, so that accounts on one device keep separate choices.
std::string settingOfChosen(const std::string& ending) {
    return MPlayerData::UID() + "exploration_" + ending;
}

std::string settingOfRoute() { return MPlayerData::UID() + "VExploration_two_route"; }

MExploration::Keys keysOfList(const JsonValue& list) {
    MExploration::Keys keys;
    for (const JsonValue& key : list.items()) keys.push_back(key.asText());
    return keys;
}

// An empty list sets the stored number to 0, which is enough: the numbered entries stay but are no
// longer read.
void forgetChoice() {
    MExploration::getDataFrom_VStren({});
    MExploration::set_route("");
}

}  // namespace

MExploration* MExploration::instance() { return Session::manager<MExploration>(); }

bool MExploration::isAvailable() { return Gates::Expeditions.isOpen(); }

MExploration::Keys MExploration::get_explore_area() { return keysOfList(state()["area"]); }

std::string MExploration::nameOfRoute(Area area) {
    const std::string name = route(area)["name"].asText();  // Not every table has it.
    return name.empty() ? MLanguage::getString("探索线路") : name;
}

// Never negative, as `get_remained_time_int` uses it as the upper end of a clamp.
int MExploration::get_time_limit(Area area) { return std::max(0, route(area)["time_limit"].toInt()); }

int MExploration::mapsNeededFor(Area area) { return isFirstOfDay() ? 0 : route(area)["explore_map"].toInt(); }

// The table counts natures from 1 and the callers get them from 0, so a 3 becomes 2.
std::vector<int> MExploration::naturesOf(Area area, int section) {
    std::vector<int> natures;
    for (const JsonValue& nature : route(area)["stype_" + std::to_string(section)].items())
        natures.push_back(nature.toInt() - 1);
    return natures;
}

std::vector<Element> MExploration::previewOf(Area area, int section) {
    return Element::elementsWithoutAnyPointOfData(route(area)["drop_client_" + std::to_string(section)]);
}

// The state names one route with a doubled section; for others the answer is 0.
int MExploration::doubledSectionOf(Area area) {
    return state()["double_area"].asText() == area ? state()["double_filed"].asInt() : 0;
}

MExploration::Keys MExploration::get_explore_samurai() { return keysOfList(state()["samurai"]); }

// The length less the time since the start. A clock that lies before the start gives the full
// length, and an overdue expedition gives 0.
long MExploration::get_remained_time_int(Area area) {
    const long length = get_time_limit(area);
    if (get_explore_ex_time() == 0) return 0;
    return std::clamp(length - ServerClock::durationAfter(get_explore_ex_time()), 0L, length);
}

// 20 for each hour begun, and at least one hour: with an hour and a half left it is 2 hours and 40
// diamonds, and with nothing left still 20.
int MExploration::get_need_money(Area area) {
    constexpr int PerHour = 20;
    return bounded(PerHour *
                   std::max(1L, (get_remained_time_int(area) + durations::hour - 1) / durations::hour));
}

// Heroes may have gone or been put to use since the choice was stored, so each key is checked at
// every reading. The stored list itself isn't changed.
MExploration::Keys MExploration::get_m_hero_array() {
    Keys keys;
    for (int i = 0; i < std::min(Settings::device().getInt(settingOfChosen("num")), MostChosen); ++i) {
        const std::string key = Settings::device().getText(settingOfChosen(std::to_string(i)));
        if (MHero::isExist(key) && !MHero::isCardUsing_withoutLock(key)) keys.push_back(key);
    }
    return keys;
}

// Despite its name it writes the choice. The number goes last and bounds the reading, so entries
// left from a longer list do no harm. One flush serves the whole list.
void MExploration::getDataFrom_VStren(const Keys& keys) {
    for (std::size_t i = 0; i < keys.size(); ++i)
        Settings::device().set(settingOfChosen(std::to_string(i)), keys[i]);
    Settings::device().set(settingOfChosen("num"), keys.size());
    Settings::device().flush();
}

// Replaces the stored choice with the heroes that `MHero` proposes.
void MExploration::setDataFrom_zidong() { getDataFrom_VStren(MHero::get_tansuo_CCArrayOf_myheros()); }

std::string MExploration::get_route_bendi() { return Settings::device().getText(settingOfRoute()); }

void MExploration::set_route(Area area) {
    Settings::device().set(settingOfRoute(), area);
    Settings::device().flush();
}

int MExploration::get_strengthofheros() {
    int sum = 0;
    // A start time other than 0 means that heroes are away, even if their time is up and only the
    // finish is outstanding.
    for (const std::string& key : get_explore_ex_time() == 0 ? get_m_hero_array() : get_explore_samurai())
        sum = bounded(sum + MHero::strengthOfKey(key));
    return sum;
}

void MExploration::explore_go() {
    const JsonValue party = JsonValue::listOf(get_m_hero_array());
    // The guided expedition goes its fixed route, whatever route is stored, but with the heroes
    // chosen.
    if (MTutorial::isForcingExplore()) return MNetwork::request({"explore.go", party, GuidedRoute, 0, true});
    // The last value is "0" for the day's first expedition, under the same condition by which
    // `mapsNeededFor` asks for no maps.
    MNetwork::request({"explore.go", party, get_route_bendi(), isFirstOfDay() ? "0" : "1"});
}

void MExploration::explore_finish(ForView<ExplorationResult> told) {
    MNetwork::request({"explore.finish"}, {.answered = [told](const JsonValue& reply) {
                          // Forgotten on the answer even if it holds no result; `told` runs only
                          // when there is one.
                          forgetChoice();
                          const JsonValue& result = reply["data"]["explore_finish"];
                          if (!result.isNull()) told(ExplorationResult::of(result));
                      }});
}

// The choice goes with the answer, not with the request, so it is still there while none has come.
void MExploration::explore_give_up() {
    MNetwork::request({"explore.give_up"}, {.answered = [](const JsonValue&) { forgetChoice(); }});
}

// The price comes from the caller and is sent along; nothing is worked out anew here.
void MExploration::explore_clear_cold(int price, ForView<> paid) {
    MNetwork::requestFor(paid, {"explore.clear_cold", price});
}
