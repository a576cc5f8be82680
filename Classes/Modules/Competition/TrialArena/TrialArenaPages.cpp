/*
 * Opens the trial arena's pages. The ladder and the boss page run only in the callback of enter,
 * on fresh data; the formation page opens at once on the lineup already held.
 */
#include "Classes/Modules/Competition/TrialArena/Lineup/VTrialArenaFormation.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Competition/TrialArena/VTrialArena.h"
#include "Classes/Modules/Competition/TrialArena/VTrialArenaBoss.h"
#include "Classes/ViewBase/OpenView.h"

void MTrialArena::openPage(const JsonValue&, View*) {
    enter([] { runPage<VTrialArena>(); });
}

void MTrialArena::showBoss(int tab) {
    enter([tab] { runPage<VTrialArenaBoss>(tab); });
}

void MTrialArena::showFormation(int slot, const WayBack& back) {
    runPage<VTrialArenaFormation>(JsonValue::object({{"index", slot}}), back);
}
