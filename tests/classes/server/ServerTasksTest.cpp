/*
 * Checks what the server works out from a player's state: the scores of a lineup, reminders, the
 * effect of a title and whether a task may be claimed. The tests put the player into a state with
 * become and change, send a command and compare the reply or the stored state. Changes are merged
 * into what is there and add up within a test, so their order matters and a fresh start needs
 * another become.
 */
#include "engine/core/Clock.h"
#include "tests/support/Server.h"

using namespace standin;

namespace {

struct ServerTasks : ServerTest {
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    JsonValue scores() { return ask({"Zerizur.get_team_score"})["team_score"]; }
};

TEST_F(ServerTasks, aLineupHasNineScoresThatFollowWhatThePlayerDoes) {
    const JsonValue before = scores();
    EXPECT_EQ(before.size(), 9);
    for (const auto& [name, score] : before.members())
        EXPECT_TRUE(score.asInt() >= 0 && score.asInt() <= 100) << name << " " << score.write();

    change(R"({"samurai": {"samurai": {"hero_leader": {"extra_hp": 900, "extra_attack": 450}}}})");
    EXPECT_GT(scores()["total_qianli"].asInt(), before["total_qianli"].asInt());

    // The null removes the whole list first. Otherwise e1 would merely join the equipment already
    // worn and equip_star couldn't be expected to fall.
    change(R"({"equip": {"equip_list": null}})");
    change(R"({"equip": {"equip_list": {"e1": {"eid": "equip_1502", "status": "hero_leader"}}}})");
    const JsonValue bare = scores();
    EXPECT_LT(bare["equip_star"].asInt(), before["equip_star"].asInt());
    change(R"({"equip": {"equip_list": {"e1": {"hole": {"1": "item_7102"}}}}})");
    EXPECT_GT(scores()["gem_star"].asInt(), bare["gem_star"].asInt());
}

TEST_F(ServerTasks, emptyPlacesAndLowLevelsAreRatedBeforeGems) {
    become("new");
    change(R"({"equip": {"equip_list": {"e1": {"eid": "equip_1502", "status": "hero_leader"}}}})");
    // True if gem_star is above both other scores, so that either of them would be the lower and
    // more pressing one.
    const auto gemsComeLater = [this] {
        const JsonValue rated = scores();
        return rated["gem_star"].asInt() >
               std::max(rated["lineup_strength"].asInt(), rated["samurai_strength"].asInt());
    };
    EXPECT_TRUE(gemsComeLater());
    ask({"Zerizur.auto_lineup", 1, 0, ""});
    EXPECT_FALSE(gemsComeLater());
    // Only the player's level rises, not the heroes', and that is enough to put gem_star above
    // samurai_strength again.
    change(R"({"player": {"level": 10}})");
    EXPECT_GT(scores()["gem_star"].asInt(), scores()["samurai_strength"].asInt());
}

TEST_F(ServerTasks, remindersComeToThoseWhoHaveSomethingToDo) {
    // In zone 8 these are 10:30, 18:30 and 18:50 of one day.
    constexpr std::time_t morning = 1799202600, dinner = morning + 8 * 3600, guard = dinner + 1200;
    const auto reminders = [this] {
        std::string ids;
        for (const JsonValue& notice : ask({"Task.get_client_data"})["notice"].items())
            ids += notice["id"].asText() + ' ';
        return ids;
    };
    for (const auto& [time, player, expected] : {
             std::tuple{morning, "{}", ""},
             {dinner, "{}", "evening "},
             {dinner, R"({"player": {"guide": {"step": 1}}})", ""},
             {dinner, R"({"kept": {"today": {"tasks": {"daily_task_1007": 1}}}})", ""},
             {guard, "{}", "evening guard "},
             {guard, R"({"player": {"clan": {"clan_id": ""}}})", "evening "},
         }) {
        Clock::takeOver(time);
        // Starts afresh for each case, or guide step 1 from the third would still silence the
        // cases after it.
        become("veteran");
        change(player);
        EXPECT_EQ(reminders(), expected) << time << player;
    }
    Clock::giveBack();
}

TEST_F(ServerTasks, onlyATitleThatWasWonIsWornAndOnlyThatOneStrengthens) {
    const auto health = [this] { return state()["samurai"]["samurai"]["hero_leader"]["hp"].asInt(); };
    const int plain = health();
    EXPECT_EQ(ask({"task.set_title", "title_003"}), "尚未获得这个称号");
    // Each bonus is added to the health without a title, so the last title's share must be gone:
    // after title_002 it is 150 more, not 50 + 150.
    for (const auto& [title, bonus] : {std::pair{"title_001", 50}, {"title_002", 150}, {"title_004", 0}}) {
        ask({"task.set_title", title});
        EXPECT_EQ(health(), plain + bonus) << title;
    }
}

TEST_F(ServerTasks, aTaskIsDueByWhatThePlayerHasAndClaimedOnce) {
    const struct {
        const char *task, *almost, *reached;
    } cases[] = {
        {"guide_004", R"({"arena": {"rank": 1001}})", R"({"arena": {"rank": 1000}})"},
        {"grow_task_10001", R"({"bag": {"data": {"item_6005": 4}}})",
         R"({"bag": {"data": {"item_6005": 5}}})"},
        {"grow_task_17001", R"({"player": {"clan": {"clan_id": ""}}})",
         R"({"player": {"clan": {"clan_id": "clan_101"}}})"},
        {"grow_task_2004", R"({"player": {"level": 19}})", R"({"player": {"level": 20}})"},
    };
    for (const auto& [task, almost, reached] : cases) {
        change(almost);
        EXPECT_EQ(ask({"Task.complete_task", task}), "任务尚未完成") << task;
        change(reached);
        EXPECT_TRUE(ask({"Task.complete_task", task}).isObject()) << task;
        EXPECT_EQ(ask({"Task.complete_task", task}), "这个任务已经领取或已经过期") << task;
    }
}

}  // namespace
