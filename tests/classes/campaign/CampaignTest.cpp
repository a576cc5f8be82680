/*
 * Checks what the client's campaign models make of tables and server data, with no server and no
 * battle. The tests put records into the shared managers the way a reply would, then ask the level
 * and story models what is open, cleared, listed or left. Tables are loaded before each test, and
 * a test that needs its own rows replaces a whole table and loads them all again. Since the models
 * keep their state between calls, the order of records and questions matters within a test.
 */
#include <fstream>

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Sprite.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

JsonValue json(const std::string& text) { return JsonValue::parse(text); }

class CampaignModel : public ManagerTest {
protected:
    CampaignModel() { loadAllTables(); }

    // As an update would bring it.
    void replaceTable(const std::string& name, const char* rows) {
        std::filesystem::create_directories(dir / "download/json");
        // The stream is a temporary, so the file is written and closed at the end of this
        // statement, before the tables are loaded again. The rows replace the table as a whole:
        // stages that aren't named here no longer exist for the test.
        std::ofstream(dir / ("download/json/" + name)) << rows;
        loadAllTables();
    }
    static void setLevel(int level) {
        MPlayerData::instance()->updateData(json(R"({"player": {"level": )" + std::to_string(level) + "}}"));
    }
    // Stars below 0: reached, and never fought.
    static void reach(const std::string& stage, int stars) {
        // Three cases come out of one number: -1 gives a first attack with no stars, 0 a stage
        // that was fought but not won, and 3 a victory with three stars.
        const JsonValue record = JsonValue::object({{"is_first_attack", stars < 0 ? 1 : 0},
                                                    {"status", stars > 0 ? 1 : 0},
                                                    {"star", std::max(stars, 0)}});
        // One stage is sent at a time, so the model has to add the record to those it holds.
        // Clearing a section depends on that.
        MLevel::instance()->updateData(JsonValue::object({{"guanka", JsonValue::object({{stage, record}})}}));
    }
    static void clear(const std::string& section) {
        // The stages come from the table that is loaded at the moment, so a replaced table changes
        // what is cleared.
        for (const std::string& stage : MLevel::getStageList(section)) reach(stage, 3);
    }
};

TEST_F(CampaignModel, scenesAndWorldsFollowTheStagesReached) {
    EXPECT_EQ(MLevel::lastStage(), "");
    EXPECT_FALSE(MLevel::isWorldClear("word_1"));
    // Stages outside the world, even with three stars, must not open it.
    for (const char* stranger : {"dungeon_0_0_1", "dungeon_9_9_9"}) reach(stranger, 3);
    EXPECT_FALSE(MLevel::isWorldAvailable("word_1"));

    // Reached but not fought makes the scene new. The victory that follows takes in the only stage
    // reached so far, which is enough for the world and not for the chest.
    reach("dungeon_1_1_1", -1);
    EXPECT_TRUE(MLevel::isSceneNew("scene_1"));
    reach("dungeon_1_1_1", 3);
    // All that was reached is cleared, but the chest asks for all stages.
    EXPECT_TRUE(MLevel::isWorldClear("word_1"));
    EXPECT_FALSE(MLevel::canOpenChest("scene_1"));

    clear("dungeon_1_1");
    // The first stage of the next scene was fought and lost, so the scene is no longer new and not
    // yet clear. Even so, it is now the last stage.
    reach("dungeon_1_2_1", 0);
    EXPECT_TRUE(MLevel::canOpenChest("scene_1"));
    EXPECT_FALSE(MLevel::isSceneNew("scene_2") || MLevel::isSceneClear("scene_2"));
    EXPECT_EQ(MLevel::lastStage(), "dungeon_1_2_1");
    EXPECT_EQ(MLevel::getRecentFullStarStage(), "scene_1");
    // The record of the prize shuts the chest again, although all the stars are still there.
    MLevel::instance()->updateData(json(R"({"guanka_award": {"scene_1": 1}})"));
    EXPECT_FALSE(MLevel::canOpenChest("scene_1"));
}

// A server may leave out what a second victory hasn't changed.
TEST_F(CampaignModel, aStageThatIsWonAgainKeepsItsStars) {
    reach("dungeon_1_1_1", 3);
    // With no record in the reply the 3 stars known from before are shown. A record that is there
    // wins, even with fewer stars: 1 and not 3.
    for (const auto& [data, stars] :
         {std::pair{R"({"guanka": {}})", 3}, {R"({"guanka": {"dungeon_1_1_1": {"star": 1}}})", 1}}) {
        const Outcome won(
            Outcome::parametersOf({.launch = {&MLevel::StageFight, json(R"({"stage": "dungeon_1_1_1"})")},
                                   .reply = JsonValue::object({{"data", json(data)}})}));
        EXPECT_EQ(won.stars(), stars) << data;
    }
}

TEST_F(CampaignModel, anAnswerWithoutDataLeavesADoubtAfterAChestAndNotAfterALook) {
    // Both answers write to the same log. It must be without a doubt after the look, so that a
    // doubt found later can come from nothing but the chest.
    std::string log;
    Requests requests(log);
    MLevel::openLimitScene("scene_1", {});
    requests.answerAll();
    EXPECT_EQ(log.find("doubt"), log.npos);
    MLevel::openChest("scene_1", {});
    requests.answerAll();
    EXPECT_NE(log.find("doubt"), log.npos);
    requests.forget();
}

TEST_F(CampaignModel, worldOfANewerTableWaitsForItsOwnPicture) {
    // The sprites are used without a test for null, so a world with no picture of its own must
    // still give a sprite, one that waits.
    EXPECT_TRUE(MLevel::normalSpriteOfWorld("word_9")->isWaiting());
    EXPECT_TRUE(MLevel::selectedSpriteOfWorld("word_9")->isWaiting());
}

TEST_F(CampaignModel, playerLandsWhereTheirLevelLetsThemGoOn) {
    // Five scenes are cleared and the next world is reached, so that the level alone decides.
    // Level 5 stops at scene_3, level 10 at the end of the first world, and level 11 goes over to
    // the second.
    for (int scene = 1; scene <= 5; ++scene) clear("dungeon_1_" + std::to_string(scene));
    reach("dungeon_2_1_1", -1);
    struct Case {
        int level;
        const char *world, *scene;
    };
    for (const auto [level, world, scene] :
         {Case{5, "word_1", "scene_3"}, {10, "word_1", "scene_5"}, {11, "word_2", "scene_21"}}) {
        setLevel(level);
        EXPECT_EQ(MLevel::currentWorld(), world) << level;
        // The scene is asked for the expected world and not for the one just returned, so a wrong
        // world doesn't spoil this answer too.
        EXPECT_EQ(MLevel::currentScene(world), scene) << level;
    }
}

TEST_F(CampaignModel, closedStagesAreGoneAndSectionsMatchWholeParts) {
    replaceTable("guanka_stages.json",
                 R"({"dungeon_1_1_1": {"scene_id": "scene_1"}, "dungeon_1_10_1": {"scene_id": "scene_2"},
                                           "dungeon_1_1_2": {"scene_id": "scene_1", "close": 1}})");
    // As plain text "dungeon_1_10_1" begins with "dungeon_1_1" too, but its second part is 10 and
    // not 1. The stage 1_1_2 does belong to the section and is left out because it is closed.
    EXPECT_EQ(MLevel::getStageList("dungeon_1_1"), std::vector<std::string>{"dungeon_1_1_1"});
    // Nothing else in the scene has a record here, so any count above 0 would come from the closed
    // stage.
    reach("dungeon_1_1_2", 3);
    EXPECT_EQ(MLevel::countOfStage("scene_1"), 0);
}

TEST_F(CampaignModel, guildDayBeginsAtFive) {
    // The two scenes share a world and differ in their days: 6 and 7 for one, 1 for the other.
    // Both allow 3 tries a day.
    replaceTable("guanka_stages.json", R"({"g_1": {"scene_id": "sunday"}})");
    replaceTable("guanka_scene.json",
                 R"({"sunday": {"belong_word": "hd", "challenge_time": 3, "open_time": "6;7"},
                                          "monday": {"belong_word": "hd", "challenge_time": 3, "open_time": "1"}})");
    struct Case {
        const char *fought, *now, *listed;
        int left;
    };
    // The 5th of January 2015 was a Monday.
    for (const Case& day : {Case{"2015-1-5 4:00:00", "2015-1-5 4:59:59", "sunday", 1},
                            {"2015-1-5 4:00:00", "2015-1-5 5:00:00", "monday", 3},
                            {"2015-1-5 6:00:00", "2015-1-6 4:59:59", "monday", 1},
                            {"2015-1-5 6:00:00", "2015-1-6 5:00:00", "", 3}}) {
        setNow(day.now);
        ManagerLists::merge(
            json(R"({"clan_frequency_guanka": {"g_1": {"attack_times": 2, "last_attack_time": )" +
                 std::to_string(at(day.fought)) + "}}}"));
        // The list of scenes is made here, so the clock and the records must be set before it.
        MLevel::loadGuildScene();
        EXPECT_EQ(MLevel::guildSceneAtIndex(0), day.listed) << day.now;
        // The tries are asked of the same scene in each case, even on days when it isn't listed,
        // because the record belongs to its stage.
        EXPECT_EQ(MLevel::remainTimesOfGuildScene("sunday"), day.left) << day.now;
    }
}

TEST_F(CampaignModel, nothingOfOnePlayerReachesTheNext) {
    setNow("2015-1-5 12:00:00");
    clear("dungeon_1_1");
    ManagerLists::merge(json(R"({"check_status": true, "clan_total_times": 4, "clan_fight_time": )" +
                             std::to_string(at("2015-1-5 11:00:00")) + "}"),
                        true);
    // Makes sure that there is something to lose; otherwise the zeros after the logout would prove
    // nothing. The fight at 11:00 is on the same guild day as the clock's 12:00, so its count
    // still holds.
    ASSERT_EQ(MLevel::timesOfGuildLevel(), 4);
    MLevel::instance()->onLogout();
    EXPECT_FALSE(MLevel::hasLimitLevel() || MLevel::isSceneAvailable("scene_1"));
    EXPECT_EQ(MLevel::timesOfGuildLevel(), 0);
}

TEST_F(CampaignModel, albumKeepsEachSectionWithItsOwnStageAcrossAGap) {
    // The rows stand out of order on purpose: "b" has the id 1 and must come first. The last row's
    // stage is never reached, so two chapters of three remain.
    replaceTable("serif_new.json", R"({
        "a": {"id": "2", "word_name": "后", "serif_id": "s_2_1", "dungeon_name": "无题", "unlock": "dungeon_1_1_1"},
        "b": {"id": "1", "word_name": "先", "serif_id": "s_1_1,s_1_2,s_1_3", "dungeon_name": "一:甲,二:乙,三:丙",
              "unlock": "dungeon_1_1_1,dungeon_1_1_2,dungeon_1_1_3"},
        "c": {"id": "3", "word_name": "未到", "serif_id": "s_3_1", "dungeon_name": "一:丁", "unlock": "dungeon_3_1_1"}})");
    reach("dungeon_1_1_1", 3);
    // The stage between these two is left out. Reaching a stage is enough to show its section, so
    // one that hasn't been fought yet will do.
    reach("dungeon_1_1_3", -1);
    const std::vector<MStory::Chapter> chapters = MStory::get_story_array();
    ASSERT_EQ(chapters.size(), 2u);
    ASSERT_EQ(chapters[0].sections.size(), 2u);
    // The second section shown is the third of its row. Its name must be the third as well, 丙;
    // counting names by the shortened list would give 乙.
    EXPECT_EQ(chapters[0].sections[1].id, "s_1_3");
    EXPECT_EQ(chapters[0].sections[1].name, "丙");
    // This row's name has no colon, so no section name can be taken from it.
    EXPECT_EQ(chapters[1].sections[0].name, "");
    // The next section follows the table and not what was reached, so s_1_2 is named although it
    // is still shut. The last of a row has no successor and doesn't run on into the next chapter.
    EXPECT_EQ(MStory::getNextStage("s_1_1"), "s_1_2");
    EXPECT_EQ(MStory::getNextStage("s_1_3"), "");
    EXPECT_FALSE(MStory::isReached("s_1_2"));
}

}  // namespace
