/*
 * Lists the boards of the open period as a scrolling table and opens the one that is pressed.
 * onEnter() reads the board ids once into m_boards, and the table's callbacks take both the count
 * and each row's content from that list. m_selected decides which row blinks; it starts from the
 * page's "chess" parameter, or from the stored setting if that is empty. A press goes through
 * onMenuSelect(), which checks the player's level before it shows the board.
 */
#include "Classes/Modules/Adventure/Chess/VChess.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"

const ViewBindings<VChess> VChess::bindings = {
    {"m_pNodeTable", &VChess::m_pNodeTable},   {"m_pNodeEmpty", &VChess::m_pNodeEmpty},
    {"m_pLabelDate", &VChess::m_pLabelDate},   {"m_pLabelDouble", &VChess::m_pLabelDouble},
    {"m_pLabelLight", &VChess::m_pLabelLight}, {"onMenuExchange", &VChess::onMenuExchange},
    {"onMenuRule", &VChess::onMenuRule},       {"onMenuBack", &VChess::onMenuBack, PressSound{"higher.mp3"}},
};

void VChess::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    m_boards = MChess::boards();
    m_selected = value()["chess"].asText();
    if (m_selected.empty()) m_selected = PlayerSettings::getStringForKey("chess");
    at(m_pLabelDate).text(Period::textOfPresent(MChess::chessDate()));
    at(m_pLabelDouble).text(Period::textOfHours(MConfig::activity("chess_double")));
    at(m_pLabelLight).text(MChess::light());
    at(m_pNodeEmpty).visible(m_boards.empty());
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {m_pNodeTable->size().width, 180},
                               .count = [this] { return m_boards.size(); },
                               .file = "chess_cell",
                               .fill = [this](At row, int index) { fill(row, index); },
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(m_pNodeTable);
    // A board at index 3 scrolls by 2 rows, so that the one before it stays in view. An id that is
    // not among this period's boards, such as one stored earlier, causes no scrolling.
    const auto chosen = std::ranges::find(m_boards, m_selected);
    if (chosen != m_boards.end())
        m_table->forceScroll(static_cast<int>(chosen - m_boards.begin()) - 1, 0, false);
}

void VChess::onEnterFinished() {
    VScene::onEnterFinished();
    // The setting is written before the rule is shown, so later entries return here and the rule
    // opens by itself once.
    if (PlayerSettings::getBoolForKey("chess_rule")) return;
    PlayerSettings::setBoolForKey("chess_rule", true);
    MChess::showRule();
}

void VChess::fill(At row, int index) {
    const std::string& board = m_boards[index];
    const int level = MChess::levelOfChess(board);
    row.child(0).picture(MChess::iconOfChess(board));
    row.child(1).text(MChess::nameOfChess(board));
    const bool isOpen = MPlayerData::level() >= level;
    showShortage(row.child(2).text(MTool::toStringLevel(level)), !isOpen);
    row.child(3).visible(MChess::isExploring(board));
    // Rows are filled again on each refresh, so the old blinking is stopped before a new one
    // starts.
    row.child(4).visible(board == m_selected).stop().run(act::blink());
    row.child(5).ready(isOpen).pressed([this, board] { onMenuSelect(board); });
}

// The choice is stored before the level is checked. A refused press therefore moves the mark as
// well, and the refresh is what makes it appear on the new row.
void VChess::onMenuSelect(const std::string& board) {
    m_selected = board;
    if (MPlayerData::level() >= MChess::levelOfChess(board)) return MChess::showChess(m_selected, false);
    toast("您的等级不足，请努力提升后再来吧");
    m_table->refresh();
}

void VChess::onMenuExchange() { MChess::showStore(); }

void VChess::onMenuRule() { MChess::showRule(); }

void VChess::onMenuBack() { goHome("drift"); }
