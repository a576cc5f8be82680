/*
 * Drives a chat room from both ends: the test enters, speaks and leaves as the player, and answers
 * as the service. Most tests use a kit that only records its calls, so each reply comes exactly
 * when the test gives it, through the listener kept at login. Two others run the real kit against
 * a local HTTP service, to see how it polls, retries and reports what was read. The last two check
 * the log and the whisper line without a room.
 */
#include <httplib.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "Classes/Modules/Social/Bathhouse/Model/ChatRoom.h"
#include "Classes/Modules/Social/Bathhouse/Model/WhisperLine.h"
#include "engine/core/Text.h"
#include "libs/support/Base64.h"
#include "tests/support/FileServer.h"
#include "tests/support/Stage.h"

namespace {

// Writes down what it is asked; the test answers.
struct RecordingKit : ChatKit {
    void init(std::string, std::string package) override { asked += package + " "; }
    void login(const std::string&, const std::string&, Listener& heard) override {
        listener = &heard, asked += "login ";
    }
    void logout() override { asked += "logout "; }
    void modifyUserInfo(const std::string&) override { asked += "publish "; }
    void getUserDetail(const std::string& name) override { asked += "user:" + name + " "; }
    void enterRoom(std::int64_t) override { asked += "enter "; }
    void getRoomMembers(int page) override { asked += formatText("members:%1% ", {page}); }
    void getOfflineMessages() override { asked += "offline "; }
    void getHistory() override { asked += "history "; }
    // Sent lines and read marks are not written down, so they never show up in what a test
    // compares.
    void send(const std::string&, const std::string&) override {}
    void markRead(const ChatMessage&) override {}

    Listener* listener = nullptr;
    std::string asked;
};

ChatMessage lineOf(int id, const std::string& sender, const std::string& receiver = {},
                   const std::string& guild = {}) {
    // The receiver stands on the message itself, while the guild travels inside its text.
    return {id, sender, receiver, ChatContent{ChatContent::Text, "hello"}.payload(guild)};
}

struct Chat : StageTest {
    static constexpr int StepsOfEntry = 3;

    // Takes the entry as far as steps says: 0 stops with the login unanswered, 1 after the
    // player's own profile, 2 after it is published, 3 inside the room. What was asked on the way
    // is cleared, so a test sees only what follows.
    void enter(int steps = StepsOfEntry) {
        room.enter({.uid = "me"}, {.historyKnown = [this] { ++histories; }});
        if (steps > 0) kit->listener->onLogin(ChatKit::Done), kit->listener->onGetProfile({"me", ""});
        if (steps > 1) kit->listener->onModifyUserInfo(ChatKit::Done);
        // Being in the room already counts as having entered it.
        if (steps > 2) kit->listener->onEnterRoom(ChatKit::InRoomAlready);
        kit->asked.clear();
    }
    std::string idsOf(ChatEntry::Channel channel) const {
        std::string ids;
        for (const ChatEntry& entry : room.log().entriesOf(channel)) ids += std::to_string(entry.id);
        return ids;
    }

    Ref<RecordingKit> kit = make<RecordingKit>();
    // Built with the kit, so it has to be declared after it. The function decides which guild's
    // lines are the player's own: "ours" and no other.
    ChatRoom room{kit, [](const std::string& guild, const std::string&) { return guild == "ours"; }};
    int histories = 0;
};

TEST_F(Chat, theKitIsToldWhichAppItServes) {
    room.enter({.uid = "me"}, {});
    EXPECT_EQ(kit->asked, "com.zozereror.game login ");
}

// Covers all four states of the entry, from an unanswered login to being inside. The second
// leave() must not reach the kit.
TEST_F(Chat, leavingFromAnyStateLogsOutOnce) {
    for (int steps = 0; steps <= StepsOfEntry; ++steps) {
        enter(steps);
        room.leave();
        room.leave();
        EXPECT_EQ(kit->asked, "logout ") << steps;
    }
}

TEST_F(Chat, messagesGoToTheirChannelsWhateverTheyClaim) {
    enter();
    kit->listener->onGetUserDetail(0, {"a", ""});
    kit->listener->onGetOfflineMessageList(0, {lineOf(1, "a", "me")});
    for (const ChatMessage& message :
         {lineOf(2, "a"), lineOf(3, "a", "", "ours"), lineOf(4, "a", "", "theirs"), lineOf(5, "a", "me"),
          ChatMessage{6, "a", "", R"({"type": 3, "receiver": "me", "channel": 2, "sender": "b"})"}})
        kit->listener->onReceiveMessages({message});
    EXPECT_EQ(idsOf(ChatEntry::World), "256");
    EXPECT_EQ(idsOf(ChatEntry::Guild), "3");
    EXPECT_EQ(idsOf(ChatEntry::Private), "15");
    EXPECT_EQ(room.log().entriesOf(ChatEntry::World).back().sender, "a");
}

TEST_F(Chat, lateProfilesAndTheHistoryLoseNoLineAndRepeatNone) {
    enter();
    kit->listener->onReceiveMessages({lineOf(2, "a"), lineOf(3, "a")});
    kit->listener->onGetHistoryMessageList(0, {lineOf(1, "b"), lineOf(2, "a")});
    EXPECT_EQ(kit->asked, "user:a user:b ");
    kit->listener->onGetUserDetail(0, {"a", ""});
    EXPECT_EQ(histories, 0);
    kit->listener->onGetUserDetail(ChatKit::NoAnswer, {"b", ""});
    kit->listener->onReceiveMessages({lineOf(4, "c")});
    kit->listener->onGetUserDetail(0, {"c", ""});
    EXPECT_EQ(idsOf(ChatEntry::World), "1234");
    EXPECT_EQ(histories, 1);
}

TEST_F(Chat, whoWhisperedIsStillKnownAfterAWayOutAndBack) {
    enter();
    kit->listener->onReceiveMessages({lineOf(1, "a", "me")});
    kit->listener->onGetUserDetail(0, {"a", base65_encode(R"({"name": "A"})")});
    room.leave();
    enter();
    EXPECT_EQ(idsOf(ChatEntry::Private), "1");
    EXPECT_EQ(room.profileOf("a")["name"], JsonValue("A"));

    // What they say now may come under another name.
    kit->listener->onReceiveMessages({lineOf(2, "a", "me")});
    // enter() cleared the list, so this is a new question about somebody already known. If it gets
    // no answer, the old name stays.
    EXPECT_EQ(kit->asked, "user:a ");
    kit->listener->onGetUserDetail(ChatKit::NoAnswer, {"a", ""});
    EXPECT_EQ(room.profileOf("a")["name"], JsonValue("A"));
}

// The limit holds for each channel by itself. World gets 5001 to 9000 and keeps the last 50, from
// 8951 on, while the single guild line and the single whisper survive the flood.
TEST_F(Chat, ofManyNewsEachChannelKeepsItsLatest) {
    enter();
    kit->listener->onGetUserDetail(0, {"a", ""});
    ChatKit::Messages news = {lineOf(1, "a", "me"), lineOf(2, "a", "", "ours"), lineOf(3, "a")};
    while (news.size() < 5000) news.push_back(lineOf(static_cast<int>(news.size()) + 1, "a", "", "theirs"));
    while (news.size() < 9000) news.push_back(lineOf(static_cast<int>(news.size()) + 1, "a"));
    kit->listener->onReceiveMessages(news);
    EXPECT_EQ(room.log().entriesOf(ChatEntry::World).front().id, 8951);
    EXPECT_EQ(idsOf(ChatEntry::Guild) + idsOf(ChatEntry::Private), "21");
}

// Answers are matched to lines in the order of sending, since a failed one carries no message:
// Done belongs to "a", NoAnswer to "b". Leaving the room settles "c", and the lost connection "d".
// A line said outside fails too.
TEST_F(Chat, whoSendsALineHearsOnceWhetherItHasArrived) {
    std::string heard;
    const auto send = [&](const char* name) {
        room.send("", name,
                  [&heard, name](bool hasArrived) { heard += name + std::string(hasArrived ? "+" : "-"); });
    };
    send("outside");
    enter();
    for (const char* name : {"a", "b", "c"}) send(name);
    kit->listener->onSendMessage(ChatKit::Done, lineOf(1, "me"));
    kit->listener->onSendMessage(ChatKit::NoAnswer, {});
    kit->listener->onLeaveRoom();  // And in again: what was on its way won't be answered.
    EXPECT_EQ(heard, "outside-a+b-c-");
    enter();
    send("d");
    kit->listener->onEnterRoom(ChatKit::NoAnswer);  // The connection was lost, and the room stays shut.
    EXPECT_EQ(heard, "outside-a+b-c-d-");
}

// A service whose first news take so long that a line cuts in.
TEST_F(Chat, whatWasReadStaysReadWhenAnotherCallCutsIn) {
    // The handler runs on threads of the service, so the text is guarded by the mutex and the flag
    // is atomic.
    std::mutex mutex;
    std::string read;  // As the news say it.
    std::atomic<bool> isStuck = true;
    httplib::Server service;
    service.Post("/.*", [&](const httplib::Request& request, httplib::Response& response) {
        JsonValue reply = JsonValue::object({{"code", ChatKit::Done}});
        if (request.path == "/offline")
            reply.set("messages", JsonValue::list({JsonValue::object(
                                      {{"id", 7}, {"sender", "x"}, {"receiver", "me"}, {"text", "{}"}})}));
        if (request.path == "/news") {
            // The lock ends with this block, before the waiting loop. Held any longer, it would
            // stop untilRead(), which needs it to look.
            const std::unique_lock lock(mutex);
            read += JsonValue::parse(request.body)["read"].write() + ' ';
        }
        while (request.path == "/news" && isStuck) std::this_thread::yield();
        response.set_content(reply.write(), "application/json");
    });
    // The port is bound before the thread starts, so the address is known and a call made early
    // finds the socket.
    const std::string url = "http://127.0.0.1:" + std::to_string(service.bind_to_any_port("127.0.0.1")) + '/';
    std::thread thread([&] { service.listen_after_bind(); });
    // Steps the game for up to 5000 frames, with a millisecond of real time in each for the
    // service to answer.
    const auto untilRead = [&](const std::string& wanted) {
        for (int i = 0; i < 5000; ++i) {
            director.step(1. / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            const std::unique_lock lock(mutex);
            if (read.starts_with(wanted)) return true;
        }
        return false;
    };
    ChatRoom spring(ChatKit::create(url), [](auto&, auto&) { return false; });
    spring.enter({.uid = "me", .appKey = "k"}, {});
    EXPECT_TRUE(untilRead("[7] ")) << read;
    // This cuts off the first news, so nobody knows whether its [7] arrived. The next news has to
    // repeat it, and only the one after that has nothing left to report.
    spring.send("", "hello", [](bool) {});
    isStuck = false;
    EXPECT_TRUE(untilRead("[7] [7] null ")) << read;
    spring.leave();
    service.stop();
    // A thread that is still joinable when it is destroyed ends the program, so the service is
    // stopped and waited for.
    thread.join();
}

// It lets everybody in, but has no news: all who were in the room would be back in the same second.
TEST_F(Chat, aServiceWithTooMuchToDoIsLeftAloneUntilThePlayerSpeaks) {
    FileServer service;
    for (const char* page : {"/login", "/profile", "/enter", "/members", "/offline", "/history", "/send"})
        service.put(page, {R"({"code": 0})"});
    const auto run = [this](int frames, double seconds) {
        for (int i = 0; i < frames; ++i) {
            director.step(seconds);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    };
    ChatRoom spring(ChatKit::create(service.url()), nullptr);
    spring.enter({.uid = "me", .appKey = "k"}, {});
    // 900 frames of 0.1 make 90 seconds for the room. Trying again in every frame would give
    // hundreds of logins, giving up just one, so between 3 and 17 show that it slows down but goes
    // on.
    run(900, 0.1);
    int logins = 0;
    const std::string asked = service.takeAsked();
    for (std::size_t at = 0; (at = asked.find("/login", at)) != std::string::npos; ++at) ++logins;
    EXPECT_LT(logins, 18) << asked;
    EXPECT_GT(logins, 2) << asked;

    service.put("/login", {.status = 503});
    run(100, 0.1);
    run(50, 0.001);  // Until what was asked is answered.
    service.takeAsked();
    for (const char* page : {"/login", "/news"}) service.put(page, {R"({"code": 0})"});
    bool hasArrived = false;
    spring.send("", "hello", [&](bool arrived) { hasArrived = arrived; });
    // At most 1000 frames of 0.001, one second in all for the room: the new login comes because
    // the player spoke.
    for (int i = 0; i < 100 && !hasArrived; ++i) run(10, 0.001);
    EXPECT_TRUE(hasArrived);
    // The line goes out right after the entry, before profile, members or history are asked for.
    EXPECT_TRUE(service.takeAsked().starts_with("/login /enter /send "));
}

TEST_F(Chat, anEmptyHistoryIsAnnouncedToo) {
    enter();
    kit->listener->onGetHistoryMessageList(0, {});
    EXPECT_EQ(histories, 1);
}

// Page 0 brings "a" and leads to page 1. That one holds only "a" again, so page 2 is not asked
// for.
TEST_F(Chat, pagingEndsAtAPageWithNobodyNew) {
    enter();
    for (int page : {0, 1}) kit->listener->onGetRoomMemberList(0, page, {{"a", ""}});
    EXPECT_EQ(kit->asked, "members:1 ");
    EXPECT_TRUE(room.isPresent("a"));
}

// enter() returns before the failure is heard, so its caller is never interrupted by it.
TEST_F(Chat, withoutAnAddressTheLoginFailsInALaterFrame) {
    ChatRoom alone(ChatKit::create(""), nullptr);
    int failure = 0;
    alone.enter({.uid = "me", .appKey = "key"}, {.failed = [&](int code) { failure = code; }});
    EXPECT_EQ(failure, 0);
    pass(0.1);
    EXPECT_EQ(failure, ChatKit::NoService);
}

// 51 lines leave 50, from id 2 on. The long text is cut to 200 characters, and the broken byte at
// its start becomes a question mark and counts as one of them.
TEST(ChatLogTest, keepsTheLatestLinesShortAndWhole) {
    ChatLog log(nullptr);
    for (int id = 1; id <= 50; ++id) log.add(lineOf(id, "a"), ChatLog::Live);
    const auto entry = log.add(
        {51, "a", "", "{\"type\": 3, \"text\": \"\xff" + std::string(100'000, 'w') + "\"}"}, ChatLog::Live);
    EXPECT_EQ(entry->content.text, "?" + std::string(199, 'w'));
    EXPECT_EQ(log.entriesOf(ChatEntry::World).front().id, 2);
}

// The three inputs lack the first character of the prefix, one in its middle, and the colon. Each
// time follow() takes off the rest of the prefix and gives back only what was said. After that
// even a line with the whole prefix is no whisper.
TEST(WhisperLineTest, aDamagedPrefixEndsTheWhisperAndGoes) {
    for (const char* typed : {"小鲤说:你好", "对小说:你好", "对小鲤说你好"}) {
        WhisperLine line{"9", "对小鲤说:"};
        EXPECT_EQ(line.follow("对小鲤说:你好"), std::nullopt);
        EXPECT_EQ(line.contentOf("对小鲤说:你好"), "你好");
        EXPECT_EQ(line.follow(typed), "你好");
        EXPECT_FALSE(line.isWhisper("对小鲤说:你好"));
    }
}

}  // namespace
