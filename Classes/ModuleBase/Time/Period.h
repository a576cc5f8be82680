#pragma once

#include <optional>
#include <string>

class JsonValue;

// From when to when an activity runs, by the "expired_time" of its window (see ServerClock).
struct Period {
    long begin = 0;
    long end = 0;  // A last day without a clock time counts whole.

    static std::optional<Period> of(const JsonValue& window);
    // "01月31日0点 ~ 02月07日0点", or "---" for a window without dates.
    static std::string textOf(const JsonValue& window);
};
