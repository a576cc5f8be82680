/*
 * Checks how ServerClock derives the server's time from replies and how it reads, compares and
 * shows times in the server's zone. A reply gives an offset, and from then on the clock runs on
 * the time that passes, not on what the device shows. The other tests set the time with setNow and
 * turn dates into seconds with at(). Many cases lie just before and just after a limit, where a
 * wrong zone or comparison shows.
 */
#include <climits>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Patience.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "tests/support/Managers.h"

namespace {

class ServerTime : public ManagerTest {};

TEST_F(ServerTime, learnsTheOffsetFromTheMiddleOfTheRoundTrip) {
    const JsonValue reply = JsonValue::object({{"gmt", 2000}, {"zone", 9}});
    Clock::takeOver(1004.9);
    ServerClock::instance()->updateGMT(1000, reply);
    // The server's 2000 is taken to hold at the middle of the round trip from 1000 to 1004, that
    // is at 1002, so the offset is 998.
    EXPECT_EQ(ServerClock::nowTime(), 1004 + 998);
    EXPECT_EQ(ServerClock::timeZone(), 9);
    EXPECT_EQ(ServerClock::durationBefore(2010), 8);
    EXPECT_EQ(ServerClock::durationAfter(2000), 2);

    Clock::takeOver(1003);
    ServerClock::instance()->updateGMT(1000, reply);
    // Halves are dropped: the middle of 1000 and 1003 counts as 1001, and the offset is 999.
    EXPECT_EQ(ServerClock::nowTime(), 1003 + 999);
    ServerClock::instance()->updateGMT(0, JsonValue::object({{"zone", 8}}));
    EXPECT_EQ(ServerClock::nowTime(), 1003 + 999) << "a reply without a time changes none";
}

TEST_F(ServerTime, countsOnWhateverBecomesOfTheDevicesClock) {
    Clock::takeOver(1000);
    ServerClock::instance()->updateGMT(1000, JsonValue::object({{"gmt", 2000}}));
    Clock::takeOver(1000 - 86400);  // The player sets it back.
    Clock::advance(5);
    // Five seconds passed since 2000, whatever the device shows. The next reply, sent and received
    // at the same moment, confirms this and must not shift the clock.
    EXPECT_EQ(ServerClock::nowTime(), 2005);
    ServerClock::instance()->updateGMT(1005 - 86400, JsonValue::object({{"gmt", 2005}}));
    EXPECT_EQ(ServerClock::nowTime(), 2005);
}

TEST_F(ServerTime, knowsWhenItAskedWhateverBecomesOfTheDevicesClock) {
    Clock::takeOver(1000);
    ServerClock::instance()->updateGMT(1000, JsonValue::object({{"gmt", 2000}}));
    Clock::takeOver(1000 + 86400);
    ServerClock::instance()->updateGMT(1000 + 86400 - 3, {});
    // The request left three seconds ago, when the server's clock stood at 1997. The reply has no
    // time in it, so the day by which the device jumped must not get in.
    EXPECT_EQ(ServerClock::askedAt(), 1997);
}

TEST_F(ServerTime, comesToTheNextTryHoweverMuchElseIsAskedMeanwhile) {
    Clock::takeOver(1000);
    Patience patience;
    int tries = 0;
    // The second argument is true every other second. If that put off the next try each time, the
    // later ones would never come.
    for (int second = 0; second < 60; ++second, Clock::advance(1))
        tries += patience.allows(true, second % 2 == 1);
    EXPECT_GE(tries, 3);
}

TEST_F(ServerTime, ignoresAClockThatIsNone) {
    Clock::takeOver(1000);
    // Subtracting from the least 64-bit number would overflow, and no zone is two million hours
    // off. Both are passed over, so the device's time and zone 8 remain.
    ServerClock::instance()->updateGMT(1000,
                                       JsonValue::parse(R"({"gmt": -9223372036854775808, "zone": 2000000})"));
    EXPECT_EQ(ServerClock::nowTime(), 1000);
    EXPECT_EQ(ServerClock::timeZone(), 8);
}

TEST_F(ServerTime, readsDatesInTheServersZone) {
    constexpr long midnight = 1'767'456'000;  // 4 January 2026, 0:00 in zone 8.
    struct Case {
        const char* date;
        int kind;
        long time;
    };
    // Kind 0 reads dates with hyphens, kind 1 eight digits in a row; anything incomplete or of
    // another kind gives 0. 0x7FFEAE7F is INT_MAX less the 86,400 seconds of a day, and dates
    // beyond it are held there. The start of 1970 lies before zero, as zone 8 is eight hours ahead
    // of UTC.
    for (const auto& [date, kind, time] : {Case{"2026-1-4", 0, midnight},
                                           {"2026-01-04", 0, midnight},
                                           {"20260104", 1, midnight},
                                           {"2026-1", 0, 0},
                                           {"", 0, 0},
                                           {"2026", 1, 0},
                                           {"2026-1-4", 2, 0},
                                           {"2099-1-1", 0, 0x7FFEAE7F},
                                           {"2300-1-1", 0, 0x7FFEAE7F},
                                           {"2038-1-19", 0, 0x7FFEAE7F},
                                           {"0-1-1", 0, -86401},
                                           {"1970-1-1", 0, -8 * 3600}})
        EXPECT_EQ(ServerClock::dateToTime(date, kind), time) << date;
    // Callers may add a day to the latest date and still fit into an int.
    EXPECT_LE(ServerClock::dateToTime("2099-1-1") + 86400, INT_MAX);

    EXPECT_EQ(ServerClock::dateTimeToTime("2026-1-4"), midnight);
    EXPECT_EQ(ServerClock::dateTimeToTime("2026-1-4 10:30:00"), midnight + 37'800);
    EXPECT_EQ(ServerClock::dateTimeToTime(""), 0);
}

TEST_F(ServerTime, knowsThePartOfTheDay) {
    struct Case {
        const char* clock;
        int part;
    };
    // The parts begin at 5:00, 8:00, 15:00 and 18:00, and the last one runs past midnight until
    // 4:59:59.
    for (const auto& [clock, part] : {Case{"4:59:59", 3},
                                      {"5:00:00", 0},
                                      {"7:59:59", 0},
                                      {"8:00:00", 1},
                                      {"15:00:00", 2},
                                      {"17:59:59", 2},
                                      {"18:00:00", 3},
                                      {"0:00:00", 3}}) {
        setNow(std::string("2026-1-4 ") + clock);
        EXPECT_EQ(ServerClock::nowDayTime(), part) << clock;
        // The 4th is a Sunday, which counts as 7 and not 0. Before 8:00 it is still Saturday in
        // UTC, so the early cases also prove the zone.
        EXPECT_EQ(ServerClock::nowWeek(), 7) << clock;
    }
    EXPECT_EQ(ServerClock::weekOfTime(at("2026-1-5")), 1);
    EXPECT_EQ(ServerClock::monthOfTime(at("2026-2-1")), 2);
    EXPECT_EQ(ServerClock::monthOfTime(at("2026-2-1") - 1), 1);
    EXPECT_EQ(ServerClock::nowClock(at("2026-1-5 0:00:07")), 7);
}

TEST_F(ServerTime, countsToTheNextTimeTheClockShows) {
    struct Case {
        const char* now;
        long seconds;
    };
    // At noon itself the next noon is a whole day away, so the result is 86,400 and not 0.
    for (const auto& [now, seconds] : {Case{"11:59:00", 60}, {"12:00:00", 86400}, {"12:00:01", 86399}}) {
        setNow(std::string("2026-1-4 ") + now);
        EXPECT_EQ(ServerClock::getSecToTime("12:00:00"), seconds) << now;
    }
}

// From midnight to 8:00 the day in UTC is still the one before.
TEST_F(ServerTime, todayIsTheServersDay) {
    for (const char* now : {"2026-1-4 3:00:00", "2026-1-4 23:00:00"}) {
        setNow(now);
        EXPECT_TRUE(ServerClock::isToday(at("2026-1-4 12:00:00"))) << now;
        EXPECT_TRUE(ServerClock::isToday(at("2026-1-4"))) << now;
        EXPECT_FALSE(ServerClock::isToday(at("2026-1-3 23:59:59"))) << now;
        EXPECT_FALSE(ServerClock::isToday(at("2026-1-5"))) << now;
    }
    // It is still 23:00 here, from the last round of the loop, and both zones have the same day.
    EXPECT_EQ(ServerClock::timeToTime_stamp("12:00:00"), at("2026-1-4 12:00:00"));
    setNow("2026-1-4 3:00:00");
    // 3:00 on the 4th is 19:00 on the 3rd in UTC, and the time is set on that day. The result lies
    // fifteen hours back.
    EXPECT_EQ(ServerClock::timeToTime_stamp("12:00:00"), at("2026-1-3 12:00:00"));
}

TEST_F(ServerTime, showsTimesInTheServersZone) {
    const long morning = at("2026-1-2 9:05:00");
    EXPECT_EQ(ServerClock::formatYearMonthDate(morning), "2026-01-02");
    EXPECT_EQ(ServerClock::formatYearMonthDateTime(morning), "2026-01-02 09:05");
    EXPECT_EQ(ServerClock::formatMonthDateTime(morning), "01/02 09:05");
    EXPECT_EQ(ServerClock::formatYearMonthDateWord(morning), "2026年01月02日");
    EXPECT_EQ(ServerClock::formatMonthDateHourWord(morning), "01月02日9点");

    // The Chinese pattern is the key, and its numbered places let a translation change the order.
    // Month and day keep their leading zeros, the hour has none.
    dir.write("language.json", R"({"%1%月%2%日%3%点": "%3% Uhr, %2%.%1%."})");
    MLanguage::loadLanguageJson();
    EXPECT_EQ(ServerClock::formatMonthDateHourWord(morning), "9 Uhr, 02.01.");
}

}  // namespace
