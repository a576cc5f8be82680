#pragma once

// What the arena pays and charges. The pages promise these sums, and the server keeps to them.
namespace arenaRules {

constexpr int PriceOfReset = 50;

// For each hour.
int scoreOfRank(int rank);
// Diamonds for the day's n-th purchase of challenges, or its n-th new shelf in the shop.
int costOfBuy(int n);

struct Purse {
    int coins, farmPoints, score, stones;
    bool operator==(const Purse&) const = default;
};
Purse purseOfChallenger(int level);
Purse purseOfBoss(int level, int hits);

}  // namespace arenaRules
