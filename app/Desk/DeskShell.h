#pragma once

#include <string>

// What a phone's shell gives the game, for a person at a desk: a channel plugin whose store takes no money
// and whose user center is the stand-in server's, and sharing into a folder. The game can't tell it from a
// real one. Adds the driver's steps `store` and `channel`.
void setUpDeskShell(const std::string& userCenter);
