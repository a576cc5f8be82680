#pragma once

#include "Classes/Battle/Rules/Kinds.h"

// How one kind of battle differs from the others on the screen and towards the server. What decides a
// number is in rules::KindRules.
struct BattleKind {
    // What follows a wave.
    enum class Ending {
        Waves,      // The server checks it and sends the next.
        DriftBoss,  // The server checks it; an item buys another try.
        TowerBoss,  // The server checks it.
        Guard,      // The server checks it; the top panel asks for the next boss.
        Duel,       // The fight reply has told the outcome.
        Stamp,      // The same; a beaten boss is stamped.
    };
    enum class Title { Start, Boss, BossOnLastWave };

    static const BattleKind& of(Battle_Pattern kind);

    Ending ending;
    Title title;
    const char* speedKey;    // In the device's settings; empty: no speed is kept.
    const char* logFile;     // Empty: the level's name.
    const char* logHeader;   // The same.
    const char* levelName;   // Empty: stage and wave.
    const char* background;  // Empty: the launch decides.
    bool dropsGifts = false;
    bool leavesWhenRefused = false;  // Else the player stays where the battle was launched.
};
