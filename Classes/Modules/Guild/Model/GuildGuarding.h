#pragma once

#include "Classes/Modules/Guild/Model/GuildBoards.h"

// The part of MGuild that knows the guard: on the days of a weekly cycle, in one or two windows, all members
// fight that window's boss, and the guilds are ranked, also over a season.
class GuildGuarding : public GuildBoards {
public:
    struct Window {
        int day = 0;   // From today.
        int slot = 0;  // Which of that day's.
        bool operator==(const Window&) const = default;
    };
    // For a count of kills, or a range of ranks.
    struct Prize {
        std::string earnedBy;
        std::vector<Element> awards;
    };
    static constexpr int RanksWithAward = 5;

    // --- The calendar. Where the cycle has no day but today's, the last and the next are 0.
    static int lastDayOfGuard();
    static int nextDayOfGuard();
    static bool hasGuard(int day);
    static Window dayTimeOfGuard();  // The one that runs, else the next.
    static int weekOfGuard();
    static std::string timeOfGuard(int slot);
    static JsonValue timeStatusOfGuard();  // See ServerClock::getTimeStatus().
    static long remainOfGuard() { return timeStatusOfGuard()["end"].asInt64(); }  // While one is open.
    static long nextGuard();                                                      // -1: there is none.

    // --- Bosses and awards
    static std::string bossOfGuard(Window window = dayTimeOfGuard());
    static std::string bossOfGuard(int weekday);  // Of its first window.
    static int costOfGuard() { return 20; }
    static int divisorOfGuard();                              // Of the combo; at least 1.
    static std::vector<Element> awardOfGuardRank(int place);  // From 0; in the order of the keys.
    static std::vector<Prize> awardsOfGuardPersonalKill();
    static std::vector<Prize> awardsOfGuardAllKill();

    // --- The own guild's guards
    static std::string idOfGuard(Window window = dayTimeOfGuard());  // Empty: it takes no part.
    static bool isGuardScehdued(Window window = dayTimeOfGuard()) { return !idOfGuard(window).empty(); }
    static bool isGuardRunning() { return timeStatusOfGuard()["status"].asInt() == 1 && isGuardScehdued(); }
    static int successOfGuard(Window window = dayTimeOfGuard());  // Its kills; -1 while that can't be told.
    static Amount GPOfGuard(Window window);
    // Not after the player has attacked, while this guard lasts.
    static bool canChangeFormation();
    // When the player was last told that a guard runs, or went there.
    static long guardNoticedAt();
    static void markGuardNoticed();
    static void guardShown(bool shown);
    static bool isShownGuard();

    // --- The guard that was last asked about, the best first
    static void getGuardGuild(Window window, ForView<> done);
    static Ids guildsOfGuard();
    static int rankOfGuardGuild(Id guild);  // From 0; -1: none.
    static Amount GPOfGuardGuild(Id guild);
    static void getGuardDetail(Id guard, Id guild, ForView<> done);
    static Ids membersOfGuard();
    static Amount GPOfGuardMemeber(Id uid);

    // --- The season that is open; without one all is empty
    static std::string guardSeason();
    static std::string guardSeasonId();
    static std::string descOfGuardSeason();
    static std::vector<Prize> awardsOfGuardSeason();

protected:
    // Of a row of the guard's or the war's table; `kind` is "person" or "clan".
    static std::vector<Prize> killPrizesOf(const JsonValue& row, const std::string& kind);
};
