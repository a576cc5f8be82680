/*
 * Checks the rules of line-ups, skills and monster groups against small tables written by the
 * tests themselves, so that the expected figures can be worked out by hand. Most tests ask the
 * managers directly after a merged reply; one catches the outgoing requests instead and compares
 * the commands in them.
 */
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "tests/classes/heroes/HeroTest.h"
#include "tests/support/Requests.h"

namespace {

TEST_F(HeroTest, aTitleReplacesTheOldOneWhileEnhancementsMerge) {
    receive(
        R"({"samurai": {"lineup_title": {"1": {"hp": 9, "attack": 4}}, "lineup_enhance": {"1": {"hp": 9, "attack": 4}}}})");
    receive(R"({"samurai": {"lineup_title": {"1": {"hp": 5}}, "lineup_enhance": {"1": {"hp": 5}}}})");
    // The second title names no attack, so the 4 of the first is gone with it, while the
    // enhancement keeps its 4 beside the new hp.
    EXPECT_EQ(MFormation::attackOfTitle(0), 0);
    EXPECT_EQ(MFormation::attackOfFormation(0), 4);
    EXPECT_EQ(MFormation::leaderOfTeam(0), -1);
    EXPECT_EQ(MFormation::leader(), "");
}

// The team may cost 25, and the keys tell the costs: 5 + 12 + 3 = 20 stand in slots 0 to 2, and
// slot 3 is empty. A hero put on a taken slot frees the cost of the one who stood there.
TEST_F(HeroTest, whoMayTakeASlot) {
    useTable("user_exp.json", R"({"1": {"cost": 25}})");
    own("five", 3001);
    own("twelve", 5001);
    own("three", 2001);
    lineUp(0, {"five", "twelve", "three"});
    own("twin", 3001, R"("search": 1)");
    own("eight", 4001);
    own("away", 1001, R"("search": 1)");
    own("dear", 5002);
    struct Case {
        const char* key;
        int slot;
        MFormation::Placement placement;
    };
    // "eight" in the place of "three" makes 5 + 12 + 8 = 25, which is still allowed, but 28 in the
    // empty slot. "twin" is exploring too, yet slot 3 reports the type it shares with "five", so
    // that reason goes before Exploring.
    for (const auto& [key, slot, placement] : {
             Case{"five", 0, MFormation::InThisSlot},
             {"five", 3, MFormation::InOtherSlot},
             {"twin", 3, MFormation::SameTypeInTeam},
             {"twin", 0, MFormation::MayTake},
             {"away", 3, MFormation::Exploring},
             {"eight", 2, MFormation::MayTake},  // 25 exactly.
             {"eight", 3, MFormation::TooCostly},
             {"dear", 0, MFormation::TooCostly},
         })
        EXPECT_EQ(MFormation::canTakePlace(0, slot, key), placement) << key << " into " << slot;
    // Of the heroes left over, one shares a type with the team, one is away and two cost too much.
    // The second hero of cost 5 brings the team to exactly 25.
    EXPECT_FALSE(MFormation::canJoinMore(0));
    own("another five", 3002);
    EXPECT_TRUE(MFormation::canJoinMore(0));
}

TEST_F(HeroTest, commandsCountTeamsAndSlotsFromOneAndTellOfLessons) {
    std::string log;
    Requests requests(log);
    MHero& heroes = *MHero::instance();
    MFormation& lineups = *MFormation::instance();
    for (const char* key : {"x", "y"}) own(key, 1001);
    // The chosen cards lie in slots 4 and 2, put in out of order and with gaps. The command must
    // still list them by slot and without holes, as ["x","y"].
    heroes.setUsedCard(4, "y");
    heroes.setUsedCard(2, "x");
    const auto guide = [](const char* state) {
        receive(std::string(R"({"player": {"guide": )") + state + "}}");
    };
    // The cases share one player, and what `guide` merges stays. Those without a lesson therefore
    // come first; in the last three the lesson adds a 1 at the end of the command. An empty hero
    // key turns a change of the line-up into a removal.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { lineups.setDefault(2); }, R"(["Zerizur.set_default_lineup",3])"},
        {[&] { lineups.setLeader(2, 0); }, R"(["Zerizur.set_lineup_leader","3",1])"},
        {[&] { lineups.autoLineup(0, -1, ""); }, R"(["Zerizur.auto_lineup","1",0,""])"},
        {[&] { lineups.didSelectHero(4, 0, ""); }, R"(["Zerizur.remove_from_lineup","5","1"])"},
        {[&] { lineups.didSelectHero(0, 3, "x"); }, R"(["Zerizur.change_lineup","1","4","x"])"},
        {[&] { heroes.startStren({}); }, R"(["Zerizur.strengthen","",["x","y"]])"},
        {[&] { heroes.awake("x", "y", {}); }, R"(["Zerizur.awake","x","y"])"},
        {[&] { heroes.requestLock("x", MHero::Locked, {}); }, R"(["samurai.lock","x",1])"},
        {[&] { MSkill::instance()->upGrade("x", MHero::TalentTwo); },
         R"(["Zerizur.upgrade_skill","x","talent_two"])"},
        {[&] { guide(R"({"step": 3})"), lineups.didSelectHero(0, 3, "x"); },
         R"(["Zerizur.change_lineup","1","4","x",1])"},
        {[&] { guide(R"({"pemoki_step": {"hero_strength_start": 1}})"), heroes.startStren({}); },
         R"(["Zerizur.strengthen","",["x","y"],1])"},
        {[&] { guide(R"({"pemoki_step": {"boss": 1}})"), heroes.awake("x", "y", {}); },
         R"(["Zerizur.awake","x","y",1])"},
    };
    for (const auto& [send, command] : cases) {
        // Earlier requests are dropped, so that number 0 below is the one this case has sent.
        requests.forget();
        send();
        ASSERT_EQ(requests.sent.size(), 1u) << command;
        EXPECT_EQ(requests.dataOf(0)[1].write(), command);
    }
}

TEST_F(HeroTest, theLargestCombinationWinsAndCareersCountInAnyOrder) {
    // The stray semicolon and the doubled comma in "pair" must be skipped, not read as an empty
    // combination or a nameless hero.
    useTable("skill_list.json", R"({"full": {"skill_condition1": "card_4001,card_4002,card_5003"},
        "pair": {"skill_condition1": ";card_4001,,card_4002"}, "walls": {"skill_condition2": "1,1,2"}})");
    struct Case {
        std::vector<std::string> types;
        const char *ofHeroes, *ofCareers;
    };
    // The first team fulfils "full" and "pair" alike, and the larger one wins. The last two hold
    // both heroes of "pair" but no third hero, and a team with fewer than three gets no
    // combination at all.
    for (const auto& [types, ofHeroes, ofCareers] : {
             Case{{"card_4002", "card_5003", "card_4001"}, "full", "walls"},
             {{"card_4002", "card_5002", "card_4001"}, "pair", ""},
             {{"card_4002", "card_4001", ""}, "", ""},
             {{"card_4002", "card_4001"}, "", ""},
         }) {
        EXPECT_EQ(MSkill::combinationHeroOfFormation(types).skill, ofHeroes);
        EXPECT_EQ(MSkill::combinationCareerOfFormation(types).skill, ofCareers);
    }
    // Both combinations name card_4001, and the smaller is listed first.
    EXPECT_EQ(MSkill::combinationsOfHero("card_4001").front().skill, "pair");
}

// At level 3 a figure is its base plus two growths: 0.1 + 2 * 0.02 = 0.14 of 502 attack gives 70,
// and the next level 0.16 gives 80. Without an attribute the share is shown in hundredths, so
// 0.125 reads 12.5.
TEST_F(HeroTest, aSkillsDescriptionShowsThisLevelAndTheNext) {
    useTable("skill_list.json", R"({
        "both": {"skill_desc": "伤%1%点，率%2%%%。", "skill_xg1_1": "attack", "skill_xg1_2": "0.1", "skill_xg1_3": "0.02",
                 "skill_xg2_1": "", "skill_xg2_2": "0.1", "skill_xg2_3": "0.0125"},
        "second": {"skill_desc": "得%1%", "skill_xg1_1": "velocity", "skill_xg1_2": "1", "skill_xg2_2": "0.3"},
        "few": {"skill_desc": "回复%1%点。", "skill_xg1_1": "attack", "skill_xg1_2": "0.05"},
        "times": {"skill_desc": "造成%1%倍伤害", "skill_xg1_2": "0.024", "skill_xg1_3": "0.001"},
        "bare": {"skill_desc": "无", "skill_xg1_2": "1"}})");
    struct Case {
        const char* skill;
        bool isMax, isRich;
        const char* text;
    };
    // The note on the next level goes after a percent sign but before other words, and the rich
    // form wraps it in a colour tag. In "second" the lone placeholder takes the 30 of the second
    // effect, not the velocity of the first; having no growth, it stays at 30.
    for (const auto& [skill, isMax, isRich, text] : {
             Case{"both", true, false, "伤70点，率12.5%。"},
             {"both", false, false, "伤70(下一级80)点，率12.5%(下一级13.8%)。"},
             {"both", false, true, "伤70</Cya(下一级80)>点，率12.5%</Cya(下一级13.8%)>。"},
             {"second", false, false, "得30(下一级30)"},
             {"few", true, false, "回复25点。"},
             {"times", false, false, "造成2.6(下一级2.7)倍伤害"},
             {"bare", false, true, "无"},
             {"unknown", false, true, ""},
         })
        EXPECT_EQ(MSkill::skillDescOfvalue({.attack = 502, .velocity = 9}, skill, 3, isMax, isRich), text);
}

TEST_F(HeroTest, aGroupListsEachMonsterAndModelOnceAndItsRarestDrop) {
    useTable("monster_list.json", R"({"a": {"model": "m"}, "b": {"model": "m"}})");
    // The missing monster1 doesn't end the list, the second "a" adds nothing, and neither the
    // number 7 nor "c", which the monster table lacks, gets in. Both monsters share a model, so
    // that is listed once.
    useTable("monster_group.json",
             R"({"g": {"monster0": "a", "monster2": "b", "monster3": "a", "monster4": 7, "monster10": "c",
        "monster_item_1": [{"coin": 1, "weight": 50}, {"coin": 2, "weight": 10}, {"coin": 3, "weight": 40}]}})");
    Keys models, ids;
    MMonster::monsterListOfGroup("g", models, ids);
    EXPECT_EQ(ids, (Keys{"a", "b"}));
    EXPECT_EQ(models, Keys{"m"});
    const std::vector<Element> drop = MMonster::dropOfDriftInGroup("g");
    // The entry with the smallest weight, 10, is the rarest, and its coin count is 2.
    ASSERT_EQ(drop.size(), 1u);
    EXPECT_EQ(drop[0].count, 2);
    EXPECT_TRUE(MMonster::dropOfDriftInGroup("unknown").empty());
}

TEST_F(HeroTest, tablesOfTheWrongShapeAnswerWithNothing) {
    // The star is no number, the nature is out of range, the condition is no text, and card_1
    // isn't an object at all.
    useTable(
        "samurai_list.json",
        R"({"card_4001": {"star": "x", "stype": 99, "talent_one_condition": 3, "handbook": "1"}, "card_1": 5})");
    useTable("character_exp.json", R"({"2": []})");
    own("a", 4001);
    own("b", 1);
    // Runs each sorting rule over the broken rows; no hero may get lost on the way.
    for (int order = 0; order < MHero::OrderCount; ++order) EXPECT_EQ(MHero::myHeros(0, order).size(), 2u);
    EXPECT_EQ(MHero::natureNameOfKey("a"), "");
    // A condition that can't be read counts as none, so the talent is active.
    EXPECT_TRUE(MHero::isTalentOneActive("a"));
    EXPECT_EQ(MHero::feedingOf("a", {"b"}).exp, 0);
    EXPECT_EQ(MHero::awakeningOf("a", "b").awakeLevels, 0);
    EXPECT_EQ(MHero::sellPriceOfKey("a"), 0);
}

}  // namespace
