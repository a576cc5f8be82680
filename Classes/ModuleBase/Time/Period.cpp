#include "Classes/ModuleBase/Time/Period.h"

#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

std::optional<Period> Period::of(const JsonValue& window) {
    const JsonValue& dates = window["expired_time"];
    if (dates.size() != 2 || dates[0].textView().empty() || dates[1].textView().empty()) return {};
    const long lastDay = ServerClock::typeOfTime(window) == 0 ? durations::day : 0;
    return Period{ServerClock::dateTimeToTime(dates[0].asText()),
                  ServerClock::dateTimeToTime(dates[1].asText()) + lastDay};
}

std::string Period::textOf(const JsonValue& window) {
    const std::optional<Period> period = of(window);
    if (!period) return "---";
    return ServerClock::formatMonthDateHourWord(period->begin) + " ~ " +
           ServerClock::formatMonthDateHourWord(period->end);
}
