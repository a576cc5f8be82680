#pragma once

#include <cstddef>
#include <string_view>

// How many characters Lua compares at most when it looks for a pattern in a text of this length. No step of
// a script counts that work, so it is judged beforehand.
double workOfLuaPattern(std::string_view pattern, std::size_t length);
