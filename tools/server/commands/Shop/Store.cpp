// The shop. Its goods are the server's alone: json/shop.json, by tab.
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Stock.h"

namespace standin {

namespace {

constexpr Stock Shop{"shop", calendar::Daily};
constexpr int DailyPlaces = 6, MostAtOnce = 99, PercentOffPerVip = 4;

JsonValue recordOf(const Turn& turn, std::string_view tab, const std::string& id) {
    const JsonValue& row = turn.table("json/shop.json")[tab][id];
    const Amount price = row["cost_num"].asAmount();
    const int vip = vipOf(turn)["vip_lv"].toInt();
    const auto priceAt = [&](int level) {
        // Tab "4" alone is cheaper by VIP level, 4 percent for each. At level 3 a price of 1000
        // becomes 880, and next_price shows the 840 of level 4.
        return std::to_string(tab == "4" ? price * (100 - PercentOffPerVip * level) / 100 : price);
    };
    // The type is also the key of the award in sellGoods: an id that starts with "card_" is given
    // as a card, any other as an item.
    return JsonValue::object(
        {{"id", id},
         {"type", id.starts_with("card_") ? "card" : "item"},
         {"order", row["order"]},
         {"cost_type", row["cost_type"]},
         {"cost_num", priceAt(vip)},
         {"next_price", priceAt(vip + 1)},
         {"original", std::to_string(row.has("original") ? row["original"].asAmount() : price)},
         {"limit", std::to_string(row["limit"].asInt())},
         {"end", Shop.period().end}});
}

JsonValue shelvesOf(const Turn& turn) {
    JsonValue shelves;
    // Tab "3" asks the stock for 6 of its rows, the other tabs for as many as they have.
    for (const auto& [tab, rows] : turn.table("json/shop.json").members())
        for (const std::string& id : Shop.shelf(turn, rows, tab == "3" ? DailyPlaces : rows.size()))
            shelves.edit(tab).set(id, recordOf(turn, tab, id));
    return shelves;
}

void tellLog(Turn& turn, const JsonValue& shelves) {
    // Lists how many the player has bought of each product on the shelves.
    JsonValue log;
    for (const auto& [tab, records] : shelves.members())
        for (const auto& [id, record] : records.members()) log.edit(id).set("num", Shop.bought(turn, id));
    turn.tell("shop_log", log);
}

void listGoods(Turn& turn) {
    const JsonValue shelves = shelvesOf(turn);
    turn.tell("shop", shelves);
    tellLog(turn, shelves);
}

void sellGoods(Turn& turn) {
    // The shelves are built again as for the list, so a product that is not on them now is
    // refused, and price and limit come from the server's record. The client chooses the tab, the
    // id and the count.
    const JsonValue shelves = shelvesOf(turn);
    const std::string id = turn.text(2);
    const JsonValue& record = shelves[turn.text(1)][id];
    turn.require(record.isObject(), "商品不存在");
    Shop.sell(turn,
              {.id = id,
               .price = JsonValue::object({{record["cost_type"].textView(), record["cost_num"].toAmount()}}),
               .award = JsonValue::object({{record["type"].textView(), JsonValue::object({{id, 1}})}}),
               .limit = record["limit"].toInt()},
              turn.count(3, MostAtOnce));
    // Told after the sale, so that it includes this purchase.
    tellLog(turn, shelves);
}

const Commands commands = {{"Shop.item_list", listGoods}, {"Shop.buy", sellGoods}};

}  // namespace

}  // namespace standin
