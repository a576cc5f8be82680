/*
 * Works out whether a configured window is open at a moment, and when that changes next.
 * Window::read parses the configuration, statusByDays finds the state from whole days, weekdays
 * and hours, and getTimeStatus then trims it to the clock times at which the window begins and
 * ends. isAvailable reads its answer from that status. getRemainedTimeOfLevelLimit goes its own
 * way through the same configuration, because its day begins at 5:00 and its hours may run past
 * midnight.
 */
#include <algorithm>
#include <bitset>
#include <optional>
#include <vector>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Text.h"

using namespace durations;

namespace {

// Seconds of the server's day, from start up to, not including, end.
struct Range {
    explicit Range(const JsonValue& clocks)
        : start(MTool::timeToSecond(clocks[0].asText())), end(MTool::timeToSecond(clocks[1].asText())) {}
    long start, end;
};

// The weekdays that a configuration lists; without a list every day counts.
class Weekdays {
public:
    // Sunday, 7 in the list, is kept as bit 0, where has() finds it by 0 or 7. Numbers outside 1
    // to 7 are passed over, and a list without a valid one opens on no day.
    explicit Weekdays(const JsonValue& list) : m_isListed(!list.isNull()) {
        for (const JsonValue& weekday : list.items())
            if (weekday.asInt() >= 1 && weekday.asInt() <= 7) m_days.set(weekday.asInt() % 7);
    }
    bool has(int weekday) const { return !m_isListed || m_days[weekday % 7]; }
    bool isListed() const { return m_isListed; }
    bool isEveryDay() const { return !m_isListed || m_days.all(); }

private:
    bool m_isListed;
    std::bitset<7> m_days;
};

struct Window {
    // None when the configuration makes no sense.
    static std::optional<Window> read(const JsonValue& config);

    bool opensOn(long midnight) const { return weekdays.has(ServerClock::weekOfTime(midnight)); }
    // The first opening on that day at this second or later.
    std::optional<long> opening(long midnight, long earliest) const;
    // The opening on the first day of a window that begins at a clock time.
    std::optional<long> firstOpening() const;

    long firstDay, lastMidnight;  // Whole days.
    long begin, end;              // With their clock times.
    Weekdays weekdays;
    bool isOpenAllDay;
    std::vector<Range> ranges;
};

std::optional<Window> Window::read(const JsonValue& config) {
    const JsonValue& dates = config["expired_time"];
    const auto begin = split(dates[0].asText(), " "), end = split(dates[1].asText(), " ");
    if (dates.size() != 2 || begin.empty() || end.empty()) return std::nullopt;

    const long beginClock = begin.size() > 1 ? MTool::timeToSecond(begin[1]) : 0;
    // getTimeStatus relies on the begin lying within the first day: the next midnight is then past
    // it.
    if (beginClock >= day) return std::nullopt;
    const long firstDay = ServerClock::dateToTime(begin[0]), lastDay = ServerClock::dateToTime(end[0]);
    // The midnight that ends the last day: for "2015-1-31" the one at which 1 February starts. A
    // date that can't be read is 0 and gets no day added, so the window counts as over.
    const long lastMidnight = lastDay > 0 ? lastDay + day : lastDay;

    Window window{.firstDay = firstDay,
                  .lastMidnight = lastMidnight,
                  .begin = firstDay + beginClock,
                  .end = end.size() > 1 ? lastDay + MTool::timeToSecond(end[1]) : lastMidnight,
                  .weekdays = Weekdays(config["cycle_week"]),
                  .isOpenAllDay = config["hours"].isNull()};
    // An empty list leaves no ranges, and the window then has no opening; a missing "hours" means
    // open all day instead.
    for (const JsonValue& clocks : config["hours"].items()) window.ranges.emplace_back(clocks);
    return window;
}

std::optional<long> Window::opening(long midnight, long earliest) const {
    // A day that is open throughout opens at its midnight and at no later second, so one already
    // under way gives nothing.
    if (isOpenAllDay) return earliest == 0 ? std::optional(midnight) : std::nullopt;
    std::optional<long> first;
    for (const Range& range : ranges)
        if (range.start >= earliest && (!first || midnight + range.start < *first))
            first = midnight + range.start;
    return first;
}

std::optional<long> Window::firstOpening() const {
    // With a begin of 10:00 and hours from 8:00 to 9:00 and 9:30 to 12:00, the first range is over
    // by then and the second opens at 10:00. Ranges are tried in their listed order.
    for (const Range& range : ranges) {
        if (firstDay + range.start >= begin) return firstDay + range.start;
        if (firstDay + range.end > begin) return begin;
    }
    return std::nullopt;
}

JsonValue closed(JsonValue status) {
    status.set("status", -1);
    return status;
}

JsonValue opensAt(JsonValue status, long opening, long t) {
    status.set("status", 0);
    status.set("begin", opening - t);
    status.set("time", opening);
    return status;
}

JsonValue openFromTo(JsonValue status, long begin, long end, long t) {
    status.set("status", 1);
    status.set("begin", t - begin);
    status.set("end", end - t);
    status.set("time", end);
    return status;
}

// Open all day, for as many listed days as follow each other.
JsonValue openForDays(JsonValue status, const Window& window, long midnight, long t) {
    long begin = midnight, end = window.lastMidnight;
    if (!window.weekdays.isEveryDay()) {
        // On a Sunday with [6, 7] listed, begin goes back to Saturday's midnight and end stays at
        // Monday's. Neither moves beyond the window.
        end = midnight + day;
        while (begin > window.firstDay && window.opensOn(begin - day)) begin -= day;
        while (end + 1 < window.lastMidnight && window.opensOn(end)) end += day;
    } else if (window.weekdays.isListed()) {
        // Seven listed days are one run, from the first day of the window.
        begin = window.firstDay;
    }
    return openFromTo(std::move(status), begin, end, t);
}

// Looks at whole days only: the clock times at both ends of the window come into it afterwards.
JsonValue statusByDays(const Window& window, long t) {
    JsonValue status = JsonValue::object({{"now", ServerClock::nowTime()}, {"status", -1}});
    if (t >= window.lastMidnight) return status;

    const bool hasBegun = t >= window.firstDay;
    const long clock = ServerClock::clockOfTime(t);
    long midnight = hasBegun ? t - clock : window.firstDay;
    if (hasBegun && window.opensOn(midnight)) {
        if (window.isOpenAllDay) return openForDays(std::move(status), window, midnight, t);
        for (std::size_t i = 0; i < window.ranges.size(); ++i) {
            const auto [start, end] = window.ranges[i];
            if (clock < start || clock >= end) continue;
            status.set("hour", i);
            return openFromTo(std::move(status), midnight + start, midnight + end, t);
        }
    }

    // After a week the same days come again.
    long earliest = hasBegun ? clock + 1 : 0;
    // Eight days, not seven: with [1] listed and hours from 12:00 to 14:00, on Monday at 15:00 the
    // next opening is that of the following Monday.
    for (int i = 0; i < 8 && midnight + 1 < window.lastMidnight; ++i, midnight += day, earliest = 0)
        if (window.opensOn(midnight))
            if (const auto opening = window.opening(midnight, earliest))
                return opensAt(std::move(status), *opening, t);
    return status;
}

}  // namespace

JsonValue ServerClock::getTimeStatus(const JsonValue& config, long t) {
    const auto window = Window::read(config);
    if (!window) return closed({});
    if (t < 0) t = nowTime();
    JsonValue status = statusByDays(*window, t);
    const int kind = status["status"].asInt();
    const long time = status["time"].asInt64();
    if (kind < 0) return status;

    if (kind == 1 && t >= window->begin) {
        if (t >= window->end) return closed(std::move(status));
        // An end of 22:00 on the last day comes before the midnight that statusByDays gives, and
        // the earlier one counts. Of the two begins it is the later.
        const long begin = std::max(t - status["begin"].asInt64(), window->begin);
        return openFromTo(std::move(status), begin, std::min(time, window->end), t);
    }

    // Opens later, and not before the clock time at which the window begins.
    long opening = time;
    // Open by its days, but the begin is still to come: the present range outlasts it, so the
    // window opens right then.
    if (kind == 1 && time > window->begin) {
        opening = window->begin;
    } else if (kind == 1 || time < window->begin) {
        if (const auto first = window->firstOpening()) {
            opening = *first;
        } else if (kind == 0) {
            // Unless its first day has hours, such a window is announced on that day only.
            return closed(std::move(status));
        } else {
            const long nextDay = window->firstDay + day;
            // Asked for a moment past the begin, so this call can't get here again.
            const JsonValue next = getTimeStatus(config, nextDay);
            if (next["status"].asInt() < 0) return closed(std::move(status));
            opening = next["status"].asInt() == 1 ? nextDay : next["time"].asInt64();
        }
    }
    // An opening at or after the end does not take place.
    return opening < window->end ? opensAt(std::move(status), opening, t) : closed(std::move(status));
}

bool ServerClock::isAvailable(const JsonValue& config, long t) {
    return getTimeStatus(config, t)["status"].asInt() == 1;
}

int ServerClock::typeOfTime(const JsonValue& config) {
    const JsonValue& dates = config["expired_time"];
    return dates.size() == 2 && dates[1].textView().find(' ') != std::string_view::npos;
}

std::string ServerClock::getRemainedTimeOfLevelLimit(const JsonValue& config) {
    const std::string notOpen = MLanguage::getString("尚未开启!");
    if (config["unseal"].textView() == "0") return notOpen;

    const auto dateOr = [&](int index, const char* otherwise) {
        const JsonValue& dates = config["expired_time"];
        return dateToTime(dates.isNull() ? otherwise : dates[index].asText());
    };
    const long now = nowTime(), clock = clockOfTime(now), lastDay = dateOr(1, "2099-1-1");
    if (now < dateOr(0, "2014-1-1") || now >= (lastDay > 0 ? lastDay + day : lastDay)) return notOpen;

    constexpr long dayBegins = 5 * hour;
    JsonValue hours = config["hours"];
    // 5:00 to 5:00 makes one whole day, as an end that is not after its start is moved to the next
    // day below.
    if (hours.isNull()) hours = JsonValue::list({JsonValue::list({"5:00:00", "5:00:00"})});
    if (hours.empty()) return MTool::toStringHourMinuteSecond(day + dayBegins - clock);

    const Weekdays weekdays(config["cycle_week"]);
    const bool today = weekdays.has(weekOfTime(now)), yesterday = weekdays.has(weekOfTime(now - day));
    bool hasEnded = false;
    for (const JsonValue& clocks : hours.items()) {
        const Range range(clocks);
        // With hours from 22:00 to 2:00, at 23:00 the end is moved to 26:00 and 3 hours are left.
        if (today && range.start >= dayBegins && clock >= range.start) {
            const long end = range.end > range.start ? range.end : range.end + day;
            if (clock <= end) return MTool::toStringHourMinuteSecond(end - clock);
            hasEnded = true;
        } else if (yesterday && range.end <= dayBegins && clock < range.end) {
            // At 1:00 the same range still belongs to yesterday, whose weekday decides, and 1 hour
            // is left.
            return MTool::toStringHourMinuteSecond(range.end - clock);
        }
    }
    // A stage whose hours of today are over stays in sight, without a time.
    return hasEnded ? MTool::toStringHourMinuteSecond(-1) : notOpen;
}
