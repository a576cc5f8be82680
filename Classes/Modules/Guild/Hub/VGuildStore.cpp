/*
 * Sells goods for the guild's points. build() sets up an empty table and keeps asking for the
 * store's offers; each reply replaces m_offers, and the table turns them into rows through
 * offerOf(). A change in the model redraws the balance and the rows, since the count a row allows
 * depends on the points owned.
 */
#include "Classes/Modules/Guild/Hub/VGuildStore.h"

#include <algorithm>

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildStore> VGuildStore::bindings = {
    {"m_pStoneNum", &VGuildStore::m_pStoneNum},
    {"m_pNodeList", &VGuildStore::m_pNodeList},
    {"m_pNodeEmpty", &VGuildStore::m_pNodeEmpty},
    {"m_pLabelPrompt", &VGuildStore::m_pLabelPrompt},
    {"onMenuBack", &VGuildStore::onMenuBack, PressSound{"higher.mp3"}},
};

void VGuildStore::build() {
    // The table must exist before showBalance() runs, which refreshes it.
    m_table = listOffers(
        m_pNodeList, [this] { return std::ssize(m_offers); },
        [this](int row) { return offerOf(m_offers[row]); });
    letShine(at(m_pLabelPrompt));
    showBalance();
    followModel([this] { showBalance(); });
    awaitList(m_pNodeEmpty);
    keepAsking(*this, [this] {
        MGuild::requestStoreInfo({this, [](VGuildStore& page) {
                                      // The offers are replaced before the table is revalidated,
                                      // because it counts and fills its rows from them.
                                      page.m_offers = MGuild::exchanges();
                                      page.m_table->revalidate(true);
                                      showEmpty(page.m_pNodeEmpty, page.m_offers.empty());
                                  }});
    });
}

void VGuildStore::showBalance() {
    at(m_pStoneNum).text(MPlayerData::guildPoint());
    m_table->refresh();
}

Offer VGuildStore::offerOf(const MGuild::Exchange& exchange) {
    constexpr int Most = 99;
    // Whole units only: 100 points at a price of 30 buy 3. A price of 0 skips the division and
    // gives 99.
    const Amount affordable = exchange.price > 0 ? MPlayerData::guildPoint() / exchange.price : Most;
    const ForView<> bought{this, [](VGuildStore&) { toast("兑换成功"); }};
    return {.goods = exchange.goods,
            .price = {.type = Element::GuildPoint, .count = exchange.price},
            .most = static_cast<int>(std::clamp<Amount>(affordable, 1, Most)),
            .question = "消耗%1%个公会币兑换%2%个%3%，是否继续？",
            .shortage = "公会币不足",
            .buy = [=, id = exchange.id](int count) { MGuild::startChange(id, count, bought); }};
}
