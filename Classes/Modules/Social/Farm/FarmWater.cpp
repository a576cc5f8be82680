/*
 * Reads the day's water counters from the player's record and sends the requests that change them.
 * Counters past their "next_update" are not believed: the getters then give the values of a fresh
 * day.
 */
#include "Classes/Modules/Social/Farm/FarmWater.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

namespace {

bool isWaterOfToday() {
    return ServerClock::nowTime() < MPlayerData::record()["water"]["next_update"].asTime();
}

}  // namespace

int FarmWater::waterOfGetting() {
    return isWaterOfToday() ? MPlayerData::record()["water"]["fwater_num"].asInt() : 0;
}

// With 7 stored, this gives 7 before "next_update" and the full 20 from that moment on, without
// waiting for a new record.
int FarmWater::waterOfSending() {
    return isWaterOfToday() ? MPlayerData::record()["water"]["send_water_times"].asInt()
                            : maxOfWaterOfSending();
}

void FarmWater::askForNews() { MNetwork::request({"Friend.get_water_list"}); }

void FarmWater::sendWater(const std::string& uid) { MNetwork::request({"Friend.send_water", uid}); }

void FarmWater::getWater(const std::string& uid) { MNetwork::request({"Friend.get_water", uid}); }

void FarmWater::oneWater() { MNetwork::request({"Friend.do_friends_water"}); }

void FarmWater::waterLog(ForView<std::vector<Entry>> log) {
    MNetwork::request({"Friend.get_log"}, {.answered = [log](const JsonValue& reply) {
                          std::vector<Entry> entries;
                          // Any type other than "send_log" counts as water received.
                          for (const JsonValue& entry : reply["data"]["log"].items())
                              entries.push_back({entry["time"].asTime(), entry["id"].toText(),
                                                 entry["type"].asText() == "send_log"});
                          // Turns the reply's order round, since callers are promised the newest
                          // first.
                          log({entries.rbegin(), entries.rend()});
                      }});
}
