/*
 * Feeds server replies to the guild and mission managers and checks what their queries then
 * return. The fixture puts the player with uid 7 into the guild us, and each test adds only the
 * records it needs. Replies build on one another, so their order matters: some parts are merged
 * into what is known, others replace it. Whatever depends on time goes by the server clock that
 * setNow sets.
 */
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Text.h"
#include "tests/support/Managers.h"

namespace {

using Ids = MGuild::Ids;

struct GuildModel : ManagerTest {
    GuildModel() {
        MGuild::instance()->onUpdateFinished();
        reply(R"({"player": {"uid": "7", "clan": {"clan_id": "us"}}})");
    }
    // Passes a reply on in two steps: first the merge across the managers, then the guild's own
    // update. A test that calls only the merge shows what holds before the second step.
    static void reply(const std::string& data) {
        ManagerLists::merge(JsonValue::parse(data));
        MGuild::instance()->updateData(JsonValue::parse(data));
    }
    static void guild(const std::string& record) { reply(R"({"clan": )" + record + "}"); }
    // Sets a guard with two windows a day, slot 0 from 12:00 and slot 1 from 20:00, on the given
    // weekdays. An empty cycle means every day.
    static void guardOn(const std::string& cycle) {
        guild(R"({"clan_guard_time": {"expired_time": ["2026-1-1", "2026-12-31"], "cycle_week": )" + cycle +
              R"(, "hours": [["12:00:00", "13:00:00"], ["20:00:00", "21:00:00"]]}})");
    }
};

TEST_F(GuildModel, membersAndApplicationsAreReplacedAndTheRestMerged) {
    guild(R"({"name": "灯", "request": {"1": 5}, "user": {"7": {"job": 1}, "8": {"job": 3}}})");
    // The second record drops applicant 1 and member 8 because it doesn't name them, and an entry
    // that is null counts as absent. The name isn't mentioned either, but it stays. Applicant 4
    // comes first for the later time.
    guild(R"({"request": {"2": 5, "3": null, "4": 1800000000}, "user": {"7": {"job": 2}, "9": null}})");
    EXPECT_EQ(MGuild::name(), "灯");
    EXPECT_EQ(MGuild::applicants(), (Ids{"4", "2"}));
    EXPECT_EQ(MGuild::membersOfGuild("us", MGuild::ByRole), Ids{"7"});
}

TEST_F(GuildModel, nothingOfAGuildIsLeftInTheNext) {
    guild(R"({"name": "灯", "forum": {"a": {}}, "message_list": {"1": {"forum_id": "a"}}})");
    // The change may come with a reply that passes the guild by.
    ManagerLists::merge(JsonValue::parse(R"({"player": {"clan": {"clan_id": "next"}}})"));
    EXPECT_EQ(MGuild::name(), "");
    // The new guild's first record must not bring the old boards and messages back.
    guild(R"({"level": 2})");
    EXPECT_EQ(MGuild::postAtIndex(0), "");
    EXPECT_TRUE(MGuild::threadsOfPost("a").empty());
    // The reply that ends the membership still carries a guild record, which must not count.
    reply(R"({"player": {"clan": {"clan_id": ""}}, "clan": {"name": "x"}})");
    EXPECT_FALSE(MGuild::isGuildExist(""));
}

TEST_F(GuildModel, messagesStandInTheOrderOfTheirIdsAsTexts) {
    guild(R"({"message_list": {"9": {"forum_id": "a", "add_time": 1}, "10": {"forum_id": "a", "add_time": 2},
        "11": {"forum_id": "a"}, "12": {"forum_id": "system", "add_time": 3}}})");
    // Messages are merged one by one: 9 keeps its board and gains a mark, 11 is removed, and a
    // null for the unknown 13 adds nothing.
    guild(R"({"message_list": {"11": null, "9": {"jing": 1}, "13": null}})");
    // Begin and end come from separate calls, so threadsOfPost has to give the same container both
    // times. As texts, 10 stands before 9.
    EXPECT_EQ(Ids(MGuild::threadsOfPost("a").begin(), MGuild::threadsOfPost("a").end()), (Ids{"10", "9"}));
    // Message 12 is the newest, but those of the system board are left out.
    EXPECT_EQ(MGuild::latestMessages(), (Ids{"10", "9"}));
    EXPECT_TRUE(MGuild::essenceOfThread("9"));
}

TEST_F(GuildModel, boardsStandByTheirWeightsWhichMayBeMoments) {
    // The highest weight comes first. These differ by a single second, which a 32-bit float would
    // lose, as its steps are 128 wide at this size.
    guild(R"({"forum": {"a": {"sort": 1767571201}, "b": {"sort": 1767571203}, "c": {"sort": 1767571202}}})");
    EXPECT_EQ((Ids{MGuild::postAtIndex(0), MGuild::postAtIndex(1), MGuild::postAtIndex(2)}),
              (Ids{"b", "c", "a"}));
}

TEST_F(GuildModel, aSeasonsRankingCountsInTheReplyThatBringsTheSeason) {
    setNow("2026-1-5 10:00:00");
    // The season's id s1 is part of the other keys' names, so it must be read from this reply
    // before they are. We are third in the list and ranked 12, so the list begins at 10.
    reply(R"({"clan_activity": {"k": {"expired_time": ["2026-1-1", "2026-2-1"], "redis_id": "s1"}},
        "my_clan_ranks1": 12, "my_clan_ranklist_s1": ["a", "b", "us"], "my_clan_rankweek": "3"})");
    EXPECT_EQ(MGuild::ranking(MGuild::Season, MGuild::Stretch::AroundUs).begin, 10);
    // Neither the season's rank nor the week's may pass for this one.
    EXPECT_EQ(MGuild::rank(), -1);
}

TEST_F(GuildModel, activityOrdersByTimeNotByItsWords) {
    setNow("2026-1-20 10:00:00");
    // Member 1 was last active nine days ago, member 2 a minute ago. The player has no time here
    // and still comes first.
    reply(formatText(R"({"userlist": {"1": {"request_time": %1%}, "2": {"request_time": %2%}}})",
                     {at("2026-1-11 10:00:00"), at("2026-1-20 9:59:00")}));
    guild(R"({"user": {"1": {"job": 3}, "2": {"job": 3}, "7": {"job": 1}}})");
    EXPECT_EQ(MGuild::membersOfGuild("us", MGuild::ByActivity), (Ids{"7", "2", "1"}));
}

TEST_F(GuildModel, eachRoleActsOnlyOnThoseBelowIt) {
    using enum MGuild::Action;
    // A chairman may hand over to or expel a vice chairman but not appoint one again, and a vice
    // chairman reaches only plain members. Nobody reaches themselves: 7 is in none of the texts.
    const struct {
        int role;
        MGuild::Action action;
        const char* reaches;  // Of the chairman, a vice chairman, a member, and the player.
    } cases[] = {{1, Transfer, "vm"}, {1, Appoint, "m"}, {1, Expel, "vm"},
                 {2, Transfer, ""},   {2, Appoint, "m"}, {2, Expel, "m"},
                 {3, Appoint, ""},    {3, Expel, ""},    {1, None, ""}};
    for (const auto& [role, action, reaches] : cases) {
        // A list of members may name some whom the guild's record doesn't know yet.
        guild(formatText(R"({"user": {"7": {"job": %1%}}})", {role}));
        reply(R"({"clanlist": {"us": {"user": {"c": {"job": 1}, "v": {"job": 2}, "m": {"job": 3}}}}})");
        std::string reached;
        // Joins the ids that the action reaches, in the order of the expected text.
        for (const char* uid : {"c", "v", "m", "7"})
            reached += MGuild::mayDo(action, uid, MGuild::roleOfMemberOfGuild("us", uid)) ? uid : "";
        EXPECT_EQ(reached, reaches) << role << " " << static_cast<int>(action);
    }
}

TEST_F(GuildModel, theGuardsCalendar) {
    // 2026-1-5 is a Monday.
    const struct {
        const char *cycle, *now;
        int last, next, day, slot;
    } cases[] = {
        {"[1, 3, 5]", "2026-1-8 12:30:00", -1, 1, 1, 0}, {"[1, 3, 5]", "2026-1-5 11:00:00", -3, 2, 0, 0},
        {"[1, 3, 5]", "2026-1-5 12:30:00", -3, 2, 0, 0}, {"[1, 3, 5]", "2026-1-9 13:00:00", -2, 3, 0, 1},
        {"[1, 3, 5]", "2026-1-9 21:00:00", -2, 3, 3, 0}, {"[3]", "2026-1-7 22:00:00", 0, 0, 7, 0},
        {"[3]", "2026-1-11 9:00:00", -4, 3, 3, 0},       {"[]", "2026-1-7 22:00:00", -1, 1, 1, 0},
    };
    for (const auto& [cycle, now, last, next, day, slot] : cases) {
        SCOPED_TRACE(std::string(cycle) + now);
        guardOn(cycle);
        setNow(now);
        EXPECT_EQ(MGuild::lastDayOfGuard(), last);
        EXPECT_EQ(MGuild::nextDayOfGuard(), next);
        EXPECT_EQ(MGuild::dayTimeOfGuard(), (MGuild::Window{day, slot}));
    }
}

TEST_F(GuildModel, aRanksAwardsStandInTheOrderOfTheirKeys) {
    std::vector<int> kinds;
    for (const Element& award : MGuild::awardOfGuardRank(0)) kinds.push_back(award.type);
    EXPECT_EQ(kinds, (std::vector<int>{Element::Gold, Element::GuildPoint, Element::Item, Element::Item}));
}

TEST_F(GuildModel, killsAreToldOnceThereAreSomeOrTheWindowIsOver) {
    guardOn("[]");
    const long midnight = at("2026-1-5");
    // A key is the midnight of the day followed by the number of the window, counted from 1, so
    // slot 0 is found under the key ending in 1.
    guild(formatText(R"({"guard_list": {"%1%1": {"fight_num": 0}, "%1%2": {"fight_num": 3}}})", {midnight}));
    // Slot 0 without kills stays at -1 while it runs and becomes 0 when it ends at 13:00. Slot 1
    // has 3 on record from the start, but they are told only once it has opened. The windows' days
    // count from now, so the same evening is day 0 on the 5th and day -1 on the 6th.
    const struct {
        const char* now;
        MGuild::Window window;
        int kills;
    } cases[] = {{"2026-1-4 12:00:00", {1, 0}, -1}, {"2026-1-5 12:30:00", {0, 0}, -1},
                 {"2026-1-5 13:00:00", {0, 0}, 0},  {"2026-1-5 19:00:00", {0, 1}, -1},
                 {"2026-1-5 20:30:00", {0, 1}, 3},  {"2026-1-6 12:00:00", {-1, 1}, 3}};
    for (const auto& [now, window, kills] : cases) {
        setNow(now);
        EXPECT_TRUE(MGuild::isGuardScehdued(window)) << now;
        EXPECT_EQ(MGuild::successOfGuard(window), kills) << now;
    }
    // The clock still stands at noon on the 6th. The calendar has a window then, but the guard
    // list has no entry for it.
    EXPECT_FALSE(MGuild::isGuardScehdued({0, 0}));
}

TEST_F(GuildModel, theClosestWarsAreYesterdaysTodaysAndTomorrows) {
    setNow("2026-1-5 12:00:00");
    // The offsets are hours from noon on the 5th and arrive out of order. They fall on five
    // different days: -50 is on the 3rd and 40 on the 7th, so neither may be taken for yesterday
    // or tomorrow.
    for (const int hours : {40, -50, -2, 20, -30})
        guild(formatText(R"({"guard_battle_list": {"%1%": {"list_id": "%2%"}}})",
                         {at("2026-1-5 12:00:00") + hours * 3600, hours}));
    for (const auto& [day, id] : {std::pair{-1, "-30"}, {0, "-2"}, {1, "20"}}) {
        EXPECT_EQ(MGuild::versusOfDay(day).id, id);
        EXPECT_EQ(MGuild::versusOfDay(day).day, day);
    }
}

TEST_F(GuildModel, theNextFightIsOfTheWarThatBeginsWithItsDayOrWithIt) {
    MConfig::instance()->onUpdateFinished();
    // A war may be filed under the midnight of its day or under noon, and the answers must be the
    // same.
    for (const std::string clock : {"0:00:00", "12:00:00"}) {
        // Wars are merged, so those of the first round have to be cleared before the second.
        guild(R"({"guard_battle_list": null})");
        for (const std::string day : {"2026-1-4", "2026-1-5", "2026-1-6"})
            guild(formatText(R"({"guard_battle_list": {"%1%": {"list_id": "%2%"}}})",
                             {at(day + " " + clock), day}));
        setNow("2026-1-5 11:00:00");
        EXPECT_EQ(MGuild::versusOfNextFight().id, "2026-1-5") << clock;
        // By 20:00 the day's fight is past, so the next war counts, or none if there isn't one.
        setNow("2026-1-5 20:00:00");
        EXPECT_EQ(MGuild::versusOfNextFight().id, "2026-1-6") << clock;
        setNow("2026-1-6 20:00:00");
        EXPECT_EQ(MGuild::versusOfNextFight().id, "") << clock;
        setNow("2026-1-3 11:00:00");
        EXPECT_EQ(MGuild::versusOfNextFight().id, "2026-1-4") << clock << ", none today";
    }
}

TEST_F(GuildModel, aWarIsWonByItsScoreAndFiveStarsAreALostAttack) {
    // Both sides of the log hold an attack with five stars, so it is lost for the attacker and won
    // for the defender.
    reply(R"({"clan_battle_data": {"us": {"user": {"7": {"fight_log": {"1": {"star": 5}, "2": {"star": 6}},
        "under_fire_log": {"1": {"star": 5}}}}}}})");
    EXPECT_EQ(MGuild::winerOfVersus(-1), MGuild::Us) << "no enemy";
    // Our own record has no score, which counts as 0 and makes this a draw.
    reply(R"({"clan_battle_data": {"them": {"score": 0}}})");
    EXPECT_EQ(MGuild::winerOfVersus(-1), MGuild::Draw);
    reply(R"({"clan_battle_data": {"them": {"score": 5}}})");
    EXPECT_EQ(MGuild::winerOfVersus(-1), MGuild::Enemy);
    EXPECT_EQ(MGuild::winerOfVersus(1), MGuild::Undecided);
    EXPECT_EQ(MGuild::markOfMember(MGuild::Attacks, "us", "7", 0), MGuild::Lost);
    EXPECT_EQ(MGuild::markOfMember(MGuild::Defences, "us", "7", 0), MGuild::Won);
    // The log begins with the later entry, the one with six stars, while mark 0 above is that of
    // the first.
    EXPECT_TRUE(MGuild::logOfMember(MGuild::Attacks, "us", "7").front().isWon);
    // A rank is reached exactly at its score, and scores beyond the last step keep the highest
    // rank.
    for (const auto& [score, rank] : {std::pair{99, 0}, {100, 1}, {1000, 4}, {5000, 4}})
        EXPECT_EQ(MGuild::rankOfScore(score), rank);
}

TEST_F(GuildModel, defendersHaveAHeroAndSixHoursOfMembership) {
    setNow("2026-1-5 12:00:00");
    // Member 1 is one second short of the six hours, member 2 has exactly enough.
    guild(formatText(R"({"user": {"1": {"add_time": %1%}, "2": {"add_time": %2%}}})",
                     {at("2026-1-5 6:00:01"), at("2026-1-5 6:00:00")}));
    // Everyone but 3 gets a hero.
    for (const char* uid : {"1", "2", "4", "5", "6", "7", "8"})
        reply(formatText(R"({"clan_battle_data": {"us": {"user": {"%1%": {"strength_6": 9}}}}})", {uid}));
    // Five places are filled in the order given, so 8 is left out though it meets the same terms
    // as 4. Members without a joining time are accepted.
    EXPECT_EQ(MGuild::automaticDefence({"1", "2", "3", "4", "5", "6", "7", "8"}),
              (Ids{"2", "4", "5", "6", "7"}));
}

TEST_F(GuildModel, aPartOfTheMissionsLeavesTheRest) {
    reply(
        R"({"task": {"clan_task": {"9": {"status": 1}, "10": {}, "8": null}, "clan_task_max_finish_times": 2,
        "clan_task_refresh_cost": {"coin": 5}}})");
    // No missions are named here, so the known ones stay, and an empty cost doesn't wipe the old
    // one. Two finished out of two allow the final award.
    reply(R"({"task": {"clan_day_finish": 2, "clan_task_refresh_cost": {}}})");
    EXPECT_EQ(MGuildMission::missions(), (Ids{"10", "9"}));
    EXPECT_EQ(MGuildMission::costOfReresh().count, 5);
    EXPECT_TRUE(MGuildMission::canTakeFinalAward());
    // A new list of missions replaces the old one, and the award counts as taken although the two
    // finished are still on record.
    reply(R"({"task": {"clan_task": {"10": {}}, "clan_task_award": 1}})");
    EXPECT_EQ(MGuildMission::countOfCompletingMissions(), 0);
    EXPECT_FALSE(MGuildMission::canTakeFinalAward());
}

TEST_F(GuildModel, onlyAMissionWithATargetTellsItsProgress) {
    MGuildMission::instance()->onUpdateFinished();
    // The reply brings only the counts; the target of 3 for mission_01 comes from elsewhere. The
    // unknown mission has a count but no target, so it gives an empty text.
    reply(
        R"({"task": {"clan_task": {"mission_01": {"num": 2}, "mission_09": {"num": 0}, "new": {"num": 3}}}})");
    EXPECT_EQ(MGuildMission::progressOfMisssion("mission_01"), "2/3");
    EXPECT_EQ(MGuildMission::progressOfMisssion("mission_09"), "");  // Something to hand in.
    EXPECT_EQ(MGuildMission::progressOfMisssion("new"), "");
}

}  // namespace
