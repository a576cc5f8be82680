// The fights of the trial arena, all by its own lineup.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Panels/BattlePvpPannel.h"
#include "Classes/Battle/Panels/Guild/BattleDefendTop.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

namespace {

// The rank identifies the rival. It is the "rank" that VWTrialArenaFighter puts into the launch
// parameters, so both sides must keep the same key.
JsonValue callRival(const BattleLaunch& launch) {
    return JsonValue::list({"TrialArena.fight", launch.number("rank")});
}

// Opens the guard fight. The trailing "true" is all that sets this request apart from the one
// callNextGuard sends for the same trial.
JsonValue callGuard(const BattleLaunch& launch) {
    return JsonValue::list({"TrialArena.clan_guard", launch.parameters["trial_id"], "true"});
}

// Reports the battle's own record and lineup, both taken from the running battle and not from the
// stored trial lineup.
JsonValue checkGuard(const BattleManager& battle) {
    return JsonValue::list({"TrialArena.clan_guard_check", battle.getRecordBeSkill(), battle.getLineup()});
}

// The trial's id comes from the launch that started the battle, so a continued fight stays on the
// same trial.
JsonValue callNextGuard(const BattleManager& battle) {
    return JsonValue::list({"TrialArena.clan_guard", battle.launch().parameters["trial_id"]});
}

// Besides the trial this sends the team number and the assistant, which goes with hasAssistant in
// BossFight.
JsonValue callBoss(const BattleLaunch& launch) {
    return JsonValue::list(
        {"TrialArena.fight_spboss", launch.text("trial_id"), launch.teamNumber(), launch.assistant});
}

void toLadder(const BattleLaunch&, const BattleEnd&) { MTrialArena::instance()->showView(); }
// showBoss enters the arena again first, so the page opens on records fetched after the fight.
void toBosses(const BattleLaunch&, const BattleEnd&) { MTrialArena::showBoss(MTrialArena::SPTab); }

}  // namespace

// Being constexpr, the three kinds are ready before any dynamic initialization, and launches can
// point to them for the whole run. The designated initializers must keep the order in which
// BattleKind declares its members; members not named take their defaults.
constexpr BattleKind MTrialArena::Duel{.pattern = Battle_Pattern::TrialFight,
                                       .ending = BattleKind::Ending::Duel,
                                       .title = BattleKind::Title::Start,
                                       .team = MFormation::TrialTeam,
                                       .opening = callRival,
                                       .leave = toLadder,
                                       .leavesWhenRefused = true,
                                       .background = "bg_pk",
                                       .top = topOf<BattlePvpPannel>,
                                       .speedKey = "trial_fight_speed",
                                       .log = {"trial", "trial"}};

// The one kind here with check and again: it reports through checkGuard and goes on through
// callNextGuard. It leaves leavesWhenRefused at its default, unlike the other two.
constexpr BattleKind MTrialArena::GuardFight{.pattern = Battle_Pattern::TrialDefend,
                                             .ending = BattleKind::Ending::Guard,
                                             .team = MFormation::TrialTeam,
                                             .opening = callGuard,
                                             .check = checkGuard,
                                             .again = callNextGuard,
                                             .leave = toBosses,
                                             .background = "bg_pk",
                                             .top = topOf<BattleDefendTop>,
                                             .speedKey = "trial_defend_speed",
                                             .log = {.level = "TRIAL_DEFEND_"}};

// Names no panel for the top, so that member keeps its default.
constexpr BattleKind MTrialArena::BossFight{.pattern = Battle_Pattern::TrialSuperBoss,
                                            .ending = BattleKind::Ending::Stamp,
                                            .title = BattleKind::Title::Boss,
                                            .team = MFormation::TrialTeam,
                                            .hasAssistant = true,
                                            .opening = callBoss,
                                            .leave = toBosses,
                                            .leavesWhenRefused = true,
                                            .background = "bg_pk",
                                            .speedKey = "trial_spboss_speed",
                                            .log = {"trial_spboss", "trial_spboss"}};
