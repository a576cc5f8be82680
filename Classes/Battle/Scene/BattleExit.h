#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// What the room that launched a battle is told of it. Empty for one that was left or refused.
struct BattleEnd {
    enum Outcome { Left, Won, Lost };

    Outcome outcome = Left;
    JsonValue reply;       // That told the outcome.
    bool hadLoot = false;  // Then the guild's map is told the stage once more.
};

// Ends the battle that BattleManager holds, and opens the page that follows its kind.
void leaveBattle(const BattleEnd& end = {});

// What to tell the player of a reply with an error that nobody has shown.
std::string textOfRefusal(const JsonValue& reply);
