#pragma once

#include <deque>
#include <map>
#include <set>

#include "Classes/Modules/Social/Bathhouse/Model/ChatLog.h"
#include "engine/core/JsonValue.h"

// Leads the chat kit from the login into the room and keeps what is said there. A message waits until its
// sender's profile has come.
class ChatRoom : private ChatKit::Listener {
public:
    struct Guest {
        std::string uid, session, appKey;
        JsonValue profile;
        std::int64_t room = 0;
    };
    struct Events {
        std::function<void()> entered = [] {};
        std::function<void(int code)> failed = [](int) {};  // The kit is logged out by then.
        std::function<void()> membersKnown = [] {};
        std::function<void()> historyKnown = [] {};
        std::function<void(const ChatEntry&, ChatLog::Arrival)> added = [](auto&, auto) {};
    };

    ChatRoom(Ref<ChatKit> kit, ChatLog::IsComrade isComrade)
        : m_kit(std::move(kit)), m_log(std::move(isComrade)) {}
    ChatRoom(const ChatRoom&) = delete;
    ~ChatRoom() override { leave(); }

    void enter(Guest guest, Events events);
    void leave();
    void getRoomMembers();
    // No receiver: to the room. `ended` runs once.
    void send(const std::string& receiver, const std::string& payload,
              std::function<void(bool hasArrived)> ended);
    void add(const ChatMessage& message, ChatLog::Arrival arrival);  // Without waiting for a profile.

    const ChatLog& log() const { return m_log; }
    bool isPresent(const std::string& uid) const { return m_members.contains(uid); }
    JsonValue profileOf(const std::string& uid) const;  // Its owner's word; null when none has come.

private:
    enum State { Outside, LoggingIn, Publishing, Entering, Inside };
    struct Waiting {
        ChatMessage message;
        ChatLog::Arrival arrival;
    };
    // What begins anew with each login.
    struct Stay {
        State state = Outside;
        bool hasWhispers = false, isHistoryDue = false;
        std::set<std::string> paged;
        std::map<std::string, std::vector<Waiting>> waiting;  // By sender.
        std::deque<std::function<void(bool)>> sending;        // The oldest is answered first.
    };

    void logIn();
    void begin(State state);
    void enterRoom();
    void fail(int code);
    void take(const ChatKit::Messages& messages, ChatLog::Arrival arrival);
    void take(const ChatMessage& message, ChatLog::Arrival arrival);
    void announceHistory();

    void onLogin(int code) override;
    void onGetProfile(const ChatUser& own) override;
    void onLogout(int) override {}  // The kit comes back by itself.
    void onModifyUserInfo(int code) override;
    void onGetUserDetail(int code, const ChatUser& user) override;
    void onEnterRoom(int code) override;
    void onLeaveRoom() override;
    void onGetRoomMemberList(int code, int page, const std::vector<ChatUser>& members) override;
    void onGetOfflineMessageList(int code, const ChatKit::Messages& whispers) override;
    void onGetHistoryMessageList(int code, const ChatKit::Messages& lines) override;
    void onSendMessage(int code, const ChatMessage& message) override;
    void onReceiveMessages(const ChatKit::Messages& news) override { take(news, ChatLog::Live); }

    Ref<ChatKit> m_kit;
    ChatLog m_log;
    Guest m_guest;
    Events m_events;
    Stay m_stay;
    std::map<std::string, std::string> m_infos;  // By uid. They outlast a stay, as the whispers do.
    std::set<std::string> m_introduced;          // Who isn't asked for a profile again in this one.
    std::set<std::string> m_members;
    int m_removals = 0;
    double m_removedAt = 0;
};
