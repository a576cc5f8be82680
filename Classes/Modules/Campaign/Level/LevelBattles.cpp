// The battles of the campaign.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"

namespace {

// A last 1 tells the server that the tutorial has moved on with this command.
JsonValue withTutorialMark(JsonValue command, bool isMarked) {
    // The mark goes behind the command's own arguments, so an unmarked command is just one element
    // shorter.
    if (isMarked) command.append(1);
    return command;
}

JsonValue callStage(const BattleLaunch& launch) {
    return withTutorialMark(JsonValue::list({"Guanka.fight", launch.text("stage"),
                                             std::to_string(launch.teamNumber()), launch.assistant}),
                            MTutorial::step() == MTutorial::CombinationStep);
}

// Names only the stage: GuidedFight sets no assistant, and no team number is sent either.
JsonValue callGuidedStage(const BattleLaunch& launch) {
    return JsonValue::list({"Guanka.fight", launch.text("stage")});
}

// Both conditions must hold for the mark: a check sent before the last wave stays unmarked even
// during FirstStageStep.
JsonValue checkStage(const BattleManager& battle) {
    return withTutorialMark(JsonValue::list({"Guanka.fight_check", battle.getRecordBeSkill(),
                                             battle.getLineup(), battle.resultNumber()}),
                            MTutorial::step() == MTutorial::FirstStageStep && battle.isLastWave());
}

JsonValue revive(const BattleManager&) { return JsonValue::list({"Guanka.revive"}); }

// Returns to the city's levels only when this very battle finished the scene: "clear" was stored
// by fightFor before the fight, while isSceneClear is asked now. False then and true now means
// just finished. A lost battle, or one in a scene that was clear already, leads back to the
// stages.
void toMap(const BattleLaunch& launch, const BattleEnd& end) {
    const std::string scene = launch.text("scene");
    if (end.outcome == BattleEnd::Won && !launch.parameters["clear"].toBool() && MLevel::isSceneClear(scene))
        return MCity::showLevels();
    // The kind is compared by address, so the launch must point at LimitFight itself; a copy of it
    // would lead to the campaign's map. The stage is left out, so no details open on return.
    MLevel::showSceneStage({.isLimited = launch.kind == &MLevel::LimitFight,
                            .world = launch.text("world"),
                            .scene = scene,
                            .liesOver = launch.parameters["over_page"].toBool(),
                            .team = launch.team});
}

// The city's guide leads back into one that wasn't won.
void afterGuidedStage(const BattleLaunch& launch, const BattleEnd& end) {
    // Only a won first battle runs on into the second. A lost one, or the end of the second, leads
    // home.
    if (end.outcome == BattleEnd::Won && launch.text("stage") == MTutorial::FirstBattle)
        return MBattle::instance()->reqFirstBattle(MTutorial::SecondBattle);
    goHome();
}

std::string landOfStage(const BattleLaunch& launch) { return MLevel::getStageMap(launch.text("stage")); }
std::string landOfLimitStage(const BattleLaunch& launch) {
    return MLevel::getLimitStageMap(launch.text("stage"));
}
std::string landOfGuidedStage(const BattleLaunch& launch) {
    return launch.text("stage") == MTutorial::FirstBattle ? "bg_zdcj_3" : "bg_battle_bg";
}

// The two kinds built here differ only in the table from which the background is read: campaign
// stages or limited ones.
constexpr BattleKind fightOn(std::string (*land)(const BattleLaunch&)) {
    return {.pattern = Battle_Pattern::Campaign,
            .ending = BattleKind::Ending::Waves,
            .hasAssistant = true,
            .opening = callStage,
            .check = checkStage,
            .again = revive,
            .leave = toMap,
            .chooseBackground = land,
            .dropsGifts = true,
            .speedKey = "normal_battle_speed"};
}

}  // namespace

// Being constexpr, the kinds are complete before any code runs, so static data elsewhere can point
// at them whatever the order of initialisation.
constexpr BattleKind MLevel::StageFight = fightOn(landOfStage);
constexpr BattleKind MLevel::LimitFight = fightOn(landOfLimitStage);
constexpr BattleKind MLevel::GuidedFight{.pattern = Battle_Pattern::Tutorial,
                                         .ending = BattleKind::Ending::Waves,
                                         .opening = callGuidedStage,
                                         .check = checkStage,
                                         .leave = afterGuidedStage,
                                         .chooseBackground = landOfGuidedStage};

// The functions above read these parameters back by key: "stage" for the opening and the
// background, the others in toMap. A key renamed here has to be renamed there too. "clear" must be
// taken now, before the battle can change it.
BattleLaunch MLevel::fightFor(const StageVisit& visit) {
    return {.kind = visit.isLimited ? &LimitFight : &StageFight,
            .parameters = JsonValue::object({{"world", visit.world},
                                             {"scene", visit.scene},
                                             {"stage", visit.stage},
                                             {"clear", isSceneClear(visit.scene)},
                                             {"over_page", visit.liesOver}}),
            .team = visit.team};
}
