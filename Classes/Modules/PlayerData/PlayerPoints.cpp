/*
 * Works out the player's points that come back with time, what the next purchase costs and brings,
 * the day's water and the gains of a bathhouse stay. pool() joins the player's record, the
 * server's time and an interval into a PointPool by way of PoolRows. pointsInBathhouse hands such
 * a pool to a BathhouseStay, together with the allowance and interval worked out further down. The
 * purchase methods share nextPurchase, and the water methods share isWaterOfToday.
 */
#include <algorithm>

#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

// In the order of Pool.
constexpr struct {
    // Key of the pool's part of the player's record.
    const char* member;
    // Key for detail(), which yields the recovery interval.
    const char* interval;
    bool keepsSurplus = true;
} PoolRows[] = {
    {"energy", "all_003"},
    {"pl", "all_004"},
    {"sp", "sp_001", false},
    {"bp", ""},
    {"jewel_energy", "power_recover"},
};

// Without a start time there is no stay, and the result has no members. Otherwise the name makes
// both keys: "ap" gives "ap" for the points and "bathhouse_ap" for the allowance left.
JsonValue pointsInBathhouse(Pool which, int given, const std::string& name) {
    const long start = MPlayerData::timeOfBathhouse();
    if (start <= 0) return {};
    const BathhouseStay stay{.start = start,
                             .startClock = MGameServer::clockOfTime(start),
                             .interval = MPlayerData::intervalOfBathhouseAPRecover(),
                             .allowance = MPlayerData::energyOfBathhouse(),
                             .given = given};
    const auto [points, allowanceLeft] = stay.pointsOf(MPlayerData::pool(which));
    return JsonValue::object({{name, points}, {"bathhouse_" + name, allowanceLeft}});
}

bool isWaterOfToday() {
    // The water record counts until the server's time reaches next_update; at that very second it
    // is already out of date.
    return MGameServer::nowTime() < MPlayerData::record()["water"]["next_update"].asInt64();
}

// Keeps a missing number apart from a real 0.
int orNone(const JsonValue& number) { return number.isNull() ? -1 : number.asInt(); }

}  // namespace

PointPool MPlayerData::pool(Pool which) {
    const auto& row = PoolRows[static_cast<int>(which)];
    return {.record = record()[row.member],
            .now = MGameServer::nowTime(),
            .interval = detail(row.interval).asInt(),
            .keepsSurplus = row.keepsSurplus};
}

// Rows count from 1 while the argument counts purchases already made: after two of them, row 3
// applies.
const JsonValue& MPlayerData::nextPurchase(int made) { return instance()->m_purchases[made + 1]; }

int MPlayerData::APOfPurchase() {
    return nextPurchase(timesOfAPPurchase())["reply_energy"]["energy"].asInt();
}

int MPlayerData::DPOfPurchase() {
    return orNone(nextPurchase(timesOfDPPurchase())["reply_piaoliu"]["piaoliu_energy"]);
}

int MPlayerData::costOfAP() { return orNone(nextPurchase(timesOfAPPurchase())["gold"]["gold"]); }

int MPlayerData::costOfDP() { return orNone(nextPurchase(timesOfDPPurchase())["gold"]["gold"]); }

int MPlayerData::waterOfGetting() { return isWaterOfToday() ? record()["water"]["fwater_num"].asInt() : 0; }

int MPlayerData::waterOfSending() {
    // Once the record is out of date its number no longer counts, and the full maximum applies
    // again.
    return isWaterOfToday() ? record()["water"]["send_water_times"].asInt() : maxOfWaterOfSending();
}

int MPlayerData::energyOfBathhouse() {
    constexpr int LastBand = 13;  // Each band is ten levels; the first has no allowance.
    // Level 25 gives (25 - 1) / 10 = 2 and so the key "re_21_30". Levels 1 to 10 fall in band 0
    // and get 0. From level 131 on the band stays 13, so level 150 also reads "re_131_140".
    const int band = std::min((level() - 1) / 10, LastBand);
    return band < 1 ? 0 : detail(formatText("re_%1%_%2%", {band * 10 + 1, band * 10 + 10})).asInt();
}

int MPlayerData::intervalOfBathhouseAPRecover() {
    const int seconds = detail("re_double").asInt();
    // A missing or non-positive setting falls back to 60, so callers get an interval above zero.
    return seconds > 0 ? seconds : 60;
}

int MPlayerData::intervalOfAllAPRecover() {
    return BathhouseStay::combinedInterval(intervalOfAPRecover(), intervalOfBathhouseAPRecover());
}

int MPlayerData::intervalOfAllDPRecover() {
    return BathhouseStay::combinedInterval(intervalOfDPRecover(), intervalOfBathhouseDPRecover());
}

JsonValue MPlayerData::calcBathhhouseAP() { return pointsInBathhouse(Pool::AP, APOfBathhouse(), "ap"); }

JsonValue MPlayerData::calcBathhhouseDP() { return pointsInBathhouse(Pool::DP, DPOfBathhouse(), "dp"); }
