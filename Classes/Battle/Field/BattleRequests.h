#pragma once

#include "Classes/Battle/Scene/BattleLaunch.h"

class BattleManager;

// The commands of all kinds of battle, from the launch and the wave that the manager holds. Which number
// travels as a text and which as an integer is the server's choice.
namespace battleRequest {

// A guard is told how the last wave before it went.
JsonValue opening(const BattleLaunch& launched, Battle_Result lastResult);
// Reports the wave that is over. Null where the fight reply has told the outcome.
JsonValue check(const BattleManager& battle);
// A guard's next boss, or the same one again.
JsonValue nextGuard(const BattleManager& battle);
JsonValue revive();
// A drift boss once more, paid with an item.
JsonValue retryWithItem(const BattleManager& battle);

}  // namespace battleRequest
