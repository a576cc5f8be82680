#pragma once

#include <string_view>

// Closing punctuation stays on the line of what it follows, opening punctuation on that of what it leads.
// Words of letters and numbers stay whole: their halves would read as others.
inline bool clingTogether(char32_t before, char32_t after) {
    constexpr std::u32string_view opening = U"（「『【《〈“‘([{";
    constexpr std::u32string_view closing = U"。，、！？：；）」』】》〉”’…～,.!?:;)]}%％ー々";
    const auto isOfWord = [](char32_t character) {
        return (character >= U'0' && character <= U'9') || (character >= U'A' && character <= U'Z') ||
               (character >= U'a' && character <= U'z') || (character >= 0xc0 && character < 0x2000);
    };
    return opening.find(before) != opening.npos || closing.find(after) != closing.npos ||
           (isOfWord(before) && isOfWord(after));
}
