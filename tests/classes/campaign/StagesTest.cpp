// The campaign on the stand-in server.
#include "tests/support/Server.h"

using namespace standin;

namespace {

class Stages : public ServerTest {
protected:
    // A reference into the server's own record of player "1", so each call shows what the last
    // request left behind. Tests that create a player use the same id for this reason.
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    int stamina() const { return player()["energy"]["num"].asInt(); }
    JsonValue fight(const std::string& stage) { return playStage(ask({"Guanka.fight", stage, "1", "9003"})); }
    bool wins(const std::string& stage) {
        // Stamina is filled before each fight because a stage takes some, 6 in the case of
        // dungeon_2_2_3, and a long row of stages would use it up.
        change(R"({"player": {"energy": {"num": 60}}, "samurai": {"max_num": 9999}})");
        return fight(stage)["win"] == 1;
    }

    // Gathers up to five owned cards whose id begins with card_92 and gives them to one hero. The
    // request goes out after the loop, since it may change the very list that the loop walks
    // through, and with no such card there is no request.
    void feedCatsTo(const std::string& hero) {
        JsonValue cats = JsonValue::list();
        for (const auto& [key, owned] : state()["samurai"]["samurai"].members())
            if (owned["sid"].textView().starts_with("card_92") && cats.size() < 5) cats.append(key);
        if (!cats.empty()) ask({"Zerizur.strengthen", hero, cats, 0});
    }
    // Cats for the fox, all places filled, the best equipment; then cats for the leader.
    bool winsAfterAdvice(const std::string& stage) {
        // Up to three rounds: the fox, the leader, then the fox once more. Each begins with a
        // fight at dungeon_102_1 whose result isn't looked at, and the stage itself is tried again
        // at the end. The first victory ends the advice.
        for (const char* hungry : {"hero_5012", "hero_leader", "hero_5012"}) {
            fight("dungeon_102_1");
            feedCatsTo(hungry);
            // The lineup is chosen after the feeding, so that the new level counts, and the
            // equipment after the lineup, so that it goes to those who will fight.
            ask({"Zerizur.auto_lineup", 1, 0, ""});
            ask({"Zerizur.auto_equip", 1});
            if (fight(stage)["win"] == 1) return true;
        }
        return false;
    }
};

// With the lineup that the guides leave, and no stamina but what levels bring. Who raises nobody is stopped,
// as a rule at the end of the first hour; what the page of a defeat advises is always enough to go on.
TEST_F(Stages, adviceLeadsPastEveryDefeatOfTheFirstWorld) {
    isAuto = true;
    for (const char* leader : {"card_4101", "card_4102", "card_4103", "card_4104"}) {
        SCOPED_TRACE(leader);
        // Each leader starts as a new player, with nothing left from the one before.
        players.create({"1", "甲", leader});
        change(R"({"samurai": {"samurai": {"hero_5012": {"sid": "card_5012"}},
                               "lineup": {"1": {"list": {"3": "hero_5012", "4": "hero_3002"}}}}})");
        // The stages are fought in the order of the table, and each victory opens the way to the
        // next, so a stage that stays lost ends the test.
        for (const auto& [id, row] : JsonValue::parse(*Files::read("json/guanka_stages.json")).members()) {
            if (id == "dungeon_1_5_5") break;  // Its defeat has a lesson of its own.
            const std::string stage(id);
            const JsonValue end = fight(stage);
            const bool isWon = end["win"] == 1;
            // Ids are compared as text, which agrees with the order of the stages while each part
            // has one digit. Before dungeon_1_2_5 a defeat is a failure; from there on it is
            // allowed once advice can mend it.
            ASSERT_TRUE(isWon || stage >= "dungeon_1_2_5") << stage;
            // The first hard stage is either lost or won with a single star. For the other stages
            // the first condition is true and nothing more is asked.
            EXPECT_TRUE(stage != "dungeon_1_2_5" || !isWon || end["guanka"][stage]["star"] == 1);
            // The advice is followed after a defeat and not otherwise, since the right side runs
            // only when the left is false.
            ASSERT_TRUE(isWon || winsAfterAdvice(stage)) << stage;
        }
    }
}

// The lineup of somebody who gave the first day's first cats to the fox: its text asks for the next ones.
TEST_F(Stages, oldTreeFallsToTheFoxOfTheLevelThatItsTextNames) {
    isAuto = true;
    // Each leader fights twice with the same companions, and the fox's level alone differs: at 14
    // the battle is lost, result 2, and at 20 it is won, result 1.
    for (const char* leader : {"card_4101", "card_4102", "card_4103", "card_4104"})
        for (const auto& [level, result] : {std::pair{"14", 2}, {"20", 1}}) {
            players.create({"1", "甲", leader});
            // The record with status 0 makes the stage reachable without fighting the ones before
            // it.
            change(R"({"player": {"level": 10}, "guanka": {"dungeon_1_2_5": {"status": 0}},
                       "samurai": {"samurai": {"hero_leader": {"level": 4}, "hero_3002": {"level": 5},
                           "hero_2001": {"level": 5}, "hero_2009": {"level": 5},
                           "hero_5012": {"sid": "card_5012", "level": )" +
                   std::string(level) + "}}}}");
            ask({"Zerizur.auto_lineup", 1, 0, ""});
            EXPECT_EQ(fight("dungeon_1_2_5")["win"], result) << leader << ' ' << level;
        }
}

TEST_F(Stages, noGiftOfTheFirstDayRaisesAHeroByMoreThanADozenLevels) {
    const auto table = [](const char* name) { return JsonValue::parse(*Files::read(name)); };
    const JsonValue types = table("json/samurai_list.json"), levels = table("json/character_exp.json");
    // Collects what the first day can give: one present, the prizes of the tree's first award, and
    // below them the star prizes of the scenes in the first world.
    std::vector<JsonValue> gifts = {table("json/present.json")["20"]["present"]};
    for (const JsonValue& prize : table("json/timetable.json")["tree"]["award_1"].items())
        gifts.push_back(prize);
    for (const auto& [id, scene] : table("json/guanka_scene.json").members())
        if (scene["belong_word"] == "word_1") gifts.push_back(scene["star_prize"]);
    // Cards are weighed one by one. A card's base experience with a quarter added must stay below
    // what the table asks for level 14.
    for (const JsonValue& gift : gifts)
        for (const auto& [card, count] : gift["card"].members())
            EXPECT_LT(1.25 * types[card]["base_exp"].toInt(), levels["14"]["exp_b"].toInt()) << card;
}

TEST_F(Stages, raisedLineupReachesTheEndOfTheStory) {
    isAuto = true;
    // Stages before dungeon_2_2_3 pass without a fight, because the tests on the left are enough.
    // By text order that includes limited ones such as dungeon_105_1, where 1 comes before 2. The
    // rest are fought in turn, and the first defeat stops the loop.
    for (const auto& [id, row] : JsonValue::parse(*Files::read("json/guanka_stages.json")).members())
        ASSERT_TRUE(id < "dungeon_2_2_3" || !id.starts_with("dungeon_") || wins(std::string(id))) << id;
}

TEST_F(Stages, firstVictoryPaysOnceAndOpensTheNextStage) {
    change(R"({"kept": {"foes": 1}})");
    // The next stage is refused as long as the one before it isn't won. The same stage is then
    // offered as a first attack in the reply to the victory.
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_2_2_4", "1", ""}).isText());
    const int before = stamina();
    const JsonValue first = fight("dungeon_2_2_3");
    // The refused request came before the stamina was noted, so the 6 are the price of this one
    // victory.
    EXPECT_EQ(stamina(), before - 6);
    EXPECT_EQ(first["award"]["gold"], 10);
    EXPECT_EQ(first["guanka"]["dungeon_2_2_4"]["is_first_attack"], 1);

    // The stars are told although they haven't changed.
    const JsonValue second = fight("dungeon_2_2_3");
    EXPECT_FALSE(second["award"].has("gold"));
    EXPECT_EQ(second["guanka"]["dungeon_2_2_3"]["star"], 3);
}

TEST_F(Stages, sweepNeedsThreeStarsAndAllItsStamina) {
    // 59 is one short of ten sweeps at 6 each. It would pay for one sweep of dungeon_1_4_5, so
    // that refusal is about the stars.
    change(R"({"player": {"energy": {"num": 59, "max": 59}}})");
    EXPECT_TRUE(ask({"Guanka.sweep", "dungeon_1_4_5", 1}).isText());
    for (const int times : {0, -1, 10, 11})
        EXPECT_TRUE(ask({"Guanka.sweep", "dungeon_1_1_1", times}).isText()) << times;
    // Five requests were refused and none of them may have cost anything.
    EXPECT_EQ(stamina(), 59);

    const int coins = ask({"Guanka.sweep", "dungeon_1_1_1", 1})["award"]["coin"].asInt();
    change(R"({"player": {"energy": {"num": 60}}, "guanka_double_award": {"double_choice": "1"}})");
    // Ten sweeps with the double award bring 10 * 2 = 20 times the coins of one plain sweep, and
    // 10 * 6 takes the 60 stamina down to nothing.
    EXPECT_EQ(ask({"Guanka.sweep", "dungeon_1_1_1", 10})["award"]["coin"], 20 * coins);
    EXPECT_EQ(stamina(), 0);
}

TEST_F(Stages, chestOpensOnceAndOnlyWithAllStars) {
    // Scene 4 lacks stars and pays nothing. Scene 3 pays the first time, and the same request is
    // refused the second time.
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_4"}).isText());
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_3"}).has("award"));
    EXPECT_TRUE(ask({"Guanka.get_dungeon_award", "scene_3"}).isText());
}

TEST_F(Stages, limitedSceneCountsItsTries) {
    // The third stage is refused at the start. That must not use up a try, for both tries are
    // still needed below.
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_105_3", "1", ""}).isText());
    for (int i = 0; i < 2; ++i) EXPECT_EQ(fight("dungeon_105_1")["win"], 1);
    // The number of tries left is sent as text, so it is compared with "0" and not with 0.
    EXPECT_EQ(ask({"Guanka.get_activity_scene"})["activity_scene"]["scene_105"]["residue_degree"], "0");
    EXPECT_TRUE(ask({"Guanka.fight", "dungeon_105_1", "1", ""}).isText());
    // Victories in a limited scene must not enter the lasting record of stages.
    EXPECT_FALSE(state()["guanka"].has("dungeon_105_1"));
}

}  // namespace
