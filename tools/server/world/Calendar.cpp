/*
 * Tells the server's time and computes with it: recurring periods, opening windows from the
 * tables, and moments read from or written as text. Times are seconds since the Unix epoch, while
 * dates and clock times belong to one zone, Zone hours ahead of UTC; dateOf adds these hours and
 * midnightOf takes them off. now prefers the moment that its own thread pretends, and otherwise
 * adds the offset that all threads share. A Timetable numbers its periods: numberAt finds the
 * number for a moment, and at turns a number back into a span.
 */
#include "tools/server/world/Calendar.h"

#include <algorithm>
#include <atomic>
#include <charconv>
#include <ctime>
#include <limits>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Text.h"

namespace standin {

namespace calendar {
namespace {

// 1 January 1970 was a Thursday, so the first Monday came four days later; its midnight in the
// zone falls Zone hours before that of UTC.
constexpr Time FirstMonday = 4 * day - Zone * hour;
constexpr Time Latest = std::numeric_limits<std::int32_t>::max();  // The client's dates end there.
constexpr std::string_view Weekdays[] = {"mon", "tue", "wed", "thu", "fri", "sat", "sun"};

std::atomic<Time> ahead = 0;
thread_local std::optional<Time> pretended;

// Division in C++ rounds towards zero, which would merge the periods on both sides of it. Here -1
// by 7 gives -1, and restOf gives 6, never a negative rest.
Time floorOf(Time dividend, Time divisor) { return dividend / divisor - (dividend % divisor < 0); }
Time restOf(Time dividend, Time divisor) { return dividend - floorOf(dividend, divisor) * divisor; }

// A month beyond 12 lies in a later year.
Time midnightOf(int year, int month, int dayOfMonth) {
    // timegm carries a month that is too large over into the years and reads the date as UTC,
    // hence the hours taken off below.
    std::tm date{.tm_mday = dayOfMonth, .tm_mon = month - 1, .tm_year = year - 1900};
    return timegm(&date) - Zone * hour;
}

// Takes the digits from the front of the text.
std::optional<int> takeNumber(std::string_view& text) {
    constexpr unsigned Largest = 99'999'999;
    // Unsigned, so that from_chars doesn't accept a minus sign.
    unsigned number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || number > Largest) return std::nullopt;
    text.remove_prefix(end - text.data());
    return number;
}

// Empty unless the text is nothing but numbers with this between them.
std::vector<int> numbersOf(std::string_view text, char between) {
    std::vector<int> numbers;
    // A separator at the end leaves an empty text, where no number can be taken, so "3:" gives
    // nothing.
    while (const auto number = takeNumber(text)) {
        numbers.push_back(*number);
        if (text.empty()) return numbers;
        if (text.front() != between) break;
        text.remove_prefix(1);
    }
    return {};
}

std::optional<Time> readClock(std::string_view text) {
    std::vector<int> parts = numbersOf(text, ':');
    if (parts.size() == 2) parts.push_back(0);
    // Hour 24 is allowed so that a window can last until 24:00, which is 86400.
    if (parts.size() != 3 || parts[0] > 24 || parts[1] > 59 || parts[2] > 59) return std::nullopt;
    return parts[0] * hour + parts[1] * minute + parts[2];
}

std::optional<Time> readDate(std::string_view text) {
    const std::vector<int> parts = numbersOf(text, '-');
    if (parts.size() != 3 || parts[1] > 12 || parts[2] > 31) return std::nullopt;
    return midnightOf(parts[0], parts[1], parts[2]);
}

std::optional<Time> readDistance(std::string_view text) {
    constexpr std::string_view Units = "smhdw";
    constexpr Time Lengths[] = {1, minute, hour, day, week};
    // The shortest distance is a sign, a digit and a unit. The sign holds for all that follows:
    // "-1d12h" is 129600 seconds back.
    if (text.size() < 3 || (text.front() != '+' && text.front() != '-')) return std::nullopt;
    const int sign = text.front() == '-' ? -1 : 1;
    Time sum = 0;
    for (text.remove_prefix(1); !text.empty() && sum < Latest; text.remove_prefix(1)) {
        const auto count = takeNumber(text);
        if (!count || text.empty() || Units.find(text.front()) == Units.npos) return std::nullopt;
        sum += *count * Lengths[Units.find(text.front())];
    }
    return sign * sum;
}

// `bareDate` is what a date without a clock time stands for, after its midnight.
Time edgeOf(const JsonValue& dateTime, Time bareDate) {
    const std::vector<std::string> words = split(dateTime.textView(), " ");
    if (words.empty()) return 0;
    return readDate(words[0]).value_or(0) + (words.size() > 1 ? readClock(words[1]).value_or(0) : bareDate);
}

}  // namespace

Time now() { return pretended ? *pretended : static_cast<Time>(Clock::unset()) + ahead; }
Time offset() { return ahead; }
// Limited to Latest in both directions, so that the sum in now stays small.
void setOffset(Time seconds) { ahead = std::clamp(seconds, -Latest, Latest); }

// Remembers what was pretended before, so pretences can be nested; they must end in reverse order,
// on the thread that began them.
Pretence::Pretence(Time moment) : m_before(std::exchange(pretended, moment)) {}
Pretence::~Pretence() { pretended = m_before; }

std::int64_t Timetable::numberAt(Time t) const {
    if (every == Never) return 0;
    // `from` moves the start of each period, as from midnight to five o'clock. Shorter periods
    // also fit, because the first Monday starts at a midnight.
    if (every != Month) return floorOf(t - FirstMonday - from, every);
    const Date date = dateOf(t - from);
    // Months are counted from year 0: March 2024 is 2024 * 12 + 2 = 24290. at hands this to
    // midnightOf as month 24291 of year 0, which leads back to March 2024.
    return date.year * 12 + date.month - 1;
}

Span Timetable::at(Time t, int later) const {
    if (every == Never) return {0, Latest};
    const auto beginOf = [this](std::int64_t number) {
        return from + (every == Month ? midnightOf(0, static_cast<int>(number) + 1, 1)
                                      : FirstMonday + number * every);
    };
    const std::int64_t number = numberAt(t) + later;
    // With `lasts` set, a span may end before the next begins, so the one found for a moment can
    // already be over.
    return {beginOf(number), lasts > 0 ? beginOf(number) + lasts : beginOf(number + 1)};
}

std::vector<Span> Timetable::endedBetween(Time first, Time second, int most) const {
    // The first span that ends after `first`; one that ended by then belongs to an earlier call.
    const Span earliest = at(first, at(first).end <= first ? 1 : 0);
    if (earliest.end > second) return {};
    std::vector<Span> spans;
    // Goes back from `second`, leaving out a span that still runs, and keeps one place free for
    // the earliest. Of four daily spans from Monday to Thursday, a limit of 3 returns Monday,
    // Wednesday and Thursday.
    for (int back = at(second).end > second; std::ssize(spans) + 1 < most; ++back) {
        const Span span = at(second, -back);
        if (span.begin <= earliest.begin) break;
        spans.push_back(span);
    }
    spans.push_back(earliest);
    std::ranges::reverse(spans);
    return spans;
}

// Dates, weekdays and hours must all fit, and a part that is missing sets no limit. Of several
// weekdays or hours, one that fits is enough.
bool isOpen(const JsonValue& window, Time t) {
    const JsonValue &dates = window["expired_time"], &weekdays = window["cycle_week"];
    // A bare end date is given a whole day more, so a window from 2024-03-05 to 2024-03-05 covers
    // that day.
    if (!dates.isNull() && !Span{edgeOf(dates[0], 0), edgeOf(dates[1], day)}.contains(t)) return false;
    const Date date = dateOf(t);
    const auto isToday = [&](const JsonValue& weekday) { return weekday.toInt() == date.weekday; };
    const auto isNow = [&](const JsonValue& hours) {
        return Span{readClock(hours[0].textView()).value_or(0), readClock(hours[1].textView()).value_or(0)}
            .contains(date.clock);
    };
    return (weekdays.isNull() || std::ranges::any_of(weekdays.items(), isToday)) &&
           (window["hours"].isNull() || std::ranges::any_of(window["hours"].items(), isNow));
}

JsonValue datesOf(Span span) { return JsonValue::list({textOf(span.begin), textOf(span.end)}); }

Date dateOf(Time t) {
    const std::time_t local = t + Zone * hour;
    std::tm date{};
    gmtime_r(&local, &date);
    // tm_wday starts with Sunday as 0; this makes Monday 1 and Sunday 7.
    return {date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, (date.tm_wday + 6) % 7 + 1,
            restOf(local, day)};
}

std::string textOf(Time t) {
    const Date date = dateOf(t);
    return formatPrintf("%d-%02d-%02d %02d:%02d:%02d", {date.year, date.month, date.day, date.clock / hour,
                                                        date.clock / minute % 60, date.clock % minute});
}

// Each word moves the moment that the words before it reached, so their order counts: a date sets
// midnight, and a clock time after it picks the hour of that day.
std::optional<Time> momentOf(std::string_view words, Time from) {
    const std::vector<std::string> all = split(words, " ");
    Time t = from;
    for (auto word = all.begin(); word != all.end(); ++word) {
        if (const auto weekday = std::ranges::find(Weekdays, *word); weekday != std::end(Weekdays)) {
            const auto clock = word + 1 == all.end() ? std::nullopt : readClock(word[1]);
            // The clock time that belongs to the weekday is used up with it.
            word += clock.has_value();
            // Goes forward by less than a week, never back. On a Wednesday at 10:00, "sat 20:00"
            // is 3 days and 10 hours ahead; without a clock time the hour stays as it is.
            t += restOf(FirstMonday + (weekday - Weekdays) * day + clock.value_or(dateOf(t).clock) - t, week);
        } else if (const auto clock = readClock(*word)) {
            // The next time the clock shows this: at 21:00, "20:00" means tomorrow, 23 hours
            // ahead.
            t += restOf(*clock - dateOf(t).clock, day);
        } else if (const auto distance = readDistance(*word)) {
            t += *distance;
        } else if (const auto date = readDate(*word)) {
            t = *date;
        } else if (*word != "now") {
            return std::nullopt;
        }
        // Tested after each word, so that no step starts from a moment out of range.
        if (t < 0 || t > Latest) return std::nullopt;
    }
    return all.empty() ? std::nullopt : std::optional(t);
}

}  // namespace calendar

}  // namespace standin
