// Whom the player meets on a board of dice.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Battle/Panels/BattlePvpPannel.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Widgets/Awards/VWGain.h"

namespace {

// The command and its arguments, in the order in which they are sent: the board, then the team.
JsonValue callRobber(const BattleLaunch& launch) {
    return JsonValue::list({"Chess.fight_chess", launch.text("chess_id"), launch.teamNumber()});
}

// Like the robber's call, with the assistant as a last argument; BossFight sets hasAssistant to
// match.
JsonValue callBoss(const BattleLaunch& launch) {
    return JsonValue::list(
        {"Chess.fight_chess_boss", launch.text("chess_id"), launch.teamNumber(), launch.assistant});
}

// showChess opens the level or the boss page, depending on the board's state by then. False keeps
// the boss's award from being shown.
void toBoard(const BattleLaunch& launch, const BattleEnd&) {
    MChess::showChess(launch.text("chess_id"), false);
}

// Its loot comes first; that dialog leads back to the board.
void showLoot(const BattleLaunch& launch, const BattleEnd& end) {
    // Without a victory there is no dialog, and the player goes straight back to the board.
    const Ref<VWGain> gain =
        end.outcome == BattleEnd::Won ? VWGain::createFromCCB(VWGain::DiceBoard) : nullptr;
    if (!gain) return toBoard(launch, end);
    JsonValue award = end.reply["data"]["chess_boss_reward"];
    // A reply without a reward still has to carry the board's id, so an empty object takes its
    // place.
    if (!award.isObject()) award = JsonValue::object();
    award.set("chess_id", launch["chess_id"]);
    gain->show(award);
}

// The background belongs to the board, so both kinds of fight on it share the same one.
std::string landOfBoard(const BattleLaunch& launch) { return MChess::nameOfBg(launch.text("chess_id")); }

}  // namespace

// Leaves for the board without a loot dialog: VChessLevel plays the gains itself, from the counts
// saved before the robber was met.
constexpr BattleKind MChess::RobberFight{.pattern = Battle_Pattern::ChessRobber,
                                         .ending = BattleKind::Ending::Duel,
                                         .title = BattleKind::Title::Start,
                                         .opening = callRobber,
                                         .leave = toBoard,
                                         .chooseBackground = landOfBoard,
                                         .top = topOf<BattleChessRobberTop>,
                                         .speedKey = "chess_robber_battle_speed",
                                         .log = {"fight_chess_robber", "fight_chess_robber"}};

// Leaves through showLoot, as the reward in the battle's reply would otherwise not be shown. Its
// speed key differs from the robber's, so the two speeds are kept apart.
constexpr BattleKind MChess::BossFight{.pattern = Battle_Pattern::ChessBoss,
                                       .ending = BattleKind::Ending::Stamp,
                                       .hasAssistant = true,
                                       .opening = callBoss,
                                       .leave = showLoot,
                                       .chooseBackground = landOfBoard,
                                       .speedKey = "chess_boss_battle_speed",
                                       .log = {"fight_chess_boss", "fight_chess_boss"}};
