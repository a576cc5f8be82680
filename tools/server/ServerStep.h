#pragma once

#include <string>

namespace standin {

class Server;

// The steps `server` and `player` of scripted runs, and the foes of `battle`.
void addServerSteps(Server& server);

// Past the logo and the login, into the game as a prepared player. False when there is none of that name.
bool enterAsPrepared(Server& server, const std::string& pattern);

}  // namespace standin
