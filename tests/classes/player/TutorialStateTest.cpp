/*
 * Checks how the tutorial's state decides what a player sees: the first scene after a login, the
 * lesson that the city or another place gives, and whether input is being forced. The state is a
 * step number and a set of flags from the server, where 1 means done and 0 pending. Each test
 * builds a player with become, which starts from a logout, and then asks the tutorial code for its
 * choice. Levels matter too, because gates from the tables hold back some guides.
 */
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Player/PlayerData/FirstScene.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

struct TutorialStateTest : ManagerTest {
    TutorialStateTest() { loadAllTables(); }

    // A player who has been through every guide but those named.
    static void become(int level, int step, const char* pending, const char* more = "{}") {
        // Replies are merged, so without the logout the flags and extra fields of the previous
        // case would carry over into this one.
        ManagerLists::logOut();
        JsonValue flags;
        for (const std::string& flag :
             split("start eye slide chest boss ending guide888 growup_task activity_stage swear_new "
                   "forge_new forge_award equip m_equip hero_strength_start hero_strength enter_farm "
                   "get_farm_resource enter_farm2 farm_seed chat_start chat_end clan samurai_wash arena "
                   "guide_task explore title spirit_exchange spirit_equip",
                   " "))
            flags.set(flag, 1);
        // Must come after the loop above, which marks the guides as done; the pending ones are
        // then set back to 0.
        for (const std::string& flag : split(pending, " ")) flags.set(flag, 0);
        // The extra fields go in first, so uid, level and guide override whatever they might say
        // about these.
        JsonValue player = JsonValue::parse(more);
        player.set("uid", "7");
        player.set("level", level);
        player.set("guide", JsonValue::object({{"step", step}, {"pemoki_step", flags}}));
        ManagerLists::merge(JsonValue::object({{"player", player}}));
    }

    Director director;
};

TEST_F(TutorialStateTest, theGameBeginsWhereAGuideWasLeft) {
    struct Case {
        int level, step;
        const char* pending;
        FirstScene scene;
        const char* more = "{}";
    };
    // Below step 6 the step alone decides in these rows. At step 6 the pending flags count, if the
    // level allows: "boss ending" leads to the boss at level 40 but to the city at level 1. The
    // last two rows hold the same data yet expect the check-in only once, so their order matters,
    // and the logout in between doesn't bring it back.
    for (const auto& [level, step, pending, scene, more] : {
             Case{1, 0, "", FirstScene::FirstBattle},
             {1, 1, "", FirstScene::SecondBattle},
             {40, 4, "eye", FirstScene::City},
             {1, 5, "", FirstScene::Stages},
             {40, 6, "start eye", FirstScene::City},
             {40, 6, "eye boss", FirstScene::DriftMapWithEye},
             {40, 6, "boss ending", FirstScene::DriftBoss},
             {1, 6, "boss ending", FirstScene::City},
             {40, 6, "ending enter_farm", FirstScene::Drift},
             {40, 6, "enter_farm get_farm_resource", FirstScene::City},
             {40, 6, "get_farm_resource", FirstScene::Farm},
             {40, 6, "chat_end", FirstScene::City},
             {40, 6, "chat_end", FirstScene::Kitchen, R"({"chat_id": 1})"},
             {40, 6, "spirit_equip", FirstScene::SpiritExchange},
             {40, 6, "", FirstScene::Bathhouse, R"({"chat_id": 1, "chat_time": 5})"},
             {40, 6, "", FirstScene::CheckIn, R"({"accumulate_login": 3})"},
             {40, 6, "", FirstScene::City, R"({"accumulate_login": 3})"},
         }) {
        become(level, step, pending, more);
        EXPECT_EQ(chooseFirstScene(), scene) << step << ' ' << pending << ' ' << more;
    }
}

TEST_F(TutorialStateTest, theCityGivesTheFirstLessonThatIsDue) {
    // Read from the gates so that the rows below stay on the edges when the tables change: one
    // level under the drift's gate gives nothing, the gate itself gives the lesson. Merging also
    // ends again, being offered at smithy + 3 but no longer at smithy + 4.
    const int smithy = Gates::SmithyMerge.level(), drift = Gates::Drift.level();
    struct Case {
        int level, step;
        const char *pending, *lesson;
    };
    for (const auto& [level, step, pending, lesson] : {
             Case{1, 2, "hero_strength", "summoning"},
             {1, 3, "", "lineup"},
             {1, 4, "", "campaign"},
             {1, 0, "", "back to battle"},
             {40, 5, "clan", "back to battle"},
             {40, 6, "hero_strength clan", "strengthening"},
             {40, 6, "hero_strength_start hero_strength", ""},
             {40, 6, "swear_new start", "wearing"},
             {drift - 1, 6, "start", ""},
             {drift, 6, "boss ending", "drift"},
             {40, 6, "ending title", "awakening"},
             {40, 6, "enter_farm clan arena", "farm"},
             {40, 6, "clan arena", "guild"},
             {smithy - 1, 6, "m_equip", ""},
             {smithy + 3, 6, "m_equip", "merging"},
             {smithy + 4, 6, "m_equip", ""},
         }) {
        become(level, step, pending);
        // Several lessons can be due at once, and the order of Lesson::all() is their priority:
        // with clan and arena both pending, the guild comes first.
        const auto given = std::ranges::find_if(
            Lesson::all(), [](const Lesson* each) { return each->city && each->isDue(); });
        EXPECT_STREQ(given == Lesson::all().end() ? "" : (*given)->name, lesson) << level << ' ' << pending;
    }
}

TEST_F(TutorialStateTest, aLessonThatOnePlaceHasGivenTwiceIsLetGoEverywhereUntilTheNextLogin) {
    // The second round shows that the count of visits starts afresh with a login.
    for (int login = 0; login < 2; ++login) {
        become(40, 6, "hero_strength swear_new");
        for (const char* place : {"house", "hero bag", "hero bag", "hero"})
            EXPECT_EQ(Lesson::visit(place), &Lessons::Strengthening) << place;
        // The hero bag has given the lesson twice, so its third visit moves on to the next one.
        // The house has given it only once but now moves on too, because the lesson is dropped for
        // each place.
        for (const char* place : {"hero bag", "house"})
            EXPECT_EQ(Lesson::visit(place), &Lessons::Wearing) << place;
    }
    // The lineup lesson belongs to a step that must be completed, so repeated visits don't wear it
    // out.
    become(1, MTutorial::LineupStep, "");
    for (int visit = 0; visit < 4; ++visit) EXPECT_EQ(Lesson::visit("house"), &Lessons::Lineup);
}

TEST_F(TutorialStateTest, theReplyThatEndsTheStrengtheningGuideLeavesTimeForItsLastWords) {
    become(5, 6, "hero_strength");
    ManagerLists::merge(JsonValue::parse(R"({"player": {"guide": {"pemoki_step": {"hero_strength": 1}}}})"));
    // The flag is already 1, but forcing lasts until another reply arrives. That reply needn't
    // concern the guide; a change of coins is enough.
    EXPECT_TRUE(MTutorial::isForcing());
    ManagerLists::merge(JsonValue::parse(R"({"player": {"coin": 1}})"));
    EXPECT_FALSE(MTutorial::isForcing());
}

TEST_F(TutorialStateTest, theForgeGuideIsSkippedWithoutItsEquipment) {
    // Requests works on this log, so it has to be declared first in order to outlive it.
    std::string log;
    Requests requests(log);
    become(5, 6, "forge_new");
    // This dungeon neither starts the guide nor sends anything. The next one doesn't start it
    // either, but reports forge_new to the server, so that a guide that can't be played doesn't
    // stay pending.
    EXPECT_FALSE(ForgeGuide::isStartForcing_forge("dungeon_1_5_4"));
    EXPECT_TRUE(requests.sent.empty());
    EXPECT_FALSE(ForgeGuide::isStartForcing_forge("dungeon_1_5_5"));
    EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["Guide.update_state","forge_new"])");
    // The command above is never answered, so the network is reset before the local Requests goes
    // away.
    MNetwork::instance()->onLogout();
}

}  // namespace
