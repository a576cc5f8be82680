#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// An entry of either arena's ladder: another player, the player, or a robot.
struct Rival {
    std::string id;
    std::string uid;  // Empty for a robot.
    std::string name, guild;
    std::string leader;  // A hero's type.
    int level = 0, leaderLevel = 0, strength = 0;
    int rank = 0, trueRank = 0;  // The one that is shown, and the one that is paid.

    bool isOwn() const;

    static Rival of(const JsonValue& entry);
    static std::vector<Rival> listOf(const JsonValue& entries);  // The best rank first.
};

// Somebody's lineup, as far as others may see it.
struct RivalTeam {
    struct Hero {
        std::string id;  // Its type; empty: nobody stands there.
        int level = 0;
    };
    std::array<Hero, 5> heroes;
    int leader = -1;  // A slot.

    // Of {"lineup", "samurai", "leader"}.
    static RivalTeam of(const JsonValue& team);
};

// Of another player, or of the player; empty for none.
std::string guildNameOfPlayer(const std::string& uid);
