/*
 * Takes a name or uid, has MFriend look for it and passes the uids found on to a dialog of
 * results. Both an empty box and the server's answer end in showFound(), which either explains
 * that nobody was found and stays open, or opens the results and closes this dialog.
 */
#include "Classes/Modules/Social/Friend/VWFriendSearch.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Social/Friend/VWFriendSearchResult.h"
#include "Classes/ViewBase/OpenView.h"
#include "engine/input/EditBox.h"

const ViewBindings<VWFriendSearch> VWFriendSearch::bindings = {
    {"m_pEditBox", &VWFriendSearch::m_pEditBox},     {"m_pLabelId", &VWFriendSearch::m_pLabelId},
    {"m_pLabelNone", &VWFriendSearch::m_pLabelNone}, {"onMenuSearch", &VWFriendSearch::onMenuSearch},
    {"onMenuCancel", &VWFriendSearch::exit},
};

VWFriendSearch::VWFriendSearch() : VWidget(modalDialog()) {}
VWFriendSearch::~VWFriendSearch() = default;

void VWFriendSearch::onEnter() {
    VWidget::onEnter();
    MSound::playSound("dialogue.mp3");
    at(m_pLabelId).text(MLoginServer::playerUid());
    // The notice about the last search disappears as soon as the player starts typing again.
    m_pEditBox->setEvents({.began = [this] { at(m_pLabelNone).visible(false); }});
}

void VWFriendSearch::onMenuSearch() {
    // An empty box counts as nobody found, without a request.
    if (m_pEditBox->text().empty()) return showFound({});
    MFriend::find(m_pEditBox->text(),
                  {this, [](VWFriendSearch& box, const MFriend::Uids& uids) { box.showFound(uids); }});
}

void VWFriendSearch::showFound(const std::vector<std::string>& uids) {
    // This chooses only the wording of the notice and doesn't stop the search. It reads the box
    // when the answer arrives, not when the search began.
    const bool isOwnId = m_pEditBox->text() == MLoginServer::playerUid();
    at(m_pLabelNone)
        .visible(uids.empty())
        .text(MLanguage::getString(isOwnId ? "这是您自己的ID" : "没有找到这位玩家"));
    if (uids.empty()) return;
    showDialog<VWFriendSearchResult>(JsonValue::object({{"search_result", JsonValue::listOf(uids)}}));
    exit();
}
