#pragma once

#include <string_view>

// Closing punctuation stays on the line of what it follows, opening punctuation on that of what it leads.
inline bool clingTogether(char32_t before, char32_t after) {
    constexpr std::u32string_view opening = U"（「『【《〈“‘([{";
    constexpr std::u32string_view closing = U"。，、！？：；）」』】》〉”’…～,.!?:;)]}%％ー々";
    return opening.find(before) != opening.npos || closing.find(after) != closing.npos;
}
