/*
 * Plays guild commands as a prepared player and reads the answers, where a reply of plain text is
 * a refusal and anything else a success. One test tries commands under different guild jobs, one
 * walks a message board page by page, and one compares the client's activity table with the
 * windows the server goes by.
 */
#include "tests/support/Server.h"
#include "tools/server/commands/Guild/Guilds.h"

using namespace standin;

namespace {

using GuildServer = ServerTest;

TEST_F(GuildServer, refusesWhatARoleMayNotDo) {
    const struct {
        // The lower the job number, the more it may do. With 2, jobs 1 and 2 succeed and job 3 is
        // refused; with 0, even job 1 is refused.
        const char* command;
        int lowestJob;  // That may.
    } cases[] = {{R"(["Clan.accept_join", "9005"])", 2},
                 {R"(["Clan.update_clan", {"sign": "x"}])", 2},
                 {R"(["Clan.update_clan", {"icon": "card_5012"}])", 1},
                 {R"(["Clan.update_clan", {"badge": "badge_10"}])", 0},
                 {R"(["Clan.update_clan", {"level": 10}])", 0},
                 {R"(["Clan.appoint", "9001", 2])", 2},
                 {R"(["Clan.appoint", "9001", 1])", 1},
                 {R"(["Clan.expel", "9001"])", 2},
                 {R"(["Clan.expel", "1"])", 0},
                 {R"(["Clan.build_forum", "a", "b"])", 2},
                 {R"(["Clan.del_forum", "natter"])", 0},
                 {R"(["Clan.dissolve"])", 1}};
    for (const auto& [command, lowestJob] : cases)
        for (const int job : {1, 2, 3}) {
            become("veteran");
            change(R"({"kept": {"guild_seat": {"job": )" + std::to_string(job) + "}}}");
            EXPECT_EQ(send(JsonValue::parse(command)).isText(), job > lowestJob) << command << job;
        }
}

TEST_F(GuildServer, pagesOfABoardJoinWithoutAGap) {
    std::string oldest;
    int count = 0;
    // Each page is asked for by the smallest id seen so far, compared as text; the first asking
    // has none. Pages past the end must add nothing, because a repeated message makes the count
    // too large and a gap makes it too small.
    for (int page = 0; page < 10; ++page)
        for (const auto& [id, message] :
             ask({"Clan.get_forum_message", "natter", oldest, "asc"})["clan"]["message_list"].members()) {
            ++count;
            if (oldest.empty() || id < oldest) oldest = id;
        }
    int kept = 0;
    for (const auto& [id, message] : players.all()["1"]["kept"]["guild_messages"].members())
        kept += message["forum_id"].textView() == "natter";
    // Keeps the comparison below from passing on an empty or tiny board.
    EXPECT_GT(kept, 10);
    EXPECT_EQ(count, kept);
}

TEST_F(GuildServer, fightsWhenTheClientsTableSaysSo) {
    const JsonValue activities = JsonValue::parse(*Files::read("json/activity.json"));
    for (calendar::Time time = 1'800'000'000; time < 1'800'000'000 + calendar::week;
         time += 15 * calendar::minute) {
        EXPECT_EQ(calendar::isOpen(activities["guild_pk"], time), guilds::WarFight.isOpen(time));
        // The flags are added up as 0 or 1, so a sum of 2 means that two phases would be on show
        // at once.
        int onShow = guilds::GuardWindows[0].isOpen(time) + guilds::GuardWindows[1].isOpen(time);
        for (const char* phase : {"guild_enroll", "guild_enroll2", "guild_pk", "guild_pk_show"})
            onShow += calendar::isOpen(activities[phase], time);
        EXPECT_LE(onShow, 1) << calendar::textOf(time);
    }
}

}  // namespace
