#pragma once

#include "Classes/ModuleBase/Time/Durations.h"
#include "engine/core/JsonValue.h"

enum class Pool { AP, DP, SP, BP, JewelEnergy };

// Points that grow back, seen at one moment. The server says how many there were and when; all else is worked
// out from the clock, so nothing has to count.
struct PointPool {
    // {"num", "regrow": when that was, "max": with every bonus, "max_expired": [[until, bonus], …]}
    JsonValue record;
    long now = 0;
    int interval = 0;          // Seconds a point; none grow without.
    bool keepsSurplus = true;  // Points above the maximum count.

    int points() const;
    int maximum() const;
    int secondsToNext() const;  // Both are 0 when it is full.
    int secondsToFull() const;
    // Of the bonus that runs out next: {"max", "max_after", "remain"}, the last only when there is one.
    JsonValue maxCountdown() const;

    int stored() const { return record["num"].asInt(); }
    long storedAt() const { return record["regrow"].asTime(); }
};

// In the bathhouse extra points come beside those that grow back, as long as the day's allowance lasts.
struct BathhouseStay {
    static constexpr int RenewalClock = 5 * durations::hour;
    struct Points {
        int points = 0;
        int allowanceLeft = 0;
        bool operator==(const Points&) const = default;
    };

    long start = 0;
    long startClock = 0;  // The same as seconds of the server's day.
    int interval = 60;    // Seconds an extra point.
    int allowance = 0;
    int given = 0;  // Of the allowance, before this stay.

    Points pointsOf(const PointPool& pool) const;
    // Seconds a point when two sources give theirs side by side.
    static int combinedInterval(int first, int second);
};
