// The bosses at the ends of a drift's paths.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"

namespace {

// The server reads these by position: area, sub-area, team and last the assistant.
JsonValue callBoss(const BattleLaunch& launch) {
    return JsonValue::list({"Piaoliu.fight_boss", launch.text("area"), launch.text("subArea"),
                            std::to_string(launch.teamNumber()), launch.assistant});
}

JsonValue checkBoss(const BattleManager&) { return JsonValue::list({"Piaoliu.fight_boss_check"}); }

// For another round "boss_run" takes the place of the sub-area, and no assistant is sent.
JsonValue runAtBossAgain(const BattleManager& battle) {
    return JsonValue::list({"Piaoliu.fight_boss", battle.launch().text("area"), "boss_run",
                            std::to_string(battle.launch().teamNumber())});
}

// A fight that was never begun leaves the boss standing, so the player returns straight to the
// scene. After a fought one showBossResult() looks at the updated model to choose between scene
// and map.
void toDrift(const BattleLaunch& launch, const BattleEnd& end) {
    const std::string area = launch.text("area"), subArea = launch.text("subArea");
    end.outcome == BattleEnd::Unfought ? MDrift::showScene(area, subArea)
                                       : MDrift::showBossResult(area, subArea);
}

std::string landOfArea(const BattleLaunch& launch) {
    return MDrift::pathOfBgNameOfDrift(launch.text("area"));
}

}  // namespace

// The functions above read "area" and "subArea" from the launch, the keys under which
// MDrift::attack() puts them there; both sides have to change together. `hasAssistant` goes with
// the choice of assistants from which attack() starts.
constexpr BattleKind MDrift::BossFight{.pattern = Battle_Pattern::DriftBoss,
                                       .ending = BattleKind::Ending::DriftBoss,
                                       .hasAssistant = true,
                                       .opening = callBoss,
                                       .check = checkBoss,
                                       .again = runAtBossAgain,
                                       .leave = toDrift,
                                       .chooseBackground = landOfArea,
                                       .speedKey = "piaoliu_battle_speed",
                                       .log = {"piaoliu", "piaoliu"}};
