#pragma once

#include "Classes/Battle/BattleKind.h"

// Ends the battle that BattleManager holds, and tells its room. Should the running page still be there when
// all requests have ended and the room's dialogs have closed, the city opens: a room may ask the server
// first, and needn't care for what happens when that fails.
void leaveBattle(const BattleEnd& end = {});
