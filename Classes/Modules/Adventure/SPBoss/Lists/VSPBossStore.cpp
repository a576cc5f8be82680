/*
 * Sells the goods of three store levels, each behind its own tab. A tab sets m_level and has the
 * page listed anew, and offers() builds the offers from the goods of that level and the coins
 * spent so far.
 */
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossStore.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Tabs.h"

const ViewBindings<VSPBossStore> VSPBossStore::bindings = {
    ExchangePage::bindings,
    {
        {"m_pNodeTabs", &VSPBossStore::m_pNodeTabs},
        {"onMenuAward", &VSPBossStore::onMenuAward},
        {"onMenuReport", &VSPBossStore::onMenuReport, silent},
        {"onMenuBack", &VSPBossStore::onMenuBack, PressSound{"higher.mp3"}},
    }};

void VSPBossStore::onEnter() {
    ExchangePage::onEnter();
    if (!isFirstEntry()) return;
    m_pNodeTabs->addChild(Tabs::create({.names = {"一级商店", "二级商店", "三级商店"},
                                        .step = {0, -80},
                                        .chosen = [this](int tab) { m_level = tab + 1, list(false); }}));
    open(Element::Money);
}

const JsonValue& VSPBossStore::timeOfStore() const { return MSPBoss::timeOfExchange(); }

std::vector<Offer> VSPBossStore::offers() const {
    // The condition less what has been spent: 500 - 320 leaves 180 lacking, and every good of the
    // level is refused with that number. Level 1 has the condition 0 and so is open.
    const Amount lacking = MSPBoss::conditionOfStoreLevel(m_level) - MSPBoss::costOfSPCoin();
    const std::string refusal =
        lacking > 0 ? MLanguage::getString("再消耗%1%零魂石解锁此物品。", {lacking}) : "";
    // If 7 were bought where 5 are allowed, the stock is 0 and not -2. The purchase keeps the
    // level it was listed under, whatever tab is chosen later.
    std::vector<Offer> offers;
    for (const MSPBoss::Good& good : MSPBoss::goods(m_level))
        offers.push_back(
            {.goods = good.element,
             .price = {.type = Element::Money, .count = good.cost},
             .stock = std::max(0, good.remain),
             .refusal = refusal,
             .buy = [level = m_level, id = good.id](int count) { MSPBoss::buy(level, id, count); }});
    return offers;
}

void VSPBossStore::onMenuAward() { MSPBoss::showLevelAward(); }

void VSPBossStore::onMenuReport() { MSPBoss::showReport({}); }

void VSPBossStore::onMenuBack() {
    leaveBy(wayBack().orElse([] { MDrift::returnTo({}); }));
}
