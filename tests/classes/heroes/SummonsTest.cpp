/*
 * Checks what MEgg makes of the server's answers and which commands it sends for a pull. The
 * fixture loads a purse and the prices of hall and tower before each test, so a test can start a
 * pull at once and read the command. Where a result comes back through a callback, the test makes
 * the request, answers it and then reads the variable that the callback filled. Each answer goes
 * to a waiting request, so answers have to follow in the order of the requests.
 */
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "tests/classes/items/ItemsFixture.h"

namespace {

struct Summons : ItemsTest {
    // The amounts sit on the edge of the prices: 2500 gold and 400 prestige pay exactly, and 199
    // friendship is one short of 200. Step 6 of the guide keeps the mark of the tutorial out of
    // the commands.
    Summons() {
        reply(
            R"({"player": {"gold": 2500, "friendship": 199, "guide": {"step": 6}}, "tower": {"prestige": 400}})");
        MEgg::requestEggInfo(MEgg::Place::Hall, {});
        answer(
            R"({"capsule_info": {"friendship": {"cost": {"friendship": 200}}, "gold10": {"cost": {"gold": 2500}},
                   "gold": {"cost": {"gold": 250}, "item": {"card": {"card_1001": 1}, "item": {"item_1015": 2}}}}})");
        // The news of the hall takes two answers. Without the empty second one, the prices of the
        // tower below would go to the wrong request.
        MEgg::requestHallNews({});
        answer(
            R"({"capsule_notice": [{"name": "old", "type": "gold10"}, {"name": "new", "type": "special_item"}]})");
        answer("{}");
        MEgg::requestEggInfo(MEgg::Place::Tower, {});
        answer(
            R"({"capsule_info": {"prestige_high": {"cost": {"prestige": 400}}, "prestige_high10": {"cost": {"prestige": 4000}}}})");
    }

    // Wraps the data in a reply with error 0, which counts as a success.
    void answer(const std::string& data) { requests.answer(R"({"err_id": 0, "data": )" + data + "}"); }
    // Puts the last free pull at the present moment, after which a single diamond pull costs its
    // full price.
    static void useFreePull() { MPlayerData::setFreeCapsule(ServerClock::nowTime()); }
    // The callback writes into the caller's variable by reference, so that variable must live
    // until the request is answered. Several requests may fill the same one in turn.
    template <class Result>
    ForView<Result> into(Result& result) {
        return {page.get(), [&result](Node&, const Result& given) { result = given; }};
    }

    Ref<Node> page = make<Node>();
};

TEST_F(Summons, eachPullNamesItsPlaceItsKeyAndThePriceThatWasShown) {
    MEgg::startSummon(MEgg::Diamond, 1, {});
    EXPECT_EQ(sent(), R"(["Capsule.capsule","gold",{"gold":0}])");
    useFreePull();
    // A tenfold pull has a key and a price of its own, gold10 and 2500, and is not ten times the
    // single one. The scroll and NoEgg have no price here and send nothing.
    const struct {
        MEgg::EggType kind;
        int count;
        const char* command;
    } cases[] = {{MEgg::Diamond, 1, R"(["Capsule.capsule","gold",{"gold":250}])"},
                 {MEgg::TowerHigh, 10, R"(["Tower.capsule","prestige_high10",{"prestige":4000}])"},
                 {MEgg::Diamond, 10, R"(["Capsule.capsule","gold10",{"gold":2500}])"},
                 {MEgg::Scroll, 1, ""},
                 {MEgg::NoEgg, 1, ""}};
    for (const auto& [kind, count, command] : cases) {
        MEgg::startSummon(kind, count, {});
        EXPECT_EQ(sent(), command);
    }
}

TEST_F(Summons, scrollsGoTenAtMostAndTheTutorialsPullSaysSo) {
    // Of the 14 scrolls 10 go out. At step 2 of the guide the command ends in an additional 1.
    hold(R"({"item_1010": 14})");
    reply(R"({"player": {"guide": {"step": 2}}})");
    MEgg::reelSummon("item_1010", {});
    EXPECT_EQ(sent(), R"(["Capsule.capsule","item_1010",{"item":{"item_1010":10}},1])");
}

TEST_F(Summons, theExactBalanceIsEnoughAndTheFreePullNeedsNone) {
    EXPECT_TRUE(MEgg::canPay(MEgg::Diamond, 10));
    EXPECT_TRUE(MEgg::canPay(MEgg::TowerHigh, 1));
    EXPECT_FALSE(MEgg::canPay(MEgg::Friendship, 1));
    // With no gold left a single pull can still be paid, because the free one is unused. Once it
    // is used, the same question has to give false.
    reply(R"({"player": {"gold": 0}})");
    EXPECT_TRUE(MEgg::canPay(MEgg::Diamond, 1));
    useFreePull();
    EXPECT_FALSE(MEgg::canPay(MEgg::Diamond, 1));

    MEgg::requestEggInfo(MEgg::Place::Tower, {});
    // Both numbers exceed a 32-bit int. If they were cut to its maximum they would be equal, and
    // the pull would wrongly seem affordable by a balance that is one short.
    answer(R"({"capsule_info": {"prestige_low": {"cost": {"prestige": 3000000000}}}})");
    reply(R"({"tower": {"prestige": 2999999999}})");
    EXPECT_FALSE(MEgg::canPay(MEgg::TowerLow, 1));
}

TEST_F(Summons, tipsAndNoticesTellOfWhatTheServerSent) {
    // The 20 stones come from the single pull, whose answer names 2 of item_1015, times ten. The
    // answer for gold10 names no item, nor does the one for friendship, which therefore has no
    // tip.
    EXPECT_EQ(MEgg::getSummonResultTipString(MEgg::Diamond, 10), "成功购买技能石20个，并赠送：");
    EXPECT_EQ(MEgg::getSummonResultTipString(MEgg::Friendship, 1), "");
    // The server sent "old" first, and the list is turned round so that the latest stands on top.
    EXPECT_EQ(MEgg::notices(MEgg::Place::Hall),
              (std::vector<MEgg::Notice>{{"new", "", "text/nd_bq1.png"}, {"old", "", "text/nd_bq3.png"}}));
}

TEST_F(Summons, theFeaturedHeroesAreTheGreatOnesThatCanComeTheBestFirst) {
    Files::makeFolders(dir / "download/json");
    // The table has to be in the download folder before onUpdateFinished, which makes MEgg read it
    // again.
    ASSERT_TRUE(Files::writeSafely(dir / "download/json/capsule.json",
                                   R"({"free1_rate": [{"card": "card_5001", "weight": "5"},
        {"card": "card_6002", "weight": "0"}, {"card": "card_4001", "weight": "9"}, {"card": "card_6001", "weight": "1"}]})"));
    MEgg::instance()->onUpdateFinished();
    MEgg::setShowType(MEgg::Friendship);
    // card_4001 is left out in spite of the highest weight, and card_6002 because its weight is 0.
    // The other two are ordered by their greatness and not by weight.
    EXPECT_EQ(MEgg::getShowCards(), (MEgg::Ids{"card_6001", "card_5001"}));
}

TEST_F(Summons, aChanceIsAShareOfAllWeightAndNothingWithoutAny) {
    // The index is the quality: 5 of 10000 for the sixth gives 0.05%, 9000 of 10000 for the third
    // 90.00%. Without any weight nothing may be divided, and the answer is 0.00%.
    const MEgg::Rates rates{.weights = {0, 0, 0, 9000, 900, 95, 5}, .allWeight = 10000};
    EXPECT_EQ(rates.chanceOf(6) + rates.chanceOf(3), "0.05%90.00%");
    EXPECT_EQ(MEgg::Rates{}.chanceOf(6), "0.00%");
}

TEST_F(Summons, stepsThatCanBeClaimedStandFirstAndRowsWithoutTheirPartsAreLeftOut) {
    MEgg::Event event;
    const auto steps = [&] {
        std::string text;
        for (const Contest::Step& step : event.steps)
            text += formatText("%1%:%2% ", {step.score, int{step.state}});
        return text;
    };
    MEgg::requestEvent(into(event));
    // With a score of 250, step 2 at 200 can be claimed (1), step 1 at 100 is already claimed
    // through "c1" (2) and step 0 at 300 is out of reach (0). Index 9 has no award among the three
    // and is dropped. Of the ranks one row remains, since "endrank" has a single entry.
    answer(
        R"({"score": 250, "activity": {"t": {"k": {"c1": 1}}}, "capsule_score": {"tid": "t", "special_key": "k",
        "score": [{"idx": 0, "score": "300"}, {"idx": 1, "score": "100"}, {"idx": 2, "score": "200"}, {"idx": 9, "score": "1"}],
        "award": [{}, {}, {}], "startrank": ["1", "2"], "endrank": ["1"], "rank_award": [{}, {}, {}]}})");
    EXPECT_EQ(steps(), "200:1 100:2 300:0 ");
    EXPECT_EQ(event.rankAwards.size(), 1u);

    // The 2 is the index that the server gave the step, not its place in the sorted list, where it
    // stands first.
    MEgg::requestGain(2, into(event));
    EXPECT_EQ(requests.dataOf(0)[1].write(), R"(["Activity.complete_activity","t","k",2])");
    // The answer names just the new claim, so the score, the steps and the earlier "c1" must be
    // kept from before. With nothing left to claim, the steps stand in order of score.
    answer(R"({"activity": {"t": {"k": {"c2": 1}}}})");
    EXPECT_EQ(steps(), "100:2 200:2 300:0 ");
}

TEST_F(Summons, offersAreReadFromEitherShop) {
    MEgg::Shop shop;
    const auto offers = [&] {
        std::string text;
        for (const MEgg::Offer& offer : shop.offers)
            text += formatText("%1% %2%x%3% for %4%, %5% at most; ",
                               {Element::stringOfType(offer.goods.type), offer.goods.id, offer.goods.count,
                                offer.cost, offer.mostFor(100)});
        return text;
    };
    MEgg::requestChangeInfo(MEgg::Place::Hall, into(shop));
    // Offer "b" comes first by its order, and 100 / 40 allows 2 although the limit is 9. Offer "a"
    // is free, so its price must not be divided by, and its limit of 5 less 1 bought leaves 4.
    // Offer "c" has no type and is dropped.
    answer(
        R"({"fetter_shop": {"a": {"order": 2, "type": "item", "exchange": "i", "price": "0", "limit": "5", "buynum": 1},
        "b": {"order": 1, "type": "card", "exchange": "c", "price": "40", "limit": "9"}, "c": {"type": ""}}})");
    EXPECT_EQ(offers(), "card cx1 for 40, 2 at most; item ix1 for 0, 4 at most; ");
    MEgg::requestChangeInfo(MEgg::Place::Tower, into(shop));
    // The tower packs id and count into one text, "card_1:2". A cost of 101 is beyond 100, so none
    // can be bought.
    answer(R"({"list": {"1": {"item_id": "card_1:2", "cost": "101", "num": "3"}}})");
    EXPECT_EQ(offers(), "card card_1x2 for 101, 0 at most; ");
}

}  // namespace
