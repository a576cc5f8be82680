/*
 * Links the page to the chat room in both directions. The open tab is the channel: changing it
 * rebuilds the list from the room's log, and new entries are gathered for a frame before they are
 * added or the list is rebuilt. What the player types or picks goes through send(), which
 * addresses it by the whisper prefix in the input field first and by the open tab second. The
 * field stays disabled until the room is entered, and a failed entry leads to a question that can
 * start enterRoom() again.
 */
#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Social/Bathhouse/Chat/ChatCell.h"
#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/Chat/VWBathhouseFriends.h"
#include "Classes/Modules/Social/Bathhouse/Chat/VWBathhousePopup.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/Pickers/BathhousePickers.h"
#include "Classes/Modules/Social/Bathhouse/Pickers/VWBathhouseFace.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/input/EditBox.h"
#include "libs/UI/scrolling/UIChat.h"

namespace {
// Indexed by channel(), so the order must be that of the tabs and of ChatEntry::Channel.
constexpr const char* SilenceOfChannels[] = {
    "还没有人说话，先打个招呼吧", "在这里说的话，只有公会的伙伴看得到", "点击别人的名字，就能和TA私聊"};

// For players who aren't friends, userInfo() falls back on the uid, so that name is not empty even
// when their profile says nothing.
std::string nameOf(const std::string& uid) {
    return MFriend::isFriend(uid) ? OtherPlayers::nameOfUID(uid) : MBathhouse::userInfo(uid)["name"].asText();
}

void tellUnsent(bool hasArrived) {
    if (!hasArrived) toast("发送失败!");
}

// Tells the player the reason as well, so a caller has only to stop when this is false.
bool hasComrades() {
    if (!MGuild::hasGuild()) toast("只能在您加入公会后才能使用哦");
    return MGuild::hasGuild();
}
}  // namespace

template <class Picker, ChatContent::Kind kind>
void VBathhouse::onMenuPick() {
    const Ref<Picker> picker = Picker::createFromCCB();
    // The pick is addressed when it comes back, not when the picker opens: send() reads the prefix
    // that stands in the field at that moment.
    picker->picked = {this, [](VBathhouse& page, const std::string& id) {
                          page.send({kind, id}, &tellUnsent);
                      }};
    showAttachments(false);
    picker->pushScene({}, true);
}

const ViewBindings<VBathhouse> VBathhouse::bindings = {
    {"m_pSpriteGround", &VBathhouse::m_pSpriteGround},
    {"m_pNodeBg", &VBathhouse::m_pNodeBg},
    {"m_pNodeTabs", &VBathhouse::m_pNodeTabs},
    {"m_pNodeChat", &VBathhouse::m_pNodeChat},
    {"m_pLabelEntering", &VBathhouse::m_pLabelEntering},
    {"m_pNodeSilence", &VBathhouse::m_pNodeSilence},
    {"m_pNodeElement", &VBathhouse::m_pNodeElement},
    {"m_pNodePoints", &VBathhouse::m_pNodePoints},
    {"m_pNodeAP", &VBathhouse::m_pNodeAP},
    {"m_pNodeDP", &VBathhouse::m_pNodeDP},
    {"m_pEditBox", &VBathhouse::m_pEditBox},
    {"onMenuFriend", &VBathhouse::onMenuFriend},
    {"onMenuElement", &VBathhouse::onMenuElement},
    {"onMenuCard", &VBathhouse::onMenuPick<VBathhouseHero, ChatContent::Hero>},
    {"onMenuEquip", &VBathhouse::onMenuPick<VBathhouseEquip, ChatContent::Equip>},
    {"onMenuItem", &VBathhouse::onMenuPick<VBathhouseItem, ChatContent::Item>},
    {"onMenuFace", &VBathhouse::onMenuFace},
    {"onMenuBack", &VBathhouse::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuCity", &VBathhouse::onMenuCity},
};

void VBathhouse::setUpChat() {
    // A player without a guild is kept off the guild's tab here. send() asks again, because the
    // guild can be lost while that tab is open.
    m_tabs = Tabs::create({.names = {"世界", "公会", "私聊"},
                           .allows = [](int tab) { return tab != ChatEntry::Guild || hasComrades(); },
                           .chosen = [this](int) { loadMessages(); }});
    m_pNodeTabs->addChild(m_tabs);
    m_chat = UIChat::create(m_pNodeChat->size());
    m_chat->setScrollBar(NineSlice::create("ui/common/tdt.png"), 5);
    m_chat->addTo(m_pNodeChat);
    m_pEditBox->setKeyboardKind(KeyboardKind::Message);
    m_pEditBox->setEvents({.changed =
                               [this] {
                                   // follow() returns a text only when the field has to change;
                                   // otherwise what the player typed is left alone.
                                   if (const auto rest = m_whisper.follow(m_pEditBox->text()))
                                       m_pEditBox->setText(*rest);
                               },
                           .returned =
                               [this](bool byKey) {
                                   // Input that ends in another way than by the key leaves the
                                   // line unsent in the field.
                                   if (byKey) sendLine();
                               }});
}

// Also runs on each retry, so it puts everything back to the state of waiting, whatever an earlier
// attempt has shown.
void VBathhouse::enterRoom() {
    m_pEditBox->setEnabled(false);
    m_pLabelEntering->setVisible(true);
    m_pNodeChat->setVisible(false);  // Lines that come already would lie under these words.
    m_pNodeSilence->setVisible(false);
    // Until showHistory runs, loadMessages() keeps the words about silence hidden, since an empty
    // list may just be one that hasn't come yet.
    m_isHistoryKnown = false;
    const auto entered = [](VBathhouse& page) {
        page.m_pLabelEntering->setVisible(false);
        page.m_pNodeChat->setVisible(true);
        page.m_pEditBox->setEnabled(true);
        page.loadMessages();
    };
    const auto showFriends = [](VBathhouse& page) {
        // Who is present decides both the order of the friends and which of them can be whispered
        // to, so an open panel is listed anew.
        if (page.m_friends) page.m_friends->list();
        // The wait of 20 seconds starts with each report of the members, so a slow answer puts off
        // the next question instead of letting questions pile up.
        page.once(20, "members", [] { MBathhouse::room().getRoomMembers(); });
    };
    const auto showHistory = [](VBathhouse& page) {
        page.m_isHistoryKnown = true;
        page.loadMessages();
        // The text brought along on entering goes straight to the room, with no recipient and no
        // guild. Through send(), a prefix in the field or the open tab could turn it elsewhere.
        const std::string shared = page.value()["auto"].asText();
        if (!shared.empty())
            MBathhouse::room().send("", ChatContent{ChatContent::Text, shared}.payload(), &tellUnsent);
        // Emptied after use, because a later entry into the room brings the history again and
        // would repeat the text.
        page.updateData(JsonValue::object({{"auto", ""}}));
    };
    MBathhouse::enter({
        .entered = ForView<>(this, entered),
        .failed = ForView<int>(this, [](VBathhouse& page, int code) { page.explainFailure(code); }),
        .membersKnown = ForView<>(this, showFriends),
        .historyKnown = ForView<>(this, showHistory),
        .added = ForView<ChatEntry, ChatLog::Arrival>(this, std::mem_fn(&VBathhouse::showEntry)),
    });
}

void VBathhouse::explainFailure(int code) {
    if (code != ChatKit::Refused) return offerRetry(code);
    // The chat knows the player by the game's session. Should that have ended, the game's server says why.
    MPlayerData::instance()->sync();
    // The answer to sync() may already have taken the player to another page, where a question
    // about the chat would be out of place.
    ifStillHere(*this, [this, code] { offerRetry(code); });
}

// Trying again runs enterRoom() from its start; the other answer ends the stay as well as the
// chat.
void VBathhouse::offerRetry(int code) {
    ask({.body = MBathhouse::textOfFailure(code), .cancel = "离开", .ok = "重试"},
        {this,
         [](VBathhouse& page, bool retries) { retries ? page.enterRoom() : MBathhouse::leaveBathhouse(); }});
}

// The number of a tab is used as the channel without translation, so the names given in
// setUpChat() must keep the order of the enum.
ChatEntry::Channel VBathhouse::channel() const { return ChatEntry::Channel(m_tabs->current()); }

void VBathhouse::loadMessages() {
    // Opening the private tab counts as having read the whispers. New ones that arrive while it is
    // open don't light the dot.
    if (channel() == ChatEntry::Private) showDot(m_tabs->buttonAt(ChatEntry::Private), false);
    m_chat->clean();
    // This must come before the entries: append() hides the words with the first of them, so they
    // remain just for a channel that has none.
    at(m_pNodeSilence)
        .visible(m_isHistoryKnown)
        .child(1)
        .text(MLanguage::getString(SilenceOfChannels[channel()]));
    for (const ChatEntry& entry : MBathhouse::room().log().entriesOf(channel())) append(entry);
    m_chat->scrollToBottom(false);
}

void VBathhouse::showEntry(const ChatEntry& entry, ChatLog::Arrival arrival) {
    // A whisper is shown under its own tab and under the world's. With the guild's tab open it
    // lights the dot but adds no line.
    const bool isWhisper = entry.channel == ChatEntry::Private;
    // Checked before the arrival is looked at, so whispers from the history light the dot too. The
    // player's own don't.
    if (isWhisper && channel() != ChatEntry::Private && entry.sender != MPlayerData::UID())
        showDot(m_tabs->buttonAt(ChatEntry::Private), true);
    // The history is shown when it is whole.
    const bool isShown = entry.channel == channel() || (isWhisper && channel() == ChatEntry::World);
    if (arrival == ChatLog::Earlier || !isShown) return;
    m_news.push_back(entry);
    // The entries wait in m_news until then, so a burst within one frame is handled together
    // instead of rebuilding the list for each.
    nextFrame("news", [this] { showNews(); });
}

void VBathhouse::showNews() {
    // The news is taken out before anything is drawn, so an entry that comes later starts a fresh
    // batch.
    const std::vector<ChatEntry> news = std::exchange(m_news, {});
    // This is the log of the tab open now, which may have changed since the entry came. One entry
    // that is last in this log is added below; two at once, or one that belongs further up,
    // rebuild the list.
    const auto& entries = MBathhouse::room().log().entriesOf(channel());
    // The own line is known at once, and what others said shortly before it comes with the next news.
    if (news.size() != 1 || entries.empty() || entries.back().id != news[0].id) return loadMessages();
    append(news[0]);
    m_chat->scrollToBottom(true);
}

void VBathhouse::append(const ChatEntry& entry) {
    m_pNodeSilence->setVisible(false);
    // The uid is copied because the cell can be tapped long after the entry it was made from has
    // left the log.
    m_chat->push_back(cellOfMessage(entry, m_pNodeChat->size().width,
                                    [this, uid = entry.sender](const Node& name) { tapName(uid, name); }));
    // The list keeps no more rows than ChatLog::Longest: the row that exceeds it pushes out the
    // oldest.
    if (m_chat->size() > int{ChatLog::Longest}) m_chat->pop_front();
}

void VBathhouse::tapName(const std::string& uid, const Node& name) {
    const bool isFriend = MFriend::isFriend(uid), hasUsedCode = MInviteCode::hasUseCode();
    const bool isOnlyHere = MBathhouse::room().profileOf(uid)["chat_only"].asBool();
    // The popup is for a choice. A friend, when the invite code is already used, leaves nothing
    // but the chat, so that opens at once; so it does for a player whose profile says chat_only.
    if ((isFriend && hasUsedCode) || isOnlyHere) return beginPrivateChat(uid);
    VWBathhousePopup::Choices choices{.name = nameOf(uid), .chat = ForView<>(this, [uid](VBathhouse& page) {
                                                               page.beginPrivateChat(uid);
                                                           })};
    // A choice that stays empty gets no button in the popup.
    if (!isFriend) choices.befriend = [uid] { MFriend::showFriend(MBathhouse::userInfo(uid)); };
    if (!hasUsedCode)
        choices.invite = [uid] {
            // The profile is read while the capture is made, before leaveBathhouse() takes the
            // player out of the room it comes from.
            MBathhouse::leaveBathhouse([profile = MBathhouse::userInfo(uid)] {
                MInviteCode::instance()->showView(profile, nullptr);
            });
        };
    // The popup stands 5 to the right of the name, its height held between 180 and 370: a name at
    // x 200, y 100 and 80 wide puts it at 285, 180.
    const Rect box = name.worldBox();
    VWBathhousePopup::createFromCCB(choices)->addTo(
        this, {}, {.position = {box.x + box.width + 5, std::clamp(box.y, 180.f, 370.f)}});
}

// The prefix in the field is what makes the next line a whisper. It replaces whatever was typed
// there, and m_whisper must be set first because the prefix is taken from it.
void VBathhouse::beginPrivateChat(const std::string& uid) {
    m_whisper = {uid, MLanguage::getString("对%1%说:", {nameOf(uid)})};
    showAttachments(false);
    m_pEditBox->setText(m_whisper.prefix);
    m_pEditBox->openKeyboard();
}

// Returns false when nothing was handed to the room; ended is then not called, and the caller has
// to clean up itself.
bool VBathhouse::send(const ChatContent& content, std::function<void(bool)> ended) {
    // The prefix counts before the tab, so a whisper can be sent from any of them. Without a
    // prefix the private tab has nobody to send to.
    const bool isWhisper = m_whisper.isWhisper(m_pEditBox->text());
    if (!isWhisper && channel() == ChatEntry::Private) return toast("请选择您的私语对象再进行聊天"), false;
    const bool isForGuild = !isWhisper && channel() == ChatEntry::Guild;
    if (isForGuild && !hasComrades()) return false;  // Without a guild's id all the world would read it.
    MBathhouse::room().send(isWhisper ? m_whisper.uid : "",
                            content.payload(isForGuild ? MPlayerData::myGuildId() : ""), std::move(ended));
    return true;
}

void VBathhouse::sendLine() {
    const std::string line = m_pEditBox->text(), words = m_whisper.contentOf(line);
    // The test for words comes first: an empty line must not set m_isSending, as no answer would
    // ever clear it. The exchange also turns away a second press while a line is on its way.
    if (words.empty() || std::exchange(m_isSending, true)) return;
    const auto ended = [line](VBathhouse& page, bool hasArrived) { page.onLineSent(line, hasArrived); };
    // When send() refuses, onLineSent() won't run, so the mark is taken back here and the field
    // keeps its line.
    if (!send({ChatContent::Text, words}, ForView<bool>(this, ended))) m_isSending = false;
}

// The line stays in the field until it has arrived, and what was typed meanwhile behind it for longer.
void VBathhouse::onLineSent(const std::string& line, bool hasArrived) {
    m_isSending = false;
    tellUnsent(hasArrived);
    const std::string text = m_pEditBox->text();
    // If "hi" was sent and the field now reads "hi all", " all" remains. After a whisper the
    // prefix is put back in front, so the rest still goes to the same player. A field whose
    // beginning was changed meanwhile is left as it is.
    if (hasArrived && text.starts_with(line))
        m_pEditBox->setText((m_whisper.isWhisper(line) ? m_whisper.prefix : "") + text.substr(line.size()));
}

void VBathhouse::onMenuFace() {
    showAttachments(false);
    VWBathhouseFace::createFromCCB({this,
                                    [](VBathhouse& page, const std::string& face) {
                                        // A face goes out as ordinary text of its own. What is
                                        // being typed stays in the field, though its prefix still
                                        // decides who gets the face.
                                        page.send({ChatContent::Text, face}, &tellUnsent);
                                    }})
        ->addTo(this);
}
