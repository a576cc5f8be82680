/*
 * Checks rules that rest on the state of several game rooms: guild guards, chess awards, welfare
 * counts, news marks, drift and logout. Data mostly enters through ManagerLists::merge, as a
 * general reply that is spread over the managers, and in a few places straight through one
 * manager's updateData. What was merged stays, so the order of replies within a test matters.
 * Where settings belong to a player, a reply with a uid has to come first.
 */
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/Wiring/ManagerLists.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

struct Rooms : ManagerTest {
    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
};

TEST_F(Rooms, anAttackFixesTheLineupUntilItsGuardEnds) {
    // Two guards a day, 12 to 13 and 20 to 21 o'clock, on the days of 2026.
    MGuild::instance()->updateData(JsonValue::parse(R"({"clan": {"clan_guard_time": {
        "expired_time": ["2026-1-1", "2026-12-31"], "hours": [["12:00:00", "13:00:00"], ["20:00:00", "21:00:00"]]}}})"));
    reply(R"({"player": {"clan": {"guard_attack_time": )" + std::to_string(at("2026-1-5 12:10:00")) + "}}}");
    setNow("2026-1-5 12:30:00");
    EXPECT_FALSE(MGuild::canChangeFormation());
    // The guard in progress is skipped; the next one is that of the evening.
    EXPECT_EQ(MGuild::nextGuard(), at("2026-1-5 20:00:00"));
    // The lock ends exactly at 13:00. At 20:30 another guard is running, but the attack of 12:10
    // belonged to the earlier one and no longer binds.
    for (const char* later : {"2026-1-5 13:00:00", "2026-1-5 20:30:00"}) {
        setNow(later);
        EXPECT_TRUE(MGuild::canChangeFormation()) << later;
    }
}

TEST_F(Rooms, theTightestLimitThatWasMetPays) {
    MChess::instance()->onUpdateFinished();
    // A time must be below the limit. 599 meets 600 with 1 second to spare; 600 itself falls to
    // the limit of 3600, leaving 3000; 3601 meets none, which is told by a remain of -1.
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 599).write(), R"({"award":30,"remain":1,"time":600})");
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 600).write(), R"({"award":10,"remain":3000,"time":3600})");
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 3601)["remain"].asInt(), -1);
}

TEST_F(Rooms, theWelfareButtonCountsWhatItsHubOffers) {
    loadAllTables();
    // Each step adds to the one before: the third sends just cash, while level 25 and buy_cash 1
    // still hold, and so takes one off the count of two.
    const std::pair<const char*, int> steps[] = {
        {R"({"player": {"level": 99}})", 0},
        {R"({"player": {"level": 25, "buy_cash": 1}})", 2},
        {R"({"player": {"cash": [10]}})", 1},
    };
    for (const auto& [data, count] : steps) {
        reply(data);
        EXPECT_EQ(MExtraTask::activeNum(), count) << data;
    }
}

TEST_F(Rooms, whatThePlayerHadAtTheLoginIsNoNews) {
    // Three replies in turn: the state at login, a later one that must stay silent, and one that
    // is news.
    const struct {
        const char *atLogin, *again, *more;
        bool (*isNews)();
    } cases[] = {
        {R"({"farm": {"land": {"1": null}}})", R"({"farm": {"land": {"1": {"plant": "s"}}}})",
         R"({"farm": {"land": {"2": null}}})",
         [] {
             // News of one field leaves the two marks different; as long as they agree, nothing
             // was announced.
             return PlayerSettings::getBoolForKey("Field1Open") !=
                    PlayerSettings::getBoolForKey("Field2Open");
         }},
        {R"({"task": {"title_task": {"a": {"status": 1}}}})",
         R"({"task": {"title_task": {"a": {"status": 1}, "b": {"status": 0}}}})",
         R"({"task": {"title_task": {"b": {"status": 1}}}})", MTitle::hasNewTitle},
    };
    reply(R"({"player": {"uid": "7"}})");
    // In the title case, "a" was complete at login and "b" first comes with status 0, so neither
    // is news; "b" turning to 1 is.
    for (const auto& [atLogin, again, more, isNews] : cases) {
        reply(atLogin);
        reply(again);
        EXPECT_FALSE(isNews()) << again;
        reply(more);
        EXPECT_TRUE(isNews()) << more;
    }
}

TEST_F(Rooms, aPassedAreaIsNotGoneBackTo) {
    reply(R"({"player": {"uid": "7"}})");
    PlayerSettings::setStringForKey("drift", "a");
    // The area named as passed is the stored one, so the stored choice is emptied.
    MDrift::instance()->updateData(JsonValue::parse(R"({"pass_area": "a"})"));
    EXPECT_EQ(PlayerSettings::getStringForKey("drift"), "");
}

TEST_F(Rooms, driftTakesOnlyItsSuperBossFromEveryReply) {
    // The general reply carries a task as well, but only the boss time is taken over; the count of
    // tasks stays 0.
    reply(R"({"piaoliu": {"spmonster_time": 5, "task": ["a"]}})");
    EXPECT_TRUE(MDrift::hasSPBoss());
    EXPECT_EQ(MDrift::countOfTask(), 0);
}

TEST_F(Rooms, aLogoutReachesManagersOfNoList) {
    // Both the score and the logout arrive by way of ManagerLists; the test does not call the
    // arena's own update or logout.
    reply(R"({"arena": {"score": 7}})");
    ManagerLists::logOut();
    EXPECT_EQ(MArena::arenaScore(), 0);
}

}  // namespace
