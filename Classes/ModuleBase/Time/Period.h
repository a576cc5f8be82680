#pragma once

#include <optional>
#include <string>

class JsonValue;

// From when to when an activity runs, by the "expired_time" of its window (see ServerClock).
struct Period {
    long begin = 0;
    long end = 0;  // A last day without a clock time counts whole.

    std::string text() const;

    static std::optional<Period> of(const JsonValue& window);
    // It runs, and ends in more than a year: neither a countdown nor dates without their years mean anything.
    static bool isStanding(const JsonValue& window);
    // "01月31日0点 ~ 02月07日0点", or "---" for a window without dates.
    static std::string textOf(const JsonValue& window);
    // The same, but of one that comes back each week the days in a row that are running now.
    static std::string textOfPresent(const JsonValue& window);
    static std::string textOfHours(const JsonValue& window);  // "12:00:00 ~ 14:00:00", a line for each.
};
