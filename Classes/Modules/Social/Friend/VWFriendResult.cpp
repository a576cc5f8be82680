/*
 * Fills a dialog with what is known of another player and sends them a request for friendship.
 * Each value comes from the dialog's parameters if they have it, else from OtherPlayers' summary
 * by uid. The request itself is a free function, because the list of search results uses it too.
 */
#include "Classes/Modules/Social/Friend/VWFriendResult.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/VWHero.h"

VWFriendResult::VWFriendResult() : VWidget(heard(modalDialog())) {}
VWFriendResult::~VWFriendResult() = default;

void VWFriendResult::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    if (const std::string leader = value()["leader_id"].asText(); !leader.empty()) {
        m_pHero->setHero(leader, value()["leader_lv"].asInt(), 0);
        // It has to follow setHero, which knows only the leader and its level, not whose leader it
        // is.
        m_pHero->nameAfter(uid());  // The player may have the same leader.
    } else {
        m_pHero->setUID(uid());
    }
    m_pHero->setEnable(false);

    const auto given = [this](const char* key, const std::string& known) {
        return value()[key].textView().empty() ? known : value()[key].asText();
    };
    // A told level of 0 counts as not told: the summary's level is used then, and if that is 0
    // too, the label shows "---" and the hero's level is hidden.
    const int told = value()["level"].asInt(), level = told != 0 ? told : OtherPlayers::levelOfUID(uid());
    m_pLabelID->setText(given("name", OtherPlayers::nameOfUID(uid())));
    m_pLabelLevel->setText(level > 0 ? MTool::toStringLevel(level) : "---");  // Of a stranger in the chat.
    m_pHero->setLevelVisible(level > 0);
    m_pLabelUnion->setText(given("guild_name", OtherPlayers::guildNameOfUID(uid())));
    m_pLabelSignature->setText(given("signature", OtherPlayers::signatureOfUID(uid())));
}

// A refusal known beforehand closes the dialog without any request. Otherwise the dialog stays
// open until the callback runs, so a request that never gets that far leaves it there for another
// try.
void askForFriendship(VWidget& dialog, const std::string& uid) {
    if (const char* reason = MFriend::whyNoRequest(uid)) {
        dialog.exit();
        return tell(reason);
    }
    MFriend::apply(uid, {&dialog, [](VWidget& asking) {
                             asking.exit();
                             toast("好友请求已发送");
                         }});
}

const ViewBindings<VWFriendResult> VWFriendResult::bindings = {
    {"m_pHero", &VWFriendResult::m_pHero},
    {"m_pLabelID", &VWFriendResult::m_pLabelID},
    {"m_pLabelLevel", &VWFriendResult::m_pLabelLevel},
    {"m_pLabelUnion", &VWFriendResult::m_pLabelUnion},
    {"m_pLabelSignature", &VWFriendResult::m_pLabelSignature},
    {"onMenuApply", &VWFriendResult::onMenuApply},
    {"onMenuCancel", &VWFriendResult::exit},
};
