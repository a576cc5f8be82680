/*
 * Shows the talk with one friend as a column of bubbles and sends new lines. Each fetch() asks
 * MFriend for the messages, and its callback has showMessages() rebuild the whole chat from
 * MFriend's copy; the dialog keeps no messages of its own. Opening the dialog, reaching the bottom
 * of the chat and the refresh button all lead to fetch(), while sending redraws from the same copy
 * without another fetch.
 */
#include "Classes/Modules/Social/Friend/VWFriendMessage.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/input/EditBox.h"
#include "engine/scene/SceneFile.h"
#include "engine/text/Label.h"
#include "libs/UI/scrolling/UIChat.h"

namespace {

// The numbers by which bubbleOf finds the pieces, so both of its scene files must use the same
// ones.
enum MessageTag { MessageText, MessageWriter, MessagePaper };
constexpr int LongestMessage = 200;

// The paper is as large as its words; the friend's lies at the left, the player's at the right.
Ref<Node> bubbleOf(const MFriend::Message& message, bool isFriends) {
    constexpr float Widest = 600, Margin = 18, Heading = 40;
    const Ref<Node> cell = SceneFile::load(isFriends ? "friend_message_you" : "friend_message_me");
    auto* words = at(cell, MessageText).text(firstCharacters(message.text, LongestMessage)).as<Label>();
    Node* paper = at(cell, MessagePaper).node();
    if (!words || !paper) return make<Node>();
    // Only longer lines are wrapped, and this must come before the paper is measured: a short text
    // keeps its own width, a long one is held to 600, which makes the paper 636 wide.
    if (words->size().width > Widest) words->setBox({Widest, 0});
    paper->setSize({words->size().width + 2 * Margin, words->size().height + Margin});
    // For words 24 high the paper is 42 high and top is 50; the words then hang from 41, the
    // heading sits at 68 and the cell ends at 90.
    const float top = paper->size().height + 8, left = paper->box().x;
    words->setPosition(left + Margin, top - Margin / 2);
    const std::string writer = isFriends ? OtherPlayers::nameOfUID(message.sender) + "  " : "";
    at(cell, MessageWriter).text(writer + message.time).place({paper->position().x, top + Heading / 2 - 2});
    cell->setSize({cell->size().width, top + Heading});
    return cell;
}

}  // namespace

const ViewBindings<VWFriendMessage> VWFriendMessage::bindings = {
    {"m_pLabelName", &VWFriendMessage::m_pLabelName},
    {"m_pNodeTable", &VWFriendMessage::m_pNodeTable},
    {"m_pNodeEmpty", &VWFriendMessage::m_pNodeEmpty},
    {"m_pEditBox", &VWFriendMessage::m_pEditBox},
    {"onMenuRefresh", &VWFriendMessage::onMenuRefresh},
    {"onMenuSend", &VWFriendMessage::onMenuSend},
    {"onMenuClose", &VWFriendMessage::exit},
};

VWFriendMessage::VWFriendMessage() : VWidget(heard(modalDialog())) {}
VWFriendMessage::~VWFriendMessage() = default;

void VWFriendMessage::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    at(m_pLabelName).text(MLanguage::getString("%1% 的留言", {OtherPlayers::nameOfUID(uid())}));
    m_chat = UIChat::create(m_pNodeTable->size(), {.bottom = [this] { return fetch(), true; }});
    m_chat->addTo(m_pNodeTable);
    // Messages known from before hide the empty sign at once; otherwise it waits for the first
    // answer.
    MFriend::messagesOf(uid()).empty() ? awaitList(m_pNodeEmpty) : showEmpty(m_pNodeEmpty, false);
    followModel([this] { showEmpty(m_pNodeEmpty, m_chat->size() == 0); });
    askUntilAnswered(*this, [this] { fetch(); });
}

void VWFriendMessage::fetch() {
    // The callback runs however the request ends, so after a failure the messages already known
    // are still shown.
    MFriend::refeshMessage(uid(), {this, [](VWFriendMessage& dialog) { dialog.showMessages(); }});
}

void VWFriendMessage::showMessages() {
    // Everything is pushed again below, so without this each fetch would repeat the whole talk.
    m_chat->clean();
    for (const MFriend::Message& message : MFriend::messagesOf(uid()))
        m_chat->push_back(bubbleOf(message, message.sender == uid()));
    m_chat->scrollToBottom(false);
}

void VWFriendMessage::onMenuRefresh() {
    m_chat->refreshBottom();
    fetch();
}

void VWFriendMessage::onMenuSend() {
    if (m_pEditBox->text().empty()) return toast("不能发送空消息");
    // The box is emptied only in the callback, so the player's words stay in it until they have
    // been sent.
    MFriend::sendMessage(uid(), m_pEditBox->text(), {this, [](VWFriendMessage& dialog) {
                                                         dialog.m_pEditBox->setText("");
                                                         dialog.showMessages();
                                                     }});
}
