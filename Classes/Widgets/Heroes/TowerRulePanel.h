#pragma once

#include <string>

#include "engine/At.h"

// Shows whom the lord of a tower's floor lets fight there: up to three careers, natures, grades or heroes.
// They blink while the lineup doesn't keep the rule: call it again when that has changed.
void showTowerRule(At panel, const std::string& rule, int team);
// The same without a lineup, and with the rule in words on the label with the tag 11.
void describeTowerRule(At panel, const std::string& rule);
