// What a guild fights: the guard, another guild, and the stages of its dungeon.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Panels/Guild/BattleDefendTop.h"
#include "Classes/Battle/Panels/Guild/BattleVersusTop.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

namespace {

// The pages before these battles are for members; some are expelled during the fight.
void backTo(const std::function<void()>& page) { MGuild::hasGuild() ? page() : MGuild::showLostGuild(); }

// --- The guard

// It is told how the last wave before it went.
JsonValue callGuard(const BattleLaunch&) {
    // The launch goes unused: the number comes from the global theBattle(), whereas
    // callNextGuard() reads the battle it is handed.
    return JsonValue::list({"Clan.clan_guard", theBattle().resultNumber()});
}

JsonValue checkGuard(const BattleManager& battle) {
    // No result goes with this check, unlike checkStage(); the guard's result travels with the
    // next Clan.clan_guard call.
    return JsonValue::list({"Clan.clan_guard_check", battle.getRecordBeSkill(), battle.getLineup()});
}

// The result twice: the second tells a further wave from the first.
JsonValue callNextGuard(const BattleManager& battle) {
    // callGuard() sends two entries and this one three, so the length of the list marks a further
    // wave whatever the result is.
    return JsonValue::list({"Clan.clan_guard", battle.resultNumber(), battle.resultNumber()});
}

// Null means the team may still be changed; otherwise the text is the reason why not.
const char* whyNoOtherGuardTeam() {
    return MGuild::canChangeFormation() ? nullptr : "公会战已开始，不能再更换阵型";
}

// After an unfought battle the page opens from the data at hand, otherwise it asks for the guild's
// data first. Holding end by reference is fine, as backTo() calls the lambda before it returns.
void toGuard(const BattleLaunch&, const BattleEnd& end) {
    backTo([&] { MGuild::showGuard(end.outcome != BattleEnd::Unfought); });
}

// --- The war

JsonValue callDefender(const BattleLaunch& launch) {
    // The launch must carry guild_id and uid under these very keys, as they name the defender.
    return JsonValue::list({"Clan.clan_battle_guard", launch.text("guild_id"), launch.text("uid")});
}

const char* whyNoOtherWarTeam() { return MGuild::isInVersus() ? "霸业战已开始，不能再更换阵型" : nullptr; }

// The outcome is not looked at: showVersus() decides by itself between the page of the war and the
// schedule.
void toWar(const BattleLaunch&, const BattleEnd&) { backTo(MGuild::showVersus); }

// --- The dungeon

JsonValue callStage(const BattleLaunch& launch) {
    // The team's number is sent as text, not as a JSON number.
    return JsonValue::list(
        {"Guanka.clan_fight", launch.text("stage"), std::to_string(launch.teamNumber()), launch.assistant});
}

// The result goes along here because StageFight sets no call for a further wave that could bring
// it later.
JsonValue checkStage(const BattleManager& battle) {
    return JsonValue::list(
        {"Guanka.clan_fight_check", battle.getRecordBeSkill(), battle.getLineup(), battle.resultNumber()});
}

// After its loot the stage's details open once more.
void toDungeon(const BattleLaunch& launch, const BattleEnd& end) {
    backTo([&] {
        // Without loot the stage is an empty string, so only the scene is named. The launch's team
        // is handed back to the page, so the choice made before the fight is kept.
        MGuildMission::showGuildLevel(launch.text("scene"), end.hadLoot ? launch.text("stage") : "",
                                      launch.team);
    });
}

// Picked anew by MCondition for a launch, so StageFight sets chooseBackground where the other two
// kinds name a fixed background.
std::string anyLand(const BattleLaunch&) { return MCondition::instance()->getPiaoliuRandomMapStr(); }

}  // namespace

// Opening asks for the first wave and again for those after it; no other kind here sets again.
// Designated initializers must keep the order in which BattleKind declares its fields, so a new
// one cannot simply go at the end.
constexpr BattleKind MGuild::GuardFight{.pattern = Battle_Pattern::GuildDefend,
                                        .ending = BattleKind::Ending::Guard,
                                        .team = MFormation::GuildTeam,
                                        .whyTeamIsFixed = whyNoOtherGuardTeam,
                                        .opening = callGuard,
                                        .check = checkGuard,
                                        .again = callNextGuard,
                                        .leave = toGuard,
                                        .background = "bg_zdcj_4",
                                        .top = topOf<BattleDefendTop>,
                                        .speedKey = "defend_battle_speed",
                                        .log = {.file = "guard", .header = "guard", .level = "DEFEND_"}};

// Fights with the same GuildTeam as the guard, but its own rule says when that team is fixed. It
// has neither check nor again, so callDefender() is the one request named here.
constexpr BattleKind MGuild::VersusFight{.pattern = Battle_Pattern::GuildVersus,
                                         .ending = BattleKind::Ending::Duel,
                                         .title = BattleKind::Title::Start,
                                         .team = MFormation::GuildTeam,
                                         .whyTeamIsFixed = whyNoOtherWarTeam,
                                         .opening = callDefender,
                                         .leave = toWar,
                                         .leavesWhenRefused = true,
                                         .background = "bg_pk",
                                         .top = topOf<BattleVersusTop>,
                                         .speedKey = "versus_battle_speed",
                                         .log = {.file = "versus", .header = "battle", .level = "versus"}};

// Names no team: callStage() and toDungeon() take it from the launch. hasAssistant belongs with
// the assistant that callStage() sends.
constexpr BattleKind MGuildMission::StageFight{.pattern = Battle_Pattern::GuildStage,
                                               .ending = BattleKind::Ending::Waves,
                                               .hasAssistant = true,
                                               .opening = callStage,
                                               .check = checkStage,
                                               .leave = toDungeon,
                                               .chooseBackground = anyLand,
                                               .dropsGifts = true,
                                               .speedKey = "guild_level_speed"};
