#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Widgets/Story/StoryLines.h"
#include "engine/core/JsonValue.h"

class BattleScene;
class VWidget;

// The screens around a battle, as the battle opens them: its stories, its guides and its results. Each
// result leads on by itself, in the end through leaveBattle().
namespace battleScreens {

// What a result screen gets.
struct Result {
    JsonValue reply;   // That told the outcome.
    JsonValue fought;  // That brought the last wave.
};

// Of the stage or the drift boss. `then` runs at once where there is none.
void tellStory(BattleScene& scene, StoryLines::Moment moment, ForView<> then);
// A guide's dialogue, which ends in a BattleEvent.
void showGuide(BattleScene& scene, const JsonValue& talk);

void showComic();
void showLevelWon(const Result& result);
void showDuelWon(const Result& result);
// These lie over the battle. Two of them ask for another try, with BattleEvent::Revive and RetryWithItem, and
// stay until they are told to leave: the server may refuse.
VWidget* showLost(BattleScene& scene, const Result& result);
VWidget* showDriftBossLost(BattleScene& scene, const Result& result);
void showDriftBossWon(BattleScene& scene, const Result& result);
void showBossNotBeaten(BattleScene& scene, const Result& result);

}  // namespace battleScreens
