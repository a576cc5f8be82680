// The duels of the arena.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Panels/BattlePvpPannel.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

namespace {

// The rival is named by rank alone, so whoever launches this duel must put "fighterRank" into the
// launch.
JsonValue callRival(const BattleLaunch& launch) {
    return JsonValue::list({"Arena.fight", MFormation::defaultFormation(), launch.number("fighterRank")});
}

JsonValue callBoss(const BattleLaunch&) { return JsonValue::list({"Arena.boss_fight"}); }

// Only a duel that was won or lost passes its award on to the arena page. With other outcomes the
// page gets an empty value and opens as on a plain visit.
void toArena(const BattleLaunch&, const BattleEnd& end) {
    const JsonValue& data = end.reply["data"];
    const bool isFought = end.outcome == BattleEnd::Won || end.outcome == BattleEnd::Lost;
    MArena::showArenaMain(
        isFought ? JsonValue::object(
                       {{"award", data["award"]}, {"request", end.reply["request"]}, {"win", data["win"]}})
                 : JsonValue());
}

// The two duels share all of this and differ only in the call that opens them.
constexpr BattleKind duelBy(JsonValue (*opening)(const BattleLaunch&)) {
    return {.pattern = Battle_Pattern::Arena,
            .ending = BattleKind::Ending::Duel,
            .title = BattleKind::Title::Start,
            .team = MFormation::ArenaTeam,
            .opening = opening,
            .leave = toArena,
            .leavesWhenRefused = true,
            .background = "bg_pk",
            .top = topOf<BattlePvpPannel>,
            .speedKey = "pvp_battle_speed",
            .log = {"arena", "arena"}};
}

}  // namespace

// Defined here because MArena.h only forward-declares BattleKind, which spares its users the
// battle headers.
constexpr BattleKind MArena::Duel = duelBy(callRival);
constexpr BattleKind MArena::BossDuel = duelBy(callBoss);
