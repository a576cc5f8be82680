/*
 * Prices a guard's next fight by whether its boss was beaten, and hands the search for more points
 * to the guild's own check, with a refusal bound to the running scene that posts the battle's
 * exit.
 */
#include "Classes/Battle/Panels/Guild/GuardPrice.h"

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/VScene.h"

namespace guardPrice {

int after(bool isBossBeaten) {
    return isBossBeaten ? GameTerms::DefendNextBossBP() : GameTerms::costOfLeagueBattle();
}

void offerMore(int price, ForView<> gained) {
    MGuild::checkBP(price, {.advice = "当前战力不足",
                            .gained = std::move(gained),
                            .declined = {VScene::running(), [](VScene&) { BattleEvent::Exit.post(); }}});
}

}  // namespace guardPrice
