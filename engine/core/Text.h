#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

// One value for a template: a text, an integer or a number with a fraction.
class TextArgument {
public:
    TextArgument(std::integral auto value) : m_value(static_cast<std::int64_t>(value)) {}
    TextArgument(double value) : m_value(value) {}
    TextArgument(std::string value) : m_value(std::move(value)) {}
    TextArgument(std::string_view value) : m_value(std::string(value)) {}
    TextArgument(const char* value) : m_value(std::string(value)) {}

    std::int64_t toInt() const;
    double toDouble() const;
    std::string toText() const;

private:
    std::variant<std::int64_t, double, std::string> m_value;
};

// formatText("%1%年%2%月", {2015, 3}): each place takes the argument of its number, in any order and as
// often as wanted; one without an argument stays empty. "%%" is a per cent sign, and so is one that begins no
// place, as in "50% more".
std::string formatText(std::string_view text, const std::vector<TextArgument>& arguments);

// Fills a template written for printf ("%02d:%02d", "%s", "%.1f%%"), wherever it came from: each place
// takes the next argument, turned into the kind that it asks for. One without an argument stays empty;
// what is no place is copied.
std::string formatPrintf(std::string_view text, const std::vector<TextArgument>& arguments);

// Bytes of the UTF-8 character that starts here; 0 when it is broken. Inline, for whoever reads megabytes.
inline int utf8Length(const char* at, const char* end) {
    const auto byte = [&](int i) { return static_cast<unsigned char>(at[i]); };
    const unsigned lead = byte(0);
    if (lead < 0x80) return 1;
    const int length = lead >= 0xf0 ? 4 : lead >= 0xe0 ? 3 : 2;
    if (lead < 0xc2 || lead > 0xf4 || end - at < length) return 0;
    for (int i = 1; i < length; ++i)
        if ((byte(i) & 0xc0) != 0x80) return 0;
    const bool overlong = (lead == 0xe0 && byte(1) < 0xa0) || (lead == 0xf0 && byte(1) < 0x90);
    const bool surrogate = lead == 0xed && byte(1) >= 0xa0;
    return overlong || surrogate || (lead == 0xf4 && byte(1) >= 0x90) ? 0 : length;
}
// Takes the first character off the text. A byte that belongs to none reads as U+FFFD.
char32_t takeCharacter(std::string_view& text);
int countCharacters(std::string_view text);
std::string_view firstCharacters(std::string_view text, int count);
// Every byte that belongs to no character becomes a question mark.
std::string repairUtf8(std::string_view text);

// Without the byte order mark that some editors put in front of a text.
inline std::string_view withoutMark(std::string_view text) {
    return text.substr(text.starts_with("\uFEFF") ? 3 : 0);
}

// What a stranger wrote, such as a name: line breaks and other control characters become blanks, so that it
// can't pass for anything but its own line.
std::string onOneLine(std::string_view text);

// Is it a page for people? A hotel's network gives one in place of whatever was asked for, often below empty
// lines.
bool isWebPage(std::string_view text);

// For forms and addresses: every byte but letters and digits becomes "%2F" and the like.
std::string percentEncoded(std::string_view text);

// The pieces between any of the separators; empty ones are left out.
std::vector<std::string> split(std::string_view text, std::string_view separators);
inline bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
// Blanks are of any width, also of none.
std::string_view trim(std::string_view text);
std::string withSingleBlanks(std::string_view text);
bool hasBlank(std::string_view text);  // What a name must not have.
// "12 hours" reads as 12, "hours" as 0; what is too large as the nearest integer.
int leadingInt(std::string_view text);

// The name of a class as it stands in the sources.
std::string classNameOf(const std::type_info& type);
