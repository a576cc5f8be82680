// The chat kit over plain HTTP. One call is under way at a time, so that answers keep their order. In the
// room it asks for news once a second, for which no other call waits.
#include <algorithm>
#include <deque>

#include "engine/Director.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Random.h"
#include "engine/time/Scheduler.h"
#include "engine/work/Http.h"
#include "platform/ChatKit.h"

namespace {

// Filled by position: sender and receiver are both strings, so a change of order in ChatMessage
// would still compile and swap them.
ChatMessage messageOf(const JsonValue& json) {
    return {json["id"].asInt64(), json["sender"].asText(), json["receiver"].asText(), json["text"].asText()};
}

ChatKit::Messages messagesOf(const JsonValue& reply) {
    ChatKit::Messages messages;
    for (const JsonValue& json : reply["messages"].items()) messages.push_back(messageOf(json));
    return messages;
}

// An operation becomes a Call at the end of m_calls; sendNext sends the front one, and its answer
// goes to the listener and starts the next. The "news" timer drives both the asking for news and,
// after a loss, the attempts to come back.
class HttpChatKit : public ChatKit {
public:
    explicit HttpChatKit(std::string address) : m_address(std::move(address)) {}
    // The transfer's callback and the timers hold a plain `this`, so none may outlive the kit.
    ~HttpChatKit() override { dropCalls(); }

    void init(std::string appKey, std::string package) override {
        m_appKey = std::move(appKey);
        m_package = std::move(package);
    }

    void login(const std::string& name, const std::string& session, Listener& listener) override {
        dropCalls();
        m = {.name = name, .session = session, .listener = &listener};
        // Even this answer comes by a timer, so that the listener isn't called from within
        // login().
        if (m_address.empty() || m_appKey.empty())
            return timers().start(*this, {.name = "no service", .times = 1},
                                  [this](double) { m.listener->onLogin(NoService); });
        // News will start after the latest id of this moment, and getOfflineMessages ends at it.
        // reconnect() leaves both ids alone, so news missed during a loss are still fetched.
        callLogin([this](int code, const JsonValue& reply) {
            m.loginAt = m.heard = reply["latest"].asInt64();
            reportLogin(code, reply);
        });
    }

    // The farewell goes past the queue, which was just emptied, and its answer is ignored. It must
    // be built before `m` is reset, for name, session, ticket and the read whispers come from
    // there.
    void logout() override {
        dropCalls();
        if (m.listener && !m_address.empty())
            Http::send(requestOf("logout", JsonValue::object({{"read", m.read}, {"ticket", m.ticket}})),
                       [](const HttpAnswer&) {});
        m = {};
    }

    void modifyUserInfo(const std::string& info) override {
        call("profile", JsonValue::object({{"info", info}}),
             [this](int code, auto&) { m.listener->onModifyUserInfo(code); });
    }

    void getUserDetail(const std::string& name) override {
        call("user", JsonValue::object({{"name", name}}), [this, name](int code, const JsonValue& reply) {
            m.listener->onGetUserDetail(code, {name, reply["info"].asText()});
        });
    }

    void enterRoom(std::int64_t room) override {
        // Kept for reconnect(), which enters the same room again.
        m.room = room;
        // The timer starts before the listener hears of it: a listener that logs out in
        // onEnterRoom then stops it too, where a later start would leave it running.
        call("enter", JsonValue::object({{"room", room}}), [this](int code, auto&) {
            if (code == Done)
                timers().start(*this, {.name = "news", .interval = 1}, [this](double) { tick(); });
            m.listener->onEnterRoom(code);
        });
    }

    void getRoomMembers(int page) override {
        call("members", JsonValue::object({{"page", page}}), [this, page](int code, const JsonValue& reply) {
            std::vector<ChatUser> members;
            for (const JsonValue& user : reply["users"].items())
                members.push_back({user["name"].asText(), user["info"].asText()});
            m.listener->onGetRoomMemberList(code, page, members);
        });
    }

    void getOfflineMessages() override {
        // The timer is started first but fires in a later frame, so the whispers arrive before the
        // empty list. If the listener logs out on the first, the second is dropped with the
        // timers.
        call("offline", JsonValue::object({{"until", m.loginAt}}), [this](int code, const JsonValue& reply) {
            timers().start(*this, {.name = "offline", .times = 1},
                           [this, code](double) { m.listener->onGetOfflineMessageList(code, {}); });
            m.listener->onGetOfflineMessageList(code, messagesOf(reply));
        });
    }

    void getHistory() override {
        call("history", {}, [this](int code, const JsonValue& reply) {
            m.listener->onGetHistoryMessageList(code, messagesOf(reply));
        });
    }

    void send(const std::string& receiver, const std::string& text) override {
        call("send", JsonValue::object({{"receiver", receiver}, {"text", text}}),
             [this](int code, const JsonValue& reply) {
                 m.listener->onSendMessage(code, messageOf(reply["message"]));
             });
    }

    // Only noted here; the ids travel with the next request for news, or with the logout.
    void markRead(const ChatMessage& whisper) override { m.read.append(whisper.id); }

private:
    using Answer = std::function<void(int code, const JsonValue& reply)>;
    struct Call {
        std::string page;
        JsonValue fields;
        Answer answer;
    };
    // All that belongs to one login. login() and logout() replace it as a whole, so nothing passes
    // from one user to the next. Without a listener nobody is logged in.
    struct Login {
        std::string name, session;
        Listener* listener = nullptr;
        std::int64_t ticket = 0;  // Tells this login's logout from that of the one before.
        std::int64_t room = 0;
        bool isCutOff = false;
        int gap = 0, pause = 0;  // Seconds: the most before the next try to come back, and those left.
        std::int64_t loginAt = 0, heard = 0;  // Ids: the latest at the login, and in the news.
        JsonValue read;                       // Whispers of which the service is yet to be told.
    };

    static Scheduler& timers() { return Director::instance().scheduler(); }

    // Name and session are added at sending, not at queueing, so the fields kept in a Call lack
    // them.
    HttpRequest requestOf(const std::string& page, JsonValue fields) const {
        fields.set("uid", m.name);
        fields.set("session", m.session);
        return {.url = m_address + page,
                .post = fields.write(),
                .headers = {"Content-Type: application/json"},
                .limit = 8 << 20,
                .timeout = 10};
    }

    // Without a login the call is dropped unanswered. After a loss, an empty queue means that no
    // login is under way yet, so one is put in front of this call; the test for "login" keeps
    // reconnect(), which comes through here itself, from calling itself without end.
    void call(std::string page, JsonValue fields, Answer answer) {
        if (!m.listener) return;
        // Whoever speaks to a service that was lost doesn't wait for it any longer.
        if (m.isCutOff && m_calls.empty() && page != "login") reconnect();
        // News are asked for only when the queue is empty, so they can only be at its front. Their
        // callback won't run after the cancel, which is why the read ids are taken back here.
        if (m_transfer && m_calls.front().page == "news") {
            Http::cancel(*std::exchange(m_transfer, {}));
            takeBack(m_calls.front().fields["read"]);
            m_calls.pop_front();
        }
        m_calls.push_back({std::move(page), std::move(fields), std::move(answer)});
        sendNext();
    }

    void callLogin(Answer answer) {
        call("login", JsonValue::object({{"package", m_package}}), std::move(answer));
    }

    // The service may not have been told of these.
    void takeBack(const JsonValue& read) {
        for (const JsonValue& id : read.items()) m.read.append(id);
    }

    void sendNext() {
        if (m_transfer || m_calls.empty()) return;
        m_transfer = Http::send(
            requestOf(m_calls.front().page, m_calls.front().fields), [this](const HttpAnswer& http) {
                // The listener may let go of the last reference to the kit during the answer, and
                // sendNext() still follows.
                const Ref<ChatKit> keep(this);
                // The call leaves the queue before its answer runs, for the answer may queue
                // another call or clear the queue by a logout. Popping afterwards would hit the
                // wrong call or an empty queue.
                const Answer answer = std::move(m_calls.front().answer);
                m_calls.pop_front();
                m_transfer.reset();
                const JsonValue reply = http.ok() ? JsonValue::parse(http.body) : JsonValue();
                // A code in the reply counts first. Without one, status 400 gives Refused and all
                // else, such as a timeout or a body without a code, gives NoAnswer.
                answer(reply["code"].isInt() ? reply["code"].asInt()
                       : http.status == 400  ? Refused
                                             : NoAnswer,
                       reply);
                sendNext();
            });
    }

    // Nothing dropped here is answered.
    void dropCalls() {
        if (m_transfer) Http::cancel(*m_transfer);
        m_transfer.reset();
        m_calls.clear();
        timers().stopTimers(*this);
    }

    void reportLogin(int code, const JsonValue& reply) {
        m.ticket = reply["ticket"].asInt64();
        m.listener->onLogin(code);
        // The listener is looked at again because it may have logged out in onLogin, which empties
        // `m`.
        if (m.listener && (code == Done || code == LoggedInAgain))
            m.listener->onGetProfile({m.name, reply["info"].asText()});
    }

    void tick() {
        // A slow call makes ticks pass unused, so requests for news don't pile up behind it.
        if (!m_calls.empty()) return;
        if (!m.isCutOff) return askForNews();
        // With a pause of 3, three ticks go by and the fourth reconnects.
        if (m.pause-- <= 0) reconnect();
    }

    // All who were in the room have lost it in the same second.
    void waitToReconnect() {
        constexpr int First = 2, Longest = 60;
        // From 0 the gap grows 2, 4, 8, 16, 32 and then stays at 60. The pause is drawn at random
        // below that, so that the players don't all come back at once.
        m.gap = std::clamp(2 * m.gap, First, Longest);
        m.pause = randomInt(0, m.gap);
    }

    // It goes on with the news where they broke off.
    void reconnect() {
        callLogin([this](int code, const JsonValue& reply) {
            if (code == Refused) {  // Trying again would change nothing.
                timers().stop(*this, "news");
                return m.listener->onLogin(code);
            }
            if (code != Done) {
                waitToReconnect();
                return refuseCalls();
            }
            // Must be cleared before enterRoom(): the queue is empty by then, and call() would
            // otherwise start yet another login.
            m.isCutOff = false;
            // Before what was said meanwhile: only members are heard.
            const auto waiting = std::exchange(m_calls, {});
            enterRoom(m.room);
            // The waiting calls go behind "enter", in their old order.
            m_calls.insert(m_calls.end(), waiting.begin(), waiting.end());
            // Last, since the listener may log out here, which must also clear the calls put back
            // above.
            reportLogin(LoggedInAgain, reply);
        });
    }

    // What was asked meanwhile has waited long enough.
    void refuseCalls() {
        // The queue is emptied first: what a listener asks anew in its answer lands in the new
        // queue and isn't refused along with the old.
        for (const Call& call : std::exchange(m_calls, {})) call.answer(NoAnswer, {});
    }

    void askForNews() {
        // The ids leave `m` with the request, so whispers read meanwhile gather separately. A copy
        // stays in the callback to be put back if the request fails.
        const JsonValue read = std::exchange(m.read, {});
        call("news", JsonValue::object({{"after", m.heard}, {"read", read}}),
             [this, read](int code, const JsonValue& reply) {
                 if (code == Removed) {
                     timers().stop(*this, "news");
                     return m.listener->onLeaveRoom();
                 }
                 if (code != Done) {
                     takeBack(read);
                     // The timer runs on; from now on its ticks count down the pause instead of
                     // asking for news.
                     m.isCutOff = true;
                     waitToReconnect();
                     return m.listener->onLogout(ConnectionLost);
                 }
                 m.gap = 0;  // Not before: a service with too much to do may still answer a login.
                 const Messages news = messagesOf(reply);
                 // Raised before the listener is told, for it may log out and so reset `m`. The
                 // maximum makes the order of the messages irrelevant.
                 for (const ChatMessage& message : news) m.heard = std::max(m.heard, message.id);
                 if (!news.empty()) m.listener->onReceiveMessages(news);
             });
    }

    // The page is appended to the address as it is, so the address must bring its own final
    // separator.
    std::string m_address, m_appKey, m_package;
    Login m;
    std::deque<Call> m_calls;
    // Has a value while the front of m_calls is under way; that call stays in the queue until it
    // is answered.
    std::optional<Http::Id> m_transfer;
};

}  // namespace

Ref<ChatKit> ChatKit::create(std::string address) { return make<HttpChatKit>(std::move(address)); }
