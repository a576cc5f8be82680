#include "Classes/Modules/Adventure/Chess/Board/VChessLevel.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Chess/VChess.h"
#include "Classes/Modules/Adventure/Chess/VChessBoss.h"
#include "Classes/Modules/Adventure/Chess/VChessStore.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"

namespace {

template <class Page>
void runBoardPage(const JsonValue& parameters) {
    if (const Ref<Page> page = Page::createFromCCB()) page->runScene(parameters);
}

}  // namespace

void MChess::showView(const JsonValue& parameters, View*) {
    withData([parameters] { runBoardPage<VChess>(parameters); });
}

void MChess::showChess(Id board, bool isFinished) {
    withData([board, isFinished] {
        const JsonValue parameters = JsonValue::object({{"chess_id", board}, {"finished", isFinished}});
        if (row(board)["chess_id"].toText() != chessKey()) return runBoardPage<VChess>({});
        isThereBoss(board) ? runBoardPage<VChessBoss>(parameters) : runBoardPage<VChessLevel>(parameters);
    });
}

// It has a window of its own, and may outlast the period.
void MChess::showStore(const JsonValue& parameters) {
    withData([parameters] { runBoardPage<VChessStore>(parameters); });
}

void MChess::showRule() {
    constexpr int BoardRules = 5;
    VWRule::showRule(BoardRules);
}
