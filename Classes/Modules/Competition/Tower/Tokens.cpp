/*
 * Sells tokens for diamonds in two ways. offerTokens asks about a fixed number that some action
 * lacks and lets that action go on once they are bought. VWTowerBuy lets the player step the
 * number themselves. Both take their price from priceOfTokens and buy through the same request, so
 * the price shown and the price checked agree.
 */
#include "Classes/Modules/Competition/Tower/Tokens.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "libs/UI/UIHold.h"

namespace {

int priceOfTokens(int count) { return boundedProduct(count, towerRules::PriceOfToken); }

}  // namespace

void offerTokens(int missing, ForView<> bought, const char* reason) {
    const int price = priceOfTokens(missing);
    spendDiamonds(
        {.price = price,
         .question = MLanguage::getString("确定要消耗%1%钻石增加%2%个战令吗？", {price, missing}),
         .place = reason ? "无尽之塔" : "",
         .reason = reason ? reason : "",
         .asksFirst = true},
        [missing](ForView<> paid) { MTower::tower_tower_buy(missing, paid); }, bought);
}

const ViewBindings<VWTowerBuy> VWTowerBuy::bindings = {
    {"m_pMenuItemReduce", &VWTowerBuy::m_pMenuItemReduce},
    {"m_pMenuItemAdd", &VWTowerBuy::m_pMenuItemAdd},
    {"m_pPrice", &VWTowerBuy::m_pPrice},
    {"m_pLabelNum", &VWTowerBuy::m_pLabelNum},
    {"m_pLabelHeld", &VWTowerBuy::m_pLabelHeld},
    {"onMenuBuy", &VWTowerBuy::onMenuBuy},
    {"onMenuClose", &VWTowerBuy::exit},
};

void VWTowerBuy::onLoaded() {
    const auto range = [] {
        // With 7 of 10 tokens held, up to 3 can be bought. A full store still leaves 1, so the
        // range is never empty.
        return UIStepper::Range{.highest =
                                    std::max(MTower::get_num_max_Oftower() - MTower::get_num_Oftower(), 1)};
    };
    const auto show = [this](int count) {
        // Kept here, so that onMenuBuy buys the number last shown.
        m_count = count;
        at(m_pLabelHeld)
            .text(MLanguage::getString("持有战令 %1%/%2%",
                                       {MTower::get_num_Oftower(), MTower::get_num_max_Oftower()}));
        at(m_pLabelNum).text(count);
        showPrice(at(m_pPrice), {.type = Element::Gold, .count = priceOfTokens(count)});
    };
    UIStepper::create(m_pMenuItemReduce, m_pMenuItemAdd, range, show);
    // Takes a copy of show, which is local and would be gone after onLoaded.
    followModel([=, this] { show(m_count); });  // The player may come back with diamonds.
}

void VWTowerBuy::onMenuBuy() {
    // The dialog closes without waiting for the answer, and isLeaving keeps a second press from
    // buying twice.
    if (isLeaving() || !hasDiamonds(priceOfTokens(m_count))) return;
    MTower::tower_tower_buy(m_count, {});
    exit();
}
