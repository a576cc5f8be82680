#pragma once

#include <string>

// The phone's services under the names that the game uses.
class MDevice {
public:
    static std::string getAppVersion();
    static std::string getPackageName();
    static std::string getMacAddress();
    static std::string getIdfa() { return {}; }  // Only the other platform has one.
    static bool isWiFiActive();
    static bool lowMemory();

    static void openURL(const std::string& url);
    static void pasteboard_copy(const std::string& text);
    static void sendBugEmail(const std::string& text);
    static void setSupportAddress(std::string address);  // Where these mails go.

    // Notes that the phone shows after so many seconds, while the game is away.
    static void schedulePushVerify(int seconds, const std::string& text);         // Stamina to fetch at noon,
    static void schedulePushReward(int seconds, const std::string& text);         // and in the evening.
    static void schedulePushTansuo(int seconds, const std::string& text);         // The expedition is back.
    static void scheduleLocalNotification(int seconds, const std::string& text);  // Guild war.
    static void cancelAllLocalNotifications();
    // Did the player open the game through one of them?
    static bool isFromPushVerify();
    static bool isFromPushReward();
    static bool isFromPushTansuo();
    static bool isFromPushWar();
    static void forgetOpeningPush();
};
