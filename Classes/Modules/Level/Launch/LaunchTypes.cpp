/*
 * Holds one row for each way into a battle and finds the row for a launch by its "type". Pages
 * read the route, team and assistant from that row instead of testing the type themselves, so a
 * new way into battle needs a value in the enum and a row here.
 */
#include "Classes/Modules/Level/Launch/LaunchTypes.h"

#include <algorithm>

namespace {

using Route = Launch::Route;
using Team = Launch::Team;
constexpr bool helped = true, alone = false;

// The fields stand in the order of the struct. A row without a command leaves fightCommand null. A
// battle kind doesn't identify a row: TowerFloor and TowerRob share 9.
constexpr Launch launches[] = {
    {Launch::Stage, Route::Map, 0, Team::Chosen, helped},
    {Launch::LimitStage, Route::Map, 0, Team::Chosen, helped},
    {Launch::DriftBoss, Route::Assistants, 1, Team::Chosen, helped, "Piaoliu.fight_boss"},
    {Launch::GuildGuard, Route::Own, 2, Team::Guild, alone},
    {Launch::GuildVersus, Route::Own, 14, Team::Guild, alone},
    {Launch::SuperBoss, Route::Assistants, 5, Team::Chosen, helped, "spboss.fight_boss"},
    {Launch::Arena, Route::Confirm, 4, Team::Arena, alone},
    {Launch::TowerFloor, Route::Confirm, 9, Team::Chosen, alone},
    {Launch::TowerRob, Route::Confirm, 9, Team::Chosen, alone},
    {Launch::TowerBoss, Route::Assistants, 8, Team::Chosen, helped},
    {Launch::ChessRobber, Route::Confirm, 6, Team::Chosen, alone},
    {Launch::ChessBoss, Route::Assistants, 7, Team::Chosen, helped, "Chess.fight_chess_boss"},
    {Launch::GuildStage, Route::Own, 10, Team::Chosen, helped},
    {Launch::TrialFight, Route::Own, 11, Team::Trial, alone},
    {Launch::TrialGuard, Route::Own, 12, Team::Trial, alone},
    {Launch::TrialBoss, Route::Assistants, 13, Team::Trial, helped},
};

}  // namespace

const Launch& Launch::of(const JsonValue& launch) {
    // Static, so that the reference handed out stays valid. Its type 0 is no value of the enum,
    // and its route Own makes showView() open nothing.
    static constexpr Launch unknown;
    const auto found = std::ranges::find(launches, launch["type"].asInt(), &Launch::type);
    return found == std::end(launches) ? unknown : *found;
}
