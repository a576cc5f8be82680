#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>

#include "engine/core/JsonValue.h"
#include "engine/core/Text.h"

// The server works out the same battle, so precision is part of the rules: float where float is written,
// else double, and products of integers in 64 bits.
namespace rules {

// What doesn't fit becomes the nearest integer that does.
inline int narrowed(std::int64_t value) {
    return static_cast<int>(
        std::clamp<std::int64_t>(value, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}

inline int roundedUp(double value) {
    constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp(std::ceil(value), least, most));
}

// The script's numbers are all doubles. Anything else reads as 0.
inline int scriptInt(const JsonValue& number) { return roundedUp(number.asDouble()); }

// Where the server sends 3 or "3". A double reads as 0.
inline int intOrText(const JsonValue& value) {
    return value.isText() ? leadingInt(value.textView()) : value.asInt32();
}

inline int scaled(int value, float rate) { return roundedUp(static_cast<float>(value) * rate); }

inline int percentOf(int value, std::int64_t percent) {
    return roundedUp(static_cast<float>(std::int64_t{value} * narrowed(percent)) / 100.0f);
}

}  // namespace rules
