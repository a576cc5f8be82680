/*
 * Checks what the task screens list and mark: tasks and their places, gift hours, the activity
 * bar, titles, check-in days, the hub's pages, goals and chains. A test sets the clock, feeds
 * state in as a server reply through ManagerLists::merge, and reads the outcome from the managers'
 * static functions. Replies are merged into what is already known, so the steps of a loop build on
 * one another and can't be reordered freely. Rows come from a small table written for the test or,
 * after loadAllTables, from the game's own. The last test checks those tables themselves for rules
 * that the lists depend on.
 */
#include <set>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Tasks/ChallengeTask/MChallengeTask.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Tasks/Task/VWTaskReward.h"
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Director.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

struct TasksTest : ManagerTest {
    TasksTest() { setNow("2026-1-5 9:00:00"); }

    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
    static void daily(const std::string& states) { reply(R"({"task": {"day_task": )" + states + "}}"); }
    static void createdAt(const char* time) {
        reply(R"({"player": {"create_time": )" + std::to_string(at(time)) + "}}");
    }
    // Writes the rows as a downloaded table and only then reports the update as finished, which is
    // the manager's cue to read them. The manager need not match the file name: MTask also takes
    // task_active.json.
    template <class Manager>
    void table(const std::string& name, const std::string& rows) {
        dir.write("download/json/" + name, rows);
        Manager::instance()->onUpdateFinished();
    }
    // "b! a ": a claimable one is marked.
    static std::string listed(const std::vector<Task>& tasks) {
        std::string text;
        for (const Task& task : tasks) text += task.id + (task.status == Task::Claimable ? "! " : " ");
        return text;
    }
    static std::string numbers(const std::vector<MCheckIn::Day>& days) {
        std::string text;
        for (const MCheckIn::Day& day : days) text += std::to_string(day.number);
        return text;
    }

    Director director;
};

// The day turns at 5:00, and the count drops by one at each turn since creation. An account made
// at 12:00 on the 1st has 1 day left at 4:59:59 on the 8th and 0 a second later, and in March it
// is still 0, not negative. Creation at exactly 5:00:00 counts to the day before and starts at 6;
// one second later starts at 7.
TEST_F(TasksTest, theFirstWeekTurnsAtFiveInAnyZone) {
    const struct {
        const char *created, *now;
        int daysLeft;
    } cases[] = {
        {"2026-1-1 4:59:59", "2026-1-1 4:59:59", 7},  {"2026-1-1 4:59:59", "2026-1-1 5:00:00", 6},
        {"2026-1-1 5:00:00", "2026-1-1 5:00:00", 6},  {"2026-1-1 5:00:01", "2026-1-2 4:59:59", 7},
        {"2026-1-1 5:00:01", "2026-1-2 5:00:00", 6},  {"2026-1-1 12:00:00", "2026-1-8 4:59:59", 1},
        {"2026-1-1 12:00:00", "2026-1-8 5:00:00", 0}, {"2026-1-1 12:00:00", "2026-3-1 0:00:00", 0},
    };
    // The zone is set before the times, which are read anew for it: one zone lies ahead of UTC,
    // the other behind.
    for (const int zone : {9, -5}) {
        ServerClock::instance()->updateData(JsonValue::object({{"zone", zone}}));
        for (const auto& [created, now, daysLeft] : cases) {
            createdAt(created);
            setNow(now);
            EXPECT_EQ(MTask::remained_7rrw_Day(), daysLeft) << created << " at " << now << " in " << zone;
        }
    }
}

// A place is a pattern together with a sequence, and here a and c compete for place 2 of the daily
// list.
TEST_F(TasksTest, aListHasOneTaskAtEachPlaceAndTheClaimableFirst) {
    table<MTask>("task.json", R"({"a": {"sequence": "2"}, "b": {"sequence": "1"}, "c": {"sequence": "2"},
        "far": {"sequence": "101"}, "daily_task_1012": {"sequence": "3"}, "w": {"pattern": "3"},
        "g": {"pattern": "2", "sequence": "2"}, "h": {"pattern": "2", "sequence": "3"}})");
    // Before the first task reply there is nothing to list, although the table already has w in
    // this pattern.
    EXPECT_TRUE(MTask::get7rrwTaskOfTask().empty());
    // While both are open, a keeps the place; once c is claimable it displaces a and moves ahead
    // of b, although b has the lower sequence. A null removes a task, which brings a back, and an
    // empty array changes nothing. A claimed task leaves the list. The third step adds claimable
    // tasks that must not show: far and daily_task_1012 by their rows, unknown for want of one.
    const std::pair<const char*, const char*> steps[] = {
        {R"({"a": {"status": 0}})", "a "},
        {R"({"b": {"status": 0}})", "b a "},
        {R"({"far": {"status": 1}, "unknown": {"status": 1}, "daily_task_1012": {"status": 1}})", "b a "},
        {R"({"c": {"status": 0}})", "b a "},
        {R"({"c": {"status": 1}})", "c! b "},
        {R"({"c": null, "b": null})", "a "},
        {"[]", "a "},
        {R"({"a": {"status": 2}})", ""},
    };
    for (const auto& [states, list] : steps) {
        daily(states);
        EXPECT_EQ(listed(MTask::getDailyTaskOfTask()), list) << states;
    }
    // Both are claimable, but h at sequence 3 is not listed. No reply names w, and yet it now
    // counts as claimed, where the list was empty at the start.
    reply(R"({"task": {"grow_task": {"g": {"status": 1}, "h": {"status": 1}}}})");
    reply(R"({"task": {"title_task": {}}})");
    EXPECT_EQ(listed(MTask::getGrowTaskOfTask()), "g! ");
    EXPECT_EQ(MTask::get7rrwTaskOfTask()[0].status, Task::Claimed);
}

// The server's status 1 is not enough for this task: before 12:00:00 it is listed as not yet
// claimable, and after 14:00:00 it is dropped altogether.
TEST_F(TasksTest, aGiftGoesByTheClock) {
    loadAllTables();
    daily(R"({"daily_task_1005": {"status": 1}})");
    const std::pair<const char*, const char*> cases[] = {
        {"6:00:00", "daily_task_1005 "},
        {"11:59:59", "daily_task_1005 "},
        {"12:00:00", "daily_task_1005! "},
        {"13:59:59", "daily_task_1005! "},
        {"14:00:01", ""},
    };
    for (const auto& [clock, list] : cases) {
        setNow(std::string("2026-1-5 ") + clock);
        EXPECT_EQ(listed(MTask::getDailyTaskOfTask()), list) << clock;
    }
}

// The lag holds the request back after the turn of the day at 5:00. At 5:00:06 a lag of 7 puts the
// moment at 4:59:59, still the old day, while a lag of 0 asks at once.
TEST_F(TasksTest, aNewDayIsAskedForOnceAndReplacesTheLists) {
    std::string log;
    Requests server(log);
    table<MTask>("task.json", R"({"old": {"sequence": "1"}, "new": {"sequence": "2"}})");
    daily(R"({"old": {"status": 1}})");
    // The count is the total of requests waiting, so the last row, due by its own lag, shows that
    // a request still unanswered is not sent again.
    const struct {
        const char* now;
        int lag, count;
    } asked[] = {{"2026-1-6 4:59:59", 0, 0},
                 {"2026-1-6 5:00:06", 7, 0},
                 {"2026-1-6 5:00:06", 0, 1},
                 {"2026-1-6 5:00:07", 7, 1}};
    Patience patience;
    for (const auto& [now, lag, count] : asked) {
        setNow(now);
        MTask::keepUpToDate(patience, lag);
        ASSERT_EQ(std::ssize(server.sent), count) << now;
    }
    // The old task was claimable and would still be listed if this answer were merged like other
    // replies. It is missing because the new day's list takes the place of the old one.
    server.answer(R"({"err_id": 0, "data": {"task": {"day_task": {"new": {"status": 0}}}}})");
    EXPECT_EQ(listed(MTask::getDailyTaskOfTask()), "new ");
    // The answer has settled this day, so even hours later nothing more is asked for.
    setNow("2026-1-6 23:00:00");
    MTask::keepUpToDate(patience);
    EXPECT_TRUE(server.sent.empty());
}

// The boxes stand at 40, 69 and 100 percent of the bar, though their points are 30, 60 and 100, so
// the bar fills at a different rate in each stretch. 15 points are half of the first stretch and
// give 20. 31 points are a thirtieth of the way from 40 to 69, which is 40.97 and is cut to 40.
// Above the last box the bar stays at 100.
TEST_F(TasksTest, theBarReachesEachBoxWithItsPoints) {
    loadAllTables();
    const std::pair<int, int> cases[] = {{0, 0},   {15, 20}, {30, 40},   {31, 40},
                                         {60, 69}, {61, 69}, {100, 100}, {101, 100}};
    for (const auto& [points, percent] : cases) {
        reply(R"({"task": {"active_task": {"id": 1, "point": )" + std::to_string(points) + "}}}");
        EXPECT_EQ(MTask::percentOfActivity(), percent) << points;
        EXPECT_EQ(MTask::isActiveRewardEnable(2), points >= 60) << points;
    }
    reply(R"({"task": {"active_task": {"id": 99, "point": 50}}})");  // Of a newer table.
    EXPECT_EQ(MTask::percentOfActivity(), 0);
    EXPECT_FALSE(MTask::isActiveRewardEnable(1));

    // As spreadsheets write it.
    table<MTask>("task_active.json", R"({"99": {"cost1": "30", "cost2": "", "cost3": "无"}})");
    // The 50 points of the reply above are still in force, and id 99 now has a row. A cost that is
    // empty or no number keeps its box shut; read as 0, it would open at once.
    EXPECT_TRUE(MTask::isActiveRewardEnable(1));
    EXPECT_FALSE(MTask::isActiveRewardEnable(2));
    EXPECT_FALSE(MTask::isActiveRewardEnable(3));
}

// Two items share one kind, so b replaces a, while gold keeps an entry of its own.
TEST_F(TasksTest, ofSeveralThingsOfOneKindTheLastIsShown) {
    const auto shown =
        VWTaskReward::oneOfEachKind(JsonValue::parse(R"({"gold": 5, "item": {"a": 1, "b": 2}})"));
    ASSERT_EQ(shown.size(), 2u);
    EXPECT_EQ(shown[0].count, 5);
    EXPECT_EQ(shown[1].id, "b");
}

// The first title reply of a login is the starting point: what it holds as won is not new. Only
// titles won in a later reply get a dot, and one that has been looked at stays dark when the same
// state arrives again.
TEST_F(TasksTest, aTitleIsNewOnceAndForOnePlayer) {
    loadAllTables();
    reply(R"({"player": {"uid": "7"}, "task": {"title_task": {"title_001": {"status": 1}}}})");
    EXPECT_FALSE(MTitle::hasNewTitle());
    const char* won = R"({"task": {"title_task": {"title_002": {"status": 1}, "title_007": {"status": 1},
        "title_012": {"status": 1}}}})";
    reply(won);
    MTitle::removeNewTitle_native("title_007");
    reply(won);
    EXPECT_TRUE(MTitle::isHasNew_MODULE(1));
    EXPECT_FALSE(MTitle::isHasNew_MODULE(2));
    EXPECT_TRUE(MTitle::isHasNew_MODULE(3));
    EXPECT_FALSE(MTitle::isNewTitle_native("title_001"));

    // After the logout the same reply is the first title state of player 8, so nothing in it is
    // new, and the dots of player 7 are gone as well.
    ManagerLists::logOut();
    reply(R"({"player": {"uid": "8"}})");
    reply(won);
    EXPECT_FALSE(MTitle::hasNewTitle() || MTitle::isHasNew_MODULE(1));
}

// d is worn and comes first in spite of its sequence 4. Then come the won ones, c at 2 before b at
// 3, and last a, which is not won although its sequence is 1. Sequences 0 and 50 get no row.
TEST_F(TasksTest, titlesStandWornThenWonThenBySequence) {
    table<MTitle>("title.json",
                  R"({"a": {"module": "1", "sequence": "1"}, "b": {"module": "1", "sequence": "3"},
        "c": {"module": "1", "sequence": "2"}, "d": {"module": "1", "sequence": "4"},
        "far": {"module": "1", "sequence": "50"}, "unlisted": {"module": "1", "sequence": "0"}})");
    reply(R"({"player": {"title": "d"}, "task": {"title_task": {"a": {"status": 0}, "b": {"status": 1},
        "c": {"status": 1}, "d": {"status": 1}, "far": {"status": 1}}}})");
    std::string order;
    for (const MTitle::Entry& title : MTitle::titlesOfGroup(1)) order += title.id;
    EXPECT_EQ(order, "dcba");
    // far goes back to not won, so that the next reply wins it anew and would light a dot if it
    // had a row. The entry for a has only a number, and a must keep its last place.
    reply(R"({"task": {"title_task": {"a": {"num": 1200000000}, "far": {"status": 0}}}})");
    EXPECT_EQ(MTitle::titlesOfGroup(1).back().count, 1200000000);
    // No row would ever put out its dot.
    reply(R"({"task": {"title_task": {"far": {"status": 1}}}})");
    EXPECT_FALSE(MTitle::isHasNew_MODULE(1));
}

// continue_login_reward holds a bit for each day taken, with day n at bit n. 10 is 2 + 8, so days
// 1 and 3 are taken and, of the 3 days logged in, only day 2 is due. The taken days are listed
// first. 254 is the sum of bits 1 to 7: all seven are taken, and a login count of 12 opens no
// eighth.
TEST_F(TasksTest, loginDaysAreDueUntilTakenAndOnlySeven) {
    loadAllTables();
    reply(R"({"player": {"continue_login": 3, "continue_login_reward": 10}})");
    EXPECT_EQ(numbers(MCheckIn::get_qiri_data()), "1324567");
    for (int day = 0; day <= 8; ++day) EXPECT_EQ(MCheckIn::isLoginDayDue(day), day == 2) << day;
    reply(R"({"player": {"continue_login": 12, "continue_login_reward": 254}})");
    EXPECT_FALSE(MCheckIn::hasQIRI_reward() || MCheckIn::isLoginDayDue(8));
}

// The award is looked up under the player's leader card, here x. Day 3 has an award only for y, so
// the list ends at day 2 and day 5 is not reached.
TEST_F(TasksTest, theDaysAreThoseOfThePresentMonthUpToAGap) {
    reply(R"({"player": {"leader_card": "x"}})");
    const std::string days =
        R"({"1": {"cumulate": 1, "x_award": {"gold": 1}}, "2": {"cumulate": 2, "x_award": {"gold": 1}},
        "3": {"cumulate": 3, "y_award": {"gold": 1}}, "5": {"cumulate": 5, "x_award": {"gold": 1}}})";
    table<MCheckIn>("entry.json", R"({"2": )" + days + "}");
    // Until 5:00 on the 1st it is still January, for which this table has no entry.
    setNow("2026-2-1 4:59:59");
    EXPECT_EQ(numbers(MCheckIn::get_qd_data()), "");
    setNow("2026-2-1 5:00:00");
    EXPECT_EQ(numbers(MCheckIn::get_qd_data()), "12");
    // A table without the level of months, with the days at its top, gives the same list.
    table<MCheckIn>("entry.json", days);
    EXPECT_EQ(numbers(MCheckIn::get_qd_data()), "12");
}

// The digits are the values of MExtraTask::Type in the order of the pages, so a change of order
// fails as well as a missing page. State adds up over the steps: page 8 goes with forever_vip and
// comes back once daily_task_1024 is claimable.
TEST_F(TasksTest, theHubListsWhatIsStillToBeHad) {
    loadAllTables();
    createdAt("2026-1-3 9:00:00");
    const std::pair<const char*, const char*> steps[] = {
        {"{}", "75384"},
        {R"({"player": {"pay": {"money": 6}, "month_vip": {"expired": "20260105"}}})", "7584"},
        {R"({"player": {"forever_vip": {"expired": "20260301"}}})", "754"},
        {R"({"task": {"day_task": {"daily_task_1024": {"status": 1}}}})", "7584"},
        {R"({"player": {"create_time": 1, "cash": [10, 20, 30, 35, 40, 45, 50, 60]}})", "84"},
    };
    for (const auto& [data, pages] : steps) {
        reply(data);
        std::string types;
        for (const MExtraTask::Type type : MExtraTask::listedPages()) types += std::to_string(type);
        EXPECT_EQ(types, pages) << data;
    }
}

// The goal is claimable from the start but not counted on the first day. It stops counting at 5:00
// on the 12th, the moment at which an account made on the 5th has no days left.
TEST_F(TasksTest, aGoalLightsItsDotFromItsDayUntilTheWeekEnds) {
    loadAllTables();
    createdAt("2026-1-5 9:00:00");
    reply(R"({"task": {"guide_task": {"guide_002": {"status": 1}}}})");
    const std::pair<const char*, int> cases[] = {
        {"2026-1-5 9:00:00", 0}, {"2026-1-6 9:00:00", 1}, {"2026-1-12 4:59:59", 1}, {"2026-1-12 5:00:00", 0}};
    for (const auto& [now, count] : cases) {
        setNow(now);
        EXPECT_EQ(MExtraTask::todaysGoalNum(), count) << now;
    }
}

// guide_002 measures the level, 5 of 20 being 25 percent, and guide_006 the goal's own count, 12
// of 30 being 40. The result stops at 100, and a target of 0 gives 0 instead of a division by
// zero.
TEST_F(TasksTest, eachGoalHasItsOwnMeasure) {
    reply(R"({"player": {"level": 5, "guild_gp": 999999999}})");
    const struct {
        const char *id, *target;
        int percent;
    } cases[] = {{"guide_002", "20", 25}, {"guide_002", "0", 0},   {"guide_004", "200", 0},
                 {"guide_005", "3", 100}, {"guide_006", "30", 40}, {"guide_007", "0", 0}};
    for (const auto& [id, target, percent] : cases)
        EXPECT_EQ(
            MExtraTask::percentOfGoal({id, JsonValue::object({{"parameters", target}}), Task::Open, 12}),
            percent)
            << id;
}

// A null takes a goal out of its chain. Stages then moves on to goal_1002, while Drift has no goal
// left and gives an empty result.
TEST_F(TasksTest, aChainGoesOnWithItsFirstLiveGoal) {
    reply(R"({"task": {"new_task": {"goal_1001": {"status": 1}, "goal_2001": {"status": 0}}}})");
    EXPECT_EQ(MChallengeTask::completeNum(), 1);
    reply(R"({"task": {"new_task": {"goal_1001": null, "goal_1002": {"status": 0}, "goal_2001": null}}})");
    EXPECT_EQ(MChallengeTask::goalOf(MChallengeTask::Stages)->id, "goal_1002");
    EXPECT_FALSE(MChallengeTask::goalOf(MChallengeTask::Drift));
}

TEST_F(TasksTest, theTablesHoldTogether) {
    loadAllTables();
    Table tasks("json/task.json"), months("json/entry.json");
    ASSERT_TRUE(tasks.load() && months.load());
    std::set<std::string> places;
    for (const auto& [id, row] : tasks.rows().members()) {
        EXPECT_GE(row["route"].toInt(), Task::JustPlay) << id;
        const std::vector<Element> rewards = Element::elementsOfData(row["reward"]);
        EXPECT_FALSE(rewards.empty()) << id;
        for (const Element& reward : rewards) EXPECT_NE(reward.name(), "") << id;
        // A row has exactly one of the two: both or neither would make the sides equal.
        EXPECT_NE(row.has("deeds"), row.has("fact")) << id;
        // So every chain has a beginning.
        const std::string_view before = row["after"].textView();
        // A predecessor must exist and have a smaller id, so following the links can't run in a
        // circle.
        EXPECT_TRUE(before.empty() || (tasks.has(before) && before < id)) << id;
        if (!row.has("sequence")) continue;
        // Two rows at one pattern and sequence would compete for a single place in the list.
        EXPECT_TRUE(places.insert(row["pattern"].asText() + "/" + row["sequence"].asText()).second) << id;
        EXPECT_LE(rewards.size(), 2u) << id;
        // Only one thing of a kind is shown, so a row with two of a kind would hide part of its
        // reward.
        EXPECT_EQ(rewards.size(), VWTaskReward::oneOfEachKind(row["reward"]).size()) << id;
    }

    // February has 29 days here, so that a leap year finds an award too.
    constexpr int DaysOfMonth[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    for (int month = 1; month <= 12; ++month)
        for (int day = 1; day <= DaysOfMonth[month - 1]; ++day)
            for (const char* leader : {"card_4101", "card_4102", "card_4103", "card_4104"})
                EXPECT_NE(
                    Element::elementOfData(months[month][std::to_string(day)][leader + std::string("_award")])
                        .name(),
                    "")
                    << month << "/" << day;
}

}  // namespace
