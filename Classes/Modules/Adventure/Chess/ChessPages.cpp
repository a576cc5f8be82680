/*
 * Opens the pages of the dice boards, letting MChess::withData fetch the player's record first
 * where a page depends on it.
 */
#include "Classes/Modules/Adventure/Chess/Board/VChessLevel.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Chess/VChess.h"
#include "Classes/Modules/Adventure/Chess/VChessBoss.h"
#include "Classes/Modules/Adventure/Chess/VChessStore.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/OpenView.h"

// The parameters are copied into the callback, which may run only after the server's answer.
void MChess::openPage(const JsonValue& parameters, View*) {
    withData([parameters] { runPage<VChess>(parameters); });
}

void MChess::showChess(Id board, bool isFinished) {
    withData([board, isFinished] {
        const JsonValue parameters = JsonValue::object({{"chess_id", board}, {"finished", isFinished}});
        // A board of another period cannot be played any more, so the overview of boards opens
        // instead.
        if (row(board)["chess_id"].toText() != chessKey()) return runPage<VChess>();
        isThereBoss(board) ? runPage<VChessBoss>(parameters) : runPage<VChessLevel>(parameters);
    });
}

// It has hours of its own, also between two periods of the boards. What was bought counts for one of them.
void MChess::showStore(const WayBack& back) {
    const auto open = [back] { runPage<VChessStore>({}, back); };
    // While the boards are open the record has to be current. Between periods the one at hand will
    // do, unless there is none.
    instance()->isAvailable() || player().record.isNull() ? withData(open) : open();
}

void MChess::showRule() {
    constexpr int BoardRules = 5;
    VWRule::showRule(BoardRules);
}
