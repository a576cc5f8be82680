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
// often as wanted; one without an argument stays empty. "%%" is a per cent sign. An unfinished place at
// the end is dropped.
std::string formatText(std::string_view text, const std::vector<TextArgument>& arguments);

// Fills a template written for printf ("%02d:%02d", "%s", "%.1f%%"), wherever it came from: each place
// takes the next argument, turned into the kind that it asks for. One without an argument stays empty;
// what is no place is copied.
std::string formatPrintf(std::string_view text, const std::vector<TextArgument>& arguments);

// UTF-8. Takes the first character off the text. A byte that belongs to none reads as U+FFFD.
char32_t takeCharacter(std::string_view& text);
int countCharacters(std::string_view text);
std::string_view firstCharacters(std::string_view text, int count);
// Every byte that belongs to no character becomes a question mark.
std::string repairUtf8(std::string_view text);

// The pieces between any of the separators; empty ones are left out.
std::vector<std::string> split(std::string_view text, std::string_view separators);
std::string_view trim(std::string_view text);
// "12 hours" reads as 12, "hours" as 0; what is too large as the nearest integer.
int leadingInt(std::string_view text);

// The name of a class as it stands in the sources.
std::string classNameOf(const std::type_info& type);
