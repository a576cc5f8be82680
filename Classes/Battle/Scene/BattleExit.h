#pragma once

#include <string>

#include "Classes/Battle/Scene/BattleLaunch.h"

// What the room that launched a battle is told of it. Empty for one that was left or refused.
struct BattleEnd {
    enum Outcome { Left, Won, Lost };

    Outcome outcome = Left;
    JsonValue reply;       // That told the outcome.
    bool hadLoot = false;  // Then the guild's map is told the stage once more.
};

// Ends the battle that BattleManager holds, and opens the page that follows its kind, or else the city: a
// room may ask the server first, and needn't care for what happens when that fails.
void leaveBattle(const BattleEnd& end = {});
// Only the page: for a launch that has led to no battle.
void showPageAfter(const BattleLaunch& launched, const BattleEnd& end = {});
// The city opens should the running page still be there when all requests have ended, and the dialogs that
// come from now on have closed.
void leaveSurely();

// What to tell the player of a reply with an error that nobody has shown.
std::string textOfRefusal(const JsonValue& reply);
