#pragma once

#include <string>

class StandInServer;

// The steps `server` and `player` of scripted runs, and the foes of `battle`.
void addServerSteps(StandInServer& server);

// Past the logo and the login, into the game as a prepared player. False when there is none of that name.
bool enterAsPrepared(StandInServer& server, const std::string& pattern);
