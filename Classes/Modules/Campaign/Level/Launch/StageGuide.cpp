/*
 * Decides from the tutorial's step, the forced drift and the number of open stages whether the
 * pages before a battle guide the player, and with which text.
 */
#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

bool StageGuide::isFirstVisit() { return MTutorial::step() == MTutorial::CombinationStep; }

bool StageGuide::isFirstStage() { return isFirstVisit() || MTutorial::step() == MTutorial::FirstStageStep; }

bool StageGuide::isDue() {
    return isFirstStage() || (MTutorial::isForcingDrift() && !MTutorial::isDriftStart());
}

const char* StageGuide::textKey(const char* first, const char* second, const char* later) {
    if (isFirstStage()) return first;
    // Counts in the first scene of the first world.
    return MLevel::countOfStage(MLevel::sceneAtIndex(MLevel::worldAtIndex(0), 0)) == 2 ? second : later;
}
