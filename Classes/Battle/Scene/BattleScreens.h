#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "engine/core/JsonValue.h"

class BattleScene;

// The screens around a battle, as the battle opens them: its stories, its guides and its results. Each
// result leads on by itself, in the end through leaveBattle().
namespace battleScreens {

// What a result screen gets.
struct Result {
    JsonValue launch;
    JsonValue reply;   // That told the outcome.
    JsonValue fought;  // That brought the last wave.
};

// Of the stage or the drift boss. `then` runs at once where there is none.
void tellStory(BattleScene& scene, bool isEnding, ForView<> then);
// A guide's dialogue, which ends in a BattleEvent. False when it can't be shown.
bool showGuide(BattleScene& scene, const JsonValue& talk);

void showComic();
void showLevelWon(const Result& result);
void showDuelWon(const Result& result);
// Over the battle. A revive goes on with BattleEvent::Revive.
void showLost(BattleScene& scene, const Result& result);
// Over the battle. Another try goes on with BattleEvent::RetryWithItem.
void showDriftBossResult(BattleScene& scene, const Result& result, bool isWon);
void showBossNotBeaten(BattleScene& scene, const Result& result);

}  // namespace battleScreens
