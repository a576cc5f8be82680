/*
 * Takes a launch from the request to the scene. reqBattleInfo settles the team and sends the
 * command of the battle's kind; a good answer goes to open, which sets the background, has the
 * missing files listed and hands over to LoadBattle. A refusal or failure leads out through the
 * kind's leave, if it wants that. The reply is kept afterwards, because the questions about the
 * drift boss are answered from it.
 */
#include "Classes/Battle/Scene/MBattle.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Scene/Loading/BattleNeeds.h"
#include "Classes/Battle/Scene/Loading/LoadBattle.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

namespace {

void trackHeroes(const JsonValue& lineup) {
    // Places whose hero key is empty are passed over.
    for (const auto& [pos, hero] : lineup.members())
        if (const std::string key = hero.asText(); !key.empty())
            MVantorix::trackUsePartner(key, MHero::nameOfNature(MHero::natureOfKey(key)),
                                       MHero::nameOfKey(key));
}

}  // namespace

MBattle* MBattle::instance() { return Session::manager<MBattle>(); }

void MBattle::reqBattleInfo(BattleLaunch launch) {
    // Sets the flag and reads its old value in one step; `ended` clears it again.
    if (std::exchange(m_isAsking, true)) return;
    VScene::dropKeptPages();
    // A negative team means that none was chosen.
    if (launch.team < 0) launch.team = launch.kind->firstTeam();
    if (launch.kind->pattern == Battle_Pattern::Arena && MTutorial::isForcingDrift())
        MTutorial::finishTutorial("boss");

    // Holds its own copy of the launch, since it runs when this method has long returned.
    const auto returnToRoom = [launch] {
        if (launch.kind->leavesWhenRefused) launch.kind->leave(launch, {BattleEnd::Unfought});
    };
    const auto answered = [=, this](const JsonValue& reply) {
        if (reply["err_id"].asInt() > 0) return tell(MNetwork::textOfRefusal(reply), returnToRoom);
        open(launch, reply);
    };
    MNetwork::request(MNetwork::Command(launch.kind->opening(launch)),
                      {.answered = answered,
                       .failed = [=](const JsonValue&) { returnToRoom(); },
                       .ended = [this] { m_isAsking = false; },
                       .takesErrors = true});
}

void MBattle::open(BattleLaunch launch, const JsonValue& reply) {
    m_reply = reply;
    if (launch.kind->pattern != Battle_Pattern::Tutorial) trackHeroes(reply["data"]["corps"]["lineup"]);
    // Has to come before the next line: missingForBattle reads this parameter to see whether the
    // picture is there.
    launch.parameters.set("background", "download/background/" + backgroundOfBattle(launch) + ".png");
    LoadBattle::openBattle(launch, reply, missingForBattle(launch, reply));
}

void MBattle::reqFirstBattle(const std::string& stage) {
    reqBattleInfo({&MLevel::GuidedFight, JsonValue::object({{"stage", stage}})});
}

// Only stages with something to say count: the two opening fights, and those with a story before
// the battle.
bool MBattle::isStageSoundDownload(const std::string& stage) {
    const bool isOpeningStage = stage == MTutorial::FirstBattle || stage == MTutorial::SecondBattle;
    return (isOpeningStage || MCondition::instance()->isStoryExist(stage)) &&
           BattleSettings::isStageSoundNew(stage);
}
