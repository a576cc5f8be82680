#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The session with one game server, and its clock: every time that the game compares or shows is the
// server's, in the server's zone. Times are seconds since 1970; a clock time is a text like "5:00:00".
class MGameServer : public Module {
public:
    static MGameServer* instance();

    // --- The session
    // Takes the login result, with the servers that the account may enter, and chooses one: that of the last
    // time, else the first that the login server recommends.
    void showView(const JsonValue& loginResult, View* owner) override;
    void newSelectServer(int index);
    // Opens a session on the chosen server; tells whether the resources have to be updated first.
    void newChLogin(ForView<bool> opened);
    // Once the player's state was asked for: without it the way on is the server list, whichever page asked.
    static void leaveEntryIfFailed();
    bool isSessionOfChosenServer() const { return m_session.server == m_chosen; }
    // Makes the account's player on this server.
    struct NewPlayer {
        std::string name, hero;
    };
    void newCreateLogin(const NewPlayer& player, ForView<> refused);
    // Once all tables are read: into the game, or to the making of a player.
    void go();

    static const JsonValue& getLoginResultArray() { return instance()->m_loginResult; }
    static int get_gameServerId() { return instance()->m_chosen; }
    static std::string sessionId();  // Empty: no player on this server yet.
    static std::string playerUid();
    static std::string getSalt();
    static int getServerNum();
    static std::string getServerName();
    static std::string get_select_token();
    static std::string getUid();  // The account's on this server.
    static int get_use_num();
    static JsonValue get_code_num();
    static std::string gameServerGateway();
    static std::string get_upgrade_url();
    static std::string getDownloadSound();
    static JsonValue getSamuraiList();  // Whom a new player may begin with.
    void updateInviteCode(const JsonValue& counts);

    // --- The clock (ServerClock.cpp)
    // Learns from a reply how far this device's clock is off. `sentAt`: the device's time, in whole
    // seconds, when the request went out.
    void updateGMT(long sentAt, const JsonValue& data);
    // Any reply may move the server's zone.
    void updateData(const JsonValue& data) override;

    static long nowTime();
    static int timeZone();   // Hours east of UTC.
    static long timeDiff();  // The same in seconds.
    static long durationBefore(long t) { return t - nowTime(); }
    static long durationAfter(long t) { return nowTime() - t; }

    static long clockOfTime(long t);  // Seconds since midnight.
    static long nowClock(long t = 0) { return clockOfTime(t ? t : nowTime()); }
    static int nowDayTime();        // 0 from 5:00, 1 from 8:00, 2 from 15:00, 3 from 18:00.
    static int weekOfTime(long t);  // 1 Monday to 7 Sunday.
    static int nowWeek() { return weekOfTime(nowTime()); }
    static int nowMonth();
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
    // 1 when the last day ends at a clock time, 0 when it counts whole.
    static int typeOfTime(const JsonValue& config);
    // What is left of the present hours of a limited stage, whose day begins at 5:00; "尚未开启!" while
    // closed.
    static std::string getRemainedTimeOfLevelLimit(const JsonValue& config);

private:
    struct GameSession {
        JsonValue data;       // What the server said when it was opened, or the player made.
        JsonValue resources;  // Where its files are; stays when a player is made.
        int server = -1;
    };

    const JsonValue& chosenServer() const { return m_loginResult["game_server"][m_chosen]; }

    JsonValue m_loginResult;
    int m_chosen = 0;
    GameSession m_session;
    int m_zone = 0;
    long m_timeDiff = 0;  // This device's clock less the server's.
};
