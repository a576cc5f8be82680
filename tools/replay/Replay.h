#pragma once

#include <functional>

#include "engine/core/JsonValue.h"

// Plays one wave to its end, without a player: for looking into a battle that a server disputes.
// docs/battle.md describes the case and the report.
JsonValue replay(const JsonValue& battleCase, const std::function<void(const std::string&)>& log = {});
