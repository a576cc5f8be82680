#pragma once

#include <cstdint>
#include <string_view>

// What one of Lua's pattern functions is about to do.
struct LuaSearch {
    std::string_view text;
    std::string_view pattern;
    std::size_t start = 0;
    bool isPlain = false;     // No character of the pattern is special.
    bool isAnchored = false;  // At the start only. The pattern is given without its "^".
    bool findsAll = false;
};

// How many characters Lua will compare, or more than `most`. No step of a script counts that work and nothing
// can interrupt it, so the search is rehearsed here first.
std::int64_t workOf(const LuaSearch& search, std::int64_t most);
