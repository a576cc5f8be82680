/*
 * Checks how points regrow over time and how a stay in the bathhouse adds to them. The
 * calculations take the current time as a value, so poolOf builds each case around one fixed
 * moment and no clock has to be set.
 */
#include "Classes/Modules/Player/PlayerData/PointPool.h"

#include <gtest/gtest.h>

namespace {

constexpr long Noon = 1700000000;

PointPool poolOf(int stored, long secondsAgo, int interval, const char* bonuses = "[]") {
    return {.record = JsonValue::object({{"num", stored},
                                         {"regrow", Noon - secondsAgo},
                                         {"max", 100},
                                         {"max_expired", JsonValue::parse(bonuses)}}),
            .now = Noon,
            .interval = interval};
}

TEST(PointPoolTest, growsBackUpToItsMaximum) {
    struct Case {
        int stored;
        long ago;
        int interval, points, next, full;
    };
    // After 3599 seconds at 300 each, 11 points have grown: 10 + 11 = 21, the next in 1 second,
    // and the full 100 after 90 * 300 - 3599 = 23401. An interval of 0 means no growth, and must
    // not be divided by.
    for (const auto& [stored, ago, interval, points, next, full] : {
             Case{10, 3599, 300, 21, 1, 23401},
             {10, 3600, 300, 22, 300, 23400},
             {99, 300, 300, 100, 0, 0},
             {10, Noon, 1, 100, 0, 0},
             {120, 9000, 300, 120, 0, 0},
             {10, 9000, 0, 10, 0, 0},
         }) {
        const PointPool pool = poolOf(stored, ago, interval);
        EXPECT_EQ(std::tuple(pool.points(), pool.secondsToNext(), pool.secondsToFull()),
                  std::tuple(points, next, full))
            << stored << ' ' << ago;
    }
    PointPool capped = poolOf(120, 0, 300);
    capped.keepsSurplus = false;
    EXPECT_EQ(capped.points(), 100);
}

TEST(PointPoolTest, bonusesRunOutOneAfterTheOther) {
    const PointPool pool =
        poolOf(0, 0, 300, "[[1700000000, 5], [1700000100, 10], [1700000050, 20], [1700000050, 1]]");
    // The recorded maximum of 100 includes the bonuses, so the ended one takes off 5. In 50
    // seconds the 20 goes as well, which gives 75; the 1 that ends at the same moment is not in
    // that step.
    EXPECT_EQ(pool.maximum(), 95) << "one that ends now has ended";
    EXPECT_EQ(pool.maxCountdown().write(), R"({"max":95,"max_after":75,"remain":50})");
    EXPECT_EQ(poolOf(0, 0, 300).maxCountdown().write(), R"({"max":100,"max_after":100})");
}

TEST(PointPoolTest, theBathhouseAddsItsOwnWhileTheAllowanceLasts) {
    constexpr long Hour = 3600;
    struct Case {
        const char* what;
        int stored, given;
        long stayed, startClock;
        BathhouseStay::Points expected;
    };
    // The bathhouse gives one extra point a minute until the allowance of 20 is used up. Being
    // full stops it early: from 94, five minutes bring five extra and one grown, and 15 remain.
    // The stay from 4:00 has 14 grown points and, from five on, 10 of a fresh allowance: 10 + 14 +
    // 10 = 34.
    for (const auto& [what, stored, given, stayed, startClock, expected] : {
             Case{"ten minutes: ten extra, two grown", 10, 0, 600, 12 * Hour, {22, 10}},
             {"the allowance is used up after twenty", 10, 0, Hour, 12 * Hour, {42, 0}},
             {"nothing was left of it", 10, 20, Hour, 12 * Hour, {22, 0}},
             {"full after five minutes", 94, 0, Hour, 12 * Hour, {100, 15}},
             {"more than full", 120, 5, Hour, 12 * Hour, {120, 15}},
             {"renewed at five", 10, 20, Hour + 600, 4 * Hour, {34, 10}},
             {"a stay that begins at five has a whole day", 10, 20, Hour, 5 * Hour, {22, 0}},
             {"days later", 10, 0, 80 * Hour, 12 * Hour, {100, 20}},
         }) {
        const BathhouseStay stay{
            .start = Noon - stayed, .startClock = startClock, .allowance = 20, .given = given};
        const BathhouseStay::Points points = stay.pointsOf(poolOf(stored, stayed, 300));
        EXPECT_EQ(std::pair(points.points, points.allowanceLeft),
                  std::pair(expected.points, expected.allowanceLeft))
            << what;
    }
}

}  // namespace
