#pragma once

#include <string>

// A count for a narrow place, in at most five characters' room: 9999, then 1.23万, 12.3万, 1234万 and 1.23亿.
// It is rounded down, so that it never promises more than there is. A label of a scene file that has
// "figures=120" writes its figures so where they would be wider than that.
std::string shortCount(long long count);

// For prices: short where that says just as much, as 8万 and 100万, but 12345.
std::string exactCount(long long count);
