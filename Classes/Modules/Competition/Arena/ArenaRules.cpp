/*
 * Computes the arena's hourly score, prices and purses from plain numbers, without any state.
 */
#include "Classes/Modules/Competition/Arena/ArenaRules.h"

#include <algorithm>

namespace arenaRules {

namespace {

constexpr int HighestLevel = 9999, MostHits = 100;

// Each rank above a band's last earns `step` thousandths more than that.
struct Band {
    int last, score, step;
};
constexpr Band Bands[] = {{3, 400, 50'000}, {10, 330, 10'000}, {20, 250, 8000},
                          {50, 205, 1500},  {100, 150, 1100},  {200, 105, 450},
                          {500, 75, 100},   {1000, 50, 50},    {10'000, 5, 5}};

}  // namespace

int scoreOfRank(int rank) {
    if (rank < 1) return 0;
    // The first band that reaches the rank counts, so Bands must stay sorted. Rank 5 falls in the
    // second: 330 + 5 * 10'000 / 1000 = 380. Fractions are dropped, so rank 499 earns 75 like rank
    // 500.
    for (const Band& band : Bands)
        if (rank <= band.last) return band.score + (band.last - rank) * band.step / 1000;
    return 0;
}

int costOfBuy(int n) { return n <= 4 ? 50 : n <= 8 ? 100 : 200; }

Purse purseOfChallenger(int level) {
    level = std::clamp(level, 0, HighestLevel);
    return {level * 1500 + 75000, level * 60 + 3000, level * 3 + 200, 1};
}

Purse purseOfBoss(int level, int hits) {
    // The limits also keep the products within int: at most 10009 * 150 * 100 = 150'135'000 coins.
    const int standing = std::clamp(level, 0, HighestLevel) + 10, fame = std::clamp(hits, 0, MostHits) + 50;
    return {standing * fame * 100, standing * fame * 4, static_cast<int>(fame * 0.4 * standing), 5};
}

}  // namespace arenaRules
