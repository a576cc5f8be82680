/*
 * Computes the values, experience, fees and prices of raising and selling heroes, as pure
 * functions of the JSON passed in. Star grade selects a row of base worths, which material
 * experience and sales share, while the three growing values are handled alike through
 * growingValues. Fractions are mostly rounded up at the end.
 */
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"

#include <algorithm>
#include <cmath>

namespace heroRules {

namespace {

struct WorthOfStars {
    int exp = 0;  // As a material.
    int price = 0;
    int priceGrowth = 0;
    int stones = 0;  // For each awake level, when sold.
};

WorthOfStars worthOf(const JsonValue& type) {
    constexpr WorthOfStars rows[] = {{200, 100, 5, 0},       {500, 200, 7, 0},       {2000, 3000, 10, 3},
                                     {10000, 10000, 15, 10}, {22500, 20000, 20, 15}, {40000, 40000, 25, 25}};
    const int grade = type["star"].asInt();
    // Grades count from 1, rows from 0. A grade outside 1 to 6 is worth nothing.
    return grade >= 1 && grade <= std::ssize(rows) ? rows[grade - 1] : WorthOfStars{};
}

int roundedUp(double value) { return bounded(std::ceil(value)); }

double pointsOf(const JsonValue& hero, const Growing& value) {
    return hero[value.potential].toDouble() / value.ofPoint;
}

}  // namespace

// With max_lv 50, awake_max_lv 4, base 100 and growth 10: 69 + 19.6 = 88.6 growths, so 986. The
// cast to float drops the tiny excess of double arithmetic, which rounding up would turn into a
// whole point.
int topValue(const JsonValue& type, int base, int growth) {
    const double level = type["max_lv"].asInt(), awake = type["awake_max_lv"].asInt();
    const double growths = (level + LevelsOfAwakening * awake - 1) + 0.1 * awake * (level - 1);
    return roundedUp(static_cast<float>(base + growth * growths));
}

int spiritBonus(int value, bool isSameNature) {
    // In double precision 100 * 1.1 lies just above 110 and would round up to 111; as a float it
    // is 110.
    return isSameNature ? roundedUp(static_cast<float>(value * 1.1)) : value;
}

// A fixed base_exp ignores the experience gathered. Otherwise half of that is added: three stars,
// 101 exp and the same nature give (2000 + 51) * 1.25 = 2563.75, so 2564.
int providedExp(const JsonValue& type, int exp, bool isSameNature) {
    const float factor = isSameNature ? 1.25f : 1.0f;
    if (const int fixed = type["base_exp"].toInt(); fixed >= 1)
        return roundedUp(factor * static_cast<float>(fixed));
    return roundedUp(factor * (worthOf(type).exp + std::ceil(exp * 0.5)));
}

int strengthenFee(int materialLevel, int mainLevel) {
    // A negative level would make pow return NaN, hence the max. Main level 10 and material level
    // 3 cost 630 + 300 = 930.
    return roundedUp(static_cast<float>(50 * std::pow(std::max(0, mainLevel), 1.1))) +
           boundedProduct(100, materialLevel);
}

int awakeLevelsGained(const JsonValue& type, const JsonValue& hero, const JsonValue& material) {
    const int open = type["awake_max_lv"].asInt() - hero["awake_lv"].asInt();
    // The upper limit is at least 1, as clamp needs it not to fall below 0. A material of awake
    // level 3 offers 4 levels, but a hero with 2 left gains 2.
    return std::clamp(open, 0, std::max(0, material["awake_lv"].asInt()) + 1);
}

// Divides last, so the fraction is lost only once: max_lv 50, growth 7 and one level give 343 / 10
// = 34.
int awakeningGain(const JsonValue& type, const Growing& value, int awakeLevels) {
    return boundedProduct(boundedProduct(type["max_lv"].asInt() - 1, type[value.growth].asInt()),
                          awakeLevels) /
           10;
}

int potentialCap(const JsonValue& type, const JsonValue& hero, const Growing& value) {
    return roundedUp(
        0.35 * (type[value.name].asInt() + type[value.growth].asInt() * (hero["max_lv"].asInt() - 1.0)));
}

bool isPotentialFull(const JsonValue& type, const JsonValue& hero) {
    return std::ranges::all_of(growingValues, [&](const Growing& value) {
        return hero[value.potential].asInt() >= potentialCap(type, hero, value);
    });
}

int potionsOfOneUse(const JsonValue& hero) {
    constexpr int PointsThatDouble = 200, MostDoublings = 24;
    double points = 0;
    for (const Growing& value : growingValues) points += pointsOf(hero, value);
    // The count doubles with every full 200 points over the three values: 199 points take 1
    // potion, 200 take 2, 600 take 8. The clamp keeps the shift within an int.
    return 1 << std::clamp(bounded(points / PointsThatDouble), 0, MostDoublings);
}

// A bead works on all three values at once, so the largest decides: 12 points of one and 7 of
// another need 12 / 5, rounded up to 3 beads.
int beadsToEraseAll(const JsonValue& hero) {
    double most = 0;
    for (const Growing& value : growingValues) most = std::max(most, pointsOf(hero, value));
    return roundedUp(most / PointsOfBead);
}

// Without a fixed price, the growth is squared: three stars at level 11 bring 3000 + (10 * 10)² =
// 13000.
Amount sellPrice(const JsonValue& type, const JsonValue& hero) {
    if (const Amount fixed = type["sell_coin"].toAmount(); fixed >= 1) return fixed;
    const int growth = boundedProduct(worthOf(type).priceGrowth, hero["level"].asInt() - 1);
    return worthOf(type).price + boundedProduct(growth, growth);
}

int sellStones(const JsonValue& type, const JsonValue& hero) {
    // Types with a fixed price yield no stones. Four stars at awake level 2 yield 3 * 10 = 30.
    return type["sell_coin"].toInt() > 0 ? 0
                                         : boundedProduct(hero["awake_lv"].asInt() + 1, worthOf(type).stones);
}

}  // namespace heroRules
