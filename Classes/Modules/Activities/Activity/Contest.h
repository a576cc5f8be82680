#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// An event in which players gather a score: the steps that it reaches, the ranking, and what each rank will
// bring. The summons' event is one, and the spend ranking.
struct Contest {
    struct Step {
        enum State { Unreached, Open, Claimed };

        int index = 0;  // Names it to the server.
        Amount score = 0;
        State state = Unreached;
        JsonValue award;
    };
    struct Ranked {
        std::string uid, score;
        int rank = 0;
    };
    struct RankAward {
        std::string first, last;  // Ranks.
        JsonValue award;
    };
    // Where a reply has the rules, and what these call their steps and each step its score.
    struct Wire {
        const char *rules, *score;
    };

    static Contest of(const JsonValue& data, Wire wire, const std::function<bool(int index)>& isClaimed);

    bool isOpen = false;
    long begin = 0, end = 0;
    Amount score = 0;
    int rank = 0;
    std::vector<Step> steps;  // First what can be claimed.
    std::vector<Ranked> ranking;
    std::vector<RankAward> rankAwards;
};
