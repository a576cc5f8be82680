#pragma once

#include <ctime>
#include <set>
#include <string>
#include <vector>

#include "engine/Geometry.h"

// Turns numbers and times into the texts that the game shows, and reads those that its tables hold.
class MTool {
public:
    static std::string toStringLevel(long level) { return "LV." + std::to_string(level); }

    // Of seconds that are left; "---" when below 0.
    static std::string toStringDayHour(long seconds);           // 1天2小时
    static std::string toStringHourMinuteSecond(long seconds);  // 100:00:00
    static std::string toStringHourMinute(long seconds);        // 01:02
    static std::string toStringMinuteSecond(long seconds);      // 120:00
    // The one of these that suits the length.
    static std::string toStringTime(long seconds);
    // How far a time lies ahead, or back when not above 0: "3分钟后", "1天前", "就在刚刚".
    static std::string toStringCountdown(long seconds);

    static int calcCharCount(std::string_view text);
    // The length of the character that begins with this byte; 0 when none does.
    static int checkUtfHead(char byte);
    // For texts that players typed: question marks in place of broken bytes, and of each byte of the
    // characters with four, for which the servers have no room.
    static void correctUtfBytes(std::string& text);

    static std::vector<std::string> split(std::string_view text, std::string_view delimiters);
    // Unless it is empty or there already.
    static void addList(const std::string& text, std::vector<std::string>& list);
    static Vec2 pointByString(std::string_view text);             // "10;20.5"
    static long timeToSecond(std::string_view clock);             // "5:00:00", "1:30"
    static long timegm(std::tm date) { return ::timegm(&date); }  // A date in UTC.

    // `count` indices of a pool of this size, drawn at random among those that are not excluded; all of
    // these when there are no more.
    static std::set<int> sampling(int poolSize, int count, const std::set<int>& excluded);
};
