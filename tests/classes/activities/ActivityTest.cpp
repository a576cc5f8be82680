/*
 * Checks how activity records and the player's claims turn into counts, badges, row states,
 * panels, prices and refusals. The clock stands at noon on 2026-1-5, and every window in the data
 * is to be read against it. Most tests build a single activity with only(), which merges record
 * and claims through the manager lists, and then ask MActivity or the Activity it returns. Tables
 * of cases put values right at a limit next to one just beyond it.
 */
#include "Classes/Modules/Activities/Activity/Exchange/ExchangeOrder.h"
#include "Classes/Modules/Activities/Activity/Hall/ActivityRows.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Settings.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

struct Activities : ManagerTest {
    Activities() { setNow("2026-1-5 12:00:00"); }

    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
    // The only activity, which is open unless its record says otherwise.
    static Activity only(const char* kind, const char* record, const char* claims = "{}") {
        // The defaults make the activity open from January 1 to 9. The record is laid over them,
        // so an expired_time of its own replaces that window.
        JsonValue whole =
                      JsonValue::parse(R"({"special_key": "k", "expired_time": ["2026-1-1", "2026-1-9"]})"),
                  data;
        whole.set("tid", kind);
        Module::updateData(whole, JsonValue::parse(record));
        data.edit("activity_list").edit(kind).set("k", whole);
        // Claims travel apart from the record, under "activity" instead of "activity_list", with
        // the same kind and key.
        data.edit("activity").edit(kind).set("k", JsonValue::parse(claims));
        // Merging adds to what is there, so the activity of the previous case must be cleared
        // first or it would be counted, too.
        MActivity::instance()->onLogout();
        ManagerLists::merge(data);
        return MActivity::activityOf("k");
    }
};

TEST_F(Activities, anActivityCountsWhileAStepIsReachedAndUnclaimed) {
    // The count is of activities, not steps. With 100 paid and c0 claimed, step c1 is still due,
    // giving 1. cost_rank must be exceeded: 1000 is not enough, 1001 is. For single_recharge a
    // claim of 1 means due and 2 means taken. For capsule_times_award c0 holds how many were
    // taken: 35 is capped at 20, which earns two at 10 apiece, so one claim leaves one. A srdz
    // with a single offer counts 0 even when it can be paid.
    const struct {
        const char *kind, *record, *claims;
        int count;
    } cases[] = {
        {"total_pay", R"({"self_val": 100, "money": ["50", "100", "200"]})", R"({"c0": 1})", 1},
        {"total_pay", R"({"self_val": 100, "money": ["50", "100", "200"]})", R"({"c0": 1, "c1": 1})", 0},
        {"total_pay", R"({"self_val": 100, "money": ["50"], "expired_time": ["2025-1-1", "2025-1-9"]})", "{}",
         0},
        {"total_recharge", R"({"self_val": 3, "days": "3", "money": ["50"]})", "{}", 1},
        {"limit_award", R"({"hours": [["8:00:00", "9:00:00"], ["11:00:00", "13:00:00"]]})", R"({"c0": 1})",
         1},
        {"limit_award", R"({"hours": [["8:00:00", "9:00:00"], ["11:00:00", "13:00:00"]]})", R"({"c1": 1})",
         0},
        {"cost_rank", R"({"self_val": 1000, "cost": ["1000"]})", "{}", 0},
        {"cost_rank", R"({"self_val": 1001, "cost": ["1000"]})", "{}", 1},
        {"single_recharge", R"({"money": ["6", "30"]})", R"({"c1": 1})", 1},
        {"single_recharge", R"({"money": ["6", "30"]})", R"({"c1": 2})", 0},
        {"capsule_times_award", R"({"self_val": 35, "max_num": "20", "num": "10"})", R"({"c0": 1})", 1},
        {"capsule_times_award", R"({"self_val": 35, "max_num": "20", "num": "10"})", R"({"c0": 2})", 0},
        {"srdz", R"({"cost": [{"gold": 11}, {"gold": 10}], "award_num": ["1", "1"]})", "{}", 1},
        {"srdz", R"({"cost": [{"gold": 11}, {"gold": 10}], "award_num": ["1", "1"]})", R"({"c1": 1})", 0},
        {"srdz", R"({"cost": [{"gold": 10}], "award_num": ["1"]})", "{}", 0},
        {"arena_rank", "{}", "{}", 0},
    };
    // Enough for the srdz offer of 10 but not for that of 11. Set once, since only() logs out just
    // MActivity and leaves the player's gold alone.
    reply(R"({"player": {"gold": 10}})");
    for (const auto& [kind, record, claims, count] : cases) {
        only(kind, record, claims);
        EXPECT_EQ(MActivity::numOfShortActiviy(), count) << kind << record << claims;
    }
}

TEST_F(Activities, countBadgeAndRowOfTheFirstStep) {
    // The three answers follow different rules. A step that was reached outside the window keeps
    // its badge and a row that is Due, but no longer counts; unreached and past, the row is Over.
    // single_pay counts without a badge and its row has no state. Hours include their start and
    // exclude their end: at noon 12 to 13 is due, 11 to 12 is not.
    const struct {
        const char *kind, *record, *claims;
        int count;
        bool hasBadge;
        Claim::State row;
    } cases[] = {
        {"total_pay", R"({"self_val": 99, "money": ["100"]})", "{}", 0, false, Claim::NotYet},
        {"total_pay", R"({"self_val": 100, "money": ["100"]})", "{}", 1, true, Claim::Due},
        {"total_pay", R"({"self_val": 1200000000, "money": ["1500000000"]})", "{}", 0, false, Claim::NotYet},
        {"total_cost", R"({"self_val": 0, "money": ["100"]})", R"({"c0": 1})", 0, false, Claim::Claimed},
        {"total_cost", R"({"self_val": 500, "money": ["100", "500"]})", R"({"c0": 1})", 1, true,
         Claim::Claimed},
        {"total_pay", R"({"self_val": 9, "money": ["1"], "expired_time": ["2026-2-1 5:00:00", "2026-2-9"]})",
         "{}", 0, true, Claim::Due},
        {"total_pay", R"({"self_val": 9, "money": ["1"], "expired_time": ["2025-2-1", "2025-2-9"]})", "{}", 0,
         true, Claim::Due},
        {"total_pay", R"({"self_val": 0, "money": ["1"], "expired_time": ["2025-2-1", "2025-2-9"]})", "{}", 0,
         false, Claim::Over},
        {"single_pay", R"({"self_val": 9, "money": ["1", "2"]})", "{}", 1, false, Claim::None},
        {"single_recharge", R"({"money": ["1", "2"]})", R"({"c0": 1})", 1, true, Claim::Due},
        {"single_recharge", R"({"money": ["1", "2"]})", R"({"c0": 2})", 0, false, Claim::Claimed},
        {"limit_award", R"({"hours": [["12:00:00", "13:00:00"]]})", "{}", 1, true, Claim::Due},
        {"limit_award", R"({"hours": [["11:00:00", "12:00:00"]]})", "{}", 0, false, Claim::NotYet},
    };
    for (const auto& [kind, record, claims, count, hasBadge, row] : cases) {
        // Three checks share a case, so the trace names the case whichever of them fails.
        SCOPED_TRACE(std::string(kind) + record + claims);
        const Activity activity = only(kind, record, claims);
        EXPECT_EQ(MActivity::numOfShortActiviy(), count);
        EXPECT_EQ(MActivity::hasBadge(activity), hasBadge);
        // Looks at the first step alone. With c0 claimed and 500 reached, the row is Claimed while
        // the activity still counts for its second step.
        EXPECT_EQ(ActivityRows::stateOf(activity, 0), row);
    }
}

TEST_F(Activities, whatIsOverIsNotNew) {
    EXPECT_TRUE(only("once_award", R"({"is_new": "1"})").isNew());
    EXPECT_FALSE(only("once_award", R"({"is_new": "1", "expired_time": ["2025-1-1", "2025-1-9"]})").isNew());
}

TEST_F(Activities, kindAndStepsChooseThePanel) {
    // For some kinds the number of steps decides: once_award and srdz change from Single with two
    // steps. Others keep their form: limit_award has Rows even for one span of hours,
    // guanka_double_award is Single even for two.
    const std::tuple<const char*, const char*, ActivityPanel::Form> cases[] = {
        {"limit_award", R"({"hours": [["1:00:00", "2:00:00"]]})", ActivityPanel::Rows},
        {"once_award", "{}", ActivityPanel::Single},
        {"once_award", R"({"money": ["1", "2"]})", ActivityPanel::Rows},
        {"guanka_double_award", R"({"hours": [["1:00:00", "2:00:00"], ["3:00:00", "4:00:00"]]})",
         ActivityPanel::Single},
        {"srdz", R"({"cost": [{}]})", ActivityPanel::Single},
        {"srdz", R"({"cost": [{}, {}]})", ActivityPanel::Offers},
        {"cost_rank", R"({"cost": ["1", "2"]})", ActivityPanel::Ranking},
        {"total_recharge", R"({"money": ["1", "2"]})", ActivityPanel::RechargeDays},
    };
    for (const auto& [kind, record, form] : cases)
        EXPECT_EQ(ActivityPanel::formOf(only(kind, record)), form) << kind << record;
}

TEST_F(Activities, onlyAnExchangeInheritsTheNameBefore) {
    // Offer 2 has no name of its own and takes "b" from offer 1. With no names at all, or for
    // another kind, the result is empty.
    EXPECT_EQ(only("srdz", R"({"cost": [{}, {}, {}], "item_name": ["a", "b"]})").nameOf(2), "b");
    EXPECT_EQ(only("srdz", R"({"cost": [{}, {}]})").nameOf(1), "");
    EXPECT_EQ(only("single_pay", R"({"money": ["1", "2"], "item_name": ["a"]})").nameOf(1), "");
}

TEST_F(Activities, theListHasEachOnceAndFirstThoseWithAnAward) {
    reply(R"({"activity_list": {
        "total_recharge": {"r": {"tid": "total_recharge", "special_key": "r", "self_val": 3, "days": "3", "money": ["1"]}},
        "limit_award": {"twice": {"tid": "limit_award", "special_key": "twice"}},
        "srdz": {"twice": {"tid": "srdz", "special_key": "twice"}},
        "arena_rank": {"z": {"tid": "arena_rank", "special_key": "z"}},
        "lucky_table": {"w": {"tid": "lucky_table"}}}})");
    // "r" leads because its three days are reached. "twice" is sent under two kinds but listed
    // once, and the entry without a special_key is left out. None has an expired_time, which does
    // not keep them off the list.
    EXPECT_EQ(MActivity::listedKeys(), (std::vector<std::string>{"r", "z", "twice"}));
    // Of the two records that share this key, the one under srdz prevails.
    EXPECT_EQ(MActivity::activityOf("twice").kind(), Activity::Exchange);
}

TEST_F(Activities, summonsAreCountedUpToTheCeiling) {
    // With 25 summons at 10 apiece, two awards are earned and 5 are missing for the third. A total
    // of 120 is held at the ceiling of 100, so ten are earned. When every earned award is claimed,
    // toNext is 0. A num of 0 must give zeros instead of a division by zero.
    const struct {
        const char *record, *claims;
        int toNext, earned, left;
    } cases[] = {
        {R"({"self_val": 25, "num": "10", "max_num": "100"})", "{}", 5, 2, 2},
        {R"({"self_val": 20, "num": "10", "max_num": "100"})", R"({"c0": 1})", 10, 2, 1},
        {R"({"self_val": 20, "num": "10", "max_num": "100"})", R"({"c0": 2})", 0, 2, 0},
        {R"({"self_val": 120, "num": "10", "max_num": "100"})", "{}", 10, 10, 10},
        {R"({"self_val": 20, "num": "0", "max_num": "100"})", "{}", 0, 0, 0},
    };
    for (const auto& [record, claims, toNext, earned, left] : cases) {
        const Activity::Tally tally = only("capsule_times_award", record, claims).tally();
        EXPECT_EQ(std::tie(tally.toNext, tally.earned, tally.left), std::tie(toNext, earned, left))
            << record << claims;
    }
}

TEST_F(Activities, anExchangeRefusesForItsFirstLackAndNamesItsGoods) {
    loadAllTables();
    // Nothing is held yet, so all three costs are lacking; the refusal names one lack at a time,
    // the hero before the goods.
    const ExchangeOrder order(JsonValue::parse(
        R"({"card": {"card_4002": {"num": 1, "level": 10}}, "item": {"item_6001": 5}, "coin": 70})"));
    EXPECT_STREQ(order.refusal(), "请先选择武将");
    // The choice of a hero is read from the device's settings, under a key that ends in the card's
    // id.
    Settings::device().keep("VHeroBag_key_card_4002", "h");
    reply(R"({"samurai": {"samurai": {"h": {"sid": "card_4002", "level": 9}}}})");
    EXPECT_STREQ(order.refusal(), "您没有所需要的空闲的武将");
    // Only the level is sent; the sid merged earlier still ties "h" to card_4002. At level 10 the
    // hero fits and the next lack, the goods, comes up.
    reply(R"({"samurai": {"samurai": {"h": {"level": 10}}}})");
    EXPECT_STREQ(order.refusal(), "物品数量不足");
    // The card asked for is replaced by the hero that was chosen, and the goods can be listed even
    // while the order is refused.
    EXPECT_EQ(order.goods().write(), R"({"coin":70,"item":{"item_6001":5},"samurai":["h"]})");
    // The same order asks for a hero again, so the choice is looked up at each call and not kept
    // from the first.
    order.forgetNamed();
    EXPECT_STREQ(order.refusal(), "请先选择武将");
}

TEST_F(Activities, anExchangeTakesNothingThatItCantShow) {
    loadAllTables();
    reply(
        R"({"player": {"gold": 9, "coin": 9, "friendship": 9, "farmpoint": 9, "guild_point": 9, "fetter": 9}})");
    // Left without its closing brace so that both orders below can end it in their own way.
    const char* five = R"({"gold": 1, "coin": 1, "friendship": 1, "farmpoint": 1, "guild_point": 1)";
    EXPECT_EQ(ExchangeOrder(JsonValue::parse(std::string(five) + "}")).refusal(), nullptr);
    // The player has 9 of this one as well, so it is not a shortage that refuses the order. A null
    // refusal means the exchange may go ahead.
    EXPECT_NE(ExchangeOrder(JsonValue::parse(std::string(five) + R"(, "fetter": 1})")).refusal(), nullptr);
}

TEST_F(Activities, theForecastWantsOnlyPlainMissingFilesOfItsWindow) {
    std::string log;
    Requests requests(log);
    // An empty file is enough: a picture counts as present by its name.
    dir.write("download/images/notice/here.png", "");
    MAnnounce::getActivity_ygData({}, "");
    requests.answer(R"({"err_id": 0, "data": {"forecast": {"forecast": {"base": {"base": [
        {"forecast_start_time": "2026-1-5", "forecast_end_time": "2026-1-6", "title": "t.png", "img_name": "p.png"},
        {"forecast_start_time": "2026-1-1", "forecast_end_time": "2026-1-5", "title": "over.png"},
        {"forecast_start_time": "2026-1-6", "forecast_end_time": "2026-1-9", "title": "later.png"},
        {"forecast_start_time": "2026-1-1", "forecast_end_time": "2026-1-9", "title": "here.png", "img_name": "../x.png"},
        {"forecast_start_time": "2026-1-1", "forecast_end_time": "2026-1-9", "title": "t.png", "img_name": "a/x.png"}]}}}}})");
    // A date without an hour means midnight, so the window that ends on January 5 is over by noon
    // and the one from January 6 has not begun.
    EXPECT_EQ(MAnnounce::forecasts().size(), 3u);
    // here.png is on disk, and names with a path in them are refused. t.png is wanted by two
    // forecasts but listed once, and the result is sorted by name.
    EXPECT_EQ(MAnnounce::missingPictures(), (std::vector<std::string>{"p.png", "t.png"}));
}

TEST_F(Activities, aRollCostsMoreWithEachThatWasBought) {
    // Columns are prices, free turns, turns bought and the expected price. The number bought picks
    // the price: 0 gives 20, and 5, past the end, stays at the last, 80. A free turn costs 0
    // whatever was bought, and so does an empty list.
    const std::tuple<const char*, int, int, int> cases[] = {{"[20, 40, 80]", 0, 0, 20},
                                                            {"[20, 40, 80]", 0, 5, 80},
                                                            {"[20, 40, 80]", 1, 1, 0},
                                                            {"[]", 0, 0, 0},
                                                            {"[1500000000]", 0, 0, 1500000000}};
    for (const auto& [prices, free, bought, price] : cases) {
        JsonValue data;
        data.edit("lucky_table").set("cost", JsonValue::parse(prices));
        data.set("lucky_table_data",
                 JsonValue::object({{"free_time", free}, {"roll_num", bought}, {"last_pos", 13}}));
        MTurnplate::instance()->updateData(data);
        EXPECT_EQ(MTurnplate::costOfTurn(), price) << data.write();
    }
    // The last_pos sent was 13, and it reads back as 5, which is 8 less.
    EXPECT_EQ(MTurnplate::position(), 5);
}

}  // namespace
