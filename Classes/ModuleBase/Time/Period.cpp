/*
 * Turns a window's configuration into a begin and an end, and into texts to show. Dates are read
 * here directly, while what depends on the present moment is taken from
 * ServerClock::getTimeStatus.
 */
#include "Classes/ModuleBase/Time/Period.h"

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

std::optional<Period> Period::of(const JsonValue& window) {
    const JsonValue& dates = window["expired_time"];
    if (dates.size() != 2 || dates[0].textView().empty() || dates[1].textView().empty()) return {};
    // An end of "2015-1-31" becomes the midnight after it, so text() shows 02月01日0点.
    const long lastDay = ServerClock::typeOfTime(window) == 0 ? durations::day : 0;
    return Period{ServerClock::dateTimeToTime(dates[0].asText()),
                  ServerClock::dateTimeToTime(dates[1].asText()) + lastDay};
}

bool Period::isStanding(const JsonValue& window) {
    return ServerClock::getTimeStatus(window)["end"].asInt64() > 366 * durations::day;
}

std::string Period::text() const {
    return ServerClock::formatMonthDateHourWord(begin) + " ~ " + ServerClock::formatMonthDateHourWord(end);
}

std::string Period::textOf(const JsonValue& window) {
    const std::optional<Period> period = of(window);
    return period ? period->text() : "---";
}

std::string Period::textOfPresent(const JsonValue& window) {
    const JsonValue status = ServerClock::getTimeStatus(window);
    if (!window.has("cycle_week") || status["status"].asInt() != 1) return textOf(window);
    // "begin" holds the seconds since the opening, so "now" less these is the moment it opened;
    // "time" is already a moment, the closing.
    return Period{status["now"].asInt64() - status["begin"].asInt64(), status["time"].asInt64()}.text();
}

std::string Period::textOfHours(const JsonValue& window) {
    std::string lines;
    // A range without exactly two clock times is left out.
    for (const JsonValue& range : window["hours"].items())
        if (range.size() == 2)
            lines += (lines.empty() ? "" : "\n") + range[0].asText() + " ~ " + range[1].asText();
    return lines;
}
