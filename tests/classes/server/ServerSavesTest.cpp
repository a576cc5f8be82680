// The stand-in server without its network: what it has confirmed is there, whatever happens to it.
#include <gtest/gtest.h>

#include <optional>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "tests/support/FullDisk.h"
#include "tests/support/TempDir.h"
#include "tools/server/Commands.h"
#include "tools/server/World.h"

using namespace standin;

namespace {

// Nothing below mentions this table, yet its commands are answered: constructing it is enough to
// make them known.
const Commands market = {
    {"Market.buy",
     [](Turn& turn) {
         turn.add({"crates", turn.text(1)}, turn.count(2));
         // Paying comes after adding, so a refusal here has to undo the crates as well. 99 silk
         // cost 990 while 980 are left; the later purchase of one silk then shows 1 and not 100.
         turn.pay(JsonValue::object({{"gold", 10}}), turn.count(2));
     }},
    {"Market.burn",
     [](Turn& turn) {
         turn.remove({"crates", turn.text(1)});
         turn.tell("ashes", 1);
     }},
};

class ServerSaves : public testing::Test {
protected:
    struct Customer {
        std::string uid, session;
    };

    // The files have to be there before restart() builds the world on them. A new player starts
    // with what a.json holds: 1000 gold and one crate of tea.
    ServerSaves() {
        own.write("servers.json", R"({"servers": [{"server_id": "1"}], "leaders": ["card_4101"]})");
        own.write("players/new/a.json", R"({"player": {"gold": 1000}, "crates": {"tea": 1}})");
        restart();
    }

    // In real time nothing is saved at the end, so this is as after a kill.
    void restart() {
        world.reset();
        world.emplace(own.path(), own.path(), "http://x/");
    }
    JsonValue account(const char* command, const char* name) {
        return world->answerLogin({JsonValue::list({command, name, "secret"})});
    }
    // Registering yields a uid, a salt and a select_token, which together create the player; the
    // reply to that holds the session for later commands. Creation under another uid is tried
    // first and must fail without using up the token.
    Customer enroll(const char* name) {
        const JsonValue login = account("account.register", name)["data"], first = login["game_server"][0];
        const JsonValue player = JsonValue::object(
            {{"uid", first["uid"]}, {"salt", login["salt"]}, {"name", name}, {"samurai_key", "card_4101"}});
        const JsonValue create = JsonValue::list(
            {"game.create_player",
             JsonValue::object({{"select_token", first["select_token"]}, {"player_data", player}})});
        EXPECT_EQ(world->answerGame({create, "another"})["err_id"], 100337);
        const std::string uid = first["uid"].asText();
        const Customer customer{uid, world->answerGame({create, uid})["data"]["sid"].asText()};
        // This takes serial 1, so the tests go on with 2 or more.
        ask(customer, 1, R"(["Player.user_init"])");  // Brings the day's mail.
        return customer;
    }
    // The changes or the reason, without what any command may bring.
    std::string ask(const Customer& customer, int serial, const char* command) {
        JsonValue reply =
            world->answerGame({JsonValue::parse(command), customer.uid, customer.session, serial});
        for (const char* aside : {"gmt", "activity_list", "task"}) reply.edit("data").remove(aside);
        return reply.has("err_msg") ? reply["err_msg"].asText() : reply["data"].write();
    }

    // Declared before the world, so the directory is destroyed after it.
    TempDir own;
    std::optional<World> world;
};

TEST_F(ServerSaves, tellsWhatChangedAndDoesNothingTwice) {
    const Customer zhao = enroll("赵云");
    const struct {
        int serial;
        const char *command, *reply;
    } steps[] = {
        {5, R"(["Market.buy", "tea", 2])", R"({"crates":{"tea":3},"player":{"gold":980}})"},
        {5, R"(["Market.buy", "tea", 2])", R"({"crates":{"tea":3},"player":{"gold":980}})"},
        {6, R"(["Market.buy", "silk", 99])", "钻石不足"},
        {7, R"(["Market.buy", "silk", -1])", "数量不正确"},
        {8, R"(["Market.buy", "silk", 1])", R"({"crates":{"silk":1},"player":{"gold":970}})"},
        {9, R"(["Market.burn", "tea"])", R"({"ashes":1,"crates":{"tea":null}})"},
        {10, R"(["Market.steal"])", "The server doesn't know Market.steal"},
    };
    for (const auto& [serial, command, expected] : steps)
        EXPECT_EQ(ask(zhao, serial, command), expected) << command;
}

TEST_F(ServerSaves, aRefusalLeavesWhatFellDueBeforeIt) {
    const Customer zhao = enroll("赵云");
    const auto days = [&] { return world->recordOfLastPlayer()["player"]["accumulate_login"].asInt(); };
    EXPECT_EQ(days(), 0);
    world->setClock("+1d");
    EXPECT_EQ(ask(zhao, 2, R"(["Market.buy", "silk", -1])"), "数量不正确");
    EXPECT_EQ(days(), 1);
    // The refusal carried only its reason, so the login counted on that occasion has to reach the
    // client with the next reply that succeeds.
    const std::string next = ask(zhao, 3, R"(["Market.buy", "silk", 1])");
    EXPECT_NE(next.find("accumulate_login"), next.npos) << next;
}

TEST_F(ServerSaves, whatWasConfirmedOutlastsAKillAndSoDoesTheSession) {
    const Customer customers[] = {enroll("赵云"), enroll("关羽")};
    for (int serial = 2; serial < 22; ++serial)
        for (const Customer& customer : customers) {
            const std::string reply = ask(customer, serial, R"(["Market.buy", "tea", 1])");
            // The player owns one tea before serial 2, so the tea equals the serial and gold is
            // 1000 - 10 * (serial - 1): 2 and 990 at first, 21 and 800 at last.
            EXPECT_EQ(reply, formatText(R"({"crates":{"tea":%1%},"player":{"gold":%2%}})",
                                        {serial, 1010 - 10 * serial}));
            // After every third serial the same request is repeated to a new world, which must
            // know the last reply from its files.
            if (serial % 3 == 0) restart();
            EXPECT_EQ(ask(customer, serial, R"(["Market.buy", "tea", 1])"), reply) << "asked again";
        }
    EXPECT_EQ(own.read("server.json").find(customers[0].session), std::string::npos);
}

TEST_F(ServerSaves, whatCantBeSavedIsRefusedAndHasntHappened) {
    setLogSink([](LogLevel, std::string_view) {});
    const Customer zhao = enroll("赵云");
    {
        const FullDisk disk;
        EXPECT_TRUE(ask(zhao, 2, R"(["Market.buy", "tea", 2])").starts_with("服务器无法保存"));
        EXPECT_EQ(account("account.register", "关羽")["err_id"], Turn::Refused);
        // A login succeeds although nothing can be written.
        EXPECT_EQ(account("account.login", "赵云")["err_id"], 0);
    }
    // Serial 2 again, with another amount: the failed command must not count as answered, nor may
    // its two crates have been added.
    EXPECT_EQ(ask(zhao, 2, R"(["Market.buy", "tea", 1])"), R"({"crates":{"tea":2},"player":{"gold":990}})");
    EXPECT_EQ(account("account.login", "关羽")["data"]["error"], 100330);
    setLogSink(nullptr);
}

TEST_F(ServerSaves, aDamagedSaveIsKeptAndExplained) {
    setLogSink([](LogLevel, std::string_view) {});
    for (const char* damaged : {"", R"({"accounts": {"赵云)"}) {
        own.write("server.json", damaged);
        restart();
        EXPECT_NE(account("account.login", "赵云")["err_msg"].asText().find("损坏"), std::string::npos);
    }
    // The second damaged save goes to a name of its own, so the first one isn't overwritten.
    EXPECT_EQ(own.read("server.json.broken"), "");
    EXPECT_EQ(own.read("server.json.broken~"), R"({"accounts": {"赵云)");
    setLogSink(nullptr);
}

}  // namespace
