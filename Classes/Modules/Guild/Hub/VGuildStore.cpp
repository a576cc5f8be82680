#include "Classes/Modules/Guild/Hub/VGuildStore.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Prices/StoreRow.h"
#include "engine/scene/Bindings.h"
#include "engine/time/Actions.h"

const ViewBindings<VGuildStore> VGuildStore::bindings = {
    {"m_pStoneNum", &VGuildStore::m_pStoneNum},
    {"m_pNodeList", &VGuildStore::m_pNodeList},
    {"m_pNodeEmpty", &VGuildStore::m_pNodeEmpty},
    {"m_pLabelPrompt", &VGuildStore::m_pLabelPrompt},
    {"onMenuBack", &VGuildStore::onMenuBack, PressSound{"higher.mp3"}},
};

void VGuildStore::build() {
    const float width = m_pNodeList->size().width;
    m_table = listRows(m_pNodeList, {.cell = {width, StoreRow::Height},
                                     .count = [this] { return std::ssize(m_offers); },
                                     .make = [width] { return StoreRow::create(width); },
                                     .fill = [this](At row, int i) { fill(row, m_offers[i]); },
                                     .barOffset = 0});
    at(m_pLabelPrompt).run(act::blink(1, 128));
    showBalance();
    followModel([this] { showBalance(); });
    awaitList(m_pNodeEmpty);
    MGuild::requestStoreInfo({this, [](VGuildStore& page) {
                                  page.m_offers = MGuild::exchanges();
                                  page.m_table->revalidate(false);
                                  showEmpty(page.m_pNodeEmpty, page.m_offers.empty());
                              }});
}

void VGuildStore::showBalance() {
    at(m_pStoneNum).text(MPlayerData::guildPoint());
    m_table->refresh();
}

void VGuildStore::fill(At row, const MGuild::Exchange& offer) {
    constexpr int Most = 99;
    const int affordable = offer.price > 0 ? MPlayerData::guildPoint() / offer.price : Most;
    showOffer(row, {.goods = offer.goods,
                    .price = {.type = Element::GuildPoint, .count = offer.price},
                    .most = std::clamp(affordable, 1, Most),
                    .buy = [=, this](int count) { buy(offer, count); }});
}

void VGuildStore::buy(const MGuild::Exchange& offer, int count) {
    const long total = long{offer.price} * count;
    if (MPlayerData::guildPoint() < total) return toast("公会币不足");
    const ForView<> bought{this, [](VGuildStore&) { toast("兑换成功"); }};
    confirm(
        MLanguage::getString("消耗%1%个公会币兑换%2%个%3%，是否继续？", {total, count, offer.goods.name()}),
        [=] { MGuild::startChange(offer.id, count, bought); });
}
