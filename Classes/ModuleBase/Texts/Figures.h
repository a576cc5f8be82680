#pragma once

#include <string>

// A count for a narrow place, in at most five characters' room: 99999, then 12.3万, 1234万 and 1.2亿. It is
// rounded down, so that it never promises more than there is.
std::string shortCount(long long count);
