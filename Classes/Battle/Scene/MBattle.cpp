#include "Classes/Battle/Scene/MBattle.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/BattleRequests.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Scene/BattleExit.h"
#include "Classes/Battle/Scene/Loading/BattleNeeds.h"
#include "Classes/Battle/Scene/Loading/LoadBattle.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

namespace {

void trackHeroes(const JsonValue& lineup) {
    for (const auto& [pos, hero] : lineup.members())
        if (const std::string key = hero.asText(); !key.empty())
            MVantorix::trackUsePartner(key, MHero::nameOfNature(MHero::natureOfKey(key)),
                                       MHero::nameOfKey(key));
}

}  // namespace

MBattle* MBattle::instance() { return Session::manager<MBattle>(); }

void MBattle::reqBattleInfo(const JsonValue& parameters) {
    if (std::exchange(m_isAsking, true)) return;
    VScene::dropKeptPages();
    const BattleLaunch launch{theBattle().getNextPattern(), parameters};
    if (launch.kind == Battle_Pattern::Arena && MTutorial::isForcingDrift())
        MTutorial::finishTutorial("boss");

    const auto returnToRoom = [launch] {
        if (BattleKind::of(launch.kind).leavesWhenRefused) showPageAfter(launch);
    };
    const auto answered = [=, this](const JsonValue& reply) {
        if (reply["err_id"].asInt() > 0) return tell(textOfRefusal(reply), returnToRoom);
        open(launch, reply);
    };
    MNetwork::request(MNetwork::Command(battleRequest::opening(launch, theBattle().getBattleResult())),
                      {.answered = answered,
                       .failed = [=](const JsonValue&) { returnToRoom(); },
                       .ended = [this] { m_isAsking = false; },
                       .takesErrors = true});
}

void MBattle::open(BattleLaunch launch, const JsonValue& reply) {
    auto& [kind, parameters] = launch;
    MPlayerData::clearLevelMarked();
    m_reply = reply;
    if (kind != Battle_Pattern::Tutorial) trackHeroes(reply["data"]["corps"]["lineup"]);
    parameters.set("background", "download/background/" + backgroundOfBattle(kind, parameters) + ".png");
    LoadBattle::openBattle(launch, reply, missingForBattle(kind, parameters, reply));
}

void MBattle::reqFirstBattle(const std::string& stage) {
    theBattle().setBattlePattern(Battle_Pattern::Tutorial);
    reqBattleInfo(JsonValue::object({{"assistant", 1},
                                     {"scene", "scene_1"},
                                     {"stage", stage},
                                     {"team", 0},
                                     {"type", ""},
                                     {"world", "word_1"}}));
}

bool MBattle::isStageSoundDownload(const std::string& stage) {
    const bool isOpeningStage = stage == MTutorial::FirstBattle || stage == MTutorial::SecondBattle;
    return (isOpeningStage || MCondition::instance()->isStoryExist(stage)) &&
           BattleSettings::isStageSoundNew(stage);
}
