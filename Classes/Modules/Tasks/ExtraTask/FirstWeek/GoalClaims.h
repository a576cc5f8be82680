#pragma once

#include <vector>

#include "Classes/Widgets/Awards/ClaimRow.h"

// The goals of the first week as rows of a list.
std::vector<Claim> claimsOfGoals();
// Once the week is over the player is told so, and nothing is sent.
void claimGoal(const std::string& id, ForView<> claimed);
