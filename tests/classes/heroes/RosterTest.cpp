/*
 * Follows the player's heroes from the reply that brings them to the lists, prices and warnings
 * that the pages show. Most tests own a few heroes whose keys are chosen so that sorting by key
 * would give a wrong result, then ask for a list and compare the keys. The rules of reckoning and
 * the climbing level bar are tested on their own values.
 */
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwake.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Character/Strengthen/LevelClimb.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "engine/core/Text.h"
#include "platform/linux/ShellStandIn.h"
#include "tests/classes/heroes/HeroTest.h"

namespace {

TEST_F(HeroTest, aReplyChangesOnlyWhatItNamesAndNullTakesAHeroAway) {
    own("a", 4001, R"("level": 7, "equip": {"1": "sword", "2": "mail"})");
    own("b", 4002);
    // The nested equip object is merged too: slot 2 is emptied by the empty text, while slot 1 and
    // the level, which aren't named, stay.
    receive(R"({"samurai": {"max_num": 55, "samurai": {"a": {"equip": {"2": ""}}, "b": null}}})");
    EXPECT_EQ(MHero::myHeros(), Keys{"a"});
    EXPECT_EQ(MHero::levelOfKey("a"), 7);
    EXPECT_EQ(MHero::usedEquipOfKey("a", 1), "sword");
    EXPECT_EQ(MHero::usedEquipOfKey("a", 2), "");
    // A key that no longer exists is answered as free.
    EXPECT_EQ(MHero::statusOfKey("b"), MHero::Free);
    EXPECT_EQ(MHero::maxNum(), 55);
}

TEST_F(HeroTest, theAnalyticsHearOfWhatAHeroGainsButNotOfTheFirstRoster) {
    // Each call builds on the hero that the earlier ones left, so the order of the checks matters.
    // The recorded calls are cleared first, which leaves those of this one change.
    const auto reportOf = [](const std::string& members) {
        ShellStandIn::reset();
        own("a", 4002, members);
        std::string report;
        for (const auto& call : ShellStandIn::calls()) report += call.method + call.arguments.write();
        return report;
    };
    EXPECT_EQ(reportOf(""), "");
    EXPECT_EQ(reportOf(R"("lock": 1)"), "");
    EXPECT_EQ(reportOf(R"("level": 3, "awake_lv": 1)"),
              R"(trackPartnerAdvanced["a","火属性","罗烈",1]trackPartnerLevelUp["a","火属性","罗烈",3])");
    const std::string skill = MHero::skillOfKey("a"), name = MSkill::nameOfId(skill);
    const char* const learned = R"("skill": {"skill": {"name": "%1%", "level": %2%}})";
    // `own` sends level 1 again, after level 3 above, and the fall isn't reported. A skill's first
    // level counts as learning, the second as a rise.
    EXPECT_EQ(reportOf(formatText(learned, {skill, 1})), formatText(R"(trackLearnSkill["a","%1%"])", {name}));
    EXPECT_EQ(reportOf(formatText(learned, {skill, 2})),
              formatText(R"(trackSkillLevelUp["a","%1%",2])", {name}));
}

TEST_F(HeroTest, nothingOfOnePlayersHeroesReachesTheNext) {
    // Everything asked for below is given a value first; otherwise the test would pass without
    // anything being cleared.
    own("a", 4001);
    lineUp(2, {"a"});
    receive(R"({"samurai": {"max_num": 55, "used_num": 1, "default_lineup": 3}})");
    MHero::instance()->setUsedCards({"a"});
    ManagerLists::logOut();
    EXPECT_TRUE(MHero::myHeros().empty());
    EXPECT_EQ(MHero::curNum() + MHero::maxNum() + MFormation::defaultFormation(), 0);
    EXPECT_EQ(MFormation::heroInFormation(2, 0), "");
    EXPECT_FALSE(MHero::isInSelCard("a"));
}

TEST_F(HeroTest, theGuildsTeamHoldsAHeroOnlyWhileThePlayerIsInTheGuild) {
    own("a", 4001);
    lineUp(MFormation::GuildTeam, {"a"});
    // The hero's status already says that it is in use, but a place in the guild's team doesn't
    // count until the player has a clan.
    EXPECT_FALSE(MHero::isCardUsing("a"));
    receive(R"({"player": {"clan": {"clan_id": "9"}}})");
    EXPECT_TRUE(MHero::isCardUsing("a"));
}

TEST_F(HeroTest, theLeaderCardBearsThePlayersNameUnderBothItsIds) {
    EXPECT_EQ(MHero::nameOfId("card_4101"), "甲");
    EXPECT_EQ(MHero::nameOfId("card_ts"), "甲");
    EXPECT_EQ(MHero::hpOfId("card_ts"), MHero::hpOfId("card_4101"));
    // The second id is an alias and must not show up as a hero of its own.
    EXPECT_EQ(std::ranges::count(MHero::allHeros(0, 0), "card_ts"), 0);
}

TEST_F(HeroTest, everyOrderSortsByWhatItsNameSays) {
    // Each figure puts the three in another order than their keys, and than their stars.
    own("a", 5001, R"("level": 2, "awake_lv": 0, "hp": 3, "attack": 1, "defense": 2, "add_time": 1)");
    own("b", 3001, R"("level": 3, "awake_lv": 1, "hp": 1, "attack": 3, "defense": 1, "add_time": 3)");
    own("c", 4001, R"("level": 1, "awake_lv": 2, "hp": 2, "attack": 2, "defense": 3, "add_time": 2)");
    lineUp(1, {"b"});
    // One entry for each order, by its number. A new order needs its entry here, as a missing one
    // would be a null pointer in the comparison.
    const char* const expected[MHero::OrderCount] = {"bac", "acb", "bac", "acb", "acb", "acb", "acb", "abc",
                                                     "bca", "acb", "abc", "cba", "cab", "bac", "bca", "acb",
                                                     "bca", "acb", "acb", "bca", "bac", "cab", "bca"};
    for (int order = 0; order < MHero::OrderCount; ++order) {
        std::string keys;
        for (const std::string& key : MHero::myHeros(MHero::AllHeroes, order)) keys += key;
        EXPECT_EQ(keys, expected[order]) << order << ' ' << MHero::nameOfOrder(order);
    }
}

TEST_F(HeroTest, tiesGoByTypeAndFiltersKeepACareerOrANature) {
    own("a", 4002);                   // Fire, attack.
    own("b", 4001, R"("level": 1)");  // Water, defense.
    own("c", 4001, R"("level": 9)");
    own("d", 4101);
    // All four have the same grade, so the type decides, and between the two of type 4001 the
    // level: the higher one first by default, the lower one first in the rising order.
    EXPECT_EQ(MHero::myHeros(0, MHero::ByDefault), (Keys{"c", "b", "a", "d"}));
    // The third argument leaves out the leader card, "d".
    EXPECT_EQ(MHero::myHeros(0, MHero::GradeAsc, true), (Keys{"b", "c", "a"}));
    EXPECT_EQ(MHero::myHeros(2, MHero::GradeAsc), (Keys{"a", "d"}));
    EXPECT_EQ(MHero::myHeros(6, MHero::GradeAsc), (Keys{"b", "c"}));
    // A filter number past the last one gives an empty list, not the whole roster.
    EXPECT_TRUE(MHero::myHeros(MHero::FilterCount, 0).empty());
    EXPECT_EQ(MHero::trialHeros(9, MHero::CostDesc),
              (Keys{"card_6011", "card_5004", "card_4004", "card_3003"}));
}

TEST_F(HeroTest, aListFollowsTheRosterAndTheTablesFromOneAskingToTheNext) {
    // The same question is put after every change, so a list kept from the last asking would be
    // found out, be it after a new hero, a lost one, other stars in the table or a logout.
    const auto byStars = [] { return MHero::myHeros(MHero::AllHeroes, MHero::GradeDesc); };
    own("a", 3001);
    own("b", 4001);
    EXPECT_EQ(byStars(), (Keys{"b", "a"}));
    own("c", 5001);
    receive(R"({"samurai": {"samurai": {"b": null}}})");
    EXPECT_EQ(byStars(), (Keys{"c", "a"}));
    useTable("samurai_list.json", R"({"card_3001": {"star": 6}, "card_5001": {"star": 1}})");
    EXPECT_EQ(byStars(), (Keys{"a", "c"}));
    ManagerLists::logOut();
    EXPECT_EQ(byStars(), Keys{});
}

TEST_F(HeroTest, oneTapPicksOnlyFreeSmallCardsAndCatsTheMainCardsNatureFirst) {
    // The keys run against the wanted order, so sorting by key can't pass.
    own("main", 1003);
    own("a_cat", 9207);
    own("a_hero_of_a_newer_table", 9999);
    own("b_own_cat", 9211);
    own("c_two_stars", 2001);
    own("d_one_star", 1002);
    own("e_own_nature", 2002);
    own("f_rare", 3004);
    own("g_locked", 1003, R"("lock": 1)");
    own("h_away", 1003, R"("search": 1)");
    own("i_fighting", 1003);
    lineUp(0, {"i_fighting"});
    // Ordinary cards come before cats, and the main card's nature leads within both. Among the
    // others one star goes before two. The main card itself, a type missing from the table, and
    // rare, locked, exploring or fighting heroes are left out.
    EXPECT_EQ(MHero::getOneKeySelArray(MHero::Fire, "main"),
              (Keys{"e_own_nature", "d_one_star", "c_two_stars", "b_own_cat", "a_cat"}));
}

TEST_F(HeroTest, anExpeditionTakesTheStrongestOfEachTypeLockedOrNot) {
    own("a", 4001, R"("strength": 5)");
    own("b", 4001, R"("strength": 9, "lock": 1)");
    own("c", 4002, R"("strength": 7)");
    own("cat", 9204, R"("strength": 99)");
    own("e", 4003, R"("strength": 0)");
    // "b" stands for its type with 9 against 5, in spite of its lock. The cat is left out for all
    // its 99, and so is "e", which has no strength.
    EXPECT_EQ(MHero::get_tansuo_CCArrayOf_myheros(), (Keys{"b", "c"}));
}

TEST_F(HeroTest, awakeMaterialsAreFreeCopiesThenDogsOfTheSameGrade) {
    own("hero", 4002);
    // With no material at hand the hero isn't offered for awakening.
    EXPECT_TRUE(MHero::awakeHeros(0, 0).empty());
    own("a_any_dog", 9345);
    own("b_own_dog", 9341, R"("lock": 1)");
    own("c_awakened", 4002, R"("awake_lv": 1)");
    own("d_raised", 4002, R"("level": 9)");
    own("e_fresh", 4002);
    own("locked", 4002, R"("lock": 1)");
    own("at_its_cap", 4002, R"("awake_lv": 3)");
    own("other_nature", 9342);
    own("other_grade", 9351);
    // Copies are spent in the order of what would be lost: untouched, raised, awakened. Dogs
    // follow, that of the hero's own nature first. A lock keeps a copy out but not a dog, and a
    // copy at its cap is no material either.
    EXPECT_EQ(MHero::awakeMaterials("hero"),
              (Keys{"e_fresh", "d_raised", "c_awakened", "b_own_dog", "a_any_dog"}));
    EXPECT_EQ(std::ranges::count(MHero::awakeHeros(0, 0), "hero"), 1);
    EXPECT_FALSE(MHero::canAwake("at_its_cap"));
}

TEST_F(HeroTest, anAwakeningWarnsOfTheGreatestWaste) {
    struct Case {
        int awake, materialAwake, materialLevel, gained;
        const char* warning;
    };
    // An awakening gives one level plus those of the material, up to a cap of 3: 1 + 1 + 1 reaches
    // 3 and gains 2, while 2 + 1 + 2 gains just 1 and wastes the rest. Lost awakenings are warned
    // of before lost strengthening, as the second case shows with its material of level 9.
    for (const auto& [awake, materialAwake, materialLevel, gained, warning] : {
             Case{2, 2, 1, 1, "当前素材超过上限的觉醒等级不保留，是否继续?"},
             {1, 1, 9, 2, "当前素材已进行过觉醒，是否继续?"},
             {2, 0, 6, 1, "当前素材已经进行过强化，是否继续?"},
             {2, 0, 5, 1, nullptr},
         }) {
        own("hero", 4002, formatText(R"("level": 5, "awake_lv": %1%)", {awake}));
        own("copy", 4002, formatText(R"("level": %1%, "awake_lv": %2%)", {materialLevel, materialAwake}));
        EXPECT_STREQ(VHeroAwake::warningOf("hero", "copy"), warning);
        EXPECT_EQ(MHero::awakeningOf("hero", "copy").awakeLevels, gained);
    }
}

TEST(HeroRules, sumsAreRoundedAsTheServerDoes) {
    using namespace heroRules;
    const auto json = [](const char* text) { return JsonValue::parse(text); };
    const JsonValue type =
        json(R"({"star": 3, "hp": 100, "hp_growth": 10, "max_lv": 50, "awake_max_lv": 2})");
    EXPECT_EQ(topValue(type, 100, 10), 788);
    EXPECT_EQ(potentialCap(type, json(R"({"max_lv": 50})"), growingValues[0]), 207);
    EXPECT_EQ(providedExp(type, 101, true), 2564);
    // A base_exp in the table, even as text, replaces the reckoning from the stars.
    EXPECT_EQ(providedExp(json(R"({"star": 3, "base_exp": "10"})"), 101, true), 13);
    EXPECT_EQ(strengthenFee(3, 1), 350);
    EXPECT_EQ(spiritBonus(10, true), 11);
    // A price of "0" means that none is set, so the stars and the level decide. A set price is
    // taken as it stands and must keep all its digits, which a float couldn't hold.
    EXPECT_EQ(sellPrice(json(R"({"star": 2, "sell_coin": "0"})"), json(R"({"level": 11})")), 5100);
    EXPECT_EQ(sellPrice(json(R"({"star": 2, "sell_coin": 1234567890})"), {}), 1'234'567'890);
    EXPECT_EQ(sellStones(json(R"({"star": 4})"), json(R"({"awake_lv": 2})")), 30);
    // A card with a price of its own gives no stones.
    EXPECT_EQ(sellStones(json(R"({"star": 4, "sell_coin": "5"})"), json(R"({"awake_lv": 2})")), 0);

    struct Case {
        int hp, attack, defense, potions, beads;
    };
    // Beads go by 50 hp, begun ones included: 51 needs 2 and 1999 needs 40. The number of potions
    // takes the three gains together: 2000 hp alone makes 2, but with 1000 attack and 600 defense
    // it is 8.
    for (const auto& [hp, attack, defense, potions, beads] : {Case{0, 0, 0, 1, 0},
                                                              {51, 0, 0, 1, 2},
                                                              {1999, 0, 0, 1, 40},
                                                              {2000, 0, 0, 2, 40},
                                                              {1000, 500, 300, 2, 20},
                                                              {2000, 1000, 600, 8, 40}}) {
        const JsonValue hero =
            JsonValue::object({{"extra_hp", hp}, {"extra_attack", attack}, {"extra_defense", defense}});
        EXPECT_EQ(potionsOfOneUse(hero), potions) << hp;
        EXPECT_EQ(beadsToEraseAll(hero), beads) << hp;
    }
}

TEST_F(HeroTest, theBarClimbsLevelByLevelAndStopsAtTheCap) {
    // exp_a is the total needed to reach a level, so the way from level 3 to 4 is 700 - 300 = 400
    // long.
    useTable("character_exp.json",
             R"({"1": {"exp_a": "0"}, "2": {"exp_a": "100"}, "3": {"exp_a": "300"}, "4": {"exp_a": "700"}})");
    // A step is written as level, filled share and what is left over.
    const auto climbTo = [](int exp) {
        std::string words;
        for (const auto& step : LevelClimb{.level = 1, .cap = 4, .exp = 50}.stepsTo(exp))
            words += formatPrintf("%d:%.2f:%d ", {step.level, step.share, step.left});
        return words;
    };
    EXPECT_EQ(climbTo(50), "");
    EXPECT_EQ(climbTo(75), "1:0.75:0 ");
    // 400 passes 100 and 300 with 300 and 100 left, and the last 100 fill a quarter of the 400 up
    // to level 4.
    EXPECT_EQ(climbTo(400), "2:1.00:300 3:1.00:100 3:0.25:0 ");
    // At the cap of 4 the climb ends, with 8300 left unused.
    EXPECT_EQ(climbTo(9000), "2:1.00:8900 3:1.00:8700 4:1.00:8300 ");
    const LevelClimb beyondTheTable{.level = 9, .cap = 20};
    // Levels without a row in the table give an empty bar and no steps.
    EXPECT_EQ(beyondTheTable.shareWith(5), 0);
    EXPECT_TRUE(beyondTheTable.stepsTo(5).empty());
}

}  // namespace
