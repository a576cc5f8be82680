/*
 * Keeps the server's time and zone and derives the game's dates and clock times from them. Replies
 * set m_timeDiff and m_zone; nowTime takes the first off the device's clock, and the calendar
 * functions add the second. Times stay in UTC seconds throughout, and the zone is applied only
 * when a date or clock time is read from them or turned into them.
 */
#include <algorithm>
#include <climits>
#include <ctime>

#include "Classes/ModuleBase/Durations.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "engine/core/Clock.h"
#include "engine/core/Text.h"

using namespace durations;

namespace {

constexpr long LatestTime = 253'402'300'800;  // The year 10000.

long deviceTime() { return static_cast<long>(Clock::now()); }

// Shifts the time by the server's zone and reads it as UTC, so the device's own zone plays no
// part. In zone 8, 20:00 UTC becomes 4:00 of the next day.
std::tm dateOf(long t) {
    const std::time_t shifted = t + MGameServer::timeDiff();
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

// Sent at 100 and answered at 104 with a "gmt" of 92, the middle is 102 and the difference 10, so
// nowTime() gives 94 at 104. A "gmt" that is absent or out of range leaves the old difference.
void MGameServer::updateGMT(long sentAt, const JsonValue& data) {
    // The server answered in the middle of the way there and back.
    if (const long gmt = data["gmt"].asInt64(); gmt > 0 && gmt < LatestTime)
        m_timeDiff = sentAt + (deviceTime() - sentAt) / 2 - gmt;
    updateData(data);
}

void MGameServer::updateData(const JsonValue& data) {
    // A zone that is no whole number or lies beyond 24 hours is ignored, and the last one stays.
    if (const JsonValue& zone = data["zone"]; zone.isInt() && zone.asInt64() >= -24 && zone.asInt64() <= 24)
        m_zone = zone.asInt();
}

long MGameServer::nowTime() { return deviceTime() - instance()->m_timeDiff; }

int MGameServer::timeZone() { return instance()->m_zone; }

long MGameServer::timeDiff() { return timeZone() * hour; }

// The second remainder keeps the result from being negative: in zone -5, t = 3600 gives -14400 at
// first, then 72000, which is 20:00.
long MGameServer::clockOfTime(long t) { return ((t + timeDiff()) % day + day) % day; }

int MGameServer::nowDayTime() {
    const long clock = nowClock();
    // The hours before 5:00 still belong to the evening of the day before.
    if (clock < 5 * hour || clock >= 18 * hour) return 3;
    return clock < 8 * hour ? 0 : clock < 15 * hour ? 1 : 2;
}

int MGameServer::weekOfTime(long t) {
    const int weekday = dateOf(t).tm_wday;
    return weekday == 0 ? 7 : weekday;
}

int MGameServer::nowMonth() { return dateOf(nowTime()).tm_mon + 1; }

bool MGameServer::isToday(long t) {
    const long midnight = nowTime() - nowClock();
    return t >= midnight && t < midnight + day;
}

long MGameServer::timeToTime_stamp(const std::string& clock) {
    const long now = nowTime();
    // The remainder is taken without the zone, which is why the day changes at midnight UTC and
    // not at the server's.
    return now - now % day + MTool::timeToSecond(clock) - timeDiff();
}

long MGameServer::getSecToTime(const std::string& clock) {
    const long seconds = MTool::timeToSecond(clock) - nowClock();
    // At 23:00, "5:00:00" gives -64800 at first and with a day added 21600, six hours.
    return seconds > 0 ? seconds : seconds + day;
}

long MGameServer::dateToTime(const std::string& date, int kind) {
    std::vector<std::string> parts;
    if (kind == 0) parts = split(date, "-");
    if (kind == 1 && date.size() >= 8) parts = {date.substr(0, 4), date.substr(4, 2), date.substr(6, 2)};
    if (parts.size() != 3) return 0;

    std::tm midnight{};
    midnight.tm_year = leadingInt(parts[0]) - 1900;
    midnight.tm_mon = leadingInt(parts[1]) - 1;
    midnight.tm_mday = leadingInt(parts[2]);
    const long time = MTool::timegm(midnight) - timeDiff();
    // Years like 2099 stand for "never ends". Callers keep times in 32 bits, also that of the day after.
    constexpr long latest = INT_MAX - day, earliest = -day - 1;
    // The upper bound leaves room for one more day below INT_MAX, so a clock time can be added as
    // dateTimeToTime does. The lower one stays negative even with a whole day added: -86401
    // becomes -1.
    return time < INT_MIN ? earliest : std::min(time, latest);
}

long MGameServer::dateTimeToTime(const std::string& dateTime) {
    const auto parts = split(dateTime, " ");
    if (parts.empty()) return 0;
    return dateToTime(parts[0]) + (parts.size() > 1 ? MTool::timeToSecond(parts[1]) : 0);
}

std::string MGameServer::formatYearMonthDate(long t) { return format("%Y-%m-%d", t); }

std::string MGameServer::formatYearMonthDateTime(long t) { return format("%Y-%m-%d %R", t); }

std::string MGameServer::formatMonthDateTime(long t) { return format("%m/%d %R", t); }

std::string MGameServer::formatYearMonthDateWord(long t) {
    return MLanguage::getString("%1%年%2%月%3%日", {format("%Y", t), format("%m", t), format("%d", t)});
}

std::string MGameServer::formatMonthDateHourWord(long t) {
    // The hour comes from clockOfTime and not from strftime, so it has no leading zero: 9, not 09.
    return MLanguage::getString("%1%月%2%日%3%点", {format("%m", t), format("%d", t), clockOfTime(t) / hour});
}
