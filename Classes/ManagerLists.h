#pragma once

#include <vector>

class Module;

// The one place that knows every manager, and the three orders in which they are asked. One that isn't built
// yet keeps its place, as null. The start-up hands the lists to those who walk them.
struct ManagerLists {
    static std::vector<Module*> merging();     // Who takes their part of a reply.
    static std::vector<Module*> loading();     // Who reads tables; MTitle twice.
    static std::vector<Module*> loggingOut();  // Who forgets the player.
};
