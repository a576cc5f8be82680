#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"

// Asks, under the wearer's head, whether something is to be taken from another hero. The question has places
// for that hero's stars and name.
void askToTakeFrom(const std::string& wearer, const std::string& question, ForView<> agreed);
