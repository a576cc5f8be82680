// Heroes and items for bond stones, or for the tower's prestige.
#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

MEgg::Shop bondShopOf(const JsonValue& data) {
    std::vector<JsonValue> rows;
    // Rows without a type are no offers and are dropped.
    for (const auto& [name, row] : data["fetter_shop"].members())
        if (!row["type"].textView().empty()) rows.push_back(row);
    // Rows of equal order keep the sequence in which they came.
    std::ranges::stable_sort(rows, {}, [](const JsonValue& row) { return row["order"].asInt(); });

    // The whole shop takes its end from the first row after sorting, or 0 when there is none.
    MEgg::Shop shop{.end = rows.empty() ? 0 : rows.front()["end"].asTime()};
    for (const JsonValue& row : rows) {
        const int type = row["type"].textView() == "card" ? Element::Card : Element::Item;
        // What is left is the limit less what was bought: 5 and 2 leave 3.
        shop.offers.push_back({.id = row["id"].toText(),
                               .goods = {.type = type, .id = row["exchange"].asText(), .count = 1},
                               .cost = row["price"].toAmount(),
                               .left = row["limit"].toInt() - row["buynum"].toInt()});
    }
    return shop;
}

MEgg::Shop towerShopOf(const JsonValue& data) {
    MEgg::Shop shop{.begin = data["time"][0].asTime(), .end = data["time"][1].asTime()};
    // The rows are keyed "1", "2" and so on without gaps. Counting keeps 10 behind 9, where
    // sorting the keys as text would put it before 2.
    for (int number = 1; number <= data["list"].size(); ++number) {
        const JsonValue& row = data["list"][std::to_string(number)];
        const std::vector<std::string> goods = split(row["item_id"].textView(), ":");  // "card_5001:2"
        // A row that names no count is skipped, as goods[1] would not exist.
        if (goods.size() < 2) continue;
        const int type = goods[0].starts_with("card_") ? Element::Card : Element::Item;
        shop.offers.push_back({.id = row["id"].toText(),
                               .goods = {.type = type, .id = goods[0], .count = leadingInt(goods[1])},
                               .cost = row["cost"].toAmount(),
                               .left = row["num"].toInt()});
    }
    return shop;
}

}  // namespace

// With a balance of 250, a cost of 100 and 5 left the answer is 2; a balance of 900 gives 5. Free
// goods are bound only by what is left, which also avoids dividing by zero, and a negative result
// becomes 0.
int MEgg::Offer::mostFor(Amount balance) const {
    return static_cast<int>(std::max<Amount>(0, cost > 0 ? std::min<Amount>(balance / cost, left) : left));
}

std::string MEgg::Shop::durationTime() const {
    // A shop without offers may have an end of 0, so no countdown is made for it.
    return offers.empty() ? "" : MTool::toStringCountdown(ServerClock::durationBefore(end));
}

void MEgg::requestChangeInfo(Place place, ForView<Shop> done) {
    const bool isHall = place == Place::Hall;
    MNetwork::request({isHall ? "Resource.exchange_list" : "Tower.tower_exchange_list"},
                      {.answered = [=](const JsonValue& reply) {
                          done(isHall ? bondShopOf(reply["data"]) : towerShopOf(reply["data"]));
                      }});
}

// The view is told only that the exchange is done; new numbers of what is left take another
// requestChangeInfo.
void MEgg::startChange(Place place, const std::string& id, int count, ForView<> done) {
    MNetwork::requestFor(done, {place == Place::Hall ? "Resource.exchange" : "Tower.tower_buy", id, count});
}
