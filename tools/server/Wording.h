#pragma once

#include <string>

#include "engine/core/JsonValue.h"

namespace standin {

// A reply as a server by other hands might write it: empty maps as [], maps numbered from 0 as lists, truth
// as 0 and 1, all but ASCII as \u, members in another order, and some that nobody knows.
std::string reworded(const JsonValue& reply);

}  // namespace standin
