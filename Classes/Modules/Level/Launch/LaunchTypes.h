#pragma once

#include "engine/core/JsonValue.h"

// The sixteen ways into a battle. A feature hands on a JSON object, the launch, whose "type" says which it
// is; the pages on the way ask its row here for whatever differs between them.
struct Launch {
    enum Type {
        Stage = 1,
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

    int type = 0;
    Route route = Route::Own;
    int battleKind = -1;
    Team team = Team::Chosen;
    bool hasAssistant = true;
    const char* fightCommand = nullptr;  // Where the launch itself has to name it.

    // Of an unknown type: a row that leads into no battle.
    static const Launch& of(const JsonValue& launch);

    // Whether it names a "scene" and a "stage".
    bool isStage() const { return type == Stage || type == LimitStage || type == GuildStage; }
};
