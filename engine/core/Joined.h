#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

// The pieces as one text, made in one go: a chain of + grows its text again and again.
inline std::string joined(std::initializer_list<std::string_view> pieces) {
    std::size_t length = 0;
    for (const std::string_view piece : pieces) length += piece.size();
    std::string text;
    text.reserve(length);
    for (const std::string_view piece : pieces) text += piece;
    return text;
}
