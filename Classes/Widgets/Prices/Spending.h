#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/ForView.h"

// Asks before diamonds are spent, and shows how many the player has.
void confirmSpending(const std::string& body, std::function<void()> yes);
inline void confirmSpending(const std::string& body, ForView<> yes) {
    confirmSpending(body, std::function<void()>(yes));
}
