/*
 * Feeds server replies to the client's managers for drifting, the chess board and super bosses,
 * then asks them what the player would be shown. Replies are merged into shared managers, so what
 * one leaves behind is still there for the next; tests that run through several cases log the
 * manager out between them. The two Board tests need no manager and check plain calculations on
 * paths, moves and chances.
 */
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/Modules/Adventure/Drift/Encounter.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Director.h"
#include "tests/support/Managers.h"
#include "tests/support/Requests.h"

namespace {

struct Adventure : ManagerTest {
    // The base comes first, as it prepares the managers used here. The player becomes uid "7",
    // which the boss tests rely on to tell their own bosses and blows from those of others.
    void SetUp() override {
        ManagerTest::SetUp();
        MDrift::instance()->onUpdateFinished();
        MChess::instance()->onUpdateFinished();
        MSPBoss::instance()->onUpdateFinished();
        reply(R"({"player": {"uid": "7"}})");
    }
    static void reply(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
    // Logs out first, so that nothing of an earlier record for the area is merged into the new
    // one.
    static void drift(const std::string& area) {
        MDrift::instance()->onLogout();
        MDrift::instance()->updateData(
            JsonValue::parse(R"({"piaoliu": {"piaoliu_list": {"drift_1": )" + area + "}}}"));
    }
};

TEST_F(Adventure, anAreaOpensWhenThoseBeforeItAreFinished) {
    drift("{}");
    EXPECT_EQ(MDrift::openAreas(false), MDrift::Ids{"drift_1"});
    // drift_3 is finished too but stays closed, because drift_2 before it is not.
    MDrift::instance()->updateData(JsonValue::parse(
        R"({"piaoliu": {"piaoliu_list": {"drift_1": {"finish_times": 1}, "drift_3": {"finish_times": 1}}}, "pass_area": "drift_1"})"));
    EXPECT_EQ(MDrift::openAreas(false), (MDrift::Ids{"drift_1", "drift_2"}));
    EXPECT_TRUE(MDrift::isPassed("drift_1"));
    EXPECT_FALSE(MDrift::isPassed("drift_2"));
}

TEST_F(Adventure, whatWaitsInASubAreaAndWhatFollows) {
    using enum Encounter::Kind;
    // The first text goes inside the sub-area and the second beside the list of sub-areas, hence
    // its leading comma. Read together, the rows fix the order: a chest goes before a game, a game
    // before the fever, and a boss before the award. The boss shows up at a current_num of 7 but
    // not at 6, and the fever is ready at 200 but not at 199.
    const struct {
        const char *spot, *area;
        Encounter::Kind atEntry, next;
    } cases[] = {
        {R"("current_num": 3)", "", Walk, Walk},
        {R"("chest": "chest_1", "game": {}, "current_num": 3)", R"(, "fever": 200)", Chest, BoxGame},
        {R"("current_num": 6)", R"(, "boss": [{"area": "drift_1_1", "hp": 5}])", Walk, Walk},
        {R"("current_num": 7, "award": 1)", R"(, "boss": [{"area": "drift_1_1", "hp": 5}])", Boss, Boss},
        {R"("current_num": 1, "award": 1)", R"(, "fever": 200)", AreaAward, FeverReady},
        {R"("current_num": 1)", R"(, "fever": 199)", Walk, GoOnLater},
    };
    for (const auto& [spot, area, atEntry, next] : cases) {
        drift(std::string(R"({"area": {"drift_1_1": {)") + spot + "}}" + area + "}");
        EXPECT_EQ(Encounter::atEntry("drift_1", "drift_1_1"), atEntry) << spot;
        EXPECT_EQ(Encounter::next("drift_1", "drift_1_1", 3), next) << spot;
    }
}

TEST_F(Adventure, aChestGoesBeforeACommissionAndThatBeforeASuperBoss) {
    const JsonValue data = JsonValue::parse(R"({"piaoliu": {"spboss": 1, "task": ["a", "b"]}})");
    // The manager takes in the reply before the step is judged, as it does in play, because the
    // step also depends on what the sub-area holds by then.
    const auto met = [](const JsonValue& reply, const char* held) {
        MDrift::instance()->updateData(reply);
        return Encounter::ofStep("drift_1", "drift_1_1", reply, JsonValue::parse(held));
    };
    // A reply with nothing in it still yields something to show, 200 coins.
    EXPECT_EQ(met({}, "[]").award.write(), R"({"coin":200})");
    // "a" is held already, so the first commission not yet held is offered. Once both are held,
    // the super boss gets its turn.
    EXPECT_EQ(met(data, R"(["a"])").task, "b");
    EXPECT_EQ(met(data, R"(["a", "b"])").kind, Encounter::SPBoss);
    // Comes last, since a waiting chest would hide the answers tested above.
    drift(R"({"area": {"drift_1_1": {"chest": "chest_1"}}})");
    EXPECT_EQ(met(data, "[]").kind, Encounter::Chest);
}

TEST(Board, aPathTurnsAndAMoveEndsAtTheFirstRobber) {
    // The first digit of each group is a direction and the other two a count: 1, 3 and 5 cells,
    // ten with the start. From {100, 100} one cell to the right adds 90, three up add 70 each,
    // which gives {190, 310}; five to the left take off 450, which gives -260.
    const std::vector<chess::Cell> path = chess::pathOf({100, 100}, "301,103,205");
    ASSERT_EQ(path.size(), 10u);
    EXPECT_EQ(path[4].place, (Vec2{190, 310}));
    EXPECT_EQ(path[9].place, (Vec2{-260, 310}));
    // A robber stops the move on the way (5) or on its last cell (8), but not on the cell it
    // starts from (3). From 7, six cells would lead to 13 and end at the last cell, 9. A move of 0
    // still goes one cell on.
    const struct {
        int from, cells, robber, stop;
    } cases[] = {{3, 6, 5, 5}, {3, 5, 8, 8}, {3, 2, 3, 5}, {7, 6, 0, 9}, {3, 0, 0, 4}};
    for (const auto& move : cases)
        EXPECT_EQ(
            chess::stopOf(move.from, move.cells, 9, [&](int cell) { return cell == move.robber ? 3 : 5; }),
            move.stop);
}

TEST(Board, theChanceOfTheSpecialPrizeIsCutAndNeverDividesByNothing) {
    const JsonValue box =
        JsonValue::parse(R"({"event_box_special": {"weight": 30}, "event_effect": [{"weight": 70}]})");
    EXPECT_EQ((ChessEvent{box}.chanceOfSpecial()), "30");
    // 40 of 110 is 36.36, cut to 36.3; the call without boxes gave 30 of 100. The extra
    // parentheses keep the macro from splitting its argument at the comma between the braces.
    EXPECT_EQ((ChessEvent{box, JsonValue::object({{"box_num", 10}})}.chanceOfSpecial()), "36.3");
    EXPECT_EQ(ChessEvent{}.chanceOfSpecial(), "0");
}

TEST_F(Adventure, aBoardLaidAnewDropsItsCellsButOnlyWhenItComes) {
    // A step below zero counts as cell 0. Buffs come out in the order of their numbers, 9 before
    // 10, and one that is null is left out.
    reply(R"({"chess": {"chess_list": {"chess_1": {"step": -4, "buff": {"10": 1, "9": 1, "3": null}}}}})");
    EXPECT_EQ(MChess::postionOfChess("chess_1"), 0);
    reply(R"({"chess_refresh": "chess_1"})");
    // The refresh was announced, but this record brings no list of boards, so the old cells must
    // stay even though it is taken as a whole. They go when the board itself arrives with the
    // announcement.
    Module::takeWholeRecord([] { reply(R"({"chess": {"light": 5}})"); });
    EXPECT_EQ(MChess::buffsOfChess("chess_1"), (std::vector{9, 10}));
    reply(R"({"chess_refresh": "chess_1", "chess": {"chess_list": {"chess_1": {"step": 0}}}})");
    EXPECT_TRUE(MChess::buffsOfChess("chess_1").empty());
}

TEST_F(Adventure, onlyALightAwardThatWasNotEarnedRunsOut) {
    reply(R"({"chess": {"light_all": 400, "light_history": {"award1": 0, "award2": 1}}})");
    setNow("2026-1-7 23:59:59");  // The third day of a period.
    EXPECT_EQ(MChess::lightAward(1).status, MChess::LightAward::Running);
    EXPECT_FLOAT_EQ(MChess::shareOfLight(0.4f), 0.7f);
    // One second later the period is over. The award with 0 in its history runs out, while the one
    // with 1 stays earned.
    setNow("2026-1-8 0:00:00");
    EXPECT_EQ(MChess::lightAward(1).status, MChess::LightAward::Expired);
    EXPECT_EQ(MChess::lightAward(2).status, MChess::LightAward::Earned);
}

TEST_F(Adventure, theStatusOfASuperBoss) {
    using enum SuperBoss::Status;
    // The flag decides whether the boss is in the fight log. A boss of one's own that is not in it
    // counts as gone, and so does another player's that was not shared. A kill goes before the
    // expiry.
    const struct {
        const char* record;
        bool isReported;
        SuperBoss::Status status;
    } cases[] = {
        {R"("uid": "7")", false, Gone},
        {R"("uid": "7")", true, Untouched},
        {R"("uid": "7", "user": [{"uid": "8"}])", true, OwnFought},
        {R"("uid": "8")", true, Gone},
        {R"("uid": "8", "is_share": 1, "user": [{"uid": "8"}])", false, Calling},
        {R"("uid": "8", "is_share": 1, "user": [{"uid": "8"}, {"uid": "7"}])", true, Helped},
        {R"("uid": "8", "is_share": 1, "status": 1)", false, Gone},
        {R"("uid": "8", "is_share": 1, "status": 1, "expired_time": 1)", true, Killed},
        {R"("uid": "7", "expired_time": 1)", true, Escaped},
    };
    for (const auto& [record, isReported, status] : cases) {
        MSPBoss::instance()->onLogout();
        // The far expiry comes before the case's own text, so a row that sets expired_time again
        // replaces it.
        reply(std::string(R"({"spbosspool": {"b": {"expired_time": 4000000000, )") + record +
              R"(}}, "spboss": {"fight_log": )" + (isReported ? R"(["b"])" : "[]") + "}}");
        EXPECT_EQ(SuperBoss::of("b").status(), status) << record;
    }
}

TEST_F(Adventure, aBossThatWasLetGoStaysSoUntilOneOfItsIdIsAtLarge) {
    Director director;
    std::string log;
    Requests requests(log);
    const auto pool = [](const char* expiry) {
        reply(std::string(
                  R"({"spboss": {"fight_log": ["b"]}, "spbosspool": {"b": {"uid": "7", "expired_time": )") +
              expiry + "}}}");
        return SuperBoss::of("b").status();
    };
    EXPECT_EQ(pool("1"), SuperBoss::Escaped);
    MSPBoss::letGo("b");
    EXPECT_EQ(pool("1"), SuperBoss::Gone);
    // Being at large again clears the mark left by letGo, so the next expiry counts as an escape
    // once more.
    EXPECT_EQ(pool("4000000000"), SuperBoss::Untouched);
    EXPECT_EQ(pool("1"), SuperBoss::Escaped);
    MNetwork::instance()->onLogout();
}

TEST_F(Adventure, aReportWhoseBossTheServerHasDroppedIsNoRow) {
    // "gone" stands in both lists but its pool entry is null, so neither tab may show it. The hit
    // points and the damage are larger than a 32-bit number can hold.
    reply(R"({"spboss": {"fight_log": ["gone", "b"]}, "spboss_world": ["gone", "b"],
        "spbosspool": {"gone": null, "b": {"boss_type": "1", "boss_hp": 3200000000,
                                           "user": [{"uid": "7", "fight_hp": 300000000000}]}}})");
    for (const int tab : {MSPBoss::OwnReports, MSPBoss::WorldReports})
        EXPECT_EQ(MSPBoss::reports(tab), std::vector<std::string>{"b"});
    EXPECT_EQ(SuperBoss::of("b").hp(), 3200000000);
    EXPECT_EQ(SuperBoss::of("b").attackers()[0].damage, 300000000000);
    EXPECT_EQ(SuperBoss::of("b").SPGain(), 1500000000);
}

TEST_F(Adventure, aKillIsSharedOutByDamageTimeAndLastBlow) {
    // The attackers come back sorted by damage, 4000, 3600, 2050, though the reply names the
    // player's own row first. The kill took 1600 - 1000 = 600 seconds.
    reply(R"({"spboss": {"fight_log": ["b"]}, "spbosspool": {"b": {"uid": "7", "boss_type": "1", "boss_lv": 1,
        "status": 1, "add_time": 1000, "dead_time": 1600, "award": {"coin": 1}, "user": [
        {"uid": "7", "fight_hp": 2050, "last_fight": 1}, {"uid": "8", "fight_hp": 4000}, {"uid": "9", "fight_hp": 3600}]}}})");
    const SuperBoss boss = SuperBoss::of("b");
    std::string combos;
    for (const SuperBoss::Attacker& attacker : boss.attackers())
        combos += attacker.uid + ':' + std::to_string(attacker.combo) + ' ';
    EXPECT_EQ(combos, "8:1 9:2 7:1 ");
    EXPECT_EQ(boss.SPGain(), 11);
    EXPECT_EQ(boss.killAward().extra["money"], 60) << "to the second";
    EXPECT_FALSE(boss.killAward().constant.isNull());
    EXPECT_TRUE(boss.hasBPAward());
}

TEST_F(Adventure, whatWasSpentOnAGoodWhoseTimeIsOverStillCounts) {
    reply(
        R"({"spboss_shop": {"1": {"a": {"cost": 50, "expired_time": ["2015-1-1", "2015-1-2"]}, "b": {"cost": 7}}},
        "spboss": {"shop": {"list": {"1": {"a": 2, "b": 1}}}}})");
    // "a" ended in 2015 and is no longer offered, yet its two purchases count: 2 * 50 + 7 = 107.
    EXPECT_EQ(MSPBoss::goods(1).size(), 1u);
    EXPECT_EQ(MSPBoss::costOfSPCoin(), 107);
}

}  // namespace
