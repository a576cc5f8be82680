#pragma once

#include <charconv>

// std::from_chars for numbers with a fraction, which the library of phones' compilers lacks. Takes no
// infinity. In any language of the process a point is a point.
std::from_chars_result readDouble(const char* begin, const char* end, double& value);
