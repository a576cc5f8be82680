#pragma once

#include <string_view>

// Closing punctuation stays on the line of what it follows, opening punctuation on that of what it leads.
// A number stays whole: its halves would read as others.
inline bool clingTogether(char32_t before, char32_t after) {
    constexpr std::u32string_view opening = U"（「『【《〈“‘([{";
    constexpr std::u32string_view closing = U"。，、！？：；）」』】》〉”’…～,.!?:;)]}%％ー々";
    const auto isDigit = [](char32_t character) { return character >= U'0' && character <= U'9'; };
    return opening.find(before) != opening.npos || closing.find(after) != closing.npos ||
           (isDigit(before) && isDigit(after));
}
