/*
 * Plays single commands against the server's social side: meals, farm, friends and expeditions.
 * The tests send a command and look at its answer, where an object means it was carried out and a
 * text that it was refused. Where the answer doesn't show the effect, they take a turn for player
 * 1 or read the saved state.
 */
#include "tests/support/Server.h"
#include "tools/server/fights/Fighters.h"
#include "tools/server/world/Deeds.h"

using namespace standin;

namespace {

using SocialServer = ServerTest;

TEST_F(SocialServer, aDishStrengthensThreeVictoriesAndIsThenUsedUp) {
    // Builds the corps anew in a turn each time, so the strength reflects the meal as it stands
    // then.
    const auto corps = [this] {
        JsonValue made;
        players.play("1", {}, [&](Turn& turn) { made = corpsOf(turn, 1); });
        return strengthOfCorps(made);
    };
    const int hungry = corps();
    ask({"Player.use_catfood_init", "food_02"});
    // A second dish is refused while the first still lasts: the player is told to go and fight
    // first.
    EXPECT_EQ(ask({"Player.use_catfood_init", "food_01"}), JsonValue("已经吃饱了，先去战斗吧"));
    for (int battle = 0; battle < 3; ++battle) {
        EXPECT_GT(corps(), hungry) << battle;
        players.play("1", {}, [](Turn& turn) { deeds::raise(turn, "stage_won", 1, "dungeon_1_1_1"); });
    }
    EXPECT_EQ(corps(), hungry);
}

TEST_F(SocialServer, whatWasDoneOnceIsRefusedTheSecondTime) {
    // Farm.buy has to name the renewal its goods belong to, so that is read from the shop first.
    const JsonValue renewal = ask({"Farm.shop"})["FarmShop"]["ntime"];
    for (const JsonValue& command :
         {JsonValue::list({"Farm.harvest", 1}), JsonValue::list({"Farm.plant", 3, "item_5001"}),
          JsonValue::list({"Farm.clear_cold", 2, 20}), JsonValue::list({"Farm.resource", "river"}),
          JsonValue::list({"Farm.buy", 0, renewal}), JsonValue::list({"Friend.get_gift", "9001"}),
          JsonValue::list({"Friend.send_gift", "9001"}), JsonValue::list({"Friend.get_water", "9001"}),
          JsonValue::list({"Friend.send_water", "9001"}), JsonValue::list({"explore.clear_cold", 20}),
          JsonValue::list({"explore.finish"})}) {
        EXPECT_TRUE(send(command).isObject()) << command.write();
        EXPECT_TRUE(send(command).isText()) << command.write();
    }
}

TEST_F(SocialServer, othersThinkARequestOverAndOneSaysNo) {
    for (const char* uid : {"9007", "9008"}) ask({"Friend.add_friend", uid});
    EXPECT_FALSE(ask({"Friend.get_list"})["userlist"].has("9008"));
    calendar::setOffset(calendar::minute);
    // Moving the clock is not all: another command gives the server a turn in which the answers
    // can come in.
    ask({"Friend.get_list"});
    const JsonValue friends = players.all()["1"]["state"]["friend"]["friend"];
    EXPECT_TRUE(friends.has("9008"));
    EXPECT_FALSE(friends.has("9007"));
}

}  // namespace
