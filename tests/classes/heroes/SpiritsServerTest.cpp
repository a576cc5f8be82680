// Summons and spirits on the stand-in server.
#include <algorithm>
#include <map>

#include "engine/core/Text.h"
#include "tests/support/Server.h"

using namespace standin;

namespace {

// A command is written as JSON text, parsed and sent, and its answer is checked beside what the
// server keeps for player "1". An accepted command answers with an object or a list, a refused one
// with plain text.
class SpiritsOnServer : public ServerTest {
protected:
    // Looks the player up in the server's records at the time of the call, so a test that needs
    // the earlier state has to take it before it sends anything.
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    JsonValue say(const std::string& command) { return send(JsonValue::parse(command)); }
    static JsonValue tableOf(const std::string& name) {
        return JsonValue::parse(*Files::read("json/" + name));
    }
};

// The opening pull at price 0 has to succeed, because the first command of the list repeats it and
// is refused just for being the second. The state is taken after that pull, so its hero and its
// cost are not mistaken for a change.
TEST_F(SpiritsOnServer, whatIsRefusedCostsNothing) {
    ASSERT_TRUE(say(R"(["Capsule.capsule", "gold", {"gold": 0}])").isObject());
    const JsonValue before = state();
    // The refusals cover wrong prices, counts and targets. The pull gold10 is offered 250 here but
    // takes 2500 in the next test, and spirit_v3 is offered itself as food.
    for (const char* command : {
             R"(["Capsule.capsule", "gold", {"gold": 0}])",
             R"(["Capsule.capsule", "gold10", {"gold": 250}])",
             R"(["Capsule.capsule", "special10", {"gold": 2500}])",
             R"(["Capsule.capsule", "prestige_low", {"prestige": 100}])",
             R"(["Capsule.capsule", "item_1009", {"item": {"item_1009": 2}}])",
             R"(["Activity.complete_activity", "capsule_score", "weekly", 0])",
             R"(["Activity.complete_activity", "capsule_score", "weekly", 2])",
             R"(["Resource.exchange", "fetter_2", 3])",
             R"(["Resource.exchange", "fetter_2", 0])",
             R"(["Tower.tower_buy", "tower_1", 1])",
             R"(["Spirit.exchange", "yq_301"])",
             R"(["Spirit.remove_spirit", "hero_5012", "spirit_v1"])",
             R"(["Spirit.feed", "spirit_v3", {"item": {"item_3001": 1}, "spirit": ["spirit_v1"]}])",
             R"(["Spirit.feed", "spirit_v3", {"spirit": ["spirit_v3"]}])",
             R"(["Spirit.feed", "spirit_v3", {"equip": ["v01"]}])",
             R"(["Spirit.feed", "spirit_v3", {"item": {"item_1001": 1}}])",
             R"(["Spirit.feed", "spirit_v6", {"item": {"item_3001": 1}}])",
             R"(["Spirit.linbian", "spirit_v3", 4])",
         }) {
        EXPECT_TRUE(say(command).isText()) << command;
        // Compared after each command and not once at the end, so a failure names the command that
        // took something.
        for (const char* part : {"spirit", "samurai", "bag", "equip", "tower"})
            EXPECT_EQ(state()[part], before[part]) << command;
    }
}

// Twenty rounds at 2500 use up the 50000 gold exactly. They bring 200 heroes, so max_num is raised
// far above that.
TEST_F(SpiritsOnServer, everyTenDiamondPullsHoldFiveStars) {
    change(R"({"player": {"gold": 50000}, "samurai": {"max_num": 999}})");
    for (int round = 0; round < 20; ++round) {
        const JsonValue heroes = say(R"(["Capsule.capsule", "gold10", {"gold": 2500}])")["award"];
        ASSERT_EQ(heroes.size(), 10);
        const JsonValue::Items pulled = heroes.items();
        // The ids are compared as text: "card_5001" and "card_6001" sort after "card_5",
        // "card_4101" before it. This works while the digit after "card_" is the number of stars.
        EXPECT_TRUE(std::any_of(pulled.begin(), pulled.end(),
                                [](const JsonValue& id) { return id.asText() >= "card_5"; }));
    }
    // Nothing is left only if the full price was taken in each of the 20 rounds.
    EXPECT_EQ(player()["gold"], 0);
}

// The answers carry two lists. The pull must leave "notice" as long as it was and add one entry to
// "capsule_notice", and a notice put into the first list must not be counted in the second.
TEST_F(SpiritsOnServer, aGreatPullIsNewsOfTheHallAndNoNoticeOfTheCity) {
    const JsonValue before = say(R"(["Capsule.get_notice"])");
    const JsonValue pull = say(R"(["Capsule.capsule", "item_1009", {"item": {"item_1009": 1}}])");
    EXPECT_EQ(pull["notice"].size(), before["notice"].size());
    change(R"({"kept": {"notices": [{"id": "n1", "content": "停服维护"}]}})");
    EXPECT_EQ(say(R"(["Capsule.get_notice"])")["capsule_notice"].size(), before["capsule_notice"].size() + 1);
}

TEST_F(SpiritsOnServer, theEndOfAWeekMailsTheAwardOfTheRankOnce) {
    const JsonValue awards = tableOf("summons.json")["event"]["rank_award"];
    // An event that is over shows the list of last week.
    change(R"({"kept": {"event_over": true, "activities_off": true}})");
    // The second field of the first row is the score to beat, and the cases are built around it so
    // that they follow the table.
    const int best = say(R"(["Capsule.capsule_score_activity"])")["rank_list"][0][1].toInt();
    const struct {
        int score;
        std::vector<JsonValue> mailed;
    } cases[] = {{0, {}}, {1, {}}, {best / 3, {awards[3]}}, {best, {awards[1]}}, {best + 1, {awards[0]}}};
    // A score equal to the best earns awards[1], and one point more earns awards[0]. Scores of 0
    // and 1 earn no mail.
    for (const auto& [score, mailed] : cases) {
        // The inbox is emptied so that mail of the case before is not counted, and the last visit
        // is moved back a week so that the next request closes that week.
        change(formatText(
            R"({"inbox": null, "kept": {"seen": "@-1w", "this_week": {"summons": {"score": %1%}}}})",
            {score}));
        // The first look ends the week and the second must change nothing: another mail would make
        // the list found below too long.
        for (int look = 0; look < 2; ++look)
            EXPECT_EQ(say(R"(["Capsule.capsule_score_activity"])")["score"], 0);
        std::vector<JsonValue> found;
        for (const auto& [key, mail] : state()["inbox"].members()) found.push_back(mail["award"]);
        EXPECT_EQ(found, mailed) << score;
    }
}

TEST_F(SpiritsOnServer, aRerollOfGrowthStaysInsideTheRangesThatItTells) {
    for (int round = 0; round < 10; ++round) {
        // The reply tells the ranges, and the values are read from the state after it, so both
        // belong to the same reroll.
        const JsonValue ranges = say(R"(["Spirit.huanhua", "spirit_v2"])")["spirit"]["spirit_huanhua"];
        ASSERT_EQ(ranges.size(), 3);
        for (const auto& [name, range] : ranges.members()) {
            const int value = state()["spirit"]["list"]["spirit_v2"][name].asInt();
            // A number equals its own clamp just when it lies inside the range, both ends
            // included. With 5 to 9, a 9 passes and a 10 is compared with 9.
            EXPECT_EQ(value, std::clamp(value, range[0].asInt(), range[1].asInt())) << name;
        }
    }
}

TEST_F(SpiritsOnServer, eachTypeFightsBesideALeaderWhoHasTheValuesOfItsPage) {
    // Velocity starts at 0, so no lineup may add to it. For the other values the first type sets
    // the number that later types must repeat.
    std::map<std::string, int> addedByLineup{{"velocity", 0}};
    for (const JsonValue types = tableOf("spirit.json"); const auto& [id, type] : types.members()) {
        become("veteran");  // A victory raises the others of the lineup.
        // The same spirit takes on the id of one type after another, always at level 20, so the
        // type is the one thing that differs between the fights.
        change(formatText(R"({"spirit": {"list": {"spirit_v1": {"sid": "%1%", "level": 20}}}})", {id}));
        const JsonValue fight = say(R"(["Guanka.fight", "dungeon_2_2_3", "1", ""])");
        const JsonValue& leader = fight["corps"]["samurai"]["hero_leader"];
        const JsonValue& record = state()["samurai"]["samurai"]["hero_leader"];
        // What the lineup adds is the same whichever spirit is worn.
        for (const char* value : {"hp", "attack", "defense", "velocity"}) {
            const int added = leader[value].asInt() - record[value].asInt();
            // try_emplace stores the difference if the value has no entry yet and otherwise keeps
            // the old one. If the first type adds 120 hp, it is compared with itself, and a later
            // type that adds 121 fails.
            EXPECT_EQ(added, addedByLineup.try_emplace(value, added).first->second) << id << ' ' << value;
        }
        EXPECT_TRUE(leader["spirit"]["skills"]["1"].has(type["skill_1"].textView())) << id;
        EXPECT_EQ(playStage(fight)["win"], 1) << id;
    }
}

}  // namespace
