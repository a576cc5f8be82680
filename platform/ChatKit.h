#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Ref.h"

struct ChatUser {
    std::string name;  // A player's uid.
    std::string info;  // What they have published of themselves.
};

struct ChatMessage {
    std::int64_t id = 0;  // The service's; a later one has a higher.
    std::string sender;
    std::string receiver;  // Empty: the room.
    std::string text;
};

// The kit that carries the chat: one user, one room. Every operation is answered through the listener, on the
// main thread and in a later frame. After a lost connection it logs in and enters again by itself, and
// reports both; a login that is refused then ends it.
class ChatKit : public Object {
public:
    enum Code {
        Done = 0,
        Refused = 2,
        LoggedInAgain = 5,
        NoService = 6,
        RoomFull = 34,
        Removed = 35,
        InRoomAlready = 39,
        NoAnswer = 300,
        ConnectionLost = 700
    };
    using Messages = std::vector<ChatMessage>;

    struct Listener {
        virtual ~Listener() = default;
        virtual void onLogin(int code) = 0;
        virtual void onGetProfile(const ChatUser& own) = 0;  // After each login.
        virtual void onLogout(int code) = 0;                 // Only one that nobody asked for.
        virtual void onModifyUserInfo(int code) = 0;
        virtual void onGetUserDetail(int code, const ChatUser& user) = 0;
        virtual void onEnterRoom(int code) = 0;
        virtual void onLeaveRoom() = 0;  // The service has removed the user.
        virtual void onGetRoomMemberList(int code, int page, const std::vector<ChatUser>& members) = 0;
        // Twice: with the unread whispers, and then with none, when the history may be asked for.
        virtual void onGetOfflineMessageList(int code, const Messages& whispers) = 0;
        virtual void onGetHistoryMessageList(int code, const Messages& lines) = 0;
        virtual void onSendMessage(int code, const ChatMessage& message) = 0;
        virtual void onReceiveMessages(const Messages& news) = 0;  // Also the user's own lines.
    };

    // This platform's. Without an address or a key a login ends with NoService.
    static Ref<ChatKit> create(std::string address);

    // For the logins that follow; the package is the app's, as the phone knows it.
    virtual void init(std::string appKey, std::string package) = 0;

    // The session is the game's: by it the service knows that the user is who they say.
    virtual void login(const std::string& name, const std::string& session, Listener& listener) = 0;
    virtual void logout() = 0;  // At any time; what was asked before is not answered any more.
    virtual void modifyUserInfo(const std::string& info) = 0;
    virtual void getUserDetail(const std::string& name) = 0;
    virtual void enterRoom(std::int64_t room) = 0;
    virtual void getRoomMembers(int page) = 0;  // From 0.
    virtual void getOfflineMessages() = 0;
    virtual void getHistory() = 0;
    virtual void send(const std::string& receiver, const std::string& text) = 0;
    virtual void markRead(const ChatMessage& whisper) = 0;
};
