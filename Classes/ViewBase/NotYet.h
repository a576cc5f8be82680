#pragma once

#include <string>

// Stands for a page of a room that isn't built: notYet("漂流") says so to the player and the log, and the
// page that runs stays usable.
void notYet(const std::string& room);
