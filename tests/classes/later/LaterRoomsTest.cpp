/*
 * Checks single rules of several managers, mostly about time limits and rewards. Each test merges
 * server data or hands it to a manager directly, sets the clock where the rule depends on it, and
 * asks for the result.
 */
#include "Classes/ManagerLists.h"
#include "Classes/Modules/Activity/MActivity.h"
#include "Classes/Modules/Arena/MArena.h"
#include "Classes/Modules/Chess/MChess.h"
#include "Classes/Modules/Drift/MDrift.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Task/MTask.h"
#include "tests/support/Managers.h"

namespace {

struct LaterRooms : ManagerTest {
    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
};

// Days change at 5:00, not at midnight. A player created at 4:00 still belongs to the day before,
// so an hour later one of the seven days is already gone. Long after the week the count stays at 0
// and doesn't turn negative.
TEST_F(LaterRooms, theFirstWeekTurnsAtFive) {
    const struct {
        const char *created, *now;
        int daysLeft;
    } cases[] = {
        {"2026-1-1 12:00:00", "2026-1-2 4:59:59", 7}, {"2026-1-1 12:00:00", "2026-1-2 5:00:00", 6},
        {"2026-1-1 4:00:00", "2026-1-1 5:00:00", 6},  {"2026-1-1 12:00:00", "2026-1-8 4:59:59", 1},
        {"2026-1-1 12:00:00", "2026-3-1 0:00:00", 0},
    };
    for (const auto& [created, now, daysLeft] : cases) {
        reply(R"({"player": {"create_time": )" + std::to_string(at(created)) + "}}");
        setNow(now);
        EXPECT_EQ(MTask::remained_7rrw_Day(), daysLeft) << created << " at " << now;
    }
}

TEST_F(LaterRooms, anAttackFixesTheLineupUntilItsGuardEnds) {
    MGuild::instance()->updateData(JsonValue::parse(R"({"clan": {"clan_guard_time": {
        "expired_time": ["2026-1-1", "2026-12-31"], "hours": [["12:00:00", "13:00:00"], ["20:00:00", "21:00:00"]]}}})"));
    reply(R"({"player": {"clan": {"guard_attack_time": )" + std::to_string(at("2026-1-5 12:10:00")) + "}}}");
    setNow("2026-1-5 12:30:00");
    EXPECT_FALSE(MGuild::canChangeFormation());
    EXPECT_EQ(MGuild::nextGuard(), at("2026-1-5 20:00:00"));
    // The attack at 12:10 binds only for the guard from 12:00 to 13:00. Its end is already free,
    // and so is the next guard, in which no attack was made.
    for (const char* later : {"2026-1-5 13:00:00", "2026-1-5 20:30:00"}) {
        setNow(later);
        EXPECT_TRUE(MGuild::canChangeFormation()) << later;
    }
}

TEST_F(LaterRooms, theTightestLimitThatWasMetPays) {
    MChess::instance()->onUpdateFinished();
    // A limit must be undercut: 599 seconds earn 30 with one second to spare, while 600 fall to
    // the next limit, 3600. Past the last limit, remain is -1.
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 599).write(), R"({"award":30,"remain":1,"time":600})");
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 600).write(), R"({"award":10,"remain":3000,"time":3600})");
    EXPECT_EQ(MChess::awardOfExtra("chess_1", 3601)["remain"].asInt(), -1);
}

TEST_F(LaterRooms, anActivityCountsWhileAStepIsReachedAndUnclaimed) {
    setNow("2026-1-5 12:00:00");
    reply(R"({"activity_list": {"total_pay": {"k": {"tid": "total_pay", "special_key": "k", "self_val": 100,
        "money": ["50", "100", "200"], "expired_time": ["2026-1-1", "2026-1-9"]}}}})");
    // With 100 paid, the steps 50 and 100 are reached and 200 is not. Claiming c0 leaves c1 open;
    // the next reply adds c1 to the claims, and nothing is left to count.
    reply(R"({"activity": {"total_pay": {"k": {"c0": 1}}}})");
    EXPECT_EQ(MActivity::numOfShortActiviy(), 1);
    reply(R"({"activity": {"total_pay": {"k": {"c1": 1}}}})");
    EXPECT_EQ(MActivity::numOfShortActiviy(), 0);
}

TEST_F(LaterRooms, driftTakesOnlyItsSuperBossFromEveryReply) {
    reply(R"({"piaoliu": {"spmonster_time": 5, "task": ["a"]}})");
    EXPECT_TRUE(MDrift::hasSPBoss());
    // The task list came in the same reply but must not be taken over from it.
    EXPECT_EQ(MDrift::countOfTask(), 0);
}

TEST_F(LaterRooms, aLogoutReachesManagersOfNoList) {
    reply(R"({"arena": {"score": 7}})");
    ManagerLists::logOut();
    EXPECT_EQ(MArena::arenaScore(), 0);
}

}  // namespace
