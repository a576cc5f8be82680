/*
 * Resolves a kind's lineup: AnyTeam asks MFormation, other negatives become 0.
 */
#include "Classes/Battle/BattleKind.h"

#include <algorithm>

#include "Classes/Modules/Heroes/Formation/MFormation.h"

int BattleKind::firstTeam() const {
    return team == AnyTeam ? MFormation::defaultFormation() : std::max(team, 0);
}
