// The fights for the floors of the tower.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Panels/BattlePvpPannel.h"
#include "Classes/Modules/Competition/Tower/MTower.h"

namespace {

// The server reads these by position: team, floor, then the assistant, which only this fight has.
JsonValue callGuardian(const BattleLaunch& launch) {
    return JsonValue::list(
        {"Tower.boss_fight", launch.teamNumber(), launch.number("floor"), launch.assistant});
}

// Sent for guardian fights alone, with the battle's record and its result.
JsonValue checkGuardian(const BattleManager& battle) {
    return JsonValue::list({"Tower.boss_fight_check", battle.getRecordBeSkill(), battle.resultNumber()});
}

// The same request serves to challenge a lord and to rob one; the last flag tells them apart.
JsonValue callLord(const BattleLaunch& launch) {
    return JsonValue::list({"Tower.owner_fight", launch.teamNumber(), launch.number("floor"),
                            launch.parameters["rob"].asBool()});
}

// Victory or defeat, the player returns to the floor that was fought for. This goes through enter,
// so the server is asked again whether the tower is open.
void toFloor(const BattleLaunch& launch, const BattleEnd&) {
    MTower::enter({.floor = launch.number("floor")});
}

}  // namespace

constexpr BattleKind MTower::GuardianFight{
    .pattern = Battle_Pattern::TowerBoss,
    .ending = BattleKind::Ending::TowerBoss,
    .hasAssistant = true,
    .opening = callGuardian,
    .check = checkGuardian,
    .leave = toFloor,
    .background = "bg_wjt",
    .dropsGifts = true,
    .speedKey = "fight_tower_boss_speed",
    .log = {.file = "fight_tower_boss", .header = "tower_boss", .level = "tower_boss"}};

// Has no check, unlike the guardian's fight, and neither an assistant nor gifts.
constexpr BattleKind MTower::LordFight{
    .pattern = Battle_Pattern::TowerOwner,
    .ending = BattleKind::Ending::Duel,
    .opening = callLord,
    .leave = toFloor,
    .background = "bg_wjt",
    .top = topOf<BattlePvpPannel>,
    .speedKey = "fight_tower_owner_speed",
    .log = {.file = "fight_tower_owner", .header = "towerowner", .level = "Tower_owner"}};
