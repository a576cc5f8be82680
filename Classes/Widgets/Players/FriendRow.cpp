/*
 * Builds a table whose cells are filled from the FriendLine values that the caller's `lineAt`
 * returns. Each time a cell is filled, showFriendLine() spreads one such line over the cell's
 * children: the player, the friendship, the fact and the two buttons.
 */
#include "Classes/Widgets/Players/FriendRow.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/RedDot.h"

namespace {

// Indices of the children in friend_cell, so the order here has to match the order there.
enum FriendCellTag { FriendPlayer, FriendBond, FriendFact, FriendLeft, FriendRight };

void showFriendButton(At place, const FriendLine::Button& button, bool clicks) {
    place.visible(!button.caption.empty()).enabled(bool(button.pressed));
    place.child(0).text(MLanguage::getString(button.caption));
    showDotCount(place, button.waiting);
    if (!button.pressed) return;
    if (clicks) return void(place.pressed(button.pressed));
    // The handler holds its own copy of the function, since the line it comes from is gone once
    // the cell is filled.
    if (auto* item = place.as<MenuItem>()) item->setHandler([press = button.pressed](MenuItem&) { press(); });
}

void showFriendLine(At cell, const FriendLine& line) {
    showPlayer(cell.child(FriendPlayer), line.player);
    cell.child(FriendBond).visible(line.friendship >= 0).child(0).text(MTool::toStringLevel(line.friendship));
    // Friendship and fact share the middle, at heights 86 and 40; one alone stands at 64, half the
    // row's height.
    cell.child(FriendBond).place({500, line.fact.empty() ? 64.f : 86.f});
    cell.child(FriendFact).text(line.fact).place({500, line.friendship >= 0 ? 40.f : 64.f});
    showFriendButton(cell.child(FriendLeft), line.left, line.clicks);
    showFriendButton(cell.child(FriendRight), line.right, line.clicks);
}

}  // namespace

// The holder must exist and have its final size by now, as the table's size is read from it here.
Ref<UITable> addFriendTable(Node* holder, std::function<int()> count, std::function<FriendLine(int)> lineAt) {
    const Ref<UITable> table =
        UITable::create({.size = holder->size(),
                         .cell = {1120, FriendRowHeight},
                         .count = std::move(count),
                         .file = "friend_cell",
                         .fill = [lineAt](At cell, int index) { showFriendLine(cell, lineAt(index)); },
                         .style = 1,
                         .bar = "ui/common/gundongtiao.png"});
    table->addTo(holder);
    return table;
}
