#pragma once

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

// The water for the farm's fields: the player's own, and what friends give each other in a day.
class FarmWater {
public:
    struct Entry {
        long time = 0;
        std::string uid;
        bool isGiven = false;  // By the player.
    };

    static int water() { return MPlayerData::record()["water"]["water_num"].asInt(); }
    static int waterOfGetting();  // Received today.
    static int waterOfSending();  // Still to give today.
    static int maxOfWater() { return 12; }
    static int maxOfWaterOfGetting() { return 12; }
    static int maxOfWaterOfSending() { return 20; }
    static bool canDoWater() { return MPlayerData::record()["water"]["do_friend_water"].asInt() == 1; }

    // --- Requests
    static void askForNews();
    static void sendWater(const std::string& uid);
    static void getWater(const std::string& uid);
    static void oneWater();                                 // Both, with all friends.
    static void waterLog(ForView<std::vector<Entry>> log);  // The newest first.
};
