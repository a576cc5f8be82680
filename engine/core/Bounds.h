#pragma once

#include <concepts>
#include <cstdint>

// A number from outside has bounds. Counts and levels saturate so far inside an int that any two can be
// added or subtracted; JsonValue's asInt() and toInt() see to that. What is multiplied or summed up is worked
// out in 64 bits or as a double, and comes back through bounded().
constexpr int MostAmount = 999'999'999;
constexpr std::int64_t LatestTime = 253'402'300'800;  // The year 10000, in seconds since 1970.

constexpr int bounded(std::signed_integral auto value) {
    return value > MostAmount ? MostAmount : value < -MostAmount ? -MostAmount : static_cast<int>(value);
}

// Without its fraction; what is no number is 0.
constexpr int bounded(std::floating_point auto value) {
    if (value != value) return 0;
    const double wide = value;
    return wide > MostAmount ? MostAmount : wide < -MostAmount ? -MostAmount : static_cast<int>(wide);
}

constexpr int boundedProduct(int first, int second) { return bounded(std::int64_t{first} * second); }

// What a player owns, pays and is given: old players have billions. The bound leaves room to add thousands.
using Amount = std::int64_t;
constexpr Amount MostWealth = 999'999'999'999'999;

constexpr Amount boundedAmount(Amount value) {
    return value > MostWealth ? MostWealth : value < -MostWealth ? -MostWealth : value;
}

constexpr Amount amountTimes(Amount one, int count) {
    const double wide = static_cast<double>(one) * count;
    return wide > MostWealth ? MostWealth : wide < -MostWealth ? -MostWealth : one * count;
}
