/*
 * Lists the players found by a search, each row with their guild and a button that asks for their
 * friendship through askForFriendship, which also closes this dialog.
 */
#include "Classes/Modules/Social/Friend/VWFriendSearchResult.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/VWFriendResult.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Players/FriendRow.h"

const ViewBindings<VWFriendSearchResult> VWFriendSearchResult::bindings = {
    {"m_pNodeTable", &VWFriendSearchResult::m_pNodeTable},
    {"onMenuCancel", &VWFriendSearchResult::exit},
};

void VWFriendSearchResult::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    // Both lambdas below take their own copy, since the table goes on asking for its rows after
    // onEnter has returned and this local is gone.
    const JsonValue found = value()["search_result"];
    fitRows(m_pNodeTable, static_cast<int>(found.size()), FriendRowHeight);
    addFriendTable(
        m_pNodeTable, [found] { return found.size(); },
        [this, found](int row) {
            const std::string uid = found[row].asText();
            return FriendLine{.player = PlayerLine::withLastVisit(uid),
                              .fact = MLanguage::getString("公会：%1%", {OtherPlayers::guildNameOfUID(uid)}),
                              .right = {"申请", [this, uid] { askForFriendship(*this, uid); }}};
        });
}
