/*
 * Hands out the one MGameServer that the session manages.
 */
#include "Classes/Modules/GameServer/MGameServer.h"

#include "Classes/ModuleBase/Session.h"

MGameServer* MGameServer::instance() { return Session::manager<MGameServer>(); }
