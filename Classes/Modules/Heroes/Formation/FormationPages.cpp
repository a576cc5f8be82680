/*
 * Opens the lineup page, its hero picker and its combination page. Parameters travel as JSON, and
 * a way back or a battle goes along where the page has to return there.
 */
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Formation/VFormation.h"
#include "Classes/Modules/Heroes/Formation/VFormationCombination.h"
#include "Classes/Modules/Heroes/Formation/VFormationSelection.h"
#include "Classes/ViewBase/OpenView.h"

void MFormation::openPage(const JsonValue& parameters, View*) { runPage<VFormation>(parameters); }

void MFormation::show(const JsonValue& parameters, const WayBack& back) {
    runPage<VFormation>(parameters, back);
}

void MFormation::showFor(const BattleLaunch& launch, int slot) {
    // A copy, so the launch keeps its own parameters.
    JsonValue parameters = launch.parameters;
    parameters.set("team", launch.team);
    parameters.set("index", slot);
    runPage<VFormation>(parameters, launch);
}

void MFormation::showSelection(const JsonValue& parameters) {
    pushPage<VFormationSelection>(parameters, true);
}

void MFormation::showCombination(int team) {
    // NoTeam, -1, replaces the running page; TrialTeam, -2, is pushed like the real teams.
    team >= 0 || team == TrialTeam ? pushPage<VFormationCombination>(team, true)
                                   : runPage<VFormationCombination>(team);
}
