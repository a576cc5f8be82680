// What the stand-in server believes of a buyer.
#include <algorithm>

#include "engine/core/Clock.h"
#include "libs/support/Base64.h"
#include "tests/support/Server.h"
#include "tests/support/TempDir.h"
#include "tools/server/World.h"

using namespace standin;

namespace {

// Gives each test a world in a folder of its own with two players, and carries an order from the
// page that takes it, by way of the payment, to the turn that brings the diamonds.
struct Orders : ServerTest {
    void SetUp() override {
        ServerTest::SetUp();
        world.emplace(dir.path() + "/", std::filesystem::absolute("tools/server/"), "");
        world->prepare("new");
        // lastPlayer() names whoever was prepared last, so it is read before the next prepare().
        stranger = world->lastPlayer();
        world->prepare("veteran");
        buyer = world->lastPlayer();
    }
    // Calls a page directly, without a connection. Any status but 200 becomes the text "refused",
    // which a test can compare like a reply.
    JsonValue visit(const char* page, JsonValue fields) {
        Visit made(*world);
        made.fields = std::move(fields);
        world->answerVisit(made, *WebPages::find(page));
        return made.status == 200 ? JsonValue::parse(made.reply) : JsonValue("refused");
    }
    // Gives the order's number, or null where the page takes no order.
    JsonValue order(const std::string& uid, const char* product) {
        return visit("channel/payment.html",
                     JsonValue::object({{"uid", uid}, {"prodid", product}, {"prodnum", "1"}}))["data"];
    }
    // Whether the receipt was confirmed, and the diamonds that have come since.
    std::pair<bool, int> hand(const std::string& uid, const JsonValue& proof) {
        std::pair<bool, int> outcome;
        // Both commands run within one turn, so the difference in gold covers what either of them
        // credits. The commands are looked up by name, which is why the first place of
        // turn.command can stay empty.
        world->play(uid, [&](Turn& turn) {
            const int before = turn.state["player"]["gold"].asInt();
            turn.command = JsonValue::list({"", base64_encode(proof.write())});
            for (const char* name : {"Pay.apple_pay", "pay.get_user_order"}) (*Commands::find(name))(turn);
            outcome = {turn.told["pay_status"].asBool(), turn.state["player"]["gold"].asInt() - before};
        });
        return outcome;
    }

    // Declared before world, so that the folder outlives the world that was built on it.
    TempDir dir;
    std::optional<World> world;
    std::string buyer, stranger;
};

// The stranger has an open order for the same product, and still the buyer's proof brings them
// nothing. Handing it in a second time is confirmed again, but adds 0 diamonds instead of another
// 275.
TEST_F(Orders, onlyTheStoresSignatureCreditsAnOrderAndOnlyOnceToItsBuyer) {
    order(stranger, "gold_275");
    const JsonValue dear = order(buyer, "gold_6500");
    // Paid with "quiet", the order credits nothing by itself: the diamonds come only with the
    // proof.
    const JsonValue proof = visit("channel/store/pay",
                                  JsonValue::object({{"orderId", order(buyer, "gold_275")}, {"quiet", "1"}}));
    // Each round changes one field of a good proof. Both ways in have to refuse it, the
    // notification page and the player's own command.
    for (const auto& [name, value] : {std::pair("orderId", dear), {"productId", "gold_6500"}, {"sign", ""}}) {
        JsonValue forged = proof;
        forged.set(name, value);
        EXPECT_EQ(visit("channel/notify.html", JsonValue::object({{"data", forged.write()}})).asText(),
                  "refused")
            << name;
        EXPECT_EQ(hand(buyer, forged), std::pair(false, 0)) << name;
    }
    EXPECT_EQ(hand(stranger, proof), std::pair(false, 0));
    EXPECT_EQ(hand(buyer, proof), std::pair(true, 275));
    EXPECT_EQ(hand(buyer, proof), std::pair(true, 0));
}

// Eight days pass, one more than the week. Of the two orders only the paid one is left, and its
// proof is still worth 275 diamonds.
TEST_F(Orders, anOrderThatNobodyPaidGoesAfterAWeekAndASoldOneStays) {
    Clock::takeOver();
    order(buyer, "gold_6500");
    const JsonValue proof = visit("channel/store/pay",
                                  JsonValue::object({{"orderId", order(buyer, "gold_275")}, {"quiet", "1"}}));
    Clock::advance(8 * 86400);
    world->play(buyer, [](Turn& turn) { EXPECT_EQ(turn.kept["orders"].size(), 1); });
    EXPECT_EQ(hand(buyer, proof), std::pair(true, 275));
    // The checks above don't leave the test early, so the clock is given back even when one fails.
    Clock::giveBack();
}

// The second card is refused twice: once when the first is paid but not yet collected, and again
// after its 300 diamonds have come. A product that doesn't exist gets no order either.
TEST_F(Orders, aSecondMonthlyCardIsRefusedFromThePaymentOn) {
    buyer = stranger;  // The veteran has a card.
    // Without "quiet" the payment itself reaches the order, so hand() below collects the diamonds
    // with no proof.
    visit("channel/store/pay", JsonValue::object({{"orderId", order(buyer, "card_month")}}));
    EXPECT_TRUE(order(buyer, "card_month").isNull());
    EXPECT_EQ(hand(buyer, {}).second, 300);
    EXPECT_TRUE(order(buyer, "card_month").isNull());
    EXPECT_TRUE(order(buyer, "nothing").isNull());
}

// The three errors are written one after another: 1 for the forged ticket, 0 for the real one, 1
// for the same ticket again.
TEST_F(Orders, theChannelTakesItsOwnTicketOnce) {
    Visit kit(*world);
    world->answerVisit(kit, *WebPages::find("channel/sdk/ticket"));
    std::string errors;
    for (const std::string& ticket : {std::string("forged"), kit.reply, kit.reply})
        errors += visit("channel/login.html", JsonValue::object({{"msg", ticket}}))["error"].write();
    EXPECT_EQ(errors, "101");
}

using ShopServer = ServerTest;

// Shop.buy takes the tab, the item and the number. The refusals say in turn: no such goods, too
// few left (twice), award already taken, VIP level too low, no such hero, and wrong heroes for an
// empty list.
TEST_F(ShopServer, refusesWhatThePagesDoNotOffer) {
    const std::pair<const char*, const char*> cases[] = {
        {R"(["Shop.buy", 2, "item_1002", 1])", "商品不存在"},
        {R"(["Shop.buy", 4, "item_1011", 4])", "剩余数量不足"},
        {R"(["Shop.buy", 4, "item_1010", 1])", "剩余数量不足"},
        {R"(["player.get_vip_award", "3"])", "奖励已经领取过了"},
        {R"(["player.get_vip_award", "5"])", "您的vip等级不足"},
        {R"(["Activity.end_money_tree", ["nobody"], 9])", "武将不存在"},
        {R"(["Activity.end_money_tree", [], 9])", "武将不正确"},
    };
    for (const auto& [command, refusal] : cases)
        EXPECT_EQ(send(JsonValue::parse(command)).asText(), refusal) << command;
}

// The third tab doesn't count here, because its goods change from day to day.
TEST_F(ShopServer, sellsEverythingThatSaysItComesFromTheShop) {
    const JsonValue shop = ask({"Shop.item_list"})["shop"];
    for (const auto& [id, item] : JsonValue::parse(*Files::read("json/item.json")).members()) {
        if (std::ranges::count(item["obtain"].items(), JsonValue("obtain_shop")) == 0) continue;
        EXPECT_TRUE(shop["1"].has(id) || shop["2"].has(id) || shop["4"].has(id)) << id;
    }
}

TEST_F(ShopServer, theThirdTabHasOtherGoodsFromFiveOn) {
    const auto goodsAt = [&](const char* moment) {
        // Moves the offset by the distance between the wanted moment and the present one, so it
        // works from whatever offset the call before has left.
        calendar::setOffset(calendar::offset() + *calendar::momentOf(moment) - calendar::now());
        std::string ids;
        for (const auto& [id, record] : ask({"Shop.item_list"})["shop"]["3"].members()) ids += id;
        return ids;
    };
    const std::string first = goodsAt("2031-3-1 5:00:00");
    EXPECT_EQ(goodsAt("2031-3-2 4:59:50"), first);
    EXPECT_NE(goodsAt("2031-3-2 5:00:00"), first);
}

// 300 strikes earn more than 20, but 999999 earn just what 300 do, so the limit lies above 20 and
// no higher than 300. The hero has to be one the player owns, hence the first from the saved
// state.
TEST_F(ShopServer, theTreeBelievesNoMoreStrikesThanAFingerMakes) {
    const JsonValue heroes =
        JsonValue::list({(*players.all()["1"]["state"]["samurai"]["samurai"].members().begin()).name});
    const auto coinsFor = [&](int strikes) {
        return ask({"Activity.end_money_tree", heroes, strikes})["award"]["coin"].asInt();
    };
    const int few = coinsFor(20), many = coinsFor(300);
    EXPECT_GT(many, few);
    EXPECT_EQ(coinsFor(999999), many);
}

}  // namespace
