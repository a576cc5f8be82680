#pragma once

#include "Classes/Battle/Rules/Kinds.h"
#include "engine/core/JsonValue.h"

// What a room has asked for. It travels with the request, and becomes BattleManager's only when its battle
// opens: until then an older battle may still lie under the page, and keeps its own.
struct BattleLaunch {
    Battle_Pattern kind = Battle_Pattern::Campaign;
    JsonValue parameters;
};
