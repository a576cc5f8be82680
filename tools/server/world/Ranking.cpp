/*
 * Sorts scored entries once, in the constructor, and numbers them from 1. The order doesn't change
 * afterwards, so the place of rank r is at index r - 1, which around() relies on. Lookups by id
 * walk the list and give rank 0 for who isn't in it.
 */
#include "tools/server/world/Ranking.h"

#include <algorithm>

namespace standin {

Ranking::Ranking(std::vector<Place> entries) : m_places(std::move(entries)) {
    std::ranges::stable_sort(m_places, std::greater<>(), &Place::score);
    for (int rank = 0; Place & place : m_places) place.rank = ++rank;
}

Ranking Ranking::ofPlayers(Turn& turn, std::int64_t ownScore,
                           const std::function<std::int64_t(const Other&)>& scoreOf) {
    std::vector<Place> entries;
    // Others with a score of 0 or less are left out, but the player is entered below whatever the
    // score, so the player can always be found.
    for (const Other& other : others::all(turn))
        if (const std::int64_t score = scoreOf(other); score > 0) entries.push_back({other.uid, score});
    entries.push_back({turn.uid(), ownScore});
    return Ranking(std::move(entries));
}

std::span<const Ranking::Place> Ranking::top(int count) const {
    return std::span(m_places).first(std::clamp<std::ptrdiff_t>(count, 0, std::ssize(m_places)));
}

std::span<const Ranking::Place> Ranking::around(std::string_view id, int count) const {
    const int rank = rankOf(id);
    if (rank == 0) return {};
    const std::ptrdiff_t size = std::ssize(top(count));
    // The start is clamped so that the row stays whole at both ends. Of 10 places, rank 9 with a
    // count of 5 gives 9 - 1 - 2 = 6, clamped to 5: ranks 6 to 10.
    return std::span(m_places).subspan(
        std::clamp<std::ptrdiff_t>(rank - 1 - size / 2, 0, std::ssize(m_places) - size), size);
}

int Ranking::rankOf(std::string_view id) const {
    const auto found = std::ranges::find(m_places, id, &Place::id);
    return found == m_places.end() ? 0 : found->rank;
}

int Ranking::bracketOf(int rank, const JsonValue& firstRanks, const JsonValue& lastRanks) {
    // The two lists are read in step by index. Both ends of a bracket belong to it, and where
    // brackets overlap the earlier one wins.
    for (int bracket = 0; bracket < firstRanks.size(); ++bracket)
        if (rank >= firstRanks[bracket].toInt() && rank <= lastRanks[bracket].toInt()) return bracket;
    return -1;
}

}  // namespace standin
