#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

// Every time that the game compares or shows is the server's, in the server's zone. Times are seconds since
// 1970; a clock time is a text like "5:00:00". Between two answers it counts on by itself, whatever becomes
// of the device's clock.
class ServerClock : public Module {
public:
    static ServerClock* instance();

    // Learns from a reply how far this device's clock is off. `sentAt`: the device's time, in whole
    // seconds, when the request went out.
    void updateGMT(long sentAt, const JsonValue& data);
    // Any reply may move the server's zone.
    void updateData(const JsonValue& data) override;

    static long nowTime();
    static long askedAt();   // When the answer that came last was asked for; now, if there was none.
    static int timeZone();   // Hours east of UTC.
    static long timeDiff();  // The same in seconds.
    static long durationBefore(long t) { return t - nowTime(); }
    static long durationAfter(long t) { return nowTime() - t; }

    static long clockOfTime(long t);  // Seconds since midnight.
    static long nowClock(long t = 0) { return clockOfTime(t ? t : nowTime()); }
    static int nowDayTime();  // 0 from 5:00, 1 from 8:00, 2 from 15:00, 3 from 18:00.
    static bool isNight() { return nowDayTime() == 3; }
    static int weekOfTime(long t);  // 1 Monday to 7 Sunday.
    static int nowWeek() { return weekOfTime(nowTime()); }
    static int monthOfTime(long t);  // 1 to 12.
    static bool isToday(long t);

    // The clock time on the day that began last in UTC: in zone 8 that is yesterday until 8:00. Callers
    // whose hours run past midnight count on it.
    static long timeToTime_stamp(const std::string& clock);
    // Until the clock time comes next: a whole day when it is now.
    static long getSecToTime(const std::string& clock);
    // Midnight of a date: "2015-1-31" is of kind 0, "20150131" of kind 1. 0 when it is none.
    static long dateToTime(const std::string& date, int kind = 0);
    // "2015-1-31 10:30:00"; without a clock time midnight.
    static long dateTimeToTime(const std::string& dateTime);

    static std::string formatYearMonthDate(long t);      // 2015-01-31
    static std::string formatYearMonthDateTime(long t);  // 2015-01-31 09:05
    static std::string formatMonthDateTime(long t);      // 01/31 09:05
    static std::string formatYearMonthDateWord(long t);  // 2015年01月31日
    static std::string formatMonthDateHourWord(long t);  // 01月31日9点

    // --- When activities, events and stages are open (TimeWindow.cpp). `config` holds "expired_time", the
    // first and the last day, each with or without a clock time, and where wanted "cycle_week", the weekdays,
    // and "hours", the daily ranges: {"expired_time": ["2015-1-1", "2015-1-31 22:00:00"], "cycle_week": [6,
    // 7], "hours": [["12:00:00", "14:00:00"]]}. `t` below 0 means now.
    //
    // The status: "now"; "status", 1 open, 0 opens later, -1 closed for good; "begin", the seconds since it
    // opened or until it opens; "end", those until it closes; "time", when it closes or opens; "hour", the
    // index of the present range.
    static JsonValue getTimeStatus(const JsonValue& config, long t = -1);
    using Module::isAvailable;
    static bool isAvailable(const JsonValue& config, long t = -1);
    // When it opens or closes next after `t`; 0 when it never does again.
    static long nextEdge(const JsonValue& config, long t) {
        return getTimeStatus(config, t)["time"].asInt64();
    }
    // 1 when the last day ends at a clock time, 0 when it counts whole.
    static int typeOfTime(const JsonValue& config);
    // What is left of the present hours of a limited stage, whose day begins at 5:00; "尚未开启!" while
    // closed.
    static std::string getRemainedTimeOfLevelLimit(const JsonValue& config);

private:
    int m_zone = 0;
    static long deviceTime();

    long m_timeDiff = 0;       // This device's clock less the server's.
    double m_deviceAhead = 0;  // Of the steady clock, when the last answer came; 0 before.
    long m_askedAt = 0;
};
