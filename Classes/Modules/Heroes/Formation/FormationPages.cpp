#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Formation/VFormation.h"
#include "Classes/Modules/Heroes/Formation/VFormationCombination.h"
#include "Classes/Modules/Heroes/Formation/VFormationSelection.h"

void MFormation::showView(const JsonValue& parameters, View*) {
    if (const auto page = VFormation::createFromCCB()) page->runScene(parameters);
}

void MFormation::pushView(const JsonValue& parameters) {
    if (const auto page = VFormation::createFromCCB()) page->pushScene(parameters, true);
}

void MFormation::showSelection(const JsonValue& parameters) {
    if (const auto page = VFormationSelection::createFromCCB()) page->pushScene(parameters, true);
}

void MFormation::showCombination(int team) {
    const auto page = VFormationCombination::createFromCCB();
    if (page) team >= 0 || team == TrialTeam ? page->pushScene(team, true) : page->runScene(team);
}
