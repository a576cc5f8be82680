#include "Classes/Modules/Adventure/Chess/MChess.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/ViewBase/NotYet.h"

MChess* MChess::instance() { return Session::manager<MChess>(); }

JsonValue MChess::awardOfExtra(Id board, int elapsed) {
    JsonValue best;
    for (const JsonValue& tier : instance()->m_boards[board]["boss_time_reward"].items()) {
        const int remain = tier["weight"].asInt() - elapsed, chosen = best["remain"].asInt();
        const bool isBetter = remain > 0 ? chosen <= 0 || remain < chosen : chosen < remain;
        if (best.isNull() || isBetter)
            best =
                JsonValue::object({{"time", tier["weight"]}, {"remain", remain}, {"award", tier["light"]}});
    }
    return best;
}

int MChess::hpOfBoss(Id board) {
    const JsonValue& left = mine(board)["boss_hp"];
    return left.isNull() ? hpMaxOfBoss(board) : left.asInt();
}

int MChess::hpMaxOfBoss(Id board) {
    return MMonster::hpOfId(MMonster::bossOfChessInGroup(mine(board)["boss_id"].asText()));
}

void MChess::updateData(const JsonValue& data) {
    mergeMember(m_player, data, "chess");
    // A board that was laid anew has lost cells.
    if (const std::string board = data["chess_refresh"].asText(); !board.empty())
        m_player.edit("chess_list").set(board, data["chess"]["chess_list"][board]);
}

void MChess::showView(const JsonValue&, View*) { notYet("棋盘", Instead::City); }
void MChess::showChess(Id, bool) { notYet("棋盘", Instead::City); }
