// The campaign on the stand-in server.
#include "tests/support/Server.h"

using namespace standin;

namespace {

class Stages : public ServerTest {
protected:
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    int stamina() const { return player()["energy"]["num"].asInt(); }
    JsonValue fight(const std::string& stage) { return playStage(ask({"Guanka.fight", stage, "1", "9003"})); }
    bool wins(const std::string& stage) {
        change(R"({"player": {"energy": {"num": 60}}, "samurai": {"max_num": 9999}})");
        return fight(stage)["win"] == 1;
    }
};

// With the lineup that the guides leave, never raised, and no stamina but what levels bring.
TEST_F(Stages, idlePlayerWalksThroughTheFirstWorldUntilItsBoss) {
    isAuto = true;
    for (const char* leader : {"card_4101", "card_4102", "card_4103", "card_4104"}) {
        SCOPED_TRACE(leader);
        players.create({"1", "甲", leader});
        change(R"({"samurai": {"samurai": {"hero_5012": {"sid": "card_5012"}},
                               "lineup": {"1": {"list": {"3": "hero_5012", "4": "hero_3002"}}}}})");
        for (const auto& [id, row] : JsonValue::parse(*Files::read("json/guanka_stages.json")).members()) {
            if (id == "dungeon_1_5_5") break;
            ASSERT_EQ(fight(std::string(id))["win"], 1) << id;
        }
        // The guide to the smithy counts on this defeat. Only two healers may outlast him.
        if (leader == std::string_view("card_4102")) continue;
        EXPECT_EQ(fight("dungeon_1_5_5")["win"], 2);
        EXPECT_FALSE(state()["guanka"].has("dungeon_2_1_1"));
    }
}

TEST_F(Stages, raisedLineupReachesTheEndOfTheStory) {
    isAuto = true;
    for (const auto& [id, row] : JsonValue::parse(*Files::read("json/guanka_stages.json")).members())
        ASSERT_TRUE(id < "dungeon_2_2_3" || !id.starts_with("dungeon_") || wins(std::string(id))) << id;
}

TEST_F(Stages, firstVictoryPaysOnceAndOpensTheNextStage) {
    change(R"({"kept": {"foes": 1}})");
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_2_2_4", "1", ""}).isText());
    const int before = stamina();
    const JsonValue first = fight("dungeon_2_2_3");
    EXPECT_EQ(stamina(), before - 6);
    EXPECT_EQ(first["award"]["gold"], 10);
    EXPECT_EQ(first["guanka"]["dungeon_2_2_4"]["is_first_attack"], 1);

    // The stars are told although they haven't changed.
    const JsonValue second = fight("dungeon_2_2_3");
    EXPECT_FALSE(second["award"].has("gold"));
    EXPECT_EQ(second["guanka"]["dungeon_2_2_3"]["star"], 3);
}

TEST_F(Stages, sweepNeedsThreeStarsAndAllItsStamina) {
    change(R"({"player": {"energy": {"num": 59, "max": 59}}})");
    EXPECT_TRUE(ask({"Guanka.sweep", "dungeon_1_4_5", 1}).isText());
    for (const int times : {0, -1, 10, 11})
        EXPECT_TRUE(ask({"Guanka.sweep", "dungeon_1_1_1", times}).isText()) << times;
    EXPECT_EQ(stamina(), 59);

    const int coins = ask({"Guanka.sweep", "dungeon_1_1_1", 1})["award"]["coin"].asInt();
    change(R"({"player": {"energy": {"num": 60}}, "guanka_double_award": {"double_choice": "1"}})");
    EXPECT_EQ(ask({"Guanka.sweep", "dungeon_1_1_1", 10})["award"]["coin"], 20 * coins);
    EXPECT_EQ(stamina(), 0);
}

TEST_F(Stages, chestOpensOnceAndOnlyWithAllStars) {
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_4"}).isText());
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_3"}).has("award"));
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_3"}).isText());
}

TEST_F(Stages, limitedSceneCountsItsTries) {
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_105_3", "1", ""}).isText());
    for (int i = 0; i < 2; ++i) EXPECT_EQ(fight("dungeon_105_1")["win"], 1);
    EXPECT_EQ(ask({"Guanka.get_activity_scene"})["activity_scene"]["scene_105"]["residue_degree"], "0");
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_105_1", "1", ""}).isText());
    EXPECT_FALSE(state()["guanka"].has("dungeon_105_1"));
}

}  // namespace
