#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "tools/server/world/Others.h"

namespace standin {

// Players or guilds in the order of a score, the highest first. Of equal scores the one that was entered
// first stands first, and the player last.
class Ranking {
public:
    struct Place {
        std::string id;
        std::int64_t score = 0;
        int rank = 0;  // From 1 on.
    };

    explicit Ranking(std::vector<Place> entries);
    // The player, and each other player whose score is above 0.
    static Ranking ofPlayers(Turn& turn, std::int64_t ownScore,
                             const std::function<std::int64_t(const Other&)>& scoreOf);

    const std::vector<Place>& all() const { return m_places; }
    std::span<const Place> top(int count) const;
    // So many in a row, with this one in the middle as far as the ends allow; none for who isn't ranked.
    std::span<const Place> around(std::string_view id, int count) const;
    int rankOf(std::string_view id) const;  // 0: not ranked.

    // Which of the brackets that these two lists begin and end holds the rank; -1: none.
    static int bracketOf(int rank, const JsonValue& firstRanks, const JsonValue& lastRanks);

private:
    std::vector<Place> m_places;
};

}  // namespace standin
