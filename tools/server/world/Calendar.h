#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/Time/Durations.h"
#include "engine/core/JsonValue.h"

namespace standin {

// The stand-in server's clock and its one calendar. Times are seconds since 1970; dates and clock times are
// those of zone 8. Days turn at 5:00, weeks on Monday and months on their first day at that hour.
namespace calendar {

using Time = std::int64_t;
using durations::day, durations::hour, durations::minute, durations::week;
constexpr int Zone = 8;
constexpr Time DayTurnsAt = 5 * hour;

// --- The clock: the device's, unless somebody has set that, and so much ahead of it
Time now();
Time offset();
void setOffset(Time seconds);

// While it lives, now() is this moment for this thread.
class Pretence {
public:
    explicit Pretence(Time moment);
    ~Pretence();
    Pretence(const Pretence&) = delete;

private:
    std::optional<Time> m_before;
};

// --- Stretches of time
struct Span {
    Time begin = 0, end = 0;  // The end is the first second outside.
    bool contains(Time t) const { return t >= begin && t < end; }
    bool operator==(const Span&) const = default;
};

// Something that comes again and again. Every day from 19:00 for half an hour:
// {.every = day, .from = 19 * hour, .lasts = 30 * minute}.
struct Timetable {
    static constexpr Time Month = -1, Never = 0;

    Time every = Never;
    Time from = DayTurnsAt;  // After the midnight at which a Monday begins, or the month's first day.
    Time lasts = 0;          // 0: until the next one begins.

    // The one that began last, whether it still runs or not; or so many after it, or before.
    Span at(Time t = now(), int later = 0) const;
    // Counts them, one by one: for keys, and for taking turns.
    std::int64_t numberAt(Time t = now()) const;
    bool isOpen(Time t = now()) const { return at(t).contains(t); }
    // Those whose end lies after the first time and not after the second, in order. Of more than `most`,
    // the earliest and the latest.
    std::vector<Span> endedBetween(Time first, Time second, int most) const;
};
constexpr Timetable Daily{day}, Weekly{week}, Monthly{Timetable::Month}, Once{};

// Of a window as the tables write it: {"expired_time": ["2026-1-1", "2026-1-9 5:00:00"], "cycle_week": [6,
// 7], "hours": [["13:00:00", "13:30:00"]]}. What it leaves out doesn't limit it; a last day counts whole.
bool isOpen(const JsonValue& window, Time t = now());
// The "expired_time" of such a window.
JsonValue datesOf(Span span);

// --- Dates, by the day that begins at midnight. For the game's day ask about Daily.at().begin.
struct Date {
    int year, month, day;
    int weekday;  // Monday is 1, Sunday 7.
    Time clock;   // Seconds since midnight.
};
Date dateOf(Time t = now());
std::string textOf(Time t);  // "2026-01-09 05:00:00"

// Words such as "20:00", "sat 4:59:50", "+8d", "-3d 12:00", "+1h30m", "2027-02-01 5:00" or "now", each going
// on from the one before. A clock time or a weekday is the next of its kind; none if a word isn't understood.
std::optional<Time> momentOf(std::string_view words, Time from = now());

}  // namespace calendar

}  // namespace standin
