#include "Classes/Battle/Scene/BattleScreens.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleExit.h"
#include "Classes/Battle/Scene/MBattle.h"

namespace battleScreens {

void tellStory(BattleScene&, bool, ForView<> then) { then(); }

bool showGuide(BattleScene&, const JsonValue&) { return false; }

void showComic() {
    JsonValue launch = BattleManager::sharedManager()->getBattleParam();
    launch.set("stage", "dungeon_0_0_1");
    MBattle::instance()->reqBattleInfo(launch);
}

void showLevelWon(const Result& result) { leaveBattle({BattleEnd::Won, result.reply}); }

void showDuelWon(const Result& result) { leaveBattle({BattleEnd::Won, result.reply}); }

void showLost(BattleScene&, const Result& result) { leaveBattle({BattleEnd::Lost, result.reply}); }

void showDriftBossResult(BattleScene&, const Result& result, bool isWon) {
    leaveBattle({isWon ? BattleEnd::Won : BattleEnd::Lost, result.reply});
}

void showBossNotBeaten(BattleScene&, const Result& result) { leaveBattle({BattleEnd::Lost, result.reply}); }

}  // namespace battleScreens
