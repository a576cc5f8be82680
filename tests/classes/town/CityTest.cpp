/*
 * Runs the town scene and its menus under a clock of the test's own and checks what the player
 * sees, what may be tapped and what is sent. The fixture points the writable directory and the
 * settings at a temporary directory. Most scene tests begin with arrive, which loads the tables,
 * merges a player and goes home; then they change state by hear or setClock and let time pass
 * before looking. Others call a manager or a widget directly.
 */
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Entry/Error/MError.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Town/City/CityTown.h"
#include "Classes/Modules/Town/Menu/VWMenuPage.h"
#include "Classes/Modules/Town/Notification/Award/VWAward.h"
#include "Classes/Modules/Town/Notification/VWNotification.h"
#include "Classes/Modules/Town/Raiders/MRaiders.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/Widgets/Bars/VWHeadBP.h"
#include "engine/core/Clock.h"
#include "engine/core/Settings.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Picture.h"
#include "platform/LocalNotifications.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"
#include "tests/support/TempDir.h"

namespace {

struct CityTest : GameTest {
    CityTest() {
        // The writable directory is set first, then the settings are opened in the same place.
        Files::setWritableDir(dir.path());
        Settings::device().open(dir / "settings.json");
        setClock("2024-1-3 12:00:00");
    }
    // The clock was taken over for the whole process, so it has to be given back before other
    // tests run.
    ~CityTest() override { Clock::giveBack(); }

    static void setClock(const char* time) {
        Clock::takeOver(static_cast<double>(ServerClock::dateTimeToTime(time)));
    }
    static void hear(const char* data) { ManagerLists::merge(JsonValue::parse(data)); }
    // Still in the forced tutorial, at a step that has no lesson here.
    void arrive(const char* more = "{}") {
        // Level 40 opens the farm, and the resource times lie far beyond the test's clock, so
        // nothing is ripe and the menu starts without a mark from there. What the caller adds is
        // merged before going home, so the scene is built with it.
        loadAllTables();
        hear(R"({"player": {"uid": "7", "level": 40, "guide": {"step": 5}},
                 "farm_resource_time": {"mountain": 2000000000, "river": 2000000000, "forest": 2000000000}})");
        hear(more);
        goHome();
        pass(0.5);
    }
    // Counts the nodes of the scene and the tasks of the scheduler, so that two moments can be
    // compared for leftovers.
    std::pair<int, int> nodesAndTasks() {
        int nodes = 0;
        UITool::walk(*director.runningScene(), [&](Node&) { ++nodes; });
        return {nodes, director.scheduler().taskCount()};
    }

    TempDir dir;
};

// The place of the first button is noted before anything is hidden. When the four are gone, the
// title button must stand exactly there, which shows that the row leaves no gap.
TEST_F(CityTest, thePublishersSwitchesTakeButtonsAwayAndTheRowClosesUp) {
    arrive();
    const float first = seen("m_pMenuItemActivitys")->worldBox().middle().x;
    EXPECT_TRUE(seen("m_pUIMenuItemLB") && seen("m_pMenuItemVip"));
    dir.write("download/json/stem.json", R"({"vip": {"string": "01"}, "huodong": {"string": "1"}})");
    loadAllTables();
    pass(1);
    for (const char* gone :
         {"m_pMenuItemActivitys", "m_pMenuItemExtraReward", "m_pUIMenuItemLB", "m_pMenuItemVip"})
        EXPECT_FALSE(seen(gone)) << gone;
    EXPECT_EQ(seen("m_pUIMenuItemTitle")->worldBox().middle().x, first);
    // An empty table, not a missing one, lifts the switches, and the buttons come back in the
    // running scene.
    dir.write("download/json/stem.json", "{}");
    loadAllTables();
    pass(1);
    EXPECT_TRUE(seen("m_pMenuItemActivitys")) << "none is set any more";
}

// The replies add up. Guild messages don't count without a guild; a river at 0 is ripe and marks
// the menu, until level 1 closes the farm. The gift from a friend counts at that level too.
TEST_F(CityTest, theMenuIsMarkedOnlyForWhatThePlayerCanReach) {
    arrive(R"({"player": {"clan_message": 3}, "samurai": {"free_capsule": 2000000000}})");
    EXPECT_FALSE(VWMenuPage::hasNew()) << "no guild";
    hear(R"({"farm_resource_time": {"river": 0}})");
    EXPECT_TRUE(VWMenuPage::hasNew());
    hear(R"({"player": {"level": 1}})");
    EXPECT_FALSE(VWMenuPage::hasNew()) << "no farm";
    hear(R"({"player": {"friend_gift": 1}})");
    EXPECT_TRUE(VWMenuPage::hasNew());
}

TEST_F(CityTest, skiesComeAndGoAndLeaveNothingBehind) {
    arrive();
    // Lets the arrival settle, so that what it sets up for a moment is not part of the count.
    pass(2);
    const auto before = nodesAndTasks();
    // The round ends at 12:00, the hour at which it began, so the same sky is compared with
    // itself.
    for (const char* time :
         {"2024-1-3 15:00:00", "2024-1-3 19:00:00", "2024-1-4 06:00:00", "2024-1-4 12:00:00"}) {
        setClock(time);
        pass(45, 10);
    }
    EXPECT_EQ(nodesAndTasks(), before);
}

TEST_F(CityTest, theSmithyWorksAlsoForWhoeverNeededNoGuide) {
    arrive();
    // Set after the arrival and without any lesson, so the town has to notice it while it is
    // running.
    PlayerSettings::setBoolForKey("EquipMergeOpen", true);
    pass(1.5);
    EXPECT_TRUE(member(*director.runningScene(), "m_pNodeSmoke").node()->isVisible());
}

TEST_F(CityTest, theWholeTownIsDrawnInFewCalls) {
    arrive();
    // Both ends and the middle of the town are drawn, since what is in view differs with the
    // scroll position.
    for (const float place : {0.f, 0.5f, 1.f}) {
        member(*director.runningScene(), "m_pNodeBuildings").as<CityTown>()->scrollTo(place);
        pass(2);
        Canvas drawn;
        director.draw(drawn);
        EXPECT_LE(drawn.batches().size(), 30u) << place;
    }
}

TEST_F(CityTest, aReminderIsFollowedOnceAndWithoutAWord) {
    using Kind = LocalNotifications::Kind;
    // The guide is finished and every lesson listed is marked as done, so no lesson comes before
    // the reminder.
    loadAllTables();
    hear(
        R"({"player": {"uid": "7", "level": 40, "clan": {"clan_id": "c1"}, "guide": {"step": 6, "pemoki_step": {
        "start": 1, "eye": 1, "slide": 1, "chest": 1, "boss": 1, "ending": 1, "enter_farm": 1, "farm_seed": 1,
        "get_farm_resource": 1, "enter_farm2": 1, "water": 1, "spirit_exchange": 1, "spirit_equip": 1}}}})");
    for (const Kind kind : {Kind::Stamina, Kind::Reward, Kind::Expedition}) {
        MError::instance()->showView("elsewhere");
        pass(0.5);
        // Makes sure that a view is open. Otherwise the search for popups below would pass without
        // showing that following the reminder closes it.
        ASSERT_TRUE(seen("elsewhere"));
        LocalNotifications::setOpenedFrom(kind);
        MPlayerData::instance()->showCheckInOrVcity();
        pass(0.5);
        EXPECT_FALSE(LocalNotifications::openedFrom()) << "the next login is an ordinary one";
        for (Node* root : {director.runningScene(), director.overlay()})
            UITool::walk(*root, [](Node& node) { EXPECT_NE(node.notes().className, "VWPopup"); });
    }

    // With the first lesson open again the reminder gives way, but it is still used up and doesn't
    // come back at a later login.
    hear(R"({"player": {"guide": {"pemoki_step": {"start": 0}}}})");
    LocalNotifications::setOpenedFrom(Kind::Stamina);
    MPlayerData::instance()->showCheckInOrVcity();
    EXPECT_FALSE(LocalNotifications::openedFrom()) << "though a lesson came first";
}

// The largest unit that fits is shown and the rest is cut off: 86399 seconds are one short of a
// day and give 23 hours. Below an hour it is minutes and seconds, and a negative time gives
// dashes.
TEST_F(CityTest, theGuardsCountdownSuitsItsLength) {
    for (const auto& [seconds, text] :
         {std::pair{86400, "1天"}, {86399, "23小时"}, {3600, "1小时"}, {3599, "59:59"}, {-1, "---"}})
        EXPECT_EQ(VWHeadBP::textOfCountdown(seconds), text);
}

TEST_F(CityTest, theGuideBookTurnsOverTheEndsOfItsTopics) {
    using Place = MRaiders::Bookmark;
    dir.write("download/json/guide_help.json",
              R"({"a": {"id": "2", "num": "3", "name1": "B"}, "b": {"id": "1", "num": "x", "name1": "A"},
                                                   "c": {"id": "5", "num": "1"}})");
    MRaiders::instance()->onUpdateFinished();
    // Topics are ordered by id, so A comes before B, and c, which has no name, is left out.
    ASSERT_EQ(MRaiders::topics().size(), 2u);
    EXPECT_EQ(MRaiders::topics()[0].title, "A");
    EXPECT_EQ(MRaiders::topics()[0].pageCount, "x");
    EXPECT_TRUE(Picture::exists(MRaiders::pictureAt({0, 1}))) << "a topic without pictures";
    // Topics count from 0 and pages from 1. The count "x" is no number, and the topic is turned as
    // if it had one page. Turning back from the first page of topic 1 leads there, and the last
    // page of the last topic stays where it is.
    EXPECT_EQ(MRaiders::next({0, 1}), (Place{1, 1}));
    EXPECT_EQ(MRaiders::next({1, 3}), (Place{1, 3}));
    EXPECT_EQ(MRaiders::previous({1, 1}), (Place{0, 1}));
    MRaiders::remember({1, 9});
    EXPECT_EQ(MRaiders::bookmarkOf(1), (Place{1, 1})) << "a page that is no more";
}

TEST_F(CityTest, aMailThatComesWhileThePlayerReadsMovesNoOther) {
    Requests requests(log);
    loadAllTables();
    hear(R"({"player": {"uid": "7", "inbox_content_num": 1},
             "inbox": {"b": {"type": 1, "award": {"coin": 5}}, "n": {"type": 2, "add_time": 100, "content": "old"}}})");
    director.run(make<Node>());
    VWNotification::createFromCCB({})->show();
    pass(1);
    // The newer message would stand above the old one, so a tap that went by row number could
    // remove m instead of n.
    hear(R"({"inbox": {"m": {"type": 2, "add_time": 200, "content": "new"}}})");
    tap(seen("old"));
    VWAward::createFromCCB({})->show();
    pass(1);
    // Likewise a comes before b by its id, but the button tapped was made for b, and b is what the
    // request must name.
    hear(R"({"inbox": {"a": {"type": 1, "award": {"gold": 9}}}})");
    tap(seen("领取"));
    EXPECT_EQ(requests.answerAll(), R"(["Inbox.remove_content","n"]["Inbox.take","b",{"coin":1}])");
}

}  // namespace
