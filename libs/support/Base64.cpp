/*
 * Turns bytes into digits of six bits and back; the two pairs of functions differ only in the
 * character for the value 62, which they pass to the shared encode and decode.
 */
#include "libs/support/Base64.h"

#include <algorithm>
#include <cstdint>

namespace {

constexpr std::string_view common = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

std::string encode(std::string_view bytes, char digit62) {
    const std::string digits = std::string(common) + digit62 + '/';
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (; !bytes.empty(); bytes.remove_prefix(std::min<std::size_t>(bytes.size(), 3))) {
        std::uint32_t group = 0;
        // Missing bytes count as zero, and a digit is written only if it carries bits of a real
        // byte: "A" makes the group 0x410000, whose first digits are 16 and 16, and so "QQ==".
        for (std::size_t i = 0; i < 3; ++i)
            group = group << 8 | (i < bytes.size() ? static_cast<unsigned char>(bytes[i]) : 0);
        for (std::size_t i = 0; i < 4; ++i)
            text += i <= bytes.size() ? digits[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

int valueOf(char digit, char digit62) {
    if (digit >= 'A' && digit <= 'Z') return digit - 'A';
    if (digit >= 'a' && digit <= 'z') return digit - 'a' + 26;
    if (digit >= '0' && digit <= '9') return digit - '0' + 52;
    return digit == digit62 ? 62 : digit == '/' ? 63 : -1;
}

std::string decode(std::string_view text, char digit62) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3 + 2);
    std::uint32_t collected = 0;
    int bits = 0;
    for (const char digit : text) {
        const int value = valueOf(digit, digit62);
        if (value < 0) break;
        // A byte goes out once eight bits are there; older bits stay above it and fall away in the
        // cast. "QQ" brings 12 bits: one byte, 65, and four more that are dropped.
        collected = collected << 6 | static_cast<std::uint32_t>(value);
        bits += 6;
        if (bits < 8) continue;
        bits -= 8;
        bytes += static_cast<char>(collected >> bits);
    }
    return bytes;
}

}  // namespace

std::string base64_encode(std::string_view bytes) { return encode(bytes, '+'); }
std::string base64_decode(std::string_view text) { return decode(text, '+'); }
std::string base65_encode(std::string_view bytes) { return encode(bytes, '-'); }
std::string base65_decode(std::string_view text) { return decode(text, '-'); }
