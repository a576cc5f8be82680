/*
 * Works out the AP and DP of a player in the bathhouse from when the stay began, what it has given
 * and the day's allowance. pointsInBathhouse gathers these into a BathhouseStay, which does the
 * sum. The results are returned, not written to the player's record.
 */
#include "Classes/Modules/Social/Bathhouse/BathhousePoints.h"

#include <algorithm>

#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "engine/core/Text.h"

namespace {

JsonValue pointsInBathhouse(Pool which, int given, const std::string& name) {
    const long start = BathhousePoints::timeOfBathhouse();
    // Without a stay there is nothing to reckon from, so callers have to expect null.
    if (start <= 0) return {};
    const BathhouseStay stay{.start = start,
                             .startClock = ServerClock::clockOfTime(start),
                             .interval = BathhousePoints::intervalOfBathhouseAPRecover(),
                             .allowance = BathhousePoints::energyOfBathhouse(),
                             .given = given};
    const auto [points, allowanceLeft] = stay.pointsOf(PlayerPoints::pool(which));
    return JsonValue::object({{name, points}, {"bathhouse_" + name, allowanceLeft}});
}

}  // namespace

void BathhousePoints::setTimeOfBathhouse(long began) {
    const JsonValue stay = JsonValue::object({{"chat_time", began}});
    MPlayerData::instance()->updateData(JsonValue::object({{"player", stay}}));
}

int BathhousePoints::energyOfBathhouse() {
    constexpr int LastBand = 13;  // Each band is ten levels; the first has no allowance.
    // Level 25 is in band 2 and reads "re_21_30"; level 10 is in band 0 and gets nothing. From
    // level 131 on, "re_131_140" holds for good.
    const int band = std::min((MPlayerData::level() - 1) / 10, LastBand);
    return band < 1 ? 0
                    : GameTerms::detail(formatText("re_%1%_%2%", {band * 10 + 1, band * 10 + 10})).asInt();
}

int BathhousePoints::intervalOfBathhouseAPRecover() {
    const int seconds = GameTerms::detail("re_double").asInt();
    // A term that isn't positive gives 60, so callers always get an interval above 0.
    return seconds > 0 ? seconds : 60;
}

int BathhousePoints::intervalOfAllAPRecover() {
    return BathhouseStay::combinedInterval(PlayerPoints::intervalOfAPRecover(),
                                           intervalOfBathhouseAPRecover());
}

int BathhousePoints::intervalOfAllDPRecover() {
    return BathhouseStay::combinedInterval(PlayerPoints::intervalOfDPRecover(),
                                           intervalOfBathhouseDPRecover());
}

JsonValue BathhousePoints::calcBathhhouseAP() { return pointsInBathhouse(Pool::AP, APOfBathhouse(), "ap"); }

JsonValue BathhousePoints::calcBathhhouseDP() { return pointsInBathhouse(Pool::DP, DPOfBathhouse(), "dp"); }
