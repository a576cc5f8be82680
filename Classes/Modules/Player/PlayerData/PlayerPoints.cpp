/*
 * Joins the player's record, the server clock and the game terms into a PointPool, and prices the
 * next purchase from the table that load() fills. PoolRows says where each pool's numbers lie, and
 * both pool() and withWholePools() go by it.
 */
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/PlayerLimits.h"

namespace {

// In the order of Pool.
constexpr struct {
    const char* member;
    const char* interval;
    bool keepsSurplus = true;
} PoolRows[] = {
    {"energy", "all_003"},
    {"pl", "all_004"},
    {"sp", "sp_001", false},
    {"bp", ""},
    {"jewel_energy", "power_recover"},
};

// Keeps a missing price, -1, apart from a price of 0.
Amount orNone(const JsonValue& number) { return number.isNull() ? -1 : number.asAmount(); }

}  // namespace

PlayerPoints* PlayerPoints::instance() { return Session::manager<PlayerPoints>(); }

PointPool PlayerPoints::pool(Pool which) {
    // The value of Pool is the index, so a new pool needs its row at the same place.
    const auto& row = PoolRows[static_cast<int>(which)];
    return {.record = MPlayerData::record()[row.member],
            .now = ServerClock::nowTime(),
            .interval = GameTerms::detail(row.interval).asInt(),
            .keepsSurplus = row.keepsSurplus};
}

// A bare 37 becomes {"num": 37, "regrow": now}, so growth counts from this moment. A pool for
// which the record has no object yet stays a number.
JsonValue PlayerPoints::withWholePools(JsonValue news) {
    for (const auto& row : PoolRows)
        if (news[row.member].isInt() && MPlayerData::record()[row.member].isObject())
            news.set(row.member,
                     JsonValue::object({{"num", news[row.member]}, {"regrow", ServerClock::nowTime()}}));
    return news;
}

// After 2 purchases, row 3 holds the price of the next.
const JsonValue& PlayerPoints::nextPurchase(int made) { return instance()->m_purchases[made + 1]; }

Amount PlayerPoints::costOfAP() { return orNone(nextPurchase(timesOfAPPurchase())["gold"]["gold"]); }

Amount PlayerPoints::costOfDP() { return orNone(nextPurchase(timesOfDPPurchase())["gold"]["gold"]); }

int PlayerPoints::remainTimesOfFreeRipen() { return PlayerLimits::timesOfFreeRipen() - timesOfFreeRipen(); }
