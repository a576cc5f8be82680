/*
 * Fills in text templates, reads numbers from text, and examines or cleans UTF-8. Templates come
 * in two kinds: formatText() picks arguments by number, while formatPrintf() uses them up in order
 * and leaves the layout of each to Place. The character functions rest on takeCharacter(), which
 * cuts at least one byte off the front of any text that isn't empty, so their loops end on broken
 * UTF-8 too. Views that are returned point into the caller's text and live no longer than it.
 */
#include "engine/core/Text.h"

#include <cxxabi.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <limits>
#include <memory>

#include "engine/core/Number.h"

namespace {

// The Unicode replacement character, which stands for a byte that is not valid UTF-8.
constexpr char32_t broken = 0xFFFD;
constexpr std::string_view blanks = " \t\r\n\v\f";

// Of any width, also none.
bool isBlank(char32_t character) {
    // Both ends of a span belong to it: the first covers tab, line feed, vertical tab, form feed
    // and carriage return. Zero-width characters and the byte order mark count as well.
    constexpr std::pair<char32_t, char32_t> Blanks[] = {
        {'\t', '\r'},       {' ', ' '},         {0xa0, 0xa0},     {0x115f, 0x1160}, {0x2000, 0x200f},
        {0x202f, 0x202f},   {0x205f, 0x2060},   {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
        {0xfeff, 0xfeff},   {0xffa0, 0xffa0}};
    return std::ranges::any_of(
        Blanks, [&](const auto& span) { return character >= span.first && character <= span.second; });
}

// Reads as far as the digits go: "  +12abc" gives 12, "abc" gives 0. A number too large for T
// becomes its nearest limit instead of wrapping.
template <class T>
T leadingInteger(std::string_view text) {
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    const bool isNegative = text.starts_with('-');
    // std::from_chars takes a minus but no plus. In "+-5" the plus stays, so that it reads as 0
    // and not as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T value = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc::result_out_of_range)
        return isNegative ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
    return value;
}

std::string printed(const char* format, int precision, double value) {
    // The longest is the largest double with all its digits.
    char text[400];
    // snprintf returns the length it would have needed, or a negative number on failure; both are
    // brought within the buffer.
    const int length = std::snprintf(text, sizeof text, format, precision, value);
    return std::string(text, static_cast<std::size_t>(std::clamp(length, 0, int{sizeof text} - 1)));
}

// One place of a printf template: %[flags][width][.precision][length]kind
struct Place {
    bool left = false, zeros = false, plus = false;
    int width = 0;
    int precision = -1;
    char kind = 0;

    // Takes the place, after its "%", off the text. False, and nothing taken, when it is none.
    bool take(std::string_view& text) {
        // Works on a copy, so the caller's text is untouched when this turns out to be no place.
        std::string_view rest = text;
        // "#" is accepted but has no effect.
        for (; !rest.empty() && std::string_view("-0+#").find(rest[0]) != std::string_view::npos;
             rest.remove_prefix(1)) {
            left |= rest[0] == '-';
            zeros |= rest[0] == '0';
            plus |= rest[0] == '+';
        }
        width = takeNumber(rest);
        if (rest.starts_with('.')) {
            rest.remove_prefix(1);
            // A point without digits means precision 0, while no point at all leaves it at -1.
            precision = takeNumber(rest);
        }
        // Length letters are skipped, because an argument knows its own type: "%lld" and "%d" do
        // the same.
        rest.remove_prefix(std::min(rest.find_first_not_of("hlLqjzt"), rest.size()));
        if (rest.empty() || std::string_view("diuxXsfFeEgG").find(rest[0]) == std::string_view::npos)
            return false;
        kind = rest[0];
        rest.remove_prefix(1);
        text = rest;
        return true;
    }

    // The sign is taken off the digits so that pad() can put zeros between them: "%05d" with -42
    // gives "-0042".
    std::string fill(const TextArgument& argument) const {
        if (kind == 's') {
            const std::string text = argument.toText();
            // For text, the precision is the greatest number of characters, not bytes, so no
            // character is cut in two.
            return pad("", precision < 0 ? text : std::string(firstCharacters(text, precision)), false);
        }
        std::string digits = std::string("diuxX").find(kind) == std::string::npos
                                 ? fraction(argument.toDouble())
                                 : integer(argument.toInt());
        std::string_view sign = plus ? "+" : "";
        if (digits.starts_with('-')) {
            sign = "-";
            digits.erase(0, 1);
        }
        return pad(sign, digits, zeros);
    }

private:
    // No text on a screen is wider than this; a downloaded "%999999999d" must not take the memory.
    static int takeNumber(std::string_view& text) {
        const std::size_t length = std::min(text.find_first_not_of("0123456789"), text.size());
        // leadingInt() stops at the largest int, so even a number too long for one ends up as 64.
        const int number = leadingInt(text.substr(0, length));
        text.remove_prefix(length);
        return std::min(number, 64);
    }

    // Here the precision is the least number of digits, the minus not counted: "%.3d" with -5
    // gives "-005". A negative number keeps its minus in hexadecimal too, so -255 gives "-ff".
    std::string integer(std::int64_t value) const {
        char text[24];
        const int base = kind == 'x' || kind == 'X' ? 16 : 10;
        std::string digits(text, std::to_chars(text, text + sizeof text, value, base).ptr);
        if (kind == 'X')
            std::ranges::transform(digits, digits.begin(), [](char c) { return c >= 'a' ? c - 32 : c; });
        const std::size_t start = digits.starts_with('-') ? 1 : 0;
        const std::size_t wanted = static_cast<std::size_t>(std::max(precision, 0)) + start;
        if (digits.size() < wanted) digits.insert(start, wanted - digits.size(), '0');
        return digits;
    }

    std::string fraction(double value) const {
        const int digits = precision < 0 ? 6 : precision;
        switch (kind) {
            case 'e':
            case 'E':
                return printed("%.*e", digits, value);
            case 'g':
            case 'G':
                return printed("%.*g", digits, value);
            default:
                return printed("%.*f", digits, value);
        }
    }

    // Blanks go before the sign, zeros after it, and with "-" blanks follow the text: 42 in "%+6d"
    // gives "   +42". As in printf, "-" overrides "0".
    std::string pad(std::string_view sign, const std::string& text, bool withZeros) const {
        // Counted in characters, so a letter of two bytes takes up one place.
        const int missing = width - countCharacters(text) - static_cast<int>(sign.size());
        const std::string filling(static_cast<std::size_t>(std::max(missing, 0)),
                                  withZeros && !left ? '0' : ' ');
        std::string padded(left || withZeros ? sign : std::string_view());
        if (!left) padded += filling;
        if (!left && !withZeros) padded += sign;
        padded += text;
        if (left) padded += filling;
        return padded;
    }
};

}  // namespace

std::int64_t TextArgument::toInt() const {
    if (const auto* number = std::get_if<double>(&m_value)) {
        // Beyond these the conversion would have no defined result.
        constexpr double limit = 9.2e18;
        // NaN is tested first, since the clamp would let it through. The limit lies a little below
        // 2^63, about 9.22e18.
        return std::isnan(*number) ? 0 : static_cast<std::int64_t>(std::clamp(*number, -limit, limit));
    }
    if (const auto* text = std::get_if<std::string>(&m_value)) return leadingInteger<std::int64_t>(*text);
    return std::get<std::int64_t>(m_value);
}

double TextArgument::toDouble() const {
    if (const auto* number = std::get_if<double>(&m_value)) return *number;
    if (const auto* text = std::get_if<std::string>(&m_value)) {
        const std::string_view digits = trim(*text);
        // Stays 0 unless a number is read into it.
        double value = 0;
        readDouble(digits.data(), digits.data() + digits.size(), value);
        return value;
    }
    return static_cast<double>(std::get<std::int64_t>(m_value));
}

std::string TextArgument::toText() const {
    if (const auto* number = std::get_if<double>(&m_value)) {
        char text[32];
        // The shortest digits that read back as the same double, so 0.1 gives "0.1"; 32 bytes are
        // enough for any of them.
        return std::string(text, std::to_chars(text, text + sizeof text, *number).ptr);
    }
    if (const auto* text = std::get_if<std::string>(&m_value)) return *text;
    return std::to_string(std::get<std::int64_t>(m_value));
}

// "%1% of %2%" with 3 and 10 gives "3 of 10". Arguments may be repeated or come in any order, and
// what they insert is not searched for places again.
std::string formatText(std::string_view text, const std::vector<TextArgument>& arguments) {
    std::string filled;
    while (!text.empty()) {
        const std::size_t start = text.find('%');
        filled += text.substr(0, start);
        if (start == std::string_view::npos) break;
        text.remove_prefix(start + 1);
        const std::size_t end = text.find_first_not_of("0123456789");
        // Not a place, as in "50% off": the sign is kept, and the search goes on right after it.
        if (end == std::string_view::npos || text[end] != '%') {
            filled += '%';
            continue;
        }
        const int number = leadingInt(text.substr(0, end));
        // No digits between the signs means "%%", a literal percent sign. A number without an
        // argument, such as "%0%", leaves nothing behind.
        if (end == 0)
            filled += '%';
        else if (number >= 1 && static_cast<std::size_t>(number) <= arguments.size())
            filled += arguments[static_cast<std::size_t>(number) - 1].toText();
        text.remove_prefix(end + 1);
    }
    return filled;
}

std::string formatPrintf(std::string_view text, const std::vector<TextArgument>& arguments) {
    std::string filled;
    auto argument = arguments.begin();
    while (!text.empty()) {
        const std::size_t start = text.find('%');
        filled += text.substr(0, start);
        if (start == std::string_view::npos) break;
        text.remove_prefix(start + 1);
        Place place;
        if (text.starts_with('%')) {
            filled += '%';
            text.remove_prefix(1);
        } else if (!place.take(text)) {
            // take() has removed nothing, so what follows the sign is copied as ordinary text in
            // the next rounds.
            filled += '%';
        } else if (argument != arguments.end()) {
            filled += place.fill(*argument++);
        }
    }
    return filled;
}

char32_t takeCharacter(std::string_view& text) {
    if (text.empty()) return 0;
    const int length = utf8Length(text.data(), text.data() + text.size());
    const auto lead = static_cast<unsigned char>(text[0]);
    // The mask keeps the payload bits of the lead byte. For "é", bytes C3 A9, length 2 gives the
    // mask 1F and so 3; the next byte adds six bits: 3 << 6 | 29 = E9, all in hexadecimal.
    char32_t character = length == 0 ? broken : length == 1 ? lead : lead & (0x7F >> length);
    for (int i = 1; i < length; ++i) character = character << 6 | (text[static_cast<std::size_t>(i)] & 0x3F);
    // A broken byte goes alone, so reading can resume at the very next one.
    text.remove_prefix(static_cast<std::size_t>(std::max(1, length)));
    return character;
}

int countCharacters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

// A count of zero or less gives an empty view, one beyond the end the whole text.
std::string_view firstCharacters(std::string_view text, int count) {
    std::string_view rest = text;
    for (; count > 0 && !rest.empty(); --count) takeCharacter(rest);
    return text.substr(0, text.size() - rest.size());
}

// Each broken byte becomes one "?", so the result is never longer than the text and the reserved
// space is enough.
std::string repairUtf8(std::string_view text) {
    std::string repaired;
    repaired.reserve(text.size());
    while (!text.empty()) {
        const std::string_view before = text;
        const char32_t character = takeCharacter(text);
        const std::size_t length = before.size() - text.size();
        // The character U+FFFD itself takes three bytes.
        if (character == broken && length == 1)
            repaired += '?';
        else
            repaired += before.substr(0, length);
    }
    return repaired;
}

std::string onOneLine(std::string_view text) {
    std::string line(text);
    // The byte must be unsigned: as negative chars, the bytes of characters beyond ASCII would be
    // below ' ' and be blanked. The length stays the same, so "\r\n" becomes two blanks.
    std::ranges::replace_if(
        line, [](unsigned char byte) { return byte < ' ' || byte == 0x7f; }, ' ');
    return line;
}

// Looks only at the first character that isn't blank, so XML counts as well.
bool isWebPage(std::string_view text) { return trim(text).starts_with('<'); }

// Works byte by byte and keeps only ASCII letters and digits: "a b" gives "a%20b", "é" gives
// "%C3%A9", and even "-" and "." are encoded.
std::string percentEncoded(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string encoded;
    for (const unsigned char c : text) {
        if ((c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'))
            encoded += static_cast<char>(c);
        else
            encoded.append({'%', digits[c / 16], digits[c % 16]});
    }
    return encoded;
}

// Each character of `separators` separates by itself, and empty pieces are left out: "a,,b," at
// "," gives "a" and "b".
std::vector<std::string> split(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces;
    for (std::size_t start = 0;
         (start = text.find_first_not_of(separators, start)) != std::string_view::npos;) {
        const std::size_t end = std::min(text.find_first_of(separators, start), text.size());
        pieces.emplace_back(text.substr(start, end - start));
        start = end;
    }
    return pieces;
}

bool hasBlank(std::string_view text) {
    while (!text.empty())
        if (isBlank(takeCharacter(text))) return true;
    return false;
}

std::string_view trim(std::string_view text) {
    // Both begin at the end, so a text that is empty or all blank gives an empty view. After that,
    // `first` stays at the first character that isn't blank and `last` moves behind each later
    // one; blanks in between remain.
    const char *first = text.data() + text.size(), *last = first;
    for (std::string_view rest = text; !rest.empty();) {
        const char* const at = rest.data();
        if (isBlank(takeCharacter(rest))) continue;
        first = std::min(first, at);
        last = rest.data();
    }
    return {first, static_cast<std::size_t>(last - first)};
}

std::string withSingleBlanks(std::string_view text) {
    std::string joined;
    for (bool wasBlank = false; !text.empty();) {
        const std::string_view before = text;
        const bool isNext = isBlank(takeCharacter(text));
        // The first blank of a run is kept as it is: tab and space become a tab. Runs at either
        // end shrink to one blank but don't vanish.
        if (!isNext || !wasBlank) joined += before.substr(0, before.size() - text.size());
        wasBlank = isNext;
    }
    return joined;
}

int leadingInt(std::string_view text) { return leadingInteger<int>(text); }

std::string classNameOf(const std::type_info& type) {
    int status = 0;
    // __cxa_demangle allocates its result with malloc, hence std::free.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    constexpr std::string_view Unnamed = "(anonymous namespace)::";
    // When demangling fails, the raw name serves instead.
    const std::string_view whole = status == 0 ? name.get() : type.name();
    const std::size_t unnamed = whole.find(Unnamed);
    // Drops everything through the unnamed namespace: "game::(anonymous namespace)::Door" gives
    // "Door", while "game::Door" stays whole. The copy is needed because `whole` may point into
    // `name`, which is freed on return.
    return std::string(whole.substr(unnamed == whole.npos ? 0 : unnamed + Unnamed.size()));
}
