// What the player might improve, asked without a defeat.
#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/fights/Terms.h"

namespace standin {

namespace {

void tellTeamScore(Turn& turn) {
    turn.tell("team_score", scoresOfCorps(turn, corpsOf(turn, defaultTeamOf(turn))));
}

const Commands scoreCommands = {{"Zerizur.get_team_score", tellTeamScore}};

}  // namespace

}  // namespace standin
