/*
 * Keeps the shop as the server last listed it, by tab and then by id, beside the log of what was
 * bought. requestStoreInfo replaces both, while a purchase merges only its own change into the
 * log. Goods are built from the records anew at each call. Until a listing has been answered there
 * are no tabs, goods or prices to find.
 */
#include "Classes/Modules/Shop/Store/MStore.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Text.h"

namespace {

// Any type other than "card" is taken for an item.
MStore::Goods goodsOf(const JsonValue& record) {
    const std::string id = record["id"].asText();
    return {.what = {.type = record["type"].textView() == "card" ? Element::Card : Element::Item,
                     .id = id,
                     .count = 1},
            .price = {.type = Element::typeOfString(record["cost_type"].textView()),
                      .id = id,
                      .count = record["cost_num"].toAmount()},
            .formerPrice = record["original"].toAmount(),
            .nextPrice = record["next_price"].toAmount(),
            .limit = record["limit"].toInt(),
            .order = record["order"].toInt(),
            .end = record["end"].asTime()};
}

}  // namespace

MStore* MStore::instance() { return Session::manager<MStore>(); }

bool MStore::selectTab(int tab) {
    if (hasTab(tab)) player().tab = tab;
    return hasTab(tab);
}

std::vector<MStore::Goods> MStore::goods() {
    std::vector<Goods> list;
    for (const auto& [id, record] : player().shop[std::to_string(player().tab)].members())
        if (record.isObject()) list.push_back(goodsOf(record));
    // Stable, so goods of equal order keep the sequence of the listing.
    std::ranges::stable_sort(list, {}, &Goods::order);
    return list;
}

long MStore::renewsAt() {
    // The first of the goods speaks for the whole tab.
    const std::vector<Goods> list = goods();
    return list.empty() ? 0 : list.front().end;
}

std::string MStore::durationTime() {
    return goods().empty() ? "" : MTool::toStringCountdown(ServerClock::durationBefore(renewsAt()));
}

// Of several the last.
std::string MStore::tabOf(const std::string& id) {
    std::string found;
    for (const auto& [tab, records] : player().shop.members())
        if (records[id].isObject()) found = tab;
    return found;
}

Element MStore::costOfGood(const std::string& id) {
    const std::string tab = tabOf(id);
    return tab.empty() ? Element{} : goodsOf(player().shop[tab][id]).price;
}

void MStore::requestStoreInfo(ForView<> listed) {
    const auto answered = [listed](const JsonValue& reply) {
        player().shop = reply["data"]["shop"];
        player().log = reply["data"]["shop_log"];
        // Called only after both parts are replaced, so the view reads the new listing.
        listed();
    };
    MNetwork::request({"Shop.item_list"}, {.answered = answered});
}

void MStore::startBuy(int tab, const std::string& id, int count, ForView<> bought) {
    const auto answered = [bought](const JsonValue& reply) {
        mergeMember(player().log, reply["data"], "shop_log");
        bought();
    };
    MNetwork::request({"Shop.buy", tab, id, count}, {.answered = answered});
}

// The tabs are keyed by text, so "3" is turned back into 3 for the request.
void MStore::buy(const std::string& id, int count, ForView<> bought) {
    if (const std::string tab = tabOf(id); !tab.empty()) startBuy(leadingInt(tab), id, count, bought);
}
