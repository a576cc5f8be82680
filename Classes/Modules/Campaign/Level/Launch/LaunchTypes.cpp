/*
 * Holds one table row for each type of launch and answers from it what differs between them: where
 * it goes first, which battle it is, who fights, whether a helper joins and how to return without
 * a battle. Launch::of() finds the row by the "type" in the JSON object, and the page then works
 * with that row. firstTeam() turns the row's team into a lineup number, and completed() adds to
 * the object what the battle request needs. The goBack functions read their own keys from the same
 * object, so these have to survive the way through the pages.
 */
#include "Classes/Modules/Campaign/Level/Launch/LaunchTypes.h"

#include <algorithm>

#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

namespace {

// The two map routes that use this pass on all other keys of the launch, so the scene is still
// named but no stage is.
JsonValue withoutStage(JsonValue launch) {
    launch.remove("stage");
    return launch;
}

void toMap(const JsonValue& launch) { MLevel::showSceneStage(withoutStage(launch), true); }
void toDrift(const JsonValue& launch) {
    MDrift::showScene(launch["area"].asText(), launch["subArea"].asText());
}
void toGuard(const JsonValue&) { MGuild::showGuard(false); }
void toVersus(const JsonValue&) { MGuild::showVersus(); }
void toGuildMap(const JsonValue& launch) { MGuildMission::showGuildLevel(withoutStage(launch)); }
void toArena(const JsonValue&) { MArena::showArenaMain({}); }
void toBoard(const JsonValue& launch) { MChess::showChess(launch["chess_id"].asText(), false); }
void toTrial(const JsonValue&) { MTrialArena::instance()->showView({}, nullptr); }
void toTrialBoss(const JsonValue&) { MTrialArena::showBoss(1); }

// A launch whose "from" is "boss" returns to the boss named by "boss_id". Any other origin leads
// to the report.
void toSuperBoss(const JsonValue& launch) {
    if (launch["from"].textView() == "boss") return MSPBoss::showBoss(launch["boss_id"].asText(), launch);
    MSPBoss::showReport(launch);
}

// Serves all three tower rows, so each of those launches has to carry "floor" if the player is to
// return to it.
void toTower(const JsonValue& launch) { MTower::enter({.floor = launch["floor"].asInt()}); }

using Route = Launch::Route;
using Team = Launch::Team;
using Kind = Battle_Pattern;
// Names for the hasAssistant column, which would otherwise be a row of bare true and false.
constexpr bool helped = true, alone = false;

// clang-format off
constexpr Launch launches[] = {
    {Launch::Unknown,     Route::Own,        Kind::Campaign,       Team::Chosen, helped, toMap},
    {Launch::Stage,       Route::Map,        Kind::Campaign,       Team::Chosen, helped, toMap},
    {Launch::LimitStage,  Route::Map,        Kind::Campaign,       Team::Chosen, helped, toMap},
    {Launch::DriftBoss,   Route::Assistants, Kind::DriftBoss,      Team::Chosen, helped, toDrift,     "Piaoliu.fight_boss"},
    {Launch::GuildGuard,  Route::Own,        Kind::GuildDefend,    Team::Guild,  alone,  toGuard},
    {Launch::GuildVersus, Route::Own,        Kind::GuildVersus,    Team::Guild,  alone,  toVersus},
    {Launch::SuperBoss,   Route::Assistants, Kind::SuperBoss,      Team::Chosen, helped, toSuperBoss, "spboss.fight_boss"},
    {Launch::Arena,       Route::Confirm,    Kind::Arena,          Team::Arena,  alone,  toArena},
    {Launch::TowerFloor,  Route::Confirm,    Kind::TowerOwner,     Team::Chosen, alone,  toTower},
    {Launch::TowerRob,    Route::Confirm,    Kind::TowerOwner,     Team::Chosen, alone,  toTower},
    {Launch::TowerBoss,   Route::Assistants, Kind::TowerBoss,      Team::Chosen, helped, toTower},
    {Launch::ChessRobber, Route::Confirm,    Kind::ChessRobber,    Team::Chosen, alone,  toBoard},
    {Launch::ChessBoss,   Route::Assistants, Kind::ChessBoss,      Team::Chosen, helped, toBoard,     "Chess.fight_chess_boss"},
    {Launch::GuildStage,  Route::Own,        Kind::GuildStage,     Team::Chosen, helped, toGuildMap},
    {Launch::TrialFight,  Route::Own,        Kind::TrialFight,     Team::Trial,  alone,  toTrial},
    {Launch::TrialGuard,  Route::Own,        Kind::TrialDefend,    Team::Trial,  alone,  toTrialBoss},
    {Launch::TrialBoss,   Route::Assistants, Kind::TrialSuperBoss, Team::Trial,  helped, toTrialBoss},
};
// clang-format on

}  // namespace

// The search goes by the type field, so the order of the rows is free but for the first:
// launches[Unknown] is index 0 and must remain the Unknown row. A type without a row, say 99, gets
// that one, with its Own route and its way back to the map.
const Launch& Launch::of(const JsonValue& launch) {
    const auto found = std::ranges::find(launches, launch["type"].asInt(), &Launch::type);
    return found == std::end(launches) ? launches[Unknown] : *found;
}

// The switch has no default, so a compiler that checks enum switches can point out a Team added
// later without a case.
int Launch::firstTeam() const {
    switch (team) {
        case Team::Arena:
            return MFormation::ArenaTeam;
        case Team::Guild:
            return MFormation::GuildTeam;
        case Team::Trial:
            return 0;
        // Leaves the switch for the default formation below, which is where the player's paging
        // starts.
        case Team::Chosen:
            break;
    }
    return MFormation::defaultFormation();
}

// Works on its own parameter and returns it, so the caller has to use the result.
JsonValue Launch::completed(JsonValue launch, int lineup) const {
    launch.set("team", lineup);
    // Overwrites even an assistant that the launch already names. Where a helper may join, the key
    // is left as it came.
    if (!hasAssistant) launch.set("assistant", -1);
    if (isStage()) launch.set("clear", MLevel::isSceneClear(launch["scene"].asText()));
    // Rows without a command leave "fight_type" as the feature set it, if it did.
    if (fightCommand) launch.set("fight_type", fightCommand);
    // The drift needs a second command for after the fight, with the area and the sub-area as its
    // parameters. They are stored again under new keys, and the old ones stay because toDrift()
    // reads them on the way back.
    if (type == DriftBoss) {
        launch.set("fight_next", "Piaoliu.fight_boss_check");
        launch.set("params1", launch["area"]);
        launch.set("params2", launch["subArea"]);
    }
    return launch;
}
