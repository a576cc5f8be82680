/*
 * Keeps the server's time from its replies and turns moments into dates, clock times and texts of
 * the server's zone. updateGMT stores how far the device's clock is ahead; nowTime takes that off
 * the device's time, which then runs on by the steady clock. Functions that split a moment add
 * timeDiff first, and those that build one from a date take it off again. Until a reply has
 * brought the time, the device's own clock is used as it is.
 */
#include "Classes/ModuleBase/Time/ServerClock.h"

#include <algorithm>
#include <climits>
#include <ctime>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"

using namespace durations;

namespace {

std::tm dateOf(long t) {
    // gmtime_r knows no zone but UTC, so the moment is shifted first: its fields then read as the
    // server's clock.
    const std::time_t shifted = t + ServerClock::timeDiff();
    std::tm date{};
    gmtime_r(&shifted, &date);
    return date;
}

std::string format(const char* pattern, long t) {
    const std::tm date = dateOf(t);
    char text[64];
    return std::string(text, std::strftime(text, sizeof text, pattern, &date));
}

}  // namespace

ServerClock* ServerClock::instance() { return Session::manager<ServerClock>(); }

// As it would be if nobody had set it since the last answer.
long ServerClock::deviceTime() {
    const double ahead = instance()->m_deviceAhead;
    return static_cast<long>(ahead != 0 ? Clock::steady() + ahead : Clock::now());
}

void ServerClock::updateGMT(long sentAt, const JsonValue& data) {
    const long way = static_cast<long>(Clock::now()) - sentAt;  // There and back.
    if (const long gmt = data["gmt"].asInt64(); gmt > 0 && gmt < LatestTime) {
        m_deviceAhead = Clock::now() - Clock::steady();
        // The server answered in the middle. What took longer than any answer lay here while nobody played.
        constexpr long LongestWay = 20;
        // Sent at 1000, answered with 990, received at 1004: 1000 + 2 - 990 = 12, so for the
        // server it is now 992.
        m_timeDiff = sentAt + std::min(way, LongestWay) / 2 - gmt;
    }
    // Comes after both values above are set, as nowTime() uses them. In the same example this is
    // 992 - 4 = 988.
    m_askedAt = nowTime() - way;
    updateData(data);
}

void ServerClock::updateData(const JsonValue& data) {
    if (const JsonValue& zone = data["zone"]; zone.isInt() && zone.asInt64() >= -24 && zone.asInt64() <= 24)
        m_zone = zone.asInt();
}

long ServerClock::nowTime() { return deviceTime() - instance()->m_timeDiff; }

long ServerClock::askedAt() { return instance()->m_askedAt != 0 ? instance()->m_askedAt : nowTime(); }

int ServerClock::timeZone() { return instance()->m_zone; }

// The zone's offset, not to be mixed up with m_timeDiff, the error of the device's clock.
long ServerClock::timeDiff() { return timeZone() * hour; }

// Adding a day keeps moments before 1970 in range, for which the first % is negative.
long ServerClock::clockOfTime(long t) { return ((t + timeDiff()) % day + day) % day; }

int ServerClock::nowDayTime() {
    const long clock = nowClock();
    if (clock < 5 * hour || clock >= 18 * hour) return 3;
    return clock < 8 * hour ? 0 : clock < 15 * hour ? 1 : 2;
}

int ServerClock::weekOfTime(long t) {
    const int weekday = dateOf(t).tm_wday;
    return weekday == 0 ? 7 : weekday;
}

int ServerClock::monthOfTime(long t) { return dateOf(t).tm_mon + 1; }

bool ServerClock::isToday(long t) {
    const long midnight = nowTime() - nowClock();
    return t >= midnight && t < midnight + day;
}

long ServerClock::timeToTime_stamp(const std::string& clock) {
    const long now = nowTime();
    return now - now % day + MTool::timeToSecond(clock) - timeDiff();
}

long ServerClock::getSecToTime(const std::string& clock) {
    const long seconds = MTool::timeToSecond(clock) - nowClock();
    return seconds > 0 ? seconds : seconds + day;
}

long ServerClock::dateToTime(const std::string& date, int kind) {
    std::vector<std::string> parts;
    if (kind == 0) parts = split(date, "-");
    // Compact dates are cut by position: "20150131" gives 2015, 01 and 31, and anything after the
    // eighth character is ignored.
    if (kind == 1 && date.size() >= 8) parts = {date.substr(0, 4), date.substr(4, 2), date.substr(6, 2)};
    if (parts.size() != 3) return 0;

    std::tm midnight{};
    midnight.tm_year = std::clamp(leadingInt(parts[0]), 0, 9999) - 1900;
    midnight.tm_mon = bounded(leadingInt(parts[1])) - 1;
    midnight.tm_mday = bounded(leadingInt(parts[2]));
    const long time = MTool::timegm(midnight) - timeDiff();
    // Years like 2099 stand for "never ends". Callers keep times in 32 bits, also that of the day after.
    constexpr long latest = INT_MAX - day, earliest = -day - 1;
    // Below INT_MIN the result is -86401, so that even with a day added it stays before 1970.
    return time < INT_MIN ? earliest : std::min(time, latest);
}

long ServerClock::dateTimeToTime(const std::string& dateTime) {
    const auto parts = split(dateTime, " ");
    if (parts.empty()) return 0;
    return dateToTime(parts[0]) + (parts.size() > 1 ? MTool::timeToSecond(parts[1]) : 0);
}

std::string ServerClock::formatYearMonthDate(long t) { return format("%Y-%m-%d", t); }

std::string ServerClock::formatYearMonthDateTime(long t) { return format("%Y-%m-%d %R", t); }

std::string ServerClock::formatMonthDateTime(long t) { return format("%m/%d %R", t); }

std::string ServerClock::formatYearMonthDateWord(long t) {
    return MLanguage::getString("%1%年%2%月%3%日", {format("%Y", t), format("%m", t), format("%d", t)});
}

std::string ServerClock::formatMonthDateHourWord(long t) {
    // The hour goes in as a number, so 9 has no leading zero, unlike the month and the day.
    return MLanguage::getString("%1%月%2%日%3%点", {format("%m", t), format("%d", t), clockOfTime(t) / hour});
}
