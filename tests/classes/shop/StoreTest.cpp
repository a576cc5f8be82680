/*
 * Buys one item from the shop page at prices just within and just beyond the player's means. Each
 * round opens the page anew, answers its request with a single item and taps to buy. Then either
 * the confirmation appears and leads to a Shop.buy request, or a notice names the currency that is
 * short.
 */
#include "Classes/Modules/Shop/Store/VStore.h"

#include "Classes/Widgets/Bars/VWMenu.h"
#include "engine/core/Text.h"
#include "tests/support/Game.h"
#include "tests/support/Requests.h"
#include "tests/support/Tables.h"

namespace {

using StorePage = GameTest;

TEST_F(StorePage, sellsForAnyCurrencyOfWhichThePlayerHasEnough) {
    loadAllTables();
    Requests server(log);
    ManagerLists::merge(JsonValue::parse(R"({"player": {"guild_point": 50}, "chess": {"light": 7}})"));
    struct Case {
        const char *currency, *price, *shortage;
    };
    for (const auto& [currency, price, shortage] : {
             // Having exactly the price is enough: 50 buys for 50, not for 51. A currency the
             // client doesn't know counts as short and gets the bare "不足", not enough.
             Case{"guild_point", "50", nullptr},
             {"guild_point", "51", "公会币不足"},
             {"light", "7", nullptr},
             {"light", "8", "光点不足"},
             {"a currency of tomorrow", "1", "不足"},
         }) {
        VStore::createFromCCB()->runScene({});
        server.answer(formatText(R"({"err_id": 0, "data": {"shop": {"1": {"item_1002": {
                                     "id": "item_1002", "cost_type": "%1%", "cost_num": "%2%"}}}}})",
                                 {currency, price}));
        pass(1);
        tap(seen("m_pMenuItemBuy"));
        pass(0.5);
        EXPECT_EQ(seen("m_pMenuItemOK") != nullptr, shortage == nullptr) << currency << price;
        if (shortage) {
            EXPECT_TRUE(seen(shortage)) << shortage;
            continue;
        }
        tap(seen("m_pMenuItemOK"));
        pass(0.5);
        ASSERT_EQ(server.sent.size(), 1u) << currency;
        EXPECT_EQ(server.dataOf(0)[1].write(), R"(["Shop.buy",1,"item_1002",1])");
        // Clears the purchase, so that the next round again finds its own request as the first and
        // only one.
        server.forget();
    }
}

}  // namespace
