#pragma once

#include <functional>

#include "Classes/Battle/BattleKind.h"
#include "tools/driver/Driver.h"

// `battle KIND {json}` starts a battle of the kind 0 to 14 as its room would; the json changes whom it is
// against. `battle KIND lineup {json}` and `battle KIND helpers {json}` begin at the pages before it.
// `fight won|lost 600` waits, at most so many seconds, until a wave has ended that way.
// `ready 2 60` waits until the hero at that position may cast its ultimate, `ready team 60` for the team
// skill.
void addBattleSteps();

// Whom `battle` fights is the server's to say.
struct BattleFoe {
    BattleLaunch launch;    // Without a kind there is none.
    Driver::Run readiness;  // Done when the client knows of this foe.
};
void setFoes(std::function<BattleFoe(int kind)> foeOfKind);
