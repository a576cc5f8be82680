/*
 * Works out from table data what an event does, how a path runs, where a move ends and which bonus
 * a quick victory brings. The functions keep no state.
 */
#include "Classes/Modules/Adventure/Chess/ChessRules.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace chess {

Effect effectOf(const JsonValue& event) {
    constexpr Effect Mysteries[] = {Mystery, LightWon, Robber, Rush, Box, Buff, Multiplier, LightLost};
    // The hidden number has an order of its own, unlike Effect: 3 means Rush here. Out of range,
    // the event stays a Mystery.
    const int type = event["event_type"].asInt(), hidden = event["event_effect_type"].asInt();
    if (type == Mystery && hidden >= 0 && hidden < std::ssize(Mysteries)) return Mysteries[hidden];
    return type >= Mystery && type <= Multiplier ? static_cast<Effect>(type) : NoEffect;
}

std::vector<Cell> pathOf(Vec2 start, std::string_view segments) {
    constexpr Vec2 Ways[] = {{0, 70}, {-90, 0}, {90, 0}, {0, -70}};
    std::vector<Cell> path{{start}};
    for (const std::string& text : split(segments, ",")) {
        // The hundreds give the direction, the rest the cells: "402" adds two cells downwards,
        // ending 140 lower. A code outside 1 to 4 also goes down.
        const int segment = leadingInt(text), code = segment / 100;
        const Direction direction = code >= Up && code <= Right ? static_cast<Direction>(code) : Down;
        for (int i = 0; i < segment % 100; ++i)
            path.push_back({path.back().place + Ways[direction - Up], direction});
    }
    return path;
}

int stopOf(int from, int cells, int end, const std::function<int(int)>& typeAt) {
    // The cell being left is not tested, so a robber there does not hold the player. From 10 with
    // 4 cells and a robber at 12, the move ends at 12. typeAt is not asked about the end.
    int target = from + 1;
    while (target - from < cells && target < end && typeAt(target) != Robber) ++target;
    return std::min(target, end);
}

JsonValue quickTier(const JsonValue& tiers, std::string_view currency, int elapsed) {
    JsonValue best;
    for (const JsonValue& tier : tiers.items()) {
        const std::int64_t remain = std::int64_t{tier["weight"].asInt()} - elapsed,
                           chosen = best["remain"].asInt64();
        // With tiers of 60 and 120 and 70 elapsed, -10 gives way to 50, so 120 is chosen. At 130
        // elapsed, -70 gives way to -10.
        const bool isBetter = remain > 0 ? chosen <= 0 || remain < chosen : chosen < remain;
        if (best.isNull() || isBetter)
            best =
                JsonValue::object({{"time", tier["weight"]}, {"remain", remain}, {"award", tier[currency]}});
    }
    return best;
}

}  // namespace chess
