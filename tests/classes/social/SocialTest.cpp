/*
 * Checks what the client works out from merged server data about friends, farm, kitchen and
 * expeditions. The fixture loads the tables, stops at a Wednesday noon and merges player 7. Each
 * test merges its own part on top, so what it doesn't name stays as the fixture set it.
 */
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Text.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

using Texts = std::vector<std::string>;

struct Social : ManagerTest {
    Social() {
        loadAllTables();
        setNow("2026-1-7 12:00:00");  // A Wednesday.
        merge(R"({"player": {"uid": "7", "level": 30, "farmpoint": 100}})");
    }
    static void merge(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
    static long ago(long seconds) { return ServerClock::nowTime() - seconds; }
};

// 4000000000 lies after the present and marks a gift or water as sent already. By gift, those with
// one to collect lead, then those who can still be sent one, and 13 comes last. By water it works
// alike, with 10 and 9 in front. 14 has another status and 15 is null, so neither is listed, and
// the gift of 14 doesn't count.
TEST_F(Social, friendsStandByWhatThereIsToDo) {
    merge(R"({"friend": {"friend": {
        "9":  {"status": 1, "water": 1},
        "10": {"status": 1, "water": 1, "send_water": 4000000000},
        "11": {"status": 1, "gift": 1, "follow": 1},
        "12": {"status": 1, "gift": 1, "send": 4000000000, "send_water": 4000000000, "msg_list": [{"is_new": 1}]},
        "13": {"status": 1, "send": 4000000000, "intimacy": 5},
        "14": {"status": 2, "gift": 1}, "15": null}}})");
    EXPECT_EQ(MFriend::friends(), (Texts{"12", "11", "13", "10", "9"}));
    EXPECT_EQ(MFriend::friends(MFriend::ByGift), (Texts{"12", "11", "10", "9", "13"}));
    EXPECT_EQ(MFriend::friends(MFriend::ByWater), (Texts{"10", "9", "13", "11", "12"}));
    EXPECT_EQ(MFriend::countOfGifts(), 2);
}

// Each hour begun costs 10 on the farm, so 3600 seconds cost 10 and 3601 cost 20. An expedition
// costs 20 an hour, but at least one hour and at most its full two. So 0 seconds still cost 20,
// and 7300 cost 40 where the farm asks for 30.
TEST_F(Social, hasteIsPaidByTheHourBegun) {
    struct Case {
        long left;
        int ripening, expedition;
    };
    // Both take two hours; in the last case the clock stands before the start.
    for (const auto [left, ripening, expedition] :
         {Case{0, 0, 20}, {1, 10, 20}, {3600, 10, 20}, {3601, 20, 40}, {7300, 30, 40}}) {
        merge(formatText(
            R"({"farm": {"land": {"1": {"plant": "item_5003", "start_time": %1%}}}, "explore": {"ex_time": %1%}})",
            {ago(7200 - left)}));
        // With left at 7300 the start lies 100 seconds ahead. The farm then counts a third hour
        // begun.
        EXPECT_EQ(MFarm::costOfRipening(1), ripening) << left;
        EXPECT_EQ(MFarm::isRipe(), left == 0) << left;
        EXPECT_EQ(MExploration::get_need_money("expl_01"), expedition) << left;
    }
}

// Null alone doesn't open a field: the first is open with it, the fourth is not.
TEST_F(Social, anEmptyFieldIsOpenAndAnAbsentOneLocked) {
    merge(R"({"farm": {"land": {"1": null, "4": null}}})");
    EXPECT_TRUE(MFarm::isAssarted(1));
    EXPECT_FALSE(MFarm::isTherePlant(1) || MFarm::isRipe(1) || MFarm::isGrowing());
    EXPECT_FALSE(MFarm::isAssarted(2) || MFarm::isAssarted(4));
}

TEST_F(Social, anAreaRisesWithExactlyEnoughAndNotAtTheTop) {
    merge(R"({"farm": {"mountain": {"level": 1}, "river": {"level": 2}, "forest": {"level": 10}}})");
    EXPECT_TRUE(MFarm::canUpgrade(MFarm::Mountain));
    EXPECT_FALSE(MFarm::canUpgrade(MFarm::River));
    merge(R"({"player": {"farmpoint": 1999999999, "level": 99}})");
    // Points and level are plentiful here, so it is the missing next level that stops the forest.
    EXPECT_FALSE(MFarm::canUpgrade(MFarm::Forest));
    // Adds a level 11 that costs one point more than the player has. onUpdateFinished() makes the
    // farm take up the downloaded table.
    dir.write("download/json/farmsource.json", R"({"11": {"lvcost_f": {"farmpoint": 2000000000}}})");
    MFarm::instance()->onUpdateFinished();
    EXPECT_FALSE(MFarm::canUpgrade(MFarm::Forest));
}

// The event's dates cover both days, but its week day is 6, a Saturday. On Wednesday food_12 is
// left out of the list even though it is the dish in use. On Saturday it comes first. food_04
// opens up once food_01 has 30 exp instead of 29.
TEST_F(Social, anEventsDishIsListedFirstAndOnlyWhileItRuns) {
    merge(R"({"player": {"food": {"food_04": {}, "food_01": {"exp": 29},
        "food_12": {"is_activity": 1, "use": 1, "expired_time": ["2026-1-1", "2026-2-1"], "cycle_week": [6]}}}})");
    EXPECT_EQ(MFarmKitchen::myfood(), (Texts{"food_01", "food_04"}));
    EXPECT_EQ(MFarmKitchen::usingFood(), "food_12");
    EXPECT_FALSE(MFarmKitchen::isFoodAvailable("food_04"));
    setNow("2026-1-10 12:00:00");
    merge(R"({"player": {"food": {"food_01": {"exp": 30}}}})");
    EXPECT_EQ(MFarmKitchen::myfood(), (Texts{"food_12", "food_01", "food_04"}));
    EXPECT_TRUE(MFarmKitchen::isFoodAvailable("food_04"));
}

// "sold" is no longer among the heroes and "b" is out searching, so only "a" stays in the party.
TEST_F(Social, soldAndBusyHeroesLeaveTheChosenParty) {
    merge(R"({"samurai": {"samurai": {"a": {"sid": "card_4001"}, "b": {"sid": "card_4002", "search": 1}}}})");
    MExploration::getDataFrom_VStren({"sold", "b", "a"});
    EXPECT_EQ(MExploration::get_m_hero_array(), Texts{"a"});
}

// A section number of 0 means it didn't happen, and with both at 0 all three are passed. After the
// section where the party was stopped the marks are blank. The verdict of a beaten party stands at
// that same section, but that of a lost one at the section before: lost in 2 gives the mark L at 2
// and the verdict 3 at 1.
TEST(ExplorationResultTest, marksAndVerdictsTellHowFarThePartyCame) {
    struct Case {
        int beaten, lost;
        std::string marks, verdicts;
    };
    for (const auto& [beaten, lost, marks, verdicts] : {Case{0, 0, "PPP", "114"},
                                                        {1, 0, "B--", "211"},
                                                        {2, 0, "PB-", "121"},
                                                        {0, 2, "PL-", "311"},
                                                        {0, 3, "PPL", "131"}}) {
        const ExplorationResult result{.beatenIn = beaten, .lostIn = lost};
        for (int section = 1; section <= 3; ++section) {
            // markOf() gives a number that picks the letter: 0 none, 1 passed, 2 beaten, 3 lost.
            EXPECT_EQ("-PBL"[result.markOf(section)], marks[section - 1]) << marks;
            EXPECT_EQ(std::string(result.verdictOf(section).key).back(), verdicts[section - 1]) << marks;
        }
    }
}

}  // namespace
