#pragma once

#include <string>

// What a channel's plugin gives the game on a phone, for a person at a desk: a store that takes no money, and
// a login by the stand-in server's user center. The game can't tell it from a real one. Adds the driver's
// step `store`.
void openTestStore(const std::string& userCenter);
