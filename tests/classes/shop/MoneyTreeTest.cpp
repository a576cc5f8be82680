/*
 * Follows the money tree from the weighing of its heroes to the message that ends the game. The
 * fixture loads the tables and sets up a tree of two seconds. open() shows the view and answers
 * its two requests, so the tests can then look at the heroes chosen or play with pass() and tap().
 */
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Wiring/ManagerLists.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

struct MoneyTree : GameTest {
    MoneyTree() {
        loadAllTables();
        MMoneyTree::instance()->updateData(JsonValue::parse(R"({"t": {"stype": "2", "seconds": "2"}})"));
    }
    void open() {
        MMoneyTree::instance()->showView();
        for (int i = 0; i < 2; ++i) server.answer(R"({"err_id": 0, "data": {}})");
    }
    // Declared before server, which is built with a reference to it and so has to be destroyed
    // first.
    std::string noticed;
    Requests server{noticed};
};

TEST_F(MoneyTree, naturesWeighTheDamageAndTheChoice) {
    const struct {
        int tree, hero, damage, choice;
    } cases[] = {
        {MHero::Water, MHero::Wood, 126, 126},  {MHero::Water, MHero::Fire, 75, 75},
        {MHero::Water, MHero::Water, 101, 101}, {MHero::Fire, MHero::Water, 126, 126},
        {MHero::Wood, MHero::Water, 75, 75},    {MHero::Fire, MHero::Dark, 101, 101},
        {MHero::Light, MHero::Dark, 126, 93},   {MHero::Dark, MHero::Light, 126, 93},
    };
    for (const auto& [tree, hero, damage, choice] : cases) {
        EXPECT_EQ(MMoneyTree::strengthAgainst(tree, hero, 101, MMoneyTree::Purpose::Damage), damage)
            << tree << hero;
        EXPECT_EQ(MMoneyTree::strengthAgainst(tree, hero, 101, MMoneyTree::Purpose::Choice), choice)
            << tree << hero;
    }
}

// "weak" shares its sid with "wood" and drops out, 96 against 100. Wood comes before fire because
// the tree turns its 100 into 125 and fire's 120 into 90.
TEST_F(MoneyTree, theStrongestOfEachTypeStrikes) {
    ManagerLists::merge(JsonValue::parse(R"({"samurai": {"samurai": {
        "fire": {"sid": "card_4002", "strength": 120}, "weak": {"sid": "card_1001", "strength": 96},
        "wood": {"sid": "card_1001", "strength": 100}}}})"));
    open();
    EXPECT_EQ(MMoneyTree::getArrayHeros(), (std::vector<std::string>{"wood", "fire"}));
    EXPECT_EQ(MMoneyTree::getTotalZhandouli(), 125 + 90);
    pass(1);
    EXPECT_FALSE(VScene::running()) << "no tree has come with the reply";
}

// The two seconds count from the tap: six seconds of waiting send nothing, nor do 1.5 after the
// tap, but by 2.7 the one message is out.
TEST_F(MoneyTree, aGameWithoutHeroesEndsOnTimeWithNoStrikes) {
    open();
    MMoneyTree::enterGame();
    pass(6);
    tap(Vec2{640, 400});
    pass(1.5);
    EXPECT_TRUE(server.sent.empty());
    pass(1.2);
    ASSERT_EQ(server.sent.size(), 1u);
    pass(5);
    ASSERT_EQ(server.sent.size(), 1u);
    EXPECT_EQ(server.dataOf(0)[1].write(), R"(["Activity.end_money_tree",[],0])");
}

}  // namespace
