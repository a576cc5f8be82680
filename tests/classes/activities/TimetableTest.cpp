// The activities on the stand-in server.
#include "tests/support/Server.h"
#include "tools/server/world/Deeds.h"

using namespace standin;

namespace {

// Pins the clock through its last member and talks to the server as the one player "1". A test
// therefore begins at that Tuesday noon; a Pretence made inside it takes over until its scope
// ends. Later moments are mostly reckoned from calendar::now(), so the Pretence in force when they
// are computed matters.
struct Timetable : ServerTest {
    static calendar::Time moment(const char* words) { return calendar::momentOf(words).value(); }
    // Refers into the live record, so a value to be compared across requests has to be copied
    // first.
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    // The first key that begins with the id wins; an id without a record gives an empty key
    // instead of failing here.
    std::string keyOf(const char* tid, std::string_view id) const {
        for (const auto& [key, record] : state()["activity_list"][tid].members())
            if (key.starts_with(id)) return std::string(key);
        return {};
    }
    // A granted claim answers with an object and a refused one with a text, which is how the tests
    // tell them apart.
    JsonValue claim(const char* tid, const char* id, int step = 0, const char* goods = "null") {
        return ask({"activity.complete_activity", tid, keyOf(tid, id), step, JsonValue::parse(goods)});
    }
    // Raises the deed in a turn of its own rather than through a request, so a test can look at
    // the state straight after the payment.
    void topUp(int diamonds) {
        players.play("1", {}, [=](Turn& turn) { deeds::raise(turn, "topped_up", diamonds); });
    }
    // Searches the whole written state and not just the inbox, so the text must occur once per
    // mail and nowhere else.
    int mailsOf(std::string_view text) const {
        const std::string all = state().write();
        int count = 0;
        for (auto place = all.find(text); place != all.npos; place = all.find(text, place + 1)) ++count;
        return count;
    }

    const calendar::Pretence tuesday{moment("2026-12-29 12:00")};
};

TEST_F(Timetable, everyKindRunsOnEachDayAcrossTheYearsTurn) {
    change(R"({"kept": {"activities": null}})");
    // Eight evenings, from 29 December to 5 January, take in each weekday and both years.
    for (int day = 0; day < 8; ++day) {
        const calendar::Pretence evening(moment("2026-12-29 21:00") + day * calendar::day);
        const JsonValue list = ask({"activity.get_client_data"})["activity_list"];
        EXPECT_EQ(list.size(), 17) << day;
        for (const auto& [tid, records] : list.members()) {
            // A kind may have several records; one that is open is enough.
            bool runs = false;
            for (const auto& [key, record] : records.members()) runs |= calendar::isOpen(record);
            EXPECT_TRUE(runs) << tid << day;
        }
    }
}

TEST_F(Timetable, whatIsYetToBeginRunsNextWeekAndIsJustOverInTheOneAfter) {
    const auto datesOfDrilling = [&](int weeks) {
        // This Pretence ends with the call, so the weeks count from Tuesday each time and do not
        // add up. The key is looked up after the request, which brings the list up to date.
        const calendar::Pretence then(calendar::now() + weeks * calendar::week);
        ask({"activity.get_client_data"});
        return state()["activity_list"]["total_cost"][keyOf("total_cost", "drilling")]["expired_time"];
    };
    const JsonValue nextWeek = calendar::datesOf(calendar::Weekly.at(calendar::now(), 1));
    // The window one week ahead is still to come at 0, running at 1 and just over at 2. At 3 the
    // list moves on to window 4, which is again one week ahead.
    for (const int weeks : {0, 1, 2}) EXPECT_EQ(datesOfDrilling(weeks), nextWeek) << weeks;
    EXPECT_EQ(datesOfDrilling(3), calendar::datesOf(calendar::Weekly.at(calendar::now(), 4)));
}

TEST_F(Timetable, theArenasBandComesByMailOnlyAfterAWeekWithADuel) {
    change(R"({"arena": {"rank": 20}})");
    players.play("1", {}, [](Turn& turn) { deeds::raise(turn, "Arena.fight"); });
    // Two weeks pass but the duel fell in the first, so one mail is due and not two.
    const calendar::Pretence later(calendar::now() + 2 * calendar::week);
    ask({"Player.board"});
    EXPECT_EQ(mailsOf("mail_arena_activity"), 1);
}

TEST_F(Timetable, aClaimNeedsItsWindowAndItsSumAndComesOnce) {
    EXPECT_EQ(claim("limit_award", "meals", 0), "不在活动时间内");
    EXPECT_EQ(claim("total_pay", "festival"), "不在活动时间内");
    EXPECT_EQ(claim("total_cost", "spending", 2), "现在不能领取");
    EXPECT_EQ(claim("total_cost", "spending", -1), "没有这份奖励");
    EXPECT_EQ(claim("single_pay", "single_pay", 1), "现在不能领取");
    // At noon step 1 is open while step 0, tried above, is not. The second try shows that the
    // claim is used up, and the next day brings it back.
    EXPECT_TRUE(claim("limit_award", "meals", 1).isObject());
    EXPECT_EQ(claim("limit_award", "meals", 1), "现在不能领取");
    const calendar::Pretence tomorrow(calendar::now() + calendar::day);
    EXPECT_TRUE(claim("limit_award", "meals", 1).isObject());
}

TEST_F(Timetable, anExchangeTakesOnlyWhatWasNamedAndIsFree) {
    change(
        R"({"samurai": {"samurai": {"low": {"sid": "card_4002", "level": 9}, "kept": {"sid": "card_4002", "level": 30, "lock": 1}}}})");
    // Each of these must be refused: nothing named, a card that does not serve, the locked one,
    // another hero. The gold checked after the loop shows that refusals cost nothing.
    for (const char* goods : {"null", "{}", R"({"samurai": ["low"]})", R"({"samurai": ["kept"]})",
                              R"({"samurai": ["hero_3004"]})"})
        EXPECT_TRUE(claim("srdz", "market", 0, goods).isText()) << goods;
    EXPECT_EQ(player()["gold"], 20000);
    EXPECT_TRUE(claim("srdz", "market", 0, R"({"samurai": ["hero_4002"]})").isObject());
    EXPECT_FALSE(state()["samurai"]["samurai"].has("hero_4002"));
    // Empty goods now get the answer that the exchange is used up, so that is decided before the
    // goods are looked at.
    EXPECT_EQ(claim("srdz", "market", 0, "{}"), "已兑换完毕！");
}

TEST_F(Timetable, topUpsCountOnceADayInARowAndSinglePaysComeByMail) {
    become("new");
    const auto days = [&] {
        return state()["activity_list"]["total_recharge"][keyOf("total_recharge", "streak")]["self_val"];
    };
    topUp(1650);
    topUp(1650);
    EXPECT_EQ(mailsOf("mail_single_pay"), 2);
    EXPECT_TRUE(claim("single_recharge", "single_recharge", 2).isObject());
    EXPECT_TRUE(claim("total_pay", "paying", 2).isObject());
    // On 30 December the streak stands at 1 and the day's first payment makes it 2; the other two
    // add nothing. 31 December is left out, so on 1 January it has fallen to 0 before paying and
    // climbs to 1.
    for (const auto& [day, inARow] : {std::pair{1, 2}, {3, 1}}) {
        const calendar::Pretence later(moment("2026-12-29 12:00") + day * calendar::day);
        ask({"Player.board"});
        EXPECT_EQ(days(), inARow - 1) << day;
        for (int payment = 0; payment < 3; ++payment) topUp(30);
        EXPECT_EQ(days(), inARow) << day;
    }
}

TEST_F(Timetable, tenSummonsEarnAnAwardAndTheWeeksEndMailsTheRank) {
    // One award is due from the start. The second claim fails until the ten summons below have
    // earned another.
    EXPECT_TRUE(claim("capsule_times_award", "summons").isObject());
    EXPECT_TRUE(claim("capsule_times_award", "summons").isText());
    ask({"Capsule.capsule", "gold10", JsonValue::object({{"gold", 2500}})});
    EXPECT_TRUE(claim("capsule_times_award", "summons").isObject());
    EXPECT_EQ(ask({"Cost.cost_rank_activity", keyOf("cost_rank", "spenders")})["score"], 3750);

    // Taken before the clock moves, because the request below must name the week that is over, not
    // the new one.
    const std::string lastKey = keyOf("cost_rank", "spenders");
    const calendar::Pretence nextWeek(calendar::now() + calendar::week);
    EXPECT_FALSE(ask({"Cost.cost_rank_activity", lastKey}).has("cost_rank"));
    EXPECT_EQ(mailsOf("mail_cost_rank"), 1);
    EXPECT_TRUE(claim("capsule_times_award", "summons").isText());
}

TEST_F(Timetable, whatIsAnnouncedIsTrue) {
    change(R"({"kept": {"activities": null}})");
    const auto coinsOfSweep = [&](const char* when) {
        const calendar::Pretence then(moment(when));
        return ask({"Guanka.sweep", "dungeon_1_1_1", 1})["award"]["coin"].asInt();
    };
    const int plain = coinsOfSweep("19:59");
    // Without this a sweep that gives no coins would pass the doubling below, as twice 0 is 0.
    EXPECT_GT(plain, 0);
    EXPECT_EQ(coinsOfSweep("20:00"), 2 * plain);

    const auto weightOfSixStars = [&] { return ask({"Capsule.get_rate", "special"})["rate"]["6"].asInt(); };
    // Read while the raised rates are still on; the change below turns them off for the
    // comparison.
    const int raised = weightOfSixStars();
    change(R"({"kept": {"activities": {"rates": {"off": true}}}})");
    EXPECT_GT(raised, weightOfSixStars());
}

TEST_F(Timetable, theFundPaysOnceALevelAndLevelPacksComeByMail) {
    EXPECT_EQ(ask({"player.get_level_award", "cash", 10}), "您还没有购买");
    ask({"player.buy_cash"});
    EXPECT_EQ(ask({"player.get_level_award", "cash", 10})["player"]["gold"], 19500);
    // Level 10 has just been paid; 45 is refused without having been paid.
    for (const int level : {10, 45})
        EXPECT_EQ(ask({"player.get_level_award", "cash", level}), "现在不能领取");

    // The levels listed here count as taken, so just one pack is left to come by mail on the next
    // day's visit.
    change(R"({"player": {"present": [5, 10, 20, 30]}})");
    const calendar::Pretence tomorrow(calendar::now() + calendar::day);
    EXPECT_EQ(ask({"player.get_level_award", "present", 40}), "现在不能领取");
    ask({"Player.board"});
    EXPECT_EQ(mailsOf("mail_level_pack"), 1);
}

}  // namespace
