/*
 * Checks how ServerClock reads the JSON rules that say when something is open. One table asks for
 * the status at chosen moments, a walk through the days holds each status against the later ones,
 * and a last table covers the separate countdown of limited stages. getTimeStatus can be handed
 * its moment, but that countdown goes by the current server time, so setNow has to come before it.
 */
#include "tests/support/Managers.h"

#include "Classes/ModuleBase/Time/ServerClock.h"

namespace {

// 10 January 2026 is a Saturday, 7 January a Wednesday.
class TimeWindow : public ManagerTest {};

// Shared by two tables. For limited stages, the expected text is the returned countdown itself
// rather than JSON.
struct Case {
    const char* window;
    const char* at;
    // What the status must hold; texts are server times.
    const char* expected;
};

// A last day without a clock time counts in full, so this closes at 0:00 on the 12th.
constexpr const char* twoDays = R"({"expired_time": ["2026-1-10", "2026-1-11"]})";
// Weekdays run from 1 for Monday to 7 for Sunday. Neighbouring days join into one opening, which
// is why Saturday's status already names Monday as its end.
constexpr const char* weekends = R"({"expired_time": ["2026-1-1", "2026-1-31"], "cycle_week": [6, 7]})";
constexpr const char* everyDay =
    R"({"expired_time": ["2026-1-1", "2026-1-31"], "cycle_week": [1,2,3,4,5,6,7]})";
constexpr const char* twiceADay = R"({"expired_time": ["2026-1-1", "2026-1-31"],
    "hours": [["12:00:00", "14:00:00"], ["18:00:00", "20:00:00"]]})";
// The clock times belong to the first and last day only; in between it stays open overnight.
constexpr const char* fromTen = R"({"expired_time": ["2026-1-10 10:00:00", "2026-1-12 22:00:00"]})";
// The last day closes at 22:00, although its hours would run until 23:00.
constexpr const char* fromTenWithHours = R"({"expired_time": ["2026-1-10 10:00:00", "2026-1-12 22:00:00"],
    "hours": [["12:00:00", "23:00:00"]]})";
// The first day's hours are over before the window begins at 22:00, so the first opening is at
// noon on the 11th.
constexpr const char* fromTenAtNoon = R"({"expired_time": ["2026-1-10 22:00:00", "2026-1-12 22:00:00"],
    "hours": [["12:00:00", "14:00:00"]]})";
// The window begins in the middle of the second span, so the first opening is at 10:00, not at
// 9:30.
constexpr const char* fromTenWithinHours = R"({"expired_time": ["2026-1-10 10:00:00", "2026-1-12"],
    "hours": [["8:00:00", "9:00:00"], ["9:30:00", "12:00:00"]]})";

TEST_F(TimeWindow, saysWhetherItIsOpenAndUntilWhen) {
    // Status 1 is open, 0 is closed with an opening to come, and -1 names no opening. While open,
    // begin counts the seconds since the opening and end those left; while closed, begin counts
    // those until the opening. On Sunday the 11th at 10:00 the weekend has been open for 34 hours,
    // hence 122400. A -1 need not be final: fromTen gives it on the 9th, but 0 on the morning of
    // the 10th.
    const Case cases[] = {
        {twoDays, "2026-1-11 23:59:59", R"({"status": 1, "end": 1, "time": "2026-1-12"})"},
        {twoDays, "2026-1-12 0:00:00", R"({"status": -1})"},
        {twoDays, "2026-1-9 12:00:00", R"({"status": 0, "begin": 43200, "time": "2026-1-10"})"},

        {weekends, "2026-1-10 10:00:00", R"({"status": 1, "begin": 36000, "time": "2026-1-12"})"},
        {weekends, "2026-1-11 10:00:00", R"({"status": 1, "begin": 122400, "time": "2026-1-12"})"},
        {weekends, "2026-1-12 10:00:00", R"({"status": 0, "time": "2026-1-17"})"},
        {weekends, "2026-1-31 10:00:00", R"({"status": 1, "end": 50400, "time": "2026-2-1"})"},
        {everyDay, "2026-1-3 10:00:00", R"({"status": 1, "begin": 208800, "time": "2026-2-1"})"},

        {twiceADay, "2026-1-5 13:00:00", R"({"status": 1, "hour": 0, "begin": 3600, "end": 3600})"},
        {twiceADay, "2026-1-5 14:00:00", R"({"status": 0, "begin": 14400})"},
        {twiceADay, "2026-1-5 15:00:00", R"({"status": 0, "begin": 10800, "time": "2026-1-5 18:00:00"})"},
        {twiceADay, "2026-1-5 18:00:00", R"({"status": 1, "hour": 1, "begin": 0})"},
        {twiceADay, "2026-1-5 21:00:00", R"({"status": 0, "time": "2026-1-6 12:00:00"})"},
        {twiceADay, "2026-1-31 21:00:00", R"({"status": -1})"},

        {fromTen, "2026-1-10 8:00:00", R"({"status": 0, "begin": 7200, "time": "2026-1-10 10:00:00"})"},
        {fromTen, "2026-1-10 10:00:00", R"({"status": 1, "begin": 0})"},
        {fromTen, "2026-1-12 21:00:00", R"({"status": 1, "end": 3600})"},
        {fromTen, "2026-1-12 22:00:00", R"({"status": -1})"},
        {fromTen, "2026-1-9 12:00:00", R"({"status": -1})"},

        {fromTenWithHours, "2026-1-9 12:00:00",
         R"({"status": 0, "begin": 86400, "time": "2026-1-10 12:00:00"})"},
        {fromTenWithHours, "2026-1-12 21:00:00",
         R"({"status": 1, "end": 3600, "time": "2026-1-12 22:00:00"})"},
        {fromTenWithHours, "2026-1-12 22:30:00", R"({"status": -1})"},

        {fromTenAtNoon, "2026-1-9 12:00:00", R"({"status": -1})"},
        {fromTenAtNoon, "2026-1-10 13:00:00",
         R"({"status": 0, "begin": 82800, "time": "2026-1-11 12:00:00"})"},
        {fromTenWithinHours, "2026-1-10 8:30:00", R"({"status": 0, "time": "2026-1-10 10:00:00"})"},

        {R"({"expired_time": ["2026-1-10 24:00:00", "2026-1-12"]})", "2026-1-10 8:00:00",
         R"({"status": -1})"},
        {R"({"expired_time": ["2026-1-1", "2099-1-1"], "cycle_week": ["6"]})", "2026-1-10",
         R"({"status": -1})"},
        {R"({"expired_time": ["2026-1-1", "2099-1-1"], "hours": []})", "2026-1-10", R"({"status": -1})"},
        {R"({"expired_time": ["2026-1-1", "2099-1-1"], "hours": [["5:00:00", "5:00:00"]]})",
         "2026-1-10 5:00:00", R"({"status": 0, "time": "2026-1-11 5:00:00"})"},
    };
    // The clock stands before all the moments asked about, so a status that went by it instead of
    // the given moment would show.
    setNow("2026-1-1");
    for (const Case& c : cases) {
        const JsonValue status = ServerClock::getTimeStatus(JsonValue::parse(c.window), at(c.at));
        // Only the fields named in the case are compared; others in the status go unchecked.
        for (const auto& [name, value] : JsonValue::parse(c.expected).members())
            EXPECT_EQ(status[name].asInt64(), value.isText() ? at(value.asText()) : value.asInt64())
                << c.window << " at " << c.at << ": " << name;
    }
    // The whole output is compared here: a malformed rule yields the status alone, with no times
    // beside it.
    for (const char* malformed : {"null", "{}", R"({"expired_time": "2026-1-1"})",
                                  R"({"expired_time": ["", ""]})", R"({"expired_time": ["2026-1-1"]})"})
        EXPECT_EQ(ServerClock::getTimeStatus(JsonValue::parse(malformed)).write(), R"({"status":-1})");
}

// Whatever the rules: what is said of a later moment must be true then.
TEST_F(TimeWindow, keepsItsWord) {
    for (const char* text :
         {twoDays, weekends, twiceADay, fromTen, fromTenWithHours, fromTenAtNoon, fromTenWithinHours}) {
        const JsonValue window = JsonValue::parse(text);
        // Until this moment the window has to stay as last announced. Zero lets the first step
        // through.
        long promisedUntil = 0;
        bool isPromisedOpen = false;
        // Ten past the hour keeps the half-hour steps off the edges of the windows, which are
        // tested to the second below.
        for (long t = at("2026-1-8 0:10:00"); t < at("2026-1-20"); t += 1800) {
            const JsonValue status = ServerClock::getTimeStatus(window, t);
            const bool isOpen = status["status"].asInt() == 1;
            EXPECT_TRUE(t >= promisedUntil || isOpen == isPromisedOpen) << text << " at " << t;
            // A negative status announces nothing, but an earlier announcement still holds.
            if (status["status"].asInt() < 0) continue;

            const long time = status["time"].asInt64();
            ASSERT_GT(time, t) << text;
            EXPECT_EQ(status[isOpen ? "end" : "begin"].asInt64(), time - t) << text;
            // The change falls exactly on the announced second. If twiceADay names 12:00:00, it is
            // still closed at 11:59:59 and open at 12:00:00.
            EXPECT_EQ(ServerClock::isAvailable(window, time - 1), isOpen) << text;
            EXPECT_EQ(ServerClock::isAvailable(window, time), !isOpen) << text;
            promisedUntil = time;
            isPromisedOpen = isOpen;
        }
    }
}

// Only the end decides: 1 if it has a clock time, 0 if it is a bare date, whatever the beginning
// looks like.
TEST_F(TimeWindow, knowsWhetherTheLastDayEndsAtAClockTime) {
    const auto type = [](const char* begin, const char* end) {
        return ServerClock::typeOfTime(JsonValue::object({{"expired_time", JsonValue::list({begin, end})}}));
    };
    EXPECT_EQ(type("2026-1-10", "2026-1-11 10:00:00"), 1);
    EXPECT_EQ(type("2026-1-10 10:00:00", "2026-1-11"), 0);
}

TEST_F(TimeWindow, limitedStagesCountTheirHoursPastMidnight) {
    // The same answer serves for a sealed stage, a wrong day, a date gone by and hours not yet
    // reached.
    const char* closed = "尚未开启!";
    // The span crosses midnight and belongs to the day it began on: Thursday at 1:00 has an hour
    // left, while Thursday at 21:00 is closed.
    const char* wednesdayNight = R"({"cycle_week": [3], "hours": [["20:00:00", "2:00:00"]]})";
    const char* twice = R"({"hours": [["12:00:00", "14:00:00"], ["18:00:00", "20:00:00"]]})";
    // Without hours, a stage's day ends at 5:00 in the morning: at 4:00 one hour is left, at 6:00
    // it is 23. An empty list of hours counts as none here, whereas getTimeStatus answers it with
    // -1. Between two spans the result is dashes instead of the closed text.
    const Case cases[] = {
        {"{}", "2026-1-7 4:00:00", "01:00:00"},
        {"{}", "2026-1-7 6:00:00", "23:00:00"},
        {R"({"unseal": "0"})", "2026-1-7 6:00:00", closed},
        {R"({"unseal": "1", "hours": []})", "2026-1-7 6:00:00", "23:00:00"},
        {R"({"expired_time": ["2026-1-1", "2026-1-6"]})", "2026-1-7 0:00:00", closed},
        {R"({"expired_time": ["2026-1-1", "2026-1-6"]})", "2026-1-6 23:00:00", "06:00:00"},
        {wednesdayNight, "2026-1-7 19:59:59", closed},
        {wednesdayNight, "2026-1-7 21:00:00", "05:00:00"},
        {wednesdayNight, "2026-1-8 1:00:00", "01:00:00"},
        {wednesdayNight, "2026-1-8 3:00:00", closed},
        {wednesdayNight, "2026-1-8 21:00:00", closed},
        {twice, "2026-1-7 11:00:00", closed},
        {twice, "2026-1-7 15:00:00", "---"},
        {twice, "2026-1-7 19:00:00", "01:00:00"},
    };
    for (const Case& c : cases) {
        // The countdown takes no moment, so the clock is moved for each case.
        setNow(c.at);
        EXPECT_EQ(ServerClock::getRemainedTimeOfLevelLimit(JsonValue::parse(c.window)), c.expected)
            << c.window << " at " << c.at;
    }
}

}  // namespace
