/*
 * Answers questions about the tower from the server's last data and sends the tower's requests.
 * The state lives in m_player: tower_enter replaces the player's part, updateData merges later
 * changes into it and into the floors, and checkOpen records whether the tower is open. The
 * getters read that state on each call and keep no results, so what they return can change after
 * any reply. Most requests hand their callback on, and it runs once the server has answered.
 */
#include "Classes/Modules/Competition/Tower/MTower.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"

MTower* MTower::instance() { return Session::manager<MTower>(); }

bool MTower::isAvailable() { return Gates::Expeditions.isOpen(); }

std::vector<DuelReport> MTower::get_battle_log_Oftower() { return reportsOf(DuelLog::Tower, tower()["log"]); }

int MTower::knownProperties() {
    constexpr int All = 3;
    // A player who has once been higher knows all three: best 20 and climbed 12 give 3. Otherwise
    // the defeats count, up to three, so 5 defeats also give 3.
    if (get_best_floor_Oftower() > get_climb_floor_Oftower()) return All;
    return std::clamp(tower()["fail_times"].asInt(), 0, All);
}

MTower::Award MTower::earnings() {
    if (get_occupy_floor() > 0) return get_lord_award_by_floor(get_occupy_floor());
    const int floor = get_climb_floor_Oftower();
    Award award = get_stay_award_by_floor(floor);
    // The bonus is worked out from the plain stay award and then added. A player who holds a floor
    // has returned above with the lord's award instead.
    if (hasGuildBonus(floor, lordOf(floor).uid))
        award.prestige += towerRules::guildBonus(floor, award.prestige);
    return award;
}

int MTower::costOfChannel(int floor) {
    // From floor 4 to floor 10 costs 6. While the first floor's guardian stands, the climb counts
    // as nothing and the same journey costs 10. A floor below gives a negative cost, which callers
    // must read as free. The subtraction is done in 64 bits so that it cannot overflow an int.
    return bounded(std::int64_t{floor} - (get_have_boss_Oftower() ? 0 : get_climb_floor_Oftower()));
}

MTower::FloorState MTower::stateOf(int floor) {
    // The order decides. A guardian comes before any lord, and the player's own floor before the
    // test for a free one. Robbing time comes before protection, so a lord who is still protected
    // counts as Robbable then.
    if (floor > get_climb_floor_Oftower() || (floor == 1 && get_have_boss_Oftower())) return Guarded;
    if (floor == get_occupy_floor()) return Own;
    if (lordOf(floor).uid.empty()) return Free;
    if (isTowerRobbedTime()) return Robbable;
    return get_Tower_wudi_Time(floor) > 0 ? Protected : Held;
}

long MTower::get_Tower_wudi_Time(int floor) {
    const long since = lordOf(floor).since;
    // Taken at 1000 with 600 seconds of protection, a floor has 300 left at 1300, and 0 from 1600
    // on. No start time means no protection.
    return since == 0 ? 0 : std::max(0L, ServerClock::durationBefore(since + get_daddy_time_by_floor(floor)));
}

bool MTower::ishasRobed_anyfloor(int floor) {
    // Looks for the lord's id and not the floor's number, so a new lord on the same floor counts
    // as not yet robbed.
    return std::ranges::count(tower()["rob_ids"].items(), lordOf(floor).uid, &JsonValue::toText) > 0;
}

bool MTower::hasGuildBonus(int floor, const std::string& lord) {
    // A player who holds a floor gets no bonus, nor does their own id count as a mate's. hasGuild
    // is asked before the guilds are compared, so that two players without one do not pass for
    // mates.
    return floor >= towerRules::FirstFloorWithGuildBonus && get_occupy_floor() == 0 && MGuild::hasGuild() &&
           lord != MPlayerData::UID() && OtherPlayers::guildOfUID(lord) == MGuild::guildId();
}

void MTower::updateData(const JsonValue& data) {
    mergeMember(m_player.floors, data, "tower_list");
    mergeMember(m_player.tower, data, "tower");
}

void MTower::checkOpen(std::function<void()> known) {
    MNetwork::request({"Activity.open_check", "tower"}, {.answered = [known](const JsonValue& reply) {
                          const JsonValue& result = reply["data"]["check_result"];
                          // Only an object with members counts as open. The flag is set before
                          // known runs, because that callback may ask isTowerOpened.
                          instance()->m_player.isOpen = result.isObject() && !result.empty();
                          known();
                      }});
}

void MTower::tower_enter(ForView<> done) {
    MNetwork::request({"Tower.enter"}, {.answered = [done](const JsonValue& reply) {
                          // Without the tower's data, done is never called and the old state
                          // stays.
                          if (!reply["data"].has("tower")) return;
                          instance()->m_player.tower = reply["data"]["tower"];
                          done();
                      }});
}

void MTower::tower_enter_floor(int floor, Way way, ForView<> done) {
    if (way == OnFoot) return MNetwork::requestFor(done, {"Tower.enter_floor", floor});
    // On foot the request ends with the floor. By channel a true follows it, and for the way down
    // an empty value.
    MNetwork::requestFor(done,
                         {"Tower.enter_floor", floor, way == ByChannel ? JsonValue(true) : JsonValue()});
}

void MTower::tower_tower_update(int floor, ForView<> done) {
    MNetwork::requestFor(done, {"Tower.update_data", floor});
}

void MTower::tower_owner_fight(int floor, ForView<> done) {
    // The 0 stands where callLord sends a team's number, since no team fights for a free floor.
    // tower_rob adds the robbing flag in fourth place.
    MNetwork::requestFor(done, {"Tower.owner_fight", 0, floor});
}

void MTower::tower_rob(int floor) { MNetwork::request({"Tower.owner_fight", 0, floor, true}); }

void MTower::tower_tower_buy(int tokens, ForView<> paid) {
    MNetwork::requestFor(paid, {"Tower.buy_chance", tokens});
}

void MTower::tower_tower_list(ForView<FloorList, FloorList> done) {
    // The number selects the reply: 1 brings the top and the player's surroundings, 2 the tunnel's
    // floors.
    MNetwork::request({"Tower.tower_list", 1}, {.answered = [done](const JsonValue& reply) {
                          done(FloorList(reply["data"]["top_list"]), FloorList(reply["data"]["self_list"]));
                      }});
}

void MTower::tower_tunnel_list(ForView<FloorList> done) {
    MNetwork::request({"Tower.tower_list", 2}, {.answered = [done](const JsonValue& reply) {
                          done(FloorList(reply["data"]["tunnel_list"]));
                      }});
}

void MTower::tower_set_rule(const std::string& rule, ForView<> done) {
    MNetwork::requestFor(done, {"Tower.set_rule", rule});
}
