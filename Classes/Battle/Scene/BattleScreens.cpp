/*
 * Picks the screen that suits the moment and opens it in one of two ways: over the battle through
 * coverWith, which hides the panels meanwhile, or as a scene of its own through runScene. Stories,
 * guides, defeats and the drift boss's results lie over the battle; won levels and duels and the
 * comic get their own scene. The result screens share one set of parameters, put together by
 * outcomeOf.
 */
#include "Classes/Battle/Scene/BattleScreens.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Results/BattlePrize.h"
#include "Classes/Battle/Results/BattlePvpPrize.h"
#include "Classes/Battle/Results/BattleSuperBossFailDialog.h"
#include "Classes/Battle/Results/BattleVersusPrize.h"
#include "Classes/Battle/Results/DriftDefeatFailDialog.h"
#include "Classes/Battle/Results/DriftDefeatWinDialog.h"
#include "Classes/Battle/Results/VBattleFail.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Battle/Story/BattleGuide.h"
#include "Classes/Battle/Story/ComicPannel.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Widgets/Story/StoryPannel.h"

namespace battleScreens {
namespace {

Battle_Pattern runningKind() { return theBattle().getBattlePattern(); }

// Two replies are mixed here: the outcome is the latest one, while corps and boss come from the
// one that brought the last wave, the boss being whoever stands at place "1" of its lineup. Kind,
// launch, level and experience are read from BattleManager at the time of the call, so it must
// still hold this battle.
JsonValue outcomeOf(const Result& result) {
    const BattleManager& battle = theBattle();
    return Outcome::parametersOf({.kind = battle.getBattlePattern(),
                                  .launch = battle.launch(),
                                  .reply = result.reply,
                                  .corps = result.fought["data"]["corps"],
                                  .boss = result.fought["data"]["enemy"]["lineup"]["1"]["sid"].asText(),
                                  .levelBefore = battle.getBattleBeginLv(),
                                  .expBefore = battle.getPlayerExp()});
}

// The pointer returned does not keep the screen alive; a caller that wants to dismiss it later
// should hold it weakly, as it may leave before then.
VWidget* layOver(BattleScene& scene, const Ref<VWidget>& screen, const Result& result) {
    scene.coverWith(*screen, outcomeOf(result));
    return screen;
}

}  // namespace

void tellStory(BattleScene& scene, StoryLines::Moment moment, ForView<> then) {
    const bool isEnding = moment == StoryLines::Moment::Ending;
    const MCondition& stories = *MCondition::instance();
    std::vector<StoryMsg> lines;
    // A drift boss tells its opening story on the first meeting only, but its ending every time.
    // On a later meeting neither branch is taken and the lines stay empty.
    if (runningKind() != Battle_Pattern::DriftBoss)
        lines =
            StoryLines::ofStory(isEnding ? stories.getStoryEndStageInfo() : stories.getStroyBeginStageInfo(),
                                theBattle().getBattleStage(), moment);
    else if (isEnding || MBattle::instance()->isFirstPiaoliuBoss())
        lines = MStory::loadMonsterStory(MBattle::instance()->getStoryMonsterId(), moment);

    // Here `then` runs inside this call, otherwise after the panel has ended. A caller must
    // therefore have its own state in order before it calls.
    if (lines.empty()) return then();
    scene.coverWith(*StoryPannel::create({.lines = std::move(lines), .ended = then}));
}

void showGuide(BattleScene& scene, const JsonValue& talk) {
    scene.coverWith(*BattleGuide::createPannel(talk, scene));
}

void showComic() { ComicPannel::createPannel()->runScene(); }

void showLevelWon(const Result& result) { BattlePrize::createPrize()->runScene(outcomeOf(result)); }

void showDuelWon(const Result& result) {
    // Guild battles have a prize page of their own; all other kinds that come here share the one
    // below.
    if (runningKind() == Battle_Pattern::GuildVersus)
        return BattleVersusPrize::createPrize()->runScene(outcomeOf(result));
    BattlePvpPrize::createPrize()->runScene(outcomeOf(result));
}

VWidget* showLost(BattleScene& scene, const Result& result) {
    return layOver(scene, VBattleFail::createFromCCB(), result);
}

void showDriftBossWon(BattleScene& scene, const Result& result) {
    layOver(scene, DriftDefeatWinDialog::createDialog(), result);
}

VWidget* showDriftBossLost(BattleScene& scene, const Result& result) {
    return layOver(scene, DriftDefeatFailDialog::createDialog(), result);
}

void showBossNotBeaten(BattleScene& scene, const Result& result) {
    layOver(scene, BattleSuperBossFailDialog::createDialog(), result);
}

}  // namespace battleScreens
