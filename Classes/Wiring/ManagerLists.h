#pragma once

#include <vector>

#include "Classes/Modules/Entry/GameServer/MUpdate.h"

// The one place that knows every manager, and the three orders in which they are asked. The start-up hands
// the lists to those who walk them. A new manager is named in each list that concerns it.
struct ManagerLists {
    // Each takes its part of a reply.
    static void merge(const JsonValue& data, bool isWholeRecord = false);
    static void logOut();                               // Each forgets the player.
    static std::vector<MUpdate::Dependency> loading();  // Who reads tables; null for those without.
};
