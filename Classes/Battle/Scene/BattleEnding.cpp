/*
 * Picks the screen that closes a battle, by the `ending` of its kind. BattleFlow makes one of
 * these for each outcome and calls either showWon() or showLost(). A won stage tells its story
 * first and reaches enterNormalPrize() through the callback, where a first-week gift may take the
 * place of the usual result screen. A lost battle hands its screen back, so that BattleFlow can
 * close it when another try is granted.
 */
#include "Classes/Battle/Scene/BattleEnding.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleExit.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/BattleSigns.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

BattleEnding::BattleEnding(BattleScene& scene, battleScreens::Result result, bool isStageNew)
    : m_scene(scene), m_result(std::move(result)), m_isStageNew(isStageNew) {
    BattleManager::cleanBattleSpeed();
}

void BattleEnding::showWon() {
    const BattleManager& battle = theBattle();
    switch (battle.kind().ending) {
        using enum BattleKind::Ending;
        case Waves:
            // The very first battle has neither story nor prize screen: the comic follows
            // directly.
            if (battle.getBattlePattern() == Battle_Pattern::Tutorial &&
                battle.getBattleStage() == MTutorial::FirstBattle)
                return battleScreens::showComic();
            return battleScreens::tellStory(m_scene, StoryLines::Moment::Ending,
                                            {this, [](BattleEnding& ending) { ending.enterNormalPrize(); }});
        case DriftBoss:
            m_scene.cleanBattle();
            return battleScreens::tellStory(m_scene, StoryLines::Moment::Ending,
                                            {this, [](BattleEnding& ending) {
                                                 battleScreens::showDriftBossWon(ending.m_scene,
                                                                                 ending.m_result);
                                             }});
        case TowerBoss:
            return enterNormalPrize();
        case Duel:
            return battleScreens::showDuelWon(m_result);
        case Stamp:
            m_scene.cleanBattle();
            // No result screen here: when the stamp reports "leave", the battle is left as won,
            // and its room gets the reply.
            return once(battleSigns::showStamp(*this, m_scene), "leave", [this] {
                leaveBattle({BattleEnd::Won, m_result.reply});
            });
        case Guard:  // It has no end but the player's leaving.
            return;
    }
}

VWidget* BattleEnding::showLost() {
    m_scene.cleanBattle();
    switch (theBattle().kind().ending) {
        using enum BattleKind::Ending;
        case DriftBoss:
            return battleScreens::showDriftBossLost(m_scene, m_result);
        case Stamp:
            battleScreens::showBossNotBeaten(m_scene, m_result);
            // Null tells BattleFlow that there is no defeat screen to close later.
            return nullptr;
        default:
            return battleScreens::showLost(m_scene, m_result);
    }
}

void BattleEnding::enterNormalPrize() {
    constexpr int WholeFirstWeek = 7;
    // All three must hold: the stage was new before this battle, it is the ForgeStage, and the
    // task count still stands at 7 days. By now the win may have been entered in the player's
    // progress, so the stage can't be asked again whether it is new.
    const bool hasFirstDayGift = m_isStageNew && theBattle().getBattleStage() == MTutorial::ForgeStage &&
                                 MTask::remained_7rrw_Day() == WholeFirstWeek;
    if (!hasFirstDayGift) return battleScreens::showLevelWon(m_result);
    m_scene.cleanBattle();
    // Runs when the player confirms the speech. The city opens only after the award has been
    // shown.
    const auto toCity = [this] {
        m_guide.stop();
        VWGain::tell(m_result.reply["data"]["award"], [] { goHome(); });
    };
    m_guide.start(
        {{.delay = 0,
          .speech = guideSays("yd_lingqu1", {.text = {800, 400}, .ok = {830, 280}, .then = toCity})}});
}
