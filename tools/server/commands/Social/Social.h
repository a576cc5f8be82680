#pragma once

#include <string>

#include "tools/server/Turn.h"

namespace standin {

// What the district's commands share, and what fights need of it.

bool isFriendOf(const Turn& turn, std::string_view uid);
std::vector<std::string> friendsOf(const Turn& turn);
// A hero's values, with what the dish in effect adds.
JsonValue withDish(const Turn& turn, JsonValue values);

}  // namespace standin
