/*
 * Shows the announcements as a list and, on a tap, the text of one. Entering asks for the list
 * until it is answered; showList then fills the table, whose rows lead to gotoDesc, and onMenuLast
 * leads back. Table and text take turns: whichever way is taken hides the one and slides in the
 * other.
 */
#include "Classes/Modules/Activities/Activity/Board/VWAnnounce.h"

#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/LongText.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/UI/scrolling/UITable.h"

namespace {

// A row and the heading of a text alike.
void showHeadline(At line, const MAnnounce::Announcement& announcement) {
    enum { Badge = 1, Title };
    // The heading is used for one announcement after another, so the badge has to be hidden again
    // when the next has none.
    if (line.child(Badge).visible(!announcement.badge.empty()); !announcement.badge.empty())
        line.child(Badge).picture(announcement.badge);
    line.child(Title).text(announcement.title);
}

void slideIn(At part, float from) {
    // Stops a slide that is still running before it places the part, or two moves would pull at
    // the same position. A positive start comes in from the right, a negative one from the left.
    part.visible(true).stop().place({from, 0}).run(act::moveTo(0.3, {0, 0})->ease(ease::sineOut));
}

constexpr float BoardSlide = 30;

}  // namespace

const ViewBindings<VWAnnounce> VWAnnounce::bindings = {
    {"m_pNodeTable", &VWAnnounce::m_pNodeTable},
    {"m_pNodeClip", &VWAnnounce::m_pNodeClip},
    {"m_pNodeHeading", &VWAnnounce::m_pNodeHeading},
    {"m_pNodeText", &VWAnnounce::m_pNodeText},
    {"m_pNodeEmpty", &VWAnnounce::m_pNodeEmpty},
    {"onMenuLast", &VWAnnounce::onMenuLast},
    {"onMenuClose", &VWAnnounce::exit},
};

Ref<VWAnnounce> VWAnnounce::createFromCCB(bool opensFirst) {
    const Ref<VWAnnounce> board = loadView<VWAnnounce>("city_gs");
    // Only noted here; it takes effect in showList, when there is a first text to open.
    if (board) board->m_opensFirst = opensFirst;
    return board;
}

void VWAnnounce::onEnter() {
    VWidget::onEnter();
    // A later entry keeps the list it has and neither asks again nor registers the leave handler
    // twice.
    if (!isFirstEntry()) return;
    tellWhenLeft([] { MAnnounce::setIsInCity(false); });
    awaitList(m_pNodeEmpty);
    askUntilAnswered(*this, [this] {
        MAnnounce::getActivityData({this, [](VWAnnounce& board, const auto& rows) { board.showList(rows); }});
    });
}

void VWAnnounce::showList(const std::vector<MAnnounce::Announcement>& board) {
    constexpr float RowHeight = 104;
    showEmpty(m_pNodeEmpty, board.empty());
    if (!m_pNodeTable) return;
    // Captures the list by value, since the table calls this for its rows after showList has
    // returned and the reference is no longer good.
    const auto fill = [=, this](At cell, int row) {
        showHeadline(cell, board[row]);
        cell.child(0).pressed([this, announcement = board[row]] { gotoDesc(announcement); });
    };
    listRows(m_pNodeTable, {.cell = {0, RowHeight},
                            .count = [rows = static_cast<int>(board.size())] { return rows; },
                            .file = "city_gs_cell",
                            .fill = fill});
    // Comes after the table is set up because gotoDesc hides it; the way back then finds the rows
    // in place.
    if (m_opensFirst && !board.empty()) gotoDesc(board.front());
}

void VWAnnounce::gotoDesc(const MAnnounce::Announcement& announcement) {
    showHeadline(at(m_pNodeHeading), announcement);
    showLongText(m_pNodeText, announcement.text, {.size = 26, .color = {58, 36, 24}});
    at(m_pNodeTable).visible(false);
    slideIn(at(m_pNodeClip), BoardSlide);
}

void VWAnnounce::onMenuLast() {
    at(m_pNodeClip).visible(false);
    slideIn(at(m_pNodeTable), -BoardSlide);
}
