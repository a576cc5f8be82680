#pragma once

#include <vector>

#include "Classes/Modules/GameServer/MUpdate.h"

// The one place that knows every manager, and the three orders in which they are asked. The start-up hands
// the lists to those who walk them. Building a manager means one line here.
struct ManagerLists {
    static std::vector<Module*> merging();              // Who takes their part of a reply.
    static std::vector<Module*> loggingOut();           // Who forgets the player.
    static std::vector<MUpdate::Dependency> loading();  // Who reads tables; null for those not built yet.
};
