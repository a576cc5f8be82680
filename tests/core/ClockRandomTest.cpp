/*
 * Checks that the clock can be taken over and moved by hand, and that seeded numbers repeat while
 * random keys do not.
 */
#include <gtest/gtest.h>

#include <climits>
#include <set>

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

namespace {

TEST(Clock, madeUpTimeMovesOnlyWhenAdvanced) {
    const double before = Clock::steady();
    Clock::advance(1000);
    EXPECT_LT(Clock::steady(), before + 500) << "real time takes no notice";

    Clock::takeOver(1'450'000'000);
    const double start = Clock::steady();
    EXPECT_GE(start, before);
    Clock::advance(1801);
    // A step back is ignored, so only the 1801 seconds count.
    Clock::advance(-5);
    EXPECT_EQ(Clock::now(), 1'450'001'801);
    EXPECT_DOUBLE_EQ(Clock::steady(), start + 1801);
    Clock::giveBack();
    EXPECT_GT(Clock::now(), 1'450'001'801);
}

TEST(Random, seedGivesTheSameNumbersWithinTheirBounds) {
    std::set<int> seen;
    for (int i = 0; i < 1000; ++i) seen.insert(randomInt(-2, 2));
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    EXPECT_EQ(randomInt(5, 5), 5);
    // With the bounds the wrong way round, the first one is the answer.
    EXPECT_EQ(randomInt(5, 4), 5);

    const auto some = [] {
        seedRandom(42);
        // The widest range has more values than an int can count, so its width must be reckoned in
        // a larger type.
        return std::tuple(randomInt(INT_MIN, INT_MAX), randomUnit(), randomInt(0, 99));
    };
    EXPECT_EQ(some(), some());
    for (int i = 0; i < 1000; ++i) {
        const double unit = randomUnit();
        EXPECT_TRUE(unit >= 0 && unit < 1) << unit;
    }
}

TEST(Random, keysNeverRepeatNorFollowTheSeed) {
    seedRandom(1);
    // The same seed comes before both keys, so a key drawn from the seeded numbers would show up
    // as a repeat.
    const auto first = secureRandomBytes(32);
    seedRandom(1);
    const auto second = secureRandomBytes(32);
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->size(), 32u);
    EXPECT_NE(first, second);
}

}  // namespace
