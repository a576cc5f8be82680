/*
 * Reads a decimal number into a double whatever the locale. Decimal scans the text once, gathering
 * digits and a power of ten and finding where the number ends. readDouble() then computes the
 * value directly if both are exact as doubles, and otherwise has strtod_l() read the same stretch.
 * The value is written on success only.
 */
#include "engine/core/Number.h"

#include <locale.h>

#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <iterator>
#include <string>

namespace {

// A number as it is written: digits times a power of ten.
struct Decimal {
    std::uint64_t digits = 0;
    int power = 0;
    bool isExact = true;        // Else there are more digits than a double holds.
    const char* end = nullptr;  // Null: there was no number.

    Decimal(const char* at, const char* last) {
        bool hasDigits = false;
        const auto takeDigits = [&](int powerOfEach) {
            for (; at != last && *at >= '0' && *at <= '9'; ++at, hasDigits = true) {
                constexpr std::uint64_t Room = (std::uint64_t{1} << 53) / 10 - 1;
                // Up to Room another digit still keeps the number below 2^53. Beyond it digits are
                // only skipped, to find the end.
                isExact &= digits <= Room;
                if (!isExact) continue;
                digits = digits * 10 + static_cast<std::uint64_t>(*at - '0');
                // "12.5" becomes digits 125 with power -1.
                power += powerOfEach;
            }
        };
        takeDigits(0);
        if (at != last && *at == '.') ++at, takeDigits(-1);
        if (!hasDigits) return;
        // Set before the exponent is tried: "2em" is the number 2, ending at the "e".
        end = at;
        if (at == last || (*at | 0x20) != 'e') return;
        if (++at != last && *at == '+') ++at;
        int exponent = 0;
        // from_chars() takes a "-" but no "+", hence the skipping above; "+-" is then refused
        // below.
        const auto [after, fault] = std::from_chars(at, last, exponent);
        if (after == at || (at[-1] == '+' && *at == '-')) return;
        end = after;
        isExact &= fault == std::errc() && std::abs(exponent) < 100;
        if (isExact) power += exponent;
    }
};

}  // namespace

std::from_chars_result readDouble(const char* begin, const char* end, double& value) {
    const bool isNegative = begin != end && *begin == '-';
    const Decimal read(begin + isNegative, end);
    if (!read.end) return {begin, std::errc::invalid_argument};
    // Of two doubles that are exact the product is the nearest one to the true value.
    constexpr double Powers[] = {1e0,  1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                 1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};
    double size = static_cast<double>(read.digits);
    if (read.isExact && std::abs(read.power) < std::ssize(Powers)) {
        // Divides for negative powers, since 0.1 has no exact double while 10 has: 125 / 10 gives
        // 12.5.
        size = read.power < 0 ? size / Powers[-read.power] : size * Powers[read.power];
    } else {
        static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
        // Copies just the scanned stretch, as strtod_l() needs a closing null and would otherwise
        // read on.
        size = strtod_l(std::string(begin + isNegative, read.end).c_str(), nullptr, plain);
        // Too large gives infinity; too small gives zero although there were digits other than
        // zero.
        if (std::isinf(size) || (size == 0 && read.digits != 0))
            return {read.end, std::errc::result_out_of_range};
    }
    value = isNegative ? -size : size;
    return {read.end, std::errc()};
}
