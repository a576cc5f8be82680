#include "tests/support/Server.h"

using namespace standin;

namespace {

struct AdventureServer : ServerTest {
    const JsonValue& state() const { return players.all()["1"]["state"]; }
    const JsonValue& area() const { return state()["piaoliu"]["piaoliu_list"]["drift_2"]; }

    // Does whatever waits in the sub-area, or else takes a step.
    void goOn(const std::string& part) {
        const JsonValue spot = area()["area"][part];
        // Refilled before each move, so that a long run does not stop for want of either.
        change(R"({"player": {"pl": {"num": 60}, "sp": {"num": 120}}})");
        if (!spot["chest"].textView().empty())
            return void(ask({"Piaoliu.open_chest", "drift_2", part, "energy"}));
        if (spot["award"].toBool()) return void(ask({"Piaoliu.get_area_award", "drift_2", part}));
        if (!spot["game"].isNull()) {
            ask({"Piaoliu.play_game", "drift_2", part});
            return void(ask({"Piaoliu.play_game_end", "drift_2", part}));
        }
        // A text means there was no boss to fight, so a step is taken instead. A fight that did
        // begin has to be closed by the check.
        if (ask({"Piaoliu.fight_boss", "drift_2", part, "1", ""}).isText())
            return void(ask({"Piaoliu.piao", "drift_2", part}));
        ask({"Piaoliu.fight_boss_check"});
    }
};

// Also when the last boss's lair is searched before the others are beaten, and when they flee.
TEST_F(AdventureServer, everyExplorationComesToItsEnd) {
    change(R"({"kept": {"foes": 400}})");
    // Sixteen moves go to each sub-area in turn, from 4 down to 1: moves 0 to 15 to the fourth, 16
    // to 31 to the third, 64 to the fourth again. The limit of 3000 turns a stuck exploration into
    // a failure instead of an endless loop.
    for (int move = 0; move < 3000 && area()["finish_times"].asInt() < 3; ++move)
        goOn("drift_2_" + std::to_string(4 - move / 16 % 4));
    EXPECT_EQ(area()["finish_times"], 3);
}

TEST_F(AdventureServer, aBoxGameGivesOnceHoweverOftenItIsBegun) {
    change(
        R"({"piaoliu": {"piaoliu_list": {"drift_2": {"area": {"drift_2_1": {"game": {"file": "game_1", "game_id": "1"}}}}}}})");
    const JsonValue first = ask({"Piaoliu.play_game", "drift_2", "drift_2_1"});
    // A copy, since state() itself would change along with the second game.
    const JsonValue after = state();
    EXPECT_EQ(ask({"Piaoliu.play_game", "drift_2", "drift_2_1"})["award"], first["award"]);
    EXPECT_EQ(state()["bag"], after["bag"]);
    EXPECT_EQ(state()["player"]["coin"], after["player"]["coin"]);
}

TEST_F(AdventureServer, aBuffOfTheBoardCountsInItsFights) {
    const std::string board = meet(Battle_Pattern::ChessBoss)["chess_id"].asText();
    change(R"({"kept": {"foes": 5000}})");
    const auto attack = [&] {
        return ask({"Chess.fight_chess_boss", board, 1, ""})["corps"]["samurai"]["hero_leader"]["attack"]
            .asInt();
    };
    const int plain = attack();
    change(R"({"chess": {"chess_list": {")" + board +
           R"(": {"buff": {"2": 1}, "2": {"thing": "buff_attack"}}}}})");
    // The buff adds 15 in a hundred, rounded down: 1010 would become 1161.
    EXPECT_EQ(attack(), plain * 115 / 100);
}

TEST_F(AdventureServer, theWeeksRankingPaysByMailAndBeginsAnew) {
    const int mails = state()["inbox"].size();
    // Puts the last visit a week back, so the next request meets a week that has ended.
    change(R"({"spboss": {"point": 999999}, "kept": {"seen": "@-7d"}})");
    ask({"spboss.get_spboss_status"});
    EXPECT_GT(state()["inbox"].size(), mails);
    EXPECT_FALSE(state()["spboss"]["point"].toBool());
    EXPECT_TRUE(calendar::isOpen(state()["sp_piaoliu_time"]["sp_time"]));
}

}  // namespace
