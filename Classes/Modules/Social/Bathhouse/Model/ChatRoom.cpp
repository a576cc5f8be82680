/*
 * Walks the kit through a chain of answers: login, own profile, publishing it if it differs, then
 * the room. Once inside it asks for members and offline whispers, and later for the history.
 * Incoming messages pass through `take`, which holds them back until the sender's profile has been
 * answered, and `add`, which logs and announces them. What belongs to one login lives in `m_stay`
 * and is replaced as a whole by `begin`, while profiles and whispers outlast it.
 */
#include "Classes/Modules/Social/Bathhouse/Model/ChatRoom.h"

#include <algorithm>

#include "Classes/ModuleBase/MDevice.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "libs/support/Base64.h"

namespace {

constexpr int MostRemovals = 3;
constexpr double RemovalsInARow = 60;  // Seconds between two, at most.

}  // namespace

void ChatRoom::enter(Guest guest, Events events) {
    m_guest = std::move(guest);
    m_events = std::move(events);
    // Kept in the encoded form, because `onGetProfile` compares it with what the kit has stored.
    m_infos[m_guest.uid] = base65_encode(m_guest.profile.write());
    // The others are asked for their profiles anew, while the old ones in `m_infos` serve until
    // the answer comes.
    m_introduced = {m_guest.uid};
    m_removals = 0;
    m_kit->init(m_guest.appKey, MDevice::getPackageName());
    logIn();
}

void ChatRoom::logIn() {
    begin(LoggingIn);
    m_kit->login(m_guest.uid, m_guest.session, *this);
}

// Logs out if a login was under way or done. The new stay is in place before the callbacks of the
// old one run, so a callback that sends again meets the new state and isn't lost in the old queue.
void ChatRoom::begin(State state) {
    if (m_stay.state != Outside) m_kit->logout();
    const Stay last = std::exchange(m_stay, {.state = state});
    for (const auto& ended : last.sending) ended(false);
}

void ChatRoom::leave() {
    m_stay.sending.clear();  // Whoever leaves doesn't ask.
    begin(Outside);
    m_log.forgetRoom();
    m_members.clear();
}

void ChatRoom::fail(int code) {
    // Answers the pending sends with false. `leave` then finds none to drop, and no second logout
    // happens because the state is `Outside` already.
    begin(Outside);  // Whoever sends something hears of it, and may type on.
    leave();
    m_events.failed(code);
}

void ChatRoom::onLogin(int code) {
    if (code != ChatKit::Done && code != ChatKit::LoggedInAgain) fail(code);
}

void ChatRoom::onGetProfile(const ChatUser& own) {
    // A profile that comes at another step must not lead into the room a second time.
    if (m_stay.state != LoggingIn) return;
    if (own.info == m_infos[m_guest.uid]) return enterRoom();
    m_stay.state = Publishing;
    m_kit->modifyUserInfo(m_infos[m_guest.uid]);
}

void ChatRoom::onModifyUserInfo(int code) { code == ChatKit::Done ? enterRoom() : fail(code); }

void ChatRoom::enterRoom() {
    m_stay.state = Entering;
    m_kit->enterRoom(m_guest.room);
}

void ChatRoom::onEnterRoom(int code) {
    if (code != ChatKit::Done && code != ChatKit::InRoomAlready) return fail(code);
    // The state is set before the members are asked for, because `getRoomMembers` does nothing
    // outside `Inside`.
    if (std::exchange(m_stay.state, Inside) == Inside) return;  // After a lost connection.
    getRoomMembers();
    m_kit->getOfflineMessages();
    m_events.entered();
}

// Being put out of the room leads to a new login until it happens too often. Removals at 100, 130
// and 160 seconds count 1, 2 and 3, and the third fails; a gap of more than 60 seconds starts the
// count again.
void ChatRoom::onLeaveRoom() {
    const double now = Director::instance().scheduler().now();
    if (now - std::exchange(m_removedAt, now) > RemovalsInARow) m_removals = 0;
    ++m_removals < MostRemovals ? logIn() : fail(ChatKit::Removed);
}

void ChatRoom::getRoomMembers() {
    if (m_stay.state == Inside) m_kit->getRoomMembers(0);
}

// Pages are asked for until one brings nobody new, which also ends the chain if the kit repeats a
// page. The names gather in `paged` and replace `m_members` at the end, so `isPresent` answers
// from the last full list meanwhile, and keeps it if the last page failed.
void ChatRoom::onGetRoomMemberList(int code, int page, const std::vector<ChatUser>& members) {
    if (page == 0) m_stay.paged.clear();
    bool hasNew = false;
    for (const ChatUser& member : members) {
        hasNew |= m_stay.paged.insert(member.name).second;
        // The own entry must stay what `enter` made of it, since it is the one that gets
        // published.
        if (member.name != m_guest.uid) m_infos[member.name] = member.info;
        m_introduced.insert(member.name);
    }
    if (hasNew) return m_kit->getRoomMembers(page + 1);
    if (code == ChatKit::Done) m_members = m_stay.paged;
    m_events.membersKnown();
}

void ChatRoom::onGetOfflineMessageList(int, const ChatKit::Messages& whispers) {
    // The first answer of a stay brings the whispers; a further one is taken as the sign to ask
    // for the history.
    if (std::exchange(m_stay.hasWhispers, true)) return m_kit->getHistory();
    take(whispers, ChatLog::Earlier);
}

void ChatRoom::onGetHistoryMessageList(int, const ChatKit::Messages& lines) {
    take(lines, ChatLog::Earlier);
    m_stay.isHistoryDue = true;
    announceHistory();
}

void ChatRoom::announceHistory() {
    // Waits for the last missing profile, and resets the mark so that one history is announced
    // once.
    if (m_stay.waiting.empty() && std::exchange(m_stay.isHistoryDue, false)) m_events.historyKnown();
}

void ChatRoom::take(const ChatKit::Messages& messages, ChatLog::Arrival arrival) {
    for (const ChatMessage& message : m_log.latestOf(messages)) take(message, arrival);
}

void ChatRoom::take(const ChatMessage& message, ChatLog::Arrival arrival) {
    // The member list can introduce a sender whose earlier messages still wait; a new one must
    // queue behind them.
    if (m_introduced.contains(message.sender) && !m_stay.waiting.contains(message.sender))
        return add(message, arrival);
    std::vector<Waiting>& waiting = m_stay.waiting[message.sender];
    waiting.push_back({message, arrival});
    // One request for each sender, however many messages wait.
    if (waiting.size() == 1) m_kit->getUserDetail(message.sender);
}

// Also without a profile the messages are shown.
void ChatRoom::onGetUserDetail(int code, const ChatUser& user) {
    if (code == ChatKit::Done) m_infos[user.name] = user.info;
    // Also after a failure, or each further message would ask again.
    m_introduced.insert(user.name);
    // Taken out of the map before `add` runs, so the sender no longer counts as waiting.
    if (const auto waited = m_stay.waiting.extract(user.name))
        for (const auto& [message, arrival] : waited.mapped()) add(message, arrival);
    announceHistory();
}

void ChatRoom::add(const ChatMessage& message, ChatLog::Arrival arrival) {
    // Marked even if the log has it already or refuses it.
    if (message.receiver == m_guest.uid) m_kit->markRead(message);
    if (const auto entry = m_log.add(message, arrival)) m_events.added(*entry, arrival);
}

void ChatRoom::send(const std::string& receiver, const std::string& payload,
                    std::function<void(bool hasArrived)> ended) {
    // Answered at once, before anything is queued.
    if (m_stay.state != Inside) return ended(false);
    m_stay.sending.push_back(std::move(ended));
    m_kit->send(receiver, payload);
}

void ChatRoom::onSendMessage(int code, const ChatMessage& message) {
    // The own line stands in the log before `ended` hears of it.
    if (code == ChatKit::Done) add(message, ChatLog::Live);
    if (m_stay.sending.empty()) return;
    // Moved out and removed first, because the callback may send again or leave, which changes the
    // queue.
    const auto ended = std::move(m_stay.sending.front());
    m_stay.sending.pop_front();
    ended(code == ChatKit::Done);
}

JsonValue ChatRoom::profileOf(const std::string& uid) const {
    const auto info = m_infos.find(uid);
    return info == m_infos.end() ? JsonValue() : JsonValue::parse(repairUtf8(base65_decode(info->second)));
}
