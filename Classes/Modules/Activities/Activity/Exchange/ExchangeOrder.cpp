/*
 * Checks and packs what the player pays for an exchange. Heroes and equipment are paid by the key
 * of a particular one, which namedKey reads from the device's settings; other costs are paid by
 * amount. refusal tells why the order can't go out, goods builds the request from the same costs,
 * and forgetNamed clears the choices.
 */
#include "Classes/Modules/Activities/Activity/Exchange/ExchangeOrder.h"

#include <algorithm>

#include "Classes/Modules/Activities/Activity/Exchange/ExchangeFormula.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "engine/core/Settings.h"

namespace {

// Said at once. Of anything else the server says that it is short.
constexpr std::pair<int, const char*> Shortages[] = {{Element::Gold, "钻石不足"},
                                                     {Element::Coin, "金币不足"},
                                                     {Element::FarmPoint, "农场点不足"},
                                                     {Element::ArenaScore, "竞技场积分不足"},
                                                     {Element::Item, "物品数量不足"}};

std::string settingOfNamed(const Element& cost) {
    return (cost.type == Element::Card ? "VHeroBag_key_" : "VEquipBag_key_") + cost.id;
}

const char* refusalOfCost(const Element& cost) {
    const std::string key = ExchangeOrder::namedKey(cost);
    if (cost.type == Element::Equip) return key.empty() ? "请先选择装备" : nullptr;
    if (cost.type == Element::Card) {
        if (key.empty()) return "请先选择武将";
        // The hero named has to reach both the level and the awakening of the cost; being higher
        // in either does no harm.
        const bool suits = MHero::levelOfKey(key) >= cost.level && MHero::awakeLvOfKey(key) >= cost.awake;
        return suits ? nullptr : "您没有所需要的空闲的武将";
    }
    for (const auto& [type, words] : Shortages)
        if (cost.type == type && cost.owned() < cost.count) return words;
    // Also reached by types that are not in the table, so a shortage of those is not noticed here.
    return nullptr;
}

}  // namespace

std::string ExchangeOrder::namedKey(const Element& cost) {
    if (!needsNaming(cost)) return {};
    const std::string key = Settings::device().getText(settingOfNamed(cost));
    // A setting can outlast the hero or equipment it names, so a key that no longer exists counts
    // as no choice at all.
    return (cost.type == Element::Card ? MHero::isExist(key) : MEquip::isExist(key)) ? key : "";
}

void ExchangeOrder::forgetNamed() const {
    for (const Element& cost : m_costs)
        if (needsNaming(cost)) Settings::device().keep(settingOfNamed(cost), std::string());
}

// The costs are checked in the order of the price, so the player hears of one shortage at a time.
const char* ExchangeOrder::refusal() const {
    // Nobody pays what can't be seen.
    if (m_costs.size() > MostExchangeCosts) return "素材种类过多，无法兑换";
    for (const Element& cost : m_costs)
        if (const char* words = refusalOfCost(cost)) return words;
    return nullptr;
}

bool ExchangeOrder::losesGems() const {
    return std::ranges::any_of(m_costs, [](const Element& cost) {
        return cost.type == Element::Equip && MEquip::ishasGemInEquip(namedKey(cost));
    });
}

JsonValue ExchangeOrder::goods() const {
    JsonValue goods;
    for (const Element& cost : m_costs) {
        // Items have to be picked out first: they need no naming either, and the next branch would
        // file them under their type and lose the id. Two kinds of item become two entries under
        // "item", while a named hero adds its key to the list "samurai".
        if (cost.type == Element::Item)
            goods.edit("item").set(cost.id, cost.count);
        else if (!needsNaming(cost))
            goods.set(Element::stringOfType(cost.type), cost.count);
        else if (const std::string key = namedKey(cost); !key.empty())
            goods.edit(cost.type == Element::Card ? "samurai" : "equip").append(key);
    }
    return goods;
}
