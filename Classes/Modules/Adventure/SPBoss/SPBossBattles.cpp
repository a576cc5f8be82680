// The fights against super bosses.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"

namespace {

// The command goes out as a list read by position, so the order of boss id, team number and
// assistant has to stay.
JsonValue callBoss(const BattleLaunch& launch) {
    return JsonValue::list(
        {"spboss.fight_boss", launch.text("boss_id"), launch.teamNumber(), launch.assistant});
}

// The launch's parameters return to the boss page as they came, so what they hold about the way
// back outlasts the fight.
void toBoss(const BattleLaunch& launch, const BattleEnd&) {
    MSPBoss::showBoss(launch.text("boss_id"), launch.parameters);
}

std::string anyLand(const BattleLaunch&) { return MCondition::instance()->getPiaoliuRandomMapStr(); }

}  // namespace

// Designated initializers must follow the order in which BattleKind declares its fields, and a
// field left out takes its default.
constexpr BattleKind MSPBoss::BossFight{.pattern = Battle_Pattern::SuperBoss,
                                        .ending = BattleKind::Ending::Stamp,
                                        .title = BattleKind::Title::Boss,
                                        .hasAssistant = true,
                                        .opening = callBoss,
                                        .leave = toBoss,
                                        .leavesWhenRefused = true,
                                        .chooseBackground = anyLand,
                                        .speedKey = "SUPER_BOSS_battle_speed",
                                        .log = {"spboss", "spboss"}};
