// What the competitions' managers work out, without a screen.
#include "Classes/Battle/BattleKind.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Competition/Arena/ArenaRules.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Duels/DuelLog.h"
#include "Classes/Modules/Competition/RankList/MRankList.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Widgets/Heroes/HeroFacts.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/core/Text.h"
#include "libs/richtext/RichText.h"
#include "tests/support/Game.h"
#include "tests/support/Managers.h"
#include "tests/support/Tables.h"

namespace {

// Fixture for tests that need the real tables. The clock is fixed at 10:30 so that every moment
// counted from it, such as a cooldown or an occupation, is the same on each run; merge() hands
// data to the managers by the way a server reply takes.
class Competition : public ManagerTest {
protected:
    Competition() { loadAllTables(), setNow("2026-1-5 10:30:00"); }
    static void merge(const std::string& data) { ManagerLists::merge(JsonValue::parse(data)); }
};

TEST(ArenaRules, scorePricesAndPurses) {
    // Ranks are picked at the edges of the bands, where the slope changes. From 11 to 20 the score
    // falls by 72 over nine ranks, 8 a rank on average, while the step from 20 to 21 costs only 2.
    // No rank, 0, and the first one past 10000 both score nothing.
    for (auto [rank, score] : {std::pair{0, 0},
                               {1, 500},
                               {3, 400},
                               {4, 390},
                               {11, 322},
                               {20, 250},
                               {21, 248},
                               {51, 203},
                               {101, 149},
                               {201, 104},
                               {501, 74},
                               {1001, 49},
                               {10000, 5},
                               {10001, 0}})
        EXPECT_EQ(arenaRules::scoreOfRank(rank), score) << rank;
    // The price is a step function of the purchases made: up to 4 cost 50, 5 to 8 cost 100, and 9
    // costs 200. A negative count is priced like the first purchase.
    for (auto [n, price] : {std::pair{-3, 50}, {4, 50}, {5, 100}, {8, 100}, {9, 200}})
        EXPECT_EQ(arenaRules::costOfBuy(n), price) << n;
    EXPECT_EQ(arenaRules::purseOfChallenger(30), (arenaRules::Purse{120000, 4800, 290, 1}));
    // The boss's first two amounts are multiples of the challenger's at the same first argument:
    // three times at 40 (3 x 120000 = 360000) and five times at 250 (600000). The last number
    // stays 5 in both.
    EXPECT_EQ(arenaRules::purseOfBoss(30, 40), (arenaRules::Purse{360000, 14400, 1440, 5}));
    EXPECT_EQ(arenaRules::purseOfBoss(30, 250), (arenaRules::Purse{600000, 24000, 2400, 5}));
}

// A challenge is refused by a reason in words and allowed by null. The three cases fix the order
// of the checks and show that either kind of remaining challenge is enough.
TEST_F(Competition, challengeNeedsOneLeftAndNoCooldown) {
    struct Case {
        int left, usedOfVip, cooldown;
        std::string reason;
    };
    merge(R"({"player": {"guild_gp": 2000}})");
    const int ofVip = MArena::challengesPerDay();
    // The cases use ofVip - 1 as "one left". With 0 a day that would be -1, and the second case
    // would prove nothing.
    ASSERT_GT(ofVip, 0);
    // With no challenge left of either kind the missing count is named although a cooldown of 9
    // seconds is still running, so the count is checked first. One left of the VIP's share is
    // enough when num is 0, and one left in num doesn't help during a cooldown of a single second.
    for (const Case& c :
         {Case{0, ofVip, 9, "剩余次数不足"}, {0, ofVip - 1, 0, ""}, {1, ofVip, 1, "挑战冷却中"}}) {
        merge(formatText(R"({"arena": {"num": %1%, "vip": {"playertimes": %2%}, "cd": %3%}})",
                         {c.left, c.usedOfVip, ServerClock::nowTime() + c.cooldown}));
        // Null can't be compared with a std::string, so "no reason" becomes the empty text of the
        // second case.
        EXPECT_EQ(MArena::whyNotChallenge() ? MArena::whyNotChallenge() : "", c.reason);
    }
}

// Shop data comes as changes: a null removes an entry, an object changes only the fields it names,
// and an entry that isn't mentioned stays. The three merges build on each other, so their order
// matters.
TEST_F(Competition, shopKeepsWhatDidNotChangeAndDropsWhatWent) {
    merge(
        R"({"arena": {"shop": {"9": {"id": "a", "idx": 9}, "10": {"id": "b", "idx": 10}, "2": {"id": "c"}}}})");
    // Held by value, as it was when the player opened it, so the later merges change the shop but
    // not this copy. That lets isOnSale() compare the two.
    const ArenaGoods opened = MArena::goods(ArenaGoods::Rotating).front();
    EXPECT_EQ(opened.id, "b");
    merge(R"({"arena": {"shop": {"2": null, "9": {"is_buy": 1}}}})");
    // Entry 2 is gone by its null, and 9 stays although only its is_buy was sent, which leaves 9
    // and 10.
    EXPECT_EQ(MArena::goods(ArenaGoods::Rotating).size(), 2u);
    EXPECT_TRUE(MArena::isOnSale(opened));
    // The same place now holds other goods. isOnSale() has to compare what is offered there and
    // not just look whether the place is still taken, or the player would buy d while seeing b.
    merge(R"({"arena": {"shop": {"10": {"id": "d"}}}})");
    EXPECT_FALSE(MArena::isOnSale(opened));
}

TEST_F(Competition, logsTellEachEventWithNamesAsWritten) {
    struct Case {
        DuelLog log;
        int type, win, rank;
        std::string text;
    };
    merge(R"({"player": {"name": "甲", "leader_card": "card_5002"}})");
    using enum DuelLog;
    // The old rank is 9 in every event, so rank 9 reads as unchanged and 12 as a change. A defence
    // that held says "unchanged" even with rank 3. Both 0 and 2 appear as a lost fight. A lost
    // attack in the arena and type 5 in the tower give no sentence at all, which is the empty
    // text.
    for (const Case& c : {
             Case{Arena, 1, 1, 9, "就在刚刚，你对a</Imgb>进行挑战，获得胜利，排名不变。"},
             {Arena, 2, 2, 12, "就在刚刚，a</Imgb>对你进行挑战，防守失败，排名变为12名。"},
             {Arena, 1, 0, 9, ""},
             {Trial, 1, 1, 3,
              "就在刚刚，您率领【小九,凌霜】对a</Imgb>的【山君】进行挑战，获得胜利，排名变为3名。"},
             {Trial, 2, 1, 3, "就在刚刚，a</Imgb>率领【山君】对您进行挑战，防守成功，排名不变。"},
             {Tower, 2, 0, 9, "您占领的7层受到a</Imgb>玩家的掠夺，防守失败，损失：威望72，钻石5."},
             {Tower, 3, 2, 9, "您在掠夺7层失败，再接再厉。"},
             {Tower, 4, 1, 9, "就在刚刚，您挑战7层的层主a</Imgb>成功，成为7层的层主，获得层主奖励"},
             {Tower, 5, 1, 9, ""},
         }) {
        // The name contains what looks like a closing tag, and the third own place is empty: the
        // sentence has to list two heroes without a trailing comma. The time is now, which gives
        // the "just now" at the start.
        const JsonValue event = JsonValue::parse(formatText(
            R"({"type": %1%, "win": %2%, "rank": %3%, "old_rank": 9, "t": %4%, "name": "a</Imgb>", "floor": 7,
                "param": {"prestige": 72, "gold": 5}, "self_samurais": {"1": "card_5001", "2": "card_5012", "3": ""},
                "enemy_samurais": {"3": "card_5002"}})",
            {c.type, c.win, c.rank, ServerClock::nowTime()}));
        // The sentence goes through the rich text parser and only the visible pieces are joined. A
        // name that was put in raw would be taken for markup here and be missing from the result.
        std::string shown;
        for (const RichText::Segment& piece : RichText::textAnalysis(sentenceOf(c.log, event)))
            shown += piece.text;
        EXPECT_EQ(shown, c.text);
    }
}

// Places count from 0, and the leader is a place, not a hero. Whatever placed() does, the leader's
// place must hold a hero as long as there is one.
TEST(TrialRules, placingSwapsAndKeepsALeader) {
    using trialRules::Lineup;
    struct Case {
        Lineup before;
        int slot;
        const char* hero;
        Lineup after;
    };
    // In the first case b moves from 1 to 3 and d, who stood there, goes to 1. In the second, 3
    // was empty, so 1 becomes empty; the leader was at 1 and falls to 0, the first place taken. An
    // empty hero clears a place. When the last one goes the leader stays as it was, and place 7
    // doesn't exist, so nothing changes.
    for (const Case& c : {Case{{{"a", "b", "", "d"}, 0}, 3, "b", {{"a", "d", "", "b"}, 0}},
                          {{{"a", "b"}, 1}, 3, "b", {{"a", "", "", "b"}, 0}},
                          {{{"a", "", "c"}, 0}, 0, "", {{"", "", "c"}, 2}},
                          {{{"", "b"}, 1}, 1, "", {{}, 1}},
                          {{{"a"}, 0}, 7, "b", {{"a"}, 0}}})
        EXPECT_EQ(trialRules::placed(c.before, c.slot, c.hero), c.after) << c.slot << c.hero;
}

TEST_F(Competition, trialForgetsDroppedSlotsAndBoastsInBattleOrder) {
    merge(R"({"player": {"name": "</Red甲>乙"}})");
    // The hurt record brings a lineup of its own, apart from the current one. The boast has to use
    // that, since the player may have changed heroes after the fight.
    MTrialArena::instance()->updateData(
        JsonValue::parse(R"({"trialarena": {"lineup": {"list": {"1": "a", "2": "b"}},
        "spboss_hurt": {"11": {"num": 1500000000, "lineup": {"1": "card_5001", "2": "card_5012"}}}}})"));
    // The list replaces the old one instead of being merged into it: place 2 isn't mentioned and
    // so is empty now. The record of the boss isn't mentioned either, yet it has to stay for the
    // boast below.
    MTrialArena::instance()->updateData(
        JsonValue::parse(R"({"trialarena": {"lineup": {"list": {"1": "a"}}}})"));
    EXPECT_EQ(MTrialArena::countOfHeros(), 1);
    EXPECT_EQ(MTrialArena::boastOf(MTrialArena::SPTab, "11"),
              "</Red甲>乙 在体验馆中使用【小九, 凌霜】，挑战 赤鬼王 漂流BOSS，总共造成了1500000000伤害");
}

TEST(TowerRules, eachValueOfARuleNeedsAHeroOfItsOwn) {
    // nobody is an empty place with default values. It must never count for a rule, not even for
    // one that asks for the value 0.
    const towerRules::Entrant runner{"r", 3, 0, 4}, healer{"h", 4, 1, 4}, nobody;
    struct Case {
        const char *type, *values;
        std::vector<towerRules::Entrant> lineup;
        bool isKept;
    };
    // "3,3" needs two heroes with a 3, and one can't serve twice. For types 1 and 4 a matching
    // hero in the fourth place doesn't help, while for type 3 five matching heroes pass and four
    // with an empty place fail. The order of the names in "h,r" is free, and an empty type is no
    // rule, so even an empty lineup keeps it.
    for (const Case& c : {Case{"1", "3,3", {runner, healer, runner}, true},
                          {"1", "3,3", {runner, healer, healer, runner}, false},
                          {"2", "0", {nobody, healer}, false},
                          {"3", "4", {runner, runner, runner, healer, healer}, true},
                          {"3", "4", {runner, runner, runner, healer, nobody}, false},
                          {"4", "h,r", {runner, healer}, true},
                          {"4", "h", {runner, nobody, nobody, healer}, false},
                          {"", "", {}, true}})
        EXPECT_EQ(towerRules::keeps(JsonValue::object({{"type", c.type}, {"icon", c.values}}), c.lineup),
                  c.isKept)
            << c.type << ' ' << c.values;
    EXPECT_EQ(towerRules::guildBonus(30, 20), 4);
    EXPECT_EQ(towerRules::guildBonus(33, 20), 5);
    // 7.2 times the argument. The result is beyond 32 bits, so the sum has to be made in a wider
    // type.
    EXPECT_EQ(towerRules::loot(1'500'000'000), 10'800'000'000);
}

TEST_F(Competition, towerHours) {
    struct Case {
        const char* clock;
        bool climbs, robs;
        long lastHalfHour;
        int piledSteps;
    };
    // The limits belong to the hours: climbing runs from 8:00:00 to 22:00:00 and robbing from
    // 22:00:00 to 0:00:00, so at 22:00:00 both are open. The seconds left are told only within the
    // last half hour, from 1799 at 21:30:01 down to 0. Floor 1 gives 5 prestige a step: 15 at
    // 21:30, 30 at 22:00 and 360 for the 72 steps in the morning.
    for (const Case& c : {Case{"7:59:59", false, false, 0, 72},
                          {"8:00:00", true, false, 0, 0},
                          {"21:30:00", true, false, 0, 3},
                          {"21:30:01", true, false, 1799, 3},
                          {"22:00:00", true, true, 0, 6},
                          {"22:00:01", false, true, 0, 6},
                          {"0:00:00", false, true, 0, 72},
                          {"0:00:01", false, false, 0, 72}}) {
        SCOPED_TRACE(c.clock);
        setNow(std::string("2026-1-5 ") + c.clock);
        EXPECT_EQ(MTower::is_tower_can_battle(), c.climbs);
        EXPECT_EQ(MTower::isTowerRobbedTime(), c.robs);
        EXPECT_EQ(MTower::is_tower_can_battle_remained_time(), c.lastHalfHour);
        EXPECT_EQ(MTower::get_can_rob_award_prestige_by_floor(1), c.piledSteps * 5);
    }
}

TEST_F(Competition, floorsAreWhatTheirLordsAndTheHourMakeThem) {
    // Floor 4 was taken exactly 600 seconds ago and floor 5 a second later, which is the edge of
    // the new lord's protection. Floor 3 has no lord in the list and is free, and 6 lies above the
    // 5 floors climbed.
    merge(formatText(R"({"tower": {"climb_floor": 5, "occupy_floor": 2, "have_boss": 0}, "tower_list": {
        "4": {"_id": "a", "occupy_time": %1%}, "5": {"_id": "b", "occupy_time": %2%}, "6": {"_id": "c"}}})",
                     {ServerClock::nowTime() - 600, ServerClock::nowTime() - 599}));
    const auto states = [] {
        std::vector<MTower::FloorState> all;
        for (int floor = 2; floor <= 6; ++floor) all.push_back(MTower::stateOf(floor));
        return all;
    };
    using enum MTower::FloorState;
    EXPECT_EQ(states(), (std::vector{Own, Free, Held, Protected, Guarded}));
    // Robbing hours. The occupation of floor 5 is also more than twelve hours old by now, so its
    // protection has ended and both floors can be robbed.
    setNow("2026-1-5 23:00:00");
    EXPECT_EQ(states(), (std::vector{Own, Free, Robbable, Robbable, Guarded}));
    EXPECT_EQ(MTower::costOfChannel(12), 7);
    merge(R"({"tower": {"have_boss": 1, "occupy_floor": -1}})");
    // Before, the 5 climbed floors were taken off, 12 - 5 = 7. With have_boss at 1 they no longer
    // count, so the full 12 is due and even floor 1 is guarded. An occupied floor of -1 is read as
    // none, 0.
    EXPECT_EQ(MTower::costOfChannel(12), 12);
    EXPECT_EQ(MTower::stateOf(1), Guarded);
    EXPECT_EQ(MTower::get_occupy_floor(), 0);
}

TEST(Rankings, rowsAreNumberedAroundThePlayer) {
    // The list starts four places above the player but never before 1: rank 120 begins at 116,
    // rank 6 at 2, and both rank 3 and no rank at all begin at 1.
    for (auto [own, first] : {std::pair{0, 1}, {3, 1}, {6, 2}, {120, 116}}) {
        JsonValue data = JsonValue::parse(
            R"({"guanka_rank_list_repairmy": ["a", "b"], "guanka_rank_listmy": {"a": "10423"}})");
        data.set("my_guanka_rank", own);
        const MRankList::Rows rows = MRankList::rowsOf(MRankList::Stages, MRankList::My, data);
        ASSERT_EQ(rows.size(), 2u);
        // The last digit of "10423" is the number of stars and the rest names the stage. Player b
        // has no entry, which gives an empty stage and no stars instead of dropping the row.
        EXPECT_EQ(std::tuple(rows[0].rank, rows[0].stageSequence, rows[0].stars),
                  std::tuple(first, "1042", 3));
        EXPECT_EQ(std::tuple(rows[1].rank, rows[1].stageSequence, rows[1].stars),
                  std::tuple(first + 1, "", 0));
    }
}

TEST_F(Competition, spiritOfTheHerosNatureAddsATenthToAllThatIsWorn) {
    JsonValue info = JsonValue::parse(
        R"({"samurai": {"k": {"sid": "card_5001"}}, "equip": {"e": {"hp": 100, "attack": 50}},
        "spirit": {"list": {"other": {"equip": "x", "hp": 900}, "s": {"equip": "k", "nature": 2, "hp": 1}}}})");
    // Equipment and the spirit worn by k add up to 101 hp; a tenth more is 111.1, rounded up to
    // 112. Attack goes from 50 to 55. The spirit with 900 hp is worn by x and must not count.
    EXPECT_EQ(HeroFacts::ofInfo(info, "k").bonuses, (std::array{112, 55, 0, 0, 0}));
    info.edit("spirit").edit("list").edit("s").set("nature", 1);
    EXPECT_EQ(HeroFacts::ofInfo(info, "k").bonuses, (std::array{101, 50, 0, 0, 0}));
}

// Two lineups with one hero each, and the second is the default. A page that took the first
// lineup, or the default where another belongs, would show the wrong hero.
struct BeforeADuel : GameTest {
    BeforeADuel() {
        loadAllTables();
        ManagerLists::merge(JsonValue::parse(R"({"samurai": {"default_lineup": 2,
            "samurai": {"fire": {"sid": "card_5012"}, "light": {"sid": "card_5019"}},
            "lineup": {"1": {"list": {"1": "fire"}}, "2": {"list": {"1": "light"}}}}})"));
    }
};

TEST_F(BeforeADuel, theLeadersSkillIsThatOfTheTrialLineup) {
    // The trial has a lineup of its own, whose leader is in neither of the two above, so the skill
    // text can only come from here.
    MTrialArena::instance()->updateData(
        JsonValue::parse(R"({"trialarena": {"lineup": {"leader": 2, "list": {"2": "card_6001"}}}})"));
    MLevel::showAttack({&MTrialArena::Duel, JsonValue::parse(R"({"rank": 3})")});
    pass(1);
    EXPECT_TRUE(seen("全体队友的攻击与生命上限提高18%。"));
}

TEST_F(BeforeADuel, aLordsRuleIsHeldAgainstTheLineupThatIsShown) {
    MLevel::showAttack({&MTower::LordFight, JsonValue::parse(R"({"floor": 14, "rule": "7"})")});
    // Time has to pass before each look: a blinking mark is caught while it is partly faded, and a
    // steady one keeps its full opacity of 255.
    const auto blinks = [&] {
        pass(1.25);
        return seen("m_pNodeRule")->child(1)->opacity() < 255;
    };
    EXPECT_FALSE(blinks());
    // From the default lineup 2 with light to lineup 1 with fire, and back again below. The rule
    // has to be judged anew at each change, not once when the page opens.
    tap(seen("m_pButtonLeft"));
    EXPECT_TRUE(blinks());
    tap(seen("m_pButtonRight"));
    EXPECT_FALSE(blinks());
}

}  // namespace
