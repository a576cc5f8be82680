/*
 * Drives MNetwork through a pretended network and compares what happens, word by word and in
 * order. Requests keeps what is under way in `sent`, and its answers go to the first entry; a test
 * that wants another one answered first swaps the entries. The busy sign, prompts, managers and
 * callbacks all leave their words in one log, which take() reads and empties, so a forgotten
 * take() spoils the next comparison. The tests cover the line in which commands wait, retries
 * under the same serial, silent requests, logouts, and plain forms and downloads.
 */
#include "Classes/ModuleBase/Requests/MNetwork.h"

#include <random>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Notifications.h"
#include "engine/core/Clock.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/TempDir.h"

namespace {

class MNetworkTest : public GameTest {
protected:
    // The handlers write the command found in the reply's "request" member, so the log tells whose
    // callback ran. "ended" stands alone, as that callback is given no reply.
    RequestOutcome outcome(bool takesErrors = false) {
        const auto handler = [this](const char* word) {
            return [this, word](const JsonValue& reply) { requests.note(word + reply["request"].write()); };
        };
        return {.answered = handler("answered"),
                .failed = handler("failed"),
                .ended = [this] { requests.note("ended"); },
                .takesErrors = takesErrors};
    }

    Requests requests{log};
};

TEST_F(MNetworkTest, managersTakeAGoodReplyBeforeTheAsker) {
    const Ref<Object> page = make<Object>();
    // The notice for the pages comes last, after the managers have merged and the asker has had
    // its callbacks, so whoever hears it finds the new state.
    Notifications::observe(page, "update_data", [this](const std::string&) { requests.note("news"); });
    MNetwork::request({"Store.buy", "i1", 3}, outcome());
    EXPECT_EQ(requests.sent[0].request.url, "http://game/s1/server.do");
    requests.answer(R"({"err_id":0,"data":{"gold":5}})");
    EXPECT_EQ(take(), R"(busy free clock merge{"gold":5} answered["Store.buy","i1",3] ended news )");
    EXPECT_EQ(MNetwork::instance()->running(), 0);
}

TEST_F(MNetworkTest, aDevicesClockMayBePast2038) {
    // Beyond 2,147,483,647, the most that a signed number of 32 bits can hold.
    constexpr long Then = 2'300'000'000;
    Clock::takeOver(Then);
    MNetwork::request({"a.b"});
    requests.answer("{}");
    EXPECT_EQ(requests.lastSentAt, Then);
    Clock::giveBack();
}

TEST_F(MNetworkTest, aClockThatIsSetMeanwhileTakesNoTime) {
    constexpr double Then = 1'800'000'000;
    Clock::takeOver(Then);
    MNetwork::request({"a.b"});
    Clock::advance(2);
    Clock::takeOver(Then - 86400);
    requests.answer("{}");
    // The time of sending is the device's present time less the seconds that really passed:
    // 1,799,913,600 - 2. Had the time been noted at the start, the answer would seem to come a day
    // before its request.
    EXPECT_EQ(requests.lastSentAt, static_cast<long>(Then) - 86400 - 2);
    Clock::giveBack();
}

TEST_F(MNetworkTest, aNameCutInTheMiddleOfACharacterKeepsNobodyOut) {
    MNetwork::request({"a.b"}, outcome());
    // The second character has lost the last of its three bytes. Each of the two left over becomes
    // a question mark, and the rest of the reply is read as usual.
    requests.answer("{\"data\":{\"name\":\"刘\xe5\xa4\"}}");
    EXPECT_EQ(take(), R"(busy free clock merge{"name":"刘??"} answered["a.b"] ended )");
}

TEST_F(MNetworkTest, eachRefusalShowsWhatThePlayerCanDo) {
    // Square brackets hold a prompt, with its buttons after the bars. Error 5 shows a text of its
    // own in place of the server's "reason", while 6 falls back on that. takesErrors turns 100438
    // into an answer, but 100199 and 6 fail all the same.
    const struct {
        int errorId;
        bool takesErrors;
        const char* seen;
        const char* afterConfirming;
    } cases[] = {
        {100179, false, "failed", ""},
        {100438, true, "answered", ""},
        {100199, true, "(名字带有敏感字符或已被使用) failed", ""},
        {100338, false, "(名字带有敏感字符或已被使用) failed", ""},
        {100309, false, "[有新版本更新，游戏需要重新启动！?] failed", "relogin "},
        {100310, false, "[新版本3.1更新了，是否去下载??] failed", "upgrade "},
        {100311, false, "[reason?] failed", "relogin "},
        {100337, false, "[reason|确定] failed", "relogin "},
        {5, false, "[five|确定] failed", ""},
        {6, true, "[reason|确定] failed", ""},
    };
    for (const auto& c : cases) {
        requests.prompts.clear();
        MNetwork::request({"a.b"}, outcome(c.takesErrors));
        requests.answer(JsonValue::object({{"err_id", c.errorId}, {"err_msg", "reason"}}).write());
        EXPECT_EQ(take(), "busy free " + std::string(c.seen) + "[\"a.b\"] ended ") << c.errorId;
        // The asker has been told already while the prompt is open. Logging in again or upgrading
        // waits until the player confirms.
        if (!requests.prompts.empty()) requests.confirmPrompt();
        EXPECT_EQ(take(), c.afterConfirming) << c.errorId;
    }
}

TEST_F(MNetworkTest, whateverGoesWrongThePlayerIsToldAndHasAWayOn) {
    const std::string noise = "\x01\x02\xff\xfe noise";
    const std::string notice =
        "Closed for repairs until 10 in the morning of June 18. Thank you for your patience!";
    // A transfer that broke off counts as lost even with status 200 and part of a body. Short or
    // long plain text is shown as the server wrote it, but noise and JSON of another shape give
    // way to a general message. Only the refusal with an err_id settles the request; the others
    // tell the asker nothing yet and set out again once confirmed.
    const struct {
        HttpAnswer answer;
        std::string seen;
        bool retries;
    } cases[] = {
        {{.code = 7}, "[网络连接失败！|重试] ", true},
        {{.status = 200, .body = "{\"err", .code = 18}, "[网络连接失败！|重试] ", true},
        {{.status = 200, .body = noise}, "[网络连接失败！|确定] ", true},
        {{.status = 200}, "[网络连接失败！|确定] ", true},
        {{.status = 500, .body = "oops"}, "[Response Code: 500|确定] ", true},
        {{.status = 200, .body = R"({"err_id": 77})"}, "[操作失败 (77)|确定] failed[\"a.b\"] ended ", false},
        {{.status = 200, .body = "Closed until 6"}, "[Closed until 6|确定] ", true},
        {{.status = 200, .body = notice}, "[" + notice + "|确定] ", true},
        {{.status = 200, .body = R"({"status": "log in"})"}, "[网络连接失败！|确定] ", true},
        {{.status = 200, .body = R"({"code": 401, "data": null})"}, "[网络连接失败！|确定] ", true},
        {{.status = 200, .body = "\r\n{\"cut"}, "[网络连接失败！|确定] ", true},
    };
    for (const auto& c : cases) {
        MNetwork::request({"a.b"}, outcome());
        requests.answer(c.answer);
        EXPECT_EQ(take(), "busy free " + c.seen);
        requests.confirmPrompt();
        EXPECT_EQ(requests.sent.size(), c.retries ? 1u : 0u) << c.seen;
        if (c.retries) requests.answer("{}");
        // "{}" has no data, so the managers are handed null. As the player was waiting for a
        // change, the doubt comes along with the answer.
        EXPECT_EQ(take(), c.retries ? "busy free clock mergenull doubt answered[\"a.b\"] ended " : "");
    }
}

TEST_F(MNetworkTest, aRetryIsTheSameCommandInANewEnvelope) {
    MNetwork::request({"a.b"});
    MNetwork::request({"a.c"});
    const int serial = requests.dataOf(0)[0][3].asInt();
    // A copy, because the entry in `sent` is gone once the connection is lost.
    const std::string first = *requests.sent[0].request.post;
    requests.loseConnection();
    requests.confirmPrompt();
    EXPECT_EQ(requests.dataOf(0)[0][3].asInt(), serial);
    EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["a.b"])");
    // The first 16 bytes are the vector. They differ because the request is framed anew, although
    // the serial and the command inside are the same.
    EXPECT_NE(requests.sent[0].request.post->substr(0, 16), first.substr(0, 16));
    requests.answer("{}");
    EXPECT_EQ(requests.dataOf(0)[0][3].asInt(), serial + 1) << "whoever is younger waits behind it";
}

// A server may mix up two of one player, and know only the last serial again.
TEST_F(MNetworkTest, commandsSetOutOneAfterTheOther) {
    // Names the commands under way, in the order in which they set out. Those that still wait in
    // line don't appear.
    const auto under = [this] {
        std::string names;
        for (int i = 0; i < std::ssize(requests.sent); ++i) names += requests.dataOf(i)[1][0].asText();
        return names;
    };
    constexpr long Then = 1'800'000'000;
    Clock::takeOver(Then);
    // "d" is asked for only when "a" is answered, so it takes its place behind "b" and "c".
    MNetwork::request({"a"}, {.answered = [](const JsonValue&) { MNetwork::request({"d"}); }});
    MNetwork::request({"b"});
    MNetwork::requestSilently({"c"});
    EXPECT_EQ(under(), "a");
    requests.loseConnection();
    EXPECT_EQ(take(), "busy free [网络连接失败！|重试] ") << "the busy sign would lie over the prompt";
    // An open prompt stops the whole line: nothing overtakes the lost command, however long the
    // player takes to confirm.
    pass(5);
    EXPECT_EQ(under(), "");
    requests.confirmPrompt();
    EXPECT_EQ(under(), "a");
    pass(5);
    requests.answer("{}");
    EXPECT_EQ(under(), "b");
    requests.answer("{}");
    // Five seconds passed at the prompt and five during the retry. Were the time of asking used,
    // these ten would count as part of the round trip and put the server's clock wrong.
    EXPECT_NEAR(requests.lastSentAt, Then + 10, 1) << "in line it wasn't on its way";
    EXPECT_EQ(under(), "c");
    // "c" is silent and holds up the line for about two seconds: after 1.8 it is still alone,
    // after 2.2 "d" follows although "c" has no answer.
    pass(1.8);
    EXPECT_EQ(under(), "c");
    pass(0.4);
    EXPECT_EQ(under(), "cd") << "what nobody waits for holds up nobody for long";
    MNetwork::request({"e"});
    // The logout drops "e", which was waiting behind "d". "d" itself is still on its way, but "f"
    // belongs to the new login and needn't wait for it.
    ManagerLists::logOut();
    MNetwork::request({"f"});
    EXPECT_EQ(under(), "cdf") << "nor does the last login";
    Clock::giveBack();
}

// The server may have carried it out, and repeats its answer to the same serial.
TEST_F(MNetworkTest, anAnswerThatNobodyCanReadIsAskedForOnceMore) {
    for (const HttpAnswer& unclear : {HttpAnswer{.status = 502}, HttpAnswer{.status = 200, .body = "?"}}) {
        MNetwork::request({"buy"}, outcome());
        const JsonValue serial = requests.dataOf(0)[0][3];
        requests.answer(unclear);
        EXPECT_TRUE(requests.sent.empty()) << "first the player reads what happened";
        requests.confirmPrompt();
        EXPECT_EQ(requests.dataOf(0)[0][3], serial);
        requests.answer(R"({"data":{"gold":5}})");
        EXPECT_TRUE(take().ends_with(R"(merge{"gold":5} answered["buy"] ended )"));

        // The same command once more, but a wish of its own. With the old serial the server would
        // only repeat its last answer and not sell a second time.
        MNetwork::request({"buy"}, outcome());
        EXPECT_NE(requests.dataOf(0)[0][3], serial) << "a second one is wanted";
        requests.answer(unclear);
        requests.confirmPrompt();
        requests.answer(unclear);
        // After two unclear answers nobody knows whether it was carried out, so the asker hears
        // neither "answered" nor "failed", only the end. The prompt is still open, but confirming
        // it sends nothing more.
        EXPECT_TRUE(take().ends_with("doubt ended ")) << "then the whole record tells";
        requests.confirmPrompt();
        EXPECT_TRUE(requests.sent.empty());
    }
}

// The server may know only the younger one's serial by now, and would carry this one out twice.
TEST_F(MNetworkTest, whatWasOvertakenIsntSentAgain) {
    MNetwork::requestSilently({"claim"}, outcome());
    MNetwork::request({"buy"});
    // Longer than the silent claim may hold up the line, so both are on their way when the first
    // answer comes.
    pass(2.1);
    EXPECT_EQ(requests.sent.size(), 2u);
    requests.answer("?");
    // There is no "free", because the purchase is still under way and keeps the game busy.
    EXPECT_EQ(take(), "busy doubt ended ");
    EXPECT_EQ(requests.sent.size(), 1u);
}

// A plain server, which knows only the last serial again, behind a network that loses and garbles answers.
TEST_F(MNetworkTest, whateverHappensNothingIsDoneTwiceAndTheLineMovesOn) {
    // The place in `asked` is also the number in the command, by which the server finds its entry
    // again. `done` counts how often the server carried it out, `ended` how often the asker heard
    // the end.
    struct Asked {
        bool isSilent;
        int done = 0, ended = 0;
    };
    // The fixed seed makes each run the same, and the remainder is used because the standard's
    // distributions may differ between libraries.
    std::mt19937 dice(82);
    const auto chance = [&](int percent) { return static_cast<int>(dice() % 100) < percent; };
    std::deque<Asked> asked;
    int newest = -1;
    // A std::function, so that an answer can ask again from inside its own callback, as a page
    // does that goes on to its next step.
    const std::function<void(bool)> ask = [&](bool isSilent) {
        const int number = static_cast<int>(asked.size());
        asked.push_back({isSilent});
        const auto answered = [&, number, isSilent](const JsonValue&) {
            EXPECT_GT(number, std::exchange(newest, number)) << "it would take back what is newer";
            if (chance(20)) ask(isSilent);
        };
        const auto ended = [&, number] { ++asked[number].ended; };
        const auto request = [&] {
            MNetwork::request({"buy", number}, {.answered = answered, .ended = ended, .insists = chance(20)});
        };
        isSilent ? MNetwork::silently(request) : request();
    };

    int lastSerial = 0;
    std::string lastReply;
    std::deque<HttpAnswer> answers;  // To those that are on their way.
    // Called once for each request that has set out. The server thus acts in the order of sending,
    // even if the answers arrive in another.
    const auto serve = [&](int index) {
        const JsonValue data = requests.dataOf(index);
        Asked& one = asked[data[1][1].asInt()];
        // Whatever is still under way ahead of this one must be silent, since only silent requests
        // may be overtaken.
        for (int older = 0; older < index; ++older)
            EXPECT_TRUE(asked[requests.dataOf(older)[1][1].asInt()].isSilent) << "overtaken";
        // Lost on the way there: the server never sees it and lastSerial stays, so a retry is
        // carried out as if it were new.
        if (chance(10)) return HttpAnswer{.code = 7};
        // A new serial is carried out, and the one seen last merely gets its reply again. An older
        // serial would count as new here, which is why MNetwork must not repeat what was
        // overtaken.
        if (const int serial = data[0][3].asInt(); std::exchange(lastSerial, serial) != serial) {
            ++one.done;
            lastReply = chance(10) ? R"({"err_id":5})" : R"({"err_id":0})";
        }
        // Lost or garbled on the way back, when the command has already been carried out.
        const HttpAnswer unclear[] = {{.code = 28}, {.status = 502}, {.status = 200, .body = "?"}};
        return chance(30) ? unclear[dice() % 3] : HttpAnswer{.status = 200, .body = lastReply};
    };

    bool isBusy = false;
    for (int step = 0; step < 5000; ++step) {
        // Nothing new is begun from here in the last 1000 steps, so that the line can run empty
        // before the final checks.
        if (step < 4000 && chance(30)) ask(chance(40));
        if (chance(50)) pass(1, 4);
        if (!requests.prompts.empty() && chance(50)) requests.confirmPrompt();
        // answers[i] belongs to sent[i], so the two lists have to be emptied together.
        if (chance(1)) requests.forget(), answers.clear();
        while (answers.size() < requests.sent.size()) answers.push_back(serve(std::ssize(answers)));
        if (!answers.empty() && chance(40)) {
            const auto which = static_cast<long>(dice() % answers.size());
            // requests.answer serves the first entry. Swapping in both lists lets any request be
            // answered next and keeps each answer with its own.
            std::swap(requests.sent[0], requests.sent[which]);
            std::swap(answers[0], answers[which]);
            const HttpAnswer answer = answers.front();
            answers.pop_front();
            requests.answer(answer);
        }
        const std::string seen = take();
        // The later of the two words holds. As a long, "not found" becomes -1, and without either
        // word the state stays as it was.
        if (const auto at = std::max<long>(seen.rfind("busy "), seen.rfind("free ")); at >= 0)
            isBusy = seen[at] == 'b';
        // With nothing under way the game may not look busy, and anything left in line must be
        // waiting for a prompt. Otherwise the player would be stuck.
        if (!requests.sent.empty()) continue;
        ASSERT_FALSE(isBusy) << "for nothing in step " << step;
        ASSERT_TRUE(MNetwork::instance()->running() == 0 || !requests.prompts.empty())
            << "the line stands still in step " << step;
    }
    EXPECT_EQ(MNetwork::instance()->running(), 0);
    // Not being done at all is allowed, as a command can get lost and be given up. Its end,
    // however, has to be told exactly once.
    for (const Asked& one : asked) EXPECT_TRUE(one.done <= 1 && one.ended == 1);
}

TEST_F(MNetworkTest, whatOneTapHasSentFailsWithOneWord) {
    for (const char* name : {"a", "b", "c"}) MNetwork::request({name}, outcome());
    for (int i = 0; i < 3; ++i) requests.answer(R"({"err_id": 5})");
    // Three refusals come, but the text appears once. The busy sign stays until the last of the
    // three has its answer.
    EXPECT_EQ(take(), "busy [five|确定] failed[\"a\"] ended failed[\"b\"] ended free failed[\"c\"] ended ");
}

TEST_F(MNetworkTest, whatFailsAgainCanBeGivenUp) {
    MNetwork::request({"a"}, outcome());
    requests.loseConnection();
    requests.confirmPrompt();
    requests.loseConnection();
    // The second loss in a row adds a button that gives up. The first offers nothing but another
    // try.
    EXPECT_EQ(take(), "busy free [网络连接失败！|重试] busy free [网络连接失败！|重试|away] ");
}

TEST_F(MNetworkTest, whatNobodyAskedForFailsWithoutAWord) {
    // A bare "failed" comes from the second callback of silently, the one with the command from
    // the request's own outcome. Without a readable reply only the former runs, after a refusal
    // both do. A login that ended elsewhere still brings its prompt, and "{}" raises no doubt
    // here, since the player wasn't waiting.
    const struct {
        HttpAnswer answer;
        const char* seen;
    } cases[] = {
        {{.code = 7}, "doubt failed ended "},
        {{.status = 503, .body = "Busy"}, "doubt failed ended "},
        {{.status = 200, .body = R"({"err_id": 5})"}, "failed[\"a.b\"] failed ended "},
        {{.status = 200, .body = R"({"err_id": 100337, "err_msg": "elsewhere"})"},
         "[elsewhere|确定] failed[\"a.b\"] failed ended "},
        {{.status = 200, .body = "{}"}, "clock mergenull answered[\"a.b\"] ended "},
        {{.status = 200, .body = HCCryptor(Requests::Key).encryptStringData(R"({"a": 1})").value()},
         "clock mergenull answered[\"a.b\"] ended "},
    };
    for (const auto& c : cases) {
        // The request is made inside the callback, which is what makes it silent: the same call
        // outside would show the busy sign.
        MNetwork::silently([this] { MNetwork::request({"a.b"}, outcome()); },
                           [this] { requests.note("failed"); });
        requests.answer(c.answer);
        EXPECT_EQ(take(), c.seen);
    }
}

// It may have credited a payment.
TEST_F(MNetworkTest, aReportThatIsAnsweredWithoutDataCallsForTheRecord) {
    MNetwork::untilHeard("payment", [this] { MNetwork::request({"a.b"}, outcome()); });
    requests.answer("{}");
    // Silent as well, with no busy sign, but unlike a plain silent request it takes an answer
    // without data as a reason for doubt.
    EXPECT_EQ(take(), "clock mergenull doubt answered[\"a.b\"] ended ");
}

// The managers know no more than before, though the player may have paid.
TEST_F(MNetworkTest, anAnswerWithNothingButTheTimeCallsForTheRecord) {
    // The time and the zone go to the clock and are taken out of the data, so merge gets an empty
    // object. A request marked changesNothing expects no more than that and raises no doubt.
    for (const bool isQuestion : {false, true}) {
        MNetwork::request({"a.b"}, {.changesNothing = isQuestion});
        requests.answer(R"({"err_id":0,"data":{"gmt":1700000000,"zone":8}})");
        EXPECT_EQ(take(), isQuestion ? "busy free clock merge{} " : "busy free clock merge{} doubt ");
    }
}

TEST_F(MNetworkTest, theEndOfALoginIsToldOnceWhoeverMeetsIt) {
    // Once the end of the login is being dealt with, later replies with the same error just take
    // the busy sign away.
    for (const bool isTold : {false, true, true}) {
        requests.isEndingLogin = isTold;
        MNetwork::request({"a.b"});
        requests.answer(R"({"err_id": 100337, "err_msg": "elsewhere"})");
        EXPECT_EQ(take(), isTold ? "busy free " : "busy free [elsewhere|确定] ");
    }
}

// A record that was on its way while the player paid would show the old price again.
TEST_F(MNetworkTest, anOlderAnswerTakesNothingBack) {
    MNetwork::requestSilently({"record"}, outcome());
    MNetwork::request({"pay"});
    pass(2.1);
    // The younger one is answered first, so the price of 50 is in place when the old record
    // arrives.
    std::swap(requests.sent[0], requests.sent[1]);
    requests.answer(R"({"data":{"price":50}})");
    take();
    requests.answer(R"({"data":{"name":"a","price":20}})");
    // The clock still learns from the late reply, but nothing is merged, not even the name that no
    // one else has sent. The doubt has the record fetched anew, and the asker hears only the end.
    EXPECT_EQ(take(), "clock doubt ended ");
}

// When a whole record is overtaken, the next one may hold up the line for as long as the last took
// and two seconds more. After 4 seconds the tap waits 6: at 5.9 one request is out, at 6.1 both.
// 13 seconds are too many for that, so the usual 2 hold, and they hold again for the record after
// the next.
TEST_F(MNetworkTest, aRecordThatCameTooLateHasMoreTimeOnce) {
    const auto ask = [this] {
        RequestOutcome record = outcome();
        record.isWholeRecord = true;
        MNetwork::requestSilently({"record"}, record);
        MNetwork::request({"tap"});
    };
    Clock::takeOver();
    struct Case {
        double took, turn;
    };
    for (const auto& [took, turn] : {Case{4, 6}, {10, 12}, {13, 2}}) {
        ask();
        pass(took);
        // The tap is answered first, which makes the record too late to be used.
        std::swap(requests.sent[0], requests.sent[1]);
        requests.answerAll();
        for (const double waited : {turn, 2.}) {
            ask();
            pass(waited - 0.1);
            EXPECT_EQ(requests.sent.size(), 1u) << took;
            pass(0.2);
            EXPECT_EQ(requests.sent.size(), 2u) << took;
            requests.answerAll();
        }
    }
}

TEST_F(MNetworkTest, aLoginIsRetriedFromTheRouterOn) {
    MNetwork::requestLogin({"account.login", "name", "secret"}, outcome());
    EXPECT_EQ(requests.sent[0].request.url, "http://login");
    EXPECT_EQ(requests.dataOf(0)[0][0], JsonValue("l7"));
    EXPECT_EQ(requests.dataOf(0)[0][3], JsonValue(""));
    requests.loseConnection();
    // A lost login isn't sent again as it was. The asker hears the end, and the way starts over at
    // the router, so `sent` stays empty.
    requests.confirmPrompt();
    EXPECT_EQ(take(), "busy free [网络连接失败！|重试] ended router ");
    EXPECT_TRUE(requests.sent.empty());
}

TEST_F(MNetworkTest, theGameIsBusyUntilTheLastOneThatShowsIt) {
    MNetwork::request({"a.a"});
    MNetwork::requestSilently({"a.b"});
    MNetwork::request({"a.c"});
    EXPECT_EQ(take(), "busy ");
    requests.answer(R"({"err_id":100179})");
    requests.answer(R"({"err_id":100179})");
    // After the first refusal only the silent "a.b" is under way, but "a.c" waits behind it and
    // keeps the busy sign up.
    EXPECT_EQ(take(), "");
    requests.answer(R"({"err_id":100179})");
    EXPECT_EQ(take(), "free ");
}

TEST_F(MNetworkTest, nothingOfOnePlayerReachesTheNext) {
    RequestOutcome stubborn = outcome();
    // Asks again in the middle of the logout, when the old requests are just being ended. Even
    // that must not reach the next player.
    stubborn.ended = [this] {
        requests.note("again");
        MNetwork::requestSilently({"a.poll"}, outcome());
    };
    MNetwork::request({"a.lost"}, outcome());
    MNetwork::request({"a.late"}, outcome());
    MNetwork::request({"a.poll"}, stubborn);
    requests.loseConnection();
    take();
    ManagerLists::logOut();
    EXPECT_EQ(take(), "ended ended again ");
    // The prompt still belongs to the player who left, so confirming it must not send "a.lost"
    // again.
    requests.confirmPrompt();
    while (!requests.sent.empty()) requests.answer(R"({"data":{"gold":5}})");
    EXPECT_EQ(take(), "");
}

TEST_F(MNetworkTest, aPageThatALogoutSendsAwayAsksNobody) {
    requests.isLoggedIn = false;
    for (const char* name : {"Formation.save", "Tutorial.save"}) MNetwork::request({name}, outcome());
    EXPECT_EQ(take(), "");
    // The end is told a little later and not from within request, so the asker isn't called back
    // before its own call has returned.
    pass(0.1);
    EXPECT_EQ(take(), "ended ended ");
    EXPECT_TRUE(requests.sent.empty());
    MNetwork::requestLogin({"account.login"});
    EXPECT_EQ(requests.sent.size(), 1u);
}

TEST_F(MNetworkTest, anAnswerMayLogOut) {
    const RequestOutcome asked = outcome();
    // The logout comes while MNetwork is still delivering this very answer. "a.b" must be ended
    // once, not by both the logout and the delivery, and "a.c" in line once too.
    MNetwork::request({"a.b"}, {.answered = [&](const JsonValue&) { MNetwork::instance()->onLogout(); },
                                .ended = asked.ended});
    MNetwork::request({"a.c"}, asked);
    requests.answer("{}");
    EXPECT_EQ(take(), "busy clock mergenull doubt free ended ended ");
}

TEST_F(MNetworkTest, aPageHearsOfItsAnswerUnlessItHasGone) {
    const auto ask = [this](Node* page) {
        // Holds the page's callback without keeping the page alive, so the answer can tell three
        // states apart: no page was given, it has gone, or it is still there. Calling it in the
        // first two does nothing.
        const ForView<int> done =
            page ? ForView<int>(page, [this](Node&, int gold) { requests.note(std::to_string(gold)); })
                 : ForView<int>();
        MNetwork::requestSilently(
            {"a.b"}, {.answered = [=, this](const JsonValue& reply) {
                requests.note(done.isEmpty() ? "nobody" : done.isGone() ? "gone" : "there");
                done(reply["data"]["gold"].asInt());
            }});
    };
    Ref<Node> page = make<Node>();
    const auto answered = [&] {
        requests.answer(R"({"data":{"gold":5}})");
        std::string said = take();
        // Cuts off the clock and merge words, which end with the brace and a space.
        return said.substr(said.find('}') + 2);
    };
    ask(nullptr);
    EXPECT_EQ(answered(), "nobody ");
    director.run(page);
    ask(page);
    // A page on top doesn't send away the one below, which still gets its 5. Being replaced does,
    // even while a Ref keeps the object.
    director.push(make<Node>());
    EXPECT_EQ(answered(), "there 5 ");
    ask(page);
    director.pop();
    director.run(make<Node>());  // Someone still keeps the page.
    EXPECT_EQ(answered(), "gone ");
    ask(page);
    page = nullptr;
    pass(0.1);
    EXPECT_EQ(answered(), "gone ");
}

TEST_F(MNetworkTest, formsAndPostsGoOutAsTheyAre) {
    MNetwork::requestForm("http://r/router.php", "ver=" + MNetwork::urlencode("1-0 字"), outcome());
    // The form goes out as readable text, without a frame. The hyphen is escaped too, the space
    // becomes %20 and not a plus, and 字 becomes its three bytes.
    EXPECT_EQ(requests.sent[0].request.post, "ver=1%2D0%20%E5%AD%97");
    // For a form, a result of 0 is a refusal with the server's message and another try; 1 is an
    // answer.
    requests.answer(R"({"result":0,"err_msg":"closed"})");
    requests.confirmPrompt();
    requests.answer(R"({"result":1,"data":{}})");
    EXPECT_EQ(take(),
              "busy free [closed|重试] busy free "
              R"(answered["http://r/router.php","ver=1%2D0%20%E5%AD%97"] ended )");

    std::string body;
    MNetwork::requestPost("http://p", "a=1",
                          {.answered = [&](const JsonValue& reply) { body = reply.asText(); }});
    requests.answer("{\"a\":1}");
    // The reply to a plain post is handed over as text, even if it could be read as JSON.
    EXPECT_EQ(body, "{\"a\":1}");
}

TEST_F(MNetworkTest, aFileIsInItsPlaceOnlyWhenItIsTheRightOne) {
    TempDir folder;
    Files::setWritableDir(folder.path());
    const std::string digest = CMD5Checksum::GetMD5OfString("right");
    const auto download = [&](const char* file) {
        MNetwork::download("http://f/pack", file, digest,
                           {.answered = [this](const JsonValue&) { requests.note("answered"); },
                            .failed = [this](const JsonValue&) { requests.note("failed"); }});
    };
    download("a/pack.zip");
    // One try and three silent repeats; only the fourth wrong file brings up the prompt.
    for (int i = 0; i < 4; ++i) requests.answer("wrong");
    EXPECT_EQ(take(), "[文件校验失败！|重试] ");
    // A file that fails the check leaves nothing behind, neither under its name nor under another.
    EXPECT_EQ(folder.count(), 0);
    requests.confirmPrompt();
    requests.answer("right");
    EXPECT_EQ(take(), "answered ");
    EXPECT_EQ(folder.read("a/pack.zip"), "right");

    download("b.zip");
    // The body would match the digest, but the status alone makes it a failure, this time without
    // a prompt.
    for (int i = 0; i < 4; ++i) requests.answer({.status = 404, .body = "right"});
    EXPECT_EQ(take(), "failed ");
    // The content is right, so nothing is repeated; it is the path out of the writable folder that
    // can't be written.
    download("../b.zip");
    requests.answer("right");
    EXPECT_EQ(take(), "[写入文件失败！|重试] ");
    EXPECT_FALSE(folder.has("b.zip"));
}

}  // namespace
