/*
 * Shows duel reports in a dialog, one row each, with a sentence and a mark for win or loss. The
 * reports are copied into the table's fill callback, so rows can still be filled after the
 * caller's vector is gone.
 */
#include "Classes/Modules/Competition/Duels/VWDuelLog.h"

#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "libs/richtext/RichText.h"

namespace {

void fillDuelReport(At row, const DuelReport& report) {
    enum { Words, MarkOfWin, MarkOfLoss };
    RichText::inPlaceOf(row.child(Words).as<Label>(), report.sentence);
    // An empty sentence hides both marks, so such a row claims neither a win nor a loss.
    row.child(MarkOfWin).visible(!report.sentence.empty() && report.isWon);
    row.child(MarkOfLoss).visible(!report.sentence.empty() && !report.isWon);
}

}  // namespace

const ViewBindings<VWDuelLog> VWDuelLog::bindings = {
    {"m_pNodeList", &VWDuelLog::m_pNodeList},
    {"m_pNodeEmpty", &VWDuelLog::m_pNodeEmpty},
    {"onMenuClose", &VWDuelLog::exit},
};

void VWDuelLog::showOn(Node* page, const std::vector<DuelReport>& reports) {
    const auto board = loadView<VWDuelLog>("bettle_arena_note");
    // A view that fails to load ends the call quietly; nothing is added to the page.
    if (!board) return;
    at(board->m_pNodeEmpty).visible(reports.empty());
    listFitting(board->m_pNodeList,
                {.cell = {980, 96},
                 .count = [count = reports.size()] { return count; },
                 .file = "bettle_arena_noteCell",
                 .fill = [reports](At row, int index) { fillDuelReport(row, reports[index]); }});
    board->addTo(page, {}, {.zOrder = 101});
}
