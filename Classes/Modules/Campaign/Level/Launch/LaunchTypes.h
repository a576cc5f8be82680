#pragma once

#include "Classes/Battle/Rules/Kinds.h"
#include "engine/core/JsonValue.h"

// The sixteen ways into a battle. A feature hands on a JSON object, the launch, whose "type" says which it
// is; the pages on the way ask its row here for whatever differs between them.
struct Launch {
    enum Type {
        Unknown,
        Stage,
        LimitStage,
        DriftBoss,
        GuildGuard,
        GuildVersus,
        SuperBoss,
        Arena,
        TowerFloor,
        TowerRob,
        TowerBoss,
        ChessRobber,
        ChessBoss,
        GuildStage,
        TrialFight,
        TrialGuard,
        TrialBoss
    };
    // What MLevel::showView() opens for it. Own: nothing, the feature goes its way by itself.
    enum class Route { Map, Assistants, Confirm, Own };
    // Who fights: one of the four lineups that the player may page through, or one kept for the purpose.
    enum class Team { Chosen, Arena, Guild, Trial };

    Type type;
    Route route;
    Battle_Pattern battleKind;
    Team team;
    bool hasAssistant;
    void (*goBack)(const JsonValue& launch);  // To the feature, without a battle.
    const char* fightCommand = nullptr;       // Where the launch itself has to name it.

    static const Launch& of(const JsonValue& launch);

    // Whether it names a "scene" and a "stage".
    bool isStage() const { return type == Stage || type == LimitStage || type == GuildStage; }
    // The lineup that the page before the battle begins with, unless the launch names its "team".
    int firstTeam() const;
    // With all that the battle's request needs beside what the feature gave.
    JsonValue completed(JsonValue launch, int lineup) const;
};
