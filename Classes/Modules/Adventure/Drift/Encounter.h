#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// What the player meets on the walk through a sub-area.
struct Encounter {
    enum Kind {
        Walk,
        Award,
        AreaAward,
        GoOn,
        Chest,
        ChestOpened,
        BoxGame,
        BoxReveal,
        BoxResult,
        FeverReady,
        FeverTime,
        Commission,
        Boss,
        SPBoss,
        Idle,
        GoOnLater,
        SubAreaComplete
    };
    using Id = const std::string&;

    Kind kind = Walk;
    int step = 0;  // So many were taken; the figure walks them when the encounter is over.
    JsonValue award;
    std::string task;

    // What waits for whoever enters. AreaAward has yet to be asked for.
    static Kind atEntry(Id area, Id subArea);
    // What follows when one is over. `figureStep` is where the figure will stand when it has caught up.
    static Kind next(Id area, Id subArea, int figureStep);
    // Of a reply that the model has taken; `held` are the commissions from before it.
    static Encounter ofStep(Id area, Id subArea, const JsonValue& data, const JsonValue& held);
};
