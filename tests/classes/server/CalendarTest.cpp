/*
 * Checks the calendar of the test server: reading moments from words, finding the period that a
 * moment falls in, listing periods that have ended, and deciding whether a window is open.
 * Expected values are compared as text, so a failure shows dates instead of seconds.
 */
#include "tools/server/world/Calendar.h"

#include <gtest/gtest.h>

using namespace standin;
using namespace calendar;

namespace {

// Counts from moment 0, so it suits only words with a full date. Words that can't be read make
// value() throw instead of passing as some other time.
Time at(const char* words) { return momentOf(words, 0).value(); }
std::string textOf(Span span) { return calendar::textOf(span.begin) + " to " + calendar::textOf(span.end); }

TEST(Calendar, momentsGoOnFromAWednesdayMorning) {
    // This is 02:30 UTC and reads as 10:30, so the calendar's clock runs eight hours ahead of UTC.
    const Time wednesday = 1799202600;
    // A clock time or weekday means the next one from now on: 10:30 is still today, 4:59:50 has
    // passed and moves to tomorrow, and "wed 9:00" moves a whole week. Without a clock time, the
    // present one is kept.
    for (const auto& [words, moment] : {std::pair{"now", "2027-01-06 10:30:00"},
                                        {"10:30", "2027-01-06 10:30:00"},
                                        {"20:00", "2027-01-06 20:00:00"},
                                        {"4:59:50", "2027-01-07 04:59:50"},
                                        {"sat 20:00", "2027-01-09 20:00:00"},
                                        {"sat 5:00", "2027-01-09 05:00:00"},
                                        {"wed 9:00", "2027-01-13 09:00:00"},
                                        {"mon", "2027-01-11 10:30:00"},
                                        {"+8d", "2027-01-14 10:30:00"},
                                        {"+1h30m5s", "2027-01-06 12:00:05"},
                                        {"-3d 12:00", "2027-01-03 12:00:00"},
                                        {"2028-2-29 5:00", "2028-02-29 05:00:00"}})
        EXPECT_EQ(calendar::textOf(momentOf(words, wednesday).value_or(0)), moment) << words;
    // An offset needs its sign, number and unit, and nothing unknown after it. Moments too far
    // away are refused as well.
    for (const char* words :
         {"", "noon", "+8", "+d", "8d", "25:00", "1:2:3:4", "+99999999w", "9999-1-1", "+1d x"})
        EXPECT_FALSE(momentOf(words, wednesday)) << words;
}

TEST(Calendar, periodsTurnAtFive) {
    const struct {
        Timetable timetable;
        const char *moment, *span;
    } cases[] = {
        {Daily, "2027-1-1 4:59:59", "2026-12-31 05:00:00 to 2027-01-01 05:00:00"},
        {Daily, "2027-1-1 5:00", "2027-01-01 05:00:00 to 2027-01-02 05:00:00"},
        {Weekly, "2027-1-11 4:59:59", "2027-01-04 05:00:00 to 2027-01-11 05:00:00"},
        {Monthly, "2027-1-1 4:59:59", "2026-12-01 05:00:00 to 2027-01-01 05:00:00"},
        {Monthly, "2028-2-1 5:00", "2028-02-01 05:00:00 to 2028-03-01 05:00:00"},
        {{week, 5 * day + 20 * hour, hour}, "2027-1-6 0:00", "2027-01-02 20:00:00 to 2027-01-02 21:00:00"},
    };
    // The result is the latest period to have begun, even if it is over: asked on a Wednesday, the
    // Saturday hour gives the one four days earlier. The offset of 5 days counts from Monday.
    for (const auto& [timetable, moment, span] : cases)
        EXPECT_EQ(textOf(timetable.at(at(moment))), span) << moment;
}

TEST(Calendar, whatHasEndedIsListedOnceAndInOrder) {
    constexpr Timetable evenings{day, 19 * hour, 30 * minute};
    // An end at the second moment counts and one at the first doesn't, so consecutive calls
    // neither repeat nor miss a period. If more than the limit of 4 have ended, the earliest and
    // the last three are kept: 6, then 27 to 29. Moments in reverse order give nothing.
    const struct {
        const char *first, *second;
        std::vector<int> days;
    } cases[] = {
        {"2027-1-6 19:10", "2027-1-6 19:29:59", {}},
        {"2027-1-6 19:10", "2027-1-6 19:30", {6}},
        {"2027-1-6 19:30", "2027-1-8 19:10", {7}},
        {"2027-1-6 10:00", "2027-1-8 20:00", {6, 7, 8}},
        {"2027-1-6 10:00", "2027-1-30 0:00", {6, 27, 28, 29}},
        {"2027-1-9 10:00", "2027-1-6 10:00", {}},
    };
    for (const auto& [first, second, days] : cases) {
        std::vector<int> found;
        for (const Span span : evenings.endedBetween(at(first), at(second), 4))
            found.push_back(dateOf(span.end).day);
        EXPECT_EQ(found, days) << first << " to " << second;
    }
}

TEST(Calendar, aWindowIsOpenOnItsDatesWeekdaysAndHours) {
    const JsonValue window = JsonValue::parse(
        R"({"expired_time": ["2027-1-3 13:10:00", "2027-1-16"], "cycle_week": [6, 7], "hours": [["13:00:00", "13:30:00"]]})");
    // Dates, weekdays and hours must all fit. The last date counts as a whole day, so the 16th is
    // open until its hour ends at 13:30, which is itself outside. The 17th is a Sunday, a
    // permitted weekday, but comes after the last date.
    for (const auto& [moment, open] : {std::pair{"2027-1-3 13:09:59", false},
                                       {"2027-1-3 13:10", true},
                                       {"2027-1-4 13:10", false},
                                       {"2027-1-9 13:00", true},
                                       {"2027-1-16 13:29:59", true},
                                       {"2027-1-16 13:30", false},
                                       {"2027-1-17 13:10", false}})
        EXPECT_EQ(isOpen(window, at(moment)), open) << moment;
}

}  // namespace
