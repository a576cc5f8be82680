#pragma once

#include <string>

#include "Classes/Battle/Rules/Kinds.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Ref.h"

class BattleManager;
class BattleScene;
class BattleTop;
struct BattleKind;

// A battle that a room asks for. On the way there the player chooses a lineup and a helper. It becomes
// BattleManager's only when its scene opens: until then an older battle may lie under the page, and keeps its
// own.
struct BattleLaunch {
    const BattleKind* kind = nullptr;
    JsonValue parameters;   // The room's own: whom to fight, and the way back.
    int team = -1;          // The lineup; -1 until one is chosen.
    std::string assistant;  // Their uid, if anybody helps.

    const JsonValue& operator[](std::string_view name) const { return parameters[name]; }
    std::string text(std::string_view name) const { return parameters[name].asText(); }
    int number(std::string_view name) const { return parameters[name].asInt(); }
    int teamNumber() const { return team + 1; }  // As the server counts.
};

// What the room is told in the end.
struct BattleEnd {
    enum Outcome { Unfought, Left, Won, Lost };

    Outcome outcome = Left;
    JsonValue reply;       // That told the outcome.
    bool hadLoot = false;  // It was shown card by card.
};

// One kind of battle. The room that wants it describes it in a constant of its manager, and hands that on
// with the launch; nobody else knows of it. What decides a number on the field are the rules, which a new
// kind shares with an old one: that is its `pattern`. Lessons and results that belong to a single kind ask
// for it too.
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
    struct Log {
        const char *file = "", *header = "", *level = "";  // Empty: by stage and wave.
    };
    static constexpr int AnyTeam = -1;  // One of those that the player may page through.

    int firstTeam() const;

    Battle_Pattern pattern;
    Ending ending;
    Title title = Title::BossOnLastWave;

    // --- Who fights
    int team = AnyTeam;
    bool hasAssistant = false;
    const char* (*whyTeamIsFixed)() = nullptr;  // Null: the player may still change it.

    // --- What is sent
    JsonValue (*opening)(const BattleLaunch& launch);
    JsonValue (*check)(const BattleManager& battle) = nullptr;  // Reports a wave.
    JsonValue (*again)(const BattleManager& battle) = nullptr;  // Another try, or a guard's next boss.

    // --- Where it leads
    void (*leave)(const BattleLaunch& launch, const BattleEnd& end);
    bool leavesWhenRefused = false;  // Else the player stays where the battle was launched.

    // --- How it looks
    const char* background = "";
    std::string (*chooseBackground)(const BattleLaunch& launch) = nullptr;
    Ref<BattleTop> (*top)(BattleScene& scene) = nullptr;  // Without one, the campaign's.
    bool dropsGifts = false;
    const char* speedKey = "";  // In the device's settings; empty: no speed is kept.
    Log log = {};
};
