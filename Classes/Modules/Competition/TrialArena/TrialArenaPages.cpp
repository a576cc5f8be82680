#include "Classes/Modules/Competition/TrialArena/Lineup/VTrialArenaFormation.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Competition/TrialArena/VTrialArena.h"
#include "Classes/Modules/Competition/TrialArena/VTrialArenaBoss.h"

void MTrialArena::showView(const JsonValue&, View*) {
    enter([] {
        if (const auto page = VTrialArena::createFromCCB()) page->runScene();
    });
}

void MTrialArena::showBoss(int tab) {
    enter([tab] {
        if (const auto page = VTrialArenaBoss::createFromCCB()) page->runScene(tab);
    });
}

void MTrialArena::showFormation(const JsonValue& parameters) {
    if (const auto page = VTrialArenaFormation::createFromCCB()) page->runScene(parameters);
}
