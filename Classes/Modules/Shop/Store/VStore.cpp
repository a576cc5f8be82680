/*
 * Shows one tab of the shop at a time and sells from it. askForGoods has MStore fetch the listing;
 * showGoods, run on entry, on a choice of tab and on changes of the model, copies the chosen tab's
 * goods into m_goods, from which the table builds its rows. The chosen tab is kept in MStore and
 * so outlasts the page, while m_shownTab is the one last drawn. A row's offer leads through buy to
 * a confirmation and then to MStore::startBuy.
 */
#include "Classes/Modules/Shop/Store/VStore.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "Classes/Widgets/Prices/StoreRow.h"

namespace {

// In the order of the tab numbers, less 1. The VIP tab must stay last, because makeTabs drops it
// with pop_back.
constexpr struct {
    const char *name, *note;
} StoreTabs[] = {
    {"道具", "行走江湖的必备之物，按住图标可看用途"},
    {"特惠", "掌柜让利，多买多省"},
    {"限购", "每天换一批货，卖完为止"},
    {"VIP专区", "VIP等级越高，价格越低"},
};

bool hasVipTab() { return !GameTerms::isSwitchedOff(GameTerms::vipOfStem()); }

}  // namespace

const ViewBindings<VStore> VStore::bindings = {
    {"m_pNodeList", &VStore::m_pNodeList},
    {"m_pMenuBase", &VStore::m_pMenuBase},
    {"m_pNodeEmpty", &VStore::m_pNodeEmpty},
    {"m_pNodeVip", &VStore::m_pNodeVip},
    {"m_pLeftTime", &VStore::m_pLeftTime},
    {"m_pLabelCoin", &VStore::m_pLabelCoin},
    {"m_labelCurVip", &VStore::m_labelCurVip},
    {"m_pLabelNote", &VStore::m_pLabelNote},
    {"m_pMenuItemBack", &VStore::m_pMenuItemBack},
    {"m_pWMenu", &VStore::m_pWMenu},
    {"onMenuBack", &VStore::popScene},
};

void VStore::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    const bool isOverAnother = value()["pushed"].asBool();
    at(m_pMenuItemBack).visible(isOverAnother);
    if (m_pWMenu) m_pWMenu->setCityVisible(!isOverAnother);
    // Both must come before showGoods, which uses m_table without a check.
    makeTabs();
    makeList();
    // Until this visit has its own listing the time given is 0, as renewsAt could still speak of
    // an earlier one.
    keepAsking(
        *this, [this] { askForGoods(); }, [this](long) { return m_isListed ? MStore::renewsAt() : 0; });
    showGoods();
    followModel([this] {
        // The prices depend on the VIP level, so a new level needs a new listing.
        if (m_vipOfPrices != PlayerVip::vipLevel()) askForGoods();
        showGoods();
    });
    everySecond(*this, [this] { showNote(); });
}

void VStore::makeTabs() {
    Tabs::Form form{.step = {0, -76}};
    for (const auto& [name, note] : StoreTabs) form.names.push_back(name);
    if (!hasVipTab()) form.names.pop_back();
    form.allows = [](int place) {
        // selectTab both tests and changes the tab, so chosen has nothing left to do but draw.
        if (MStore::selectTab(place + 1)) return true;
        toast("暂时没有商品上架，敬请期待~");
        return false;
    };
    form.chosen = [this](int) { showGoods(); };
    const Ref<Tabs> tabs = Tabs::create(std::move(form));
    if (m_pMenuBase) m_pMenuBase->addChild(tabs);
    m_tabs = tabs;
}

void VStore::makeList() {
    m_table = listOffers(
        m_pNodeList, [this] { return std::ssize(m_goods); },
        [this](int row) { return offerOf(m_goods[row]); });
    m_table->setStyle(0);
}

void VStore::askForGoods() {
    // Noted when asking, not when answered, so that further changes of the model meanwhile don't
    // send the request again.
    m_vipOfPrices = PlayerVip::vipLevel();
    if (!m_isListed) awaitList(m_pNodeEmpty);
    MStore::requestStoreInfo({this, [](VStore& page) { page.m_isListed = true; }});
}

// What an earlier visit has listed is not shown: its prices may be yesterday's.
void VStore::showGoods() {
    // The tab kept from an earlier visit may be gone from the listing, or be the VIP tab while VIP
    // is switched off. Before any listing selectTab changes nothing.
    if (!MStore::hasTab(MStore::selectedTab()) || (MStore::selectedTab() == Vip && !hasVipTab()))
        MStore::selectTab(Plain);
    const int tab = MStore::selectedTab();
    const std::size_t before = m_goods.size();
    if (m_isListed) m_goods = MStore::goods();
    // m_shownTab starts at 0, which is no tab, so the first call lays the table out anew. Later,
    // the same tab with as many goods only has its rows refilled.
    const bool isSameTab = std::exchange(m_shownTab, tab) == tab;
    if (isSameTab && before == m_goods.size())
        m_table->refresh();
    else
        m_table->revalidate(isSameTab && before > 0);
    if (m_tabs) m_tabs->select(tab - 1);
    if (m_isListed) showEmpty(m_pNodeEmpty, m_goods.empty());
    at(m_pLabelCoin).text(MPlayerData::coin());
    at(m_pNodeVip).visible(tab == Vip);
    at(m_labelCurVip).text("VIP " + PlayerVip::getVipOfPlayer());
    showNote();
}

void VStore::showNote() {
    const bool renews = m_shownTab == Daily && !m_goods.empty();
    at(m_pLabelNote).text(MLanguage::getString(StoreTabs[m_shownTab - 1].note));
    at(m_pLeftTime).text(renews ? MStore::durationTime() + MLanguage::getString("刷新") : "");
}

Offer VStore::offerOf(const MStore::Goods& goods) {
    const int tab = m_shownTab, nextVip = PlayerVip::vipLevel() + 1;
    Offer offer{.goods = goods.what, .price = goods.price, .caption = "购买"};
    // Keeps the tab the row was built for, so the purchase names that one even if another is
    // chosen meanwhile.
    offer.buy = [=, this](int count) { buy(tab, goods, count); };
    // The third and fourth tab are limited: with a limit of 5 and 2 bought, 3 are left. It is held
    // at 0 in case more were bought than the limit now allows.
    if (tab >= Daily) offer.stock = std::max(0, goods.limit - MStore::changeNumOfItemId(goods.what.id));
    if (tab == Reduced) {
        offer.otherCaption = "原价";
        offer.otherPrice = goods.formerPrice;
    } else if (tab == Vip && nextVip <= leadingInt(PlayerVip::getMaxVip())) {
        offer.otherCaption = MLanguage::getString("VIP%1%价格", {nextVip});
        offer.otherPrice = goods.nextPrice;
        offer.strikesOther = false;
    }
    return offer;
}

void VStore::buy(int tab, const MStore::Goods& goods, int count) {
    const Element price{.type = goods.price.type, .count = amountTimes(goods.price.count, count)};
    const std::string question = MLanguage::getString("消耗%1%个%2%兑换%3%个%4%是否继续？",
                                                      {price.count, price.name(), count, goods.what.name()});
    const auto send = [=](ForView<> bought) { MStore::startBuy(tab, goods.what.id, count, bought); };
    const ForView<> bought{this, [](VStore&) { toast("购买成功"); }};
    // Diamonds go through their own dialog, which gets the price to deal with. For other kinds the
    // shortage is tested here, before the question is asked.
    if (price.type == Element::Gold)
        return spendDiamonds(
            {.price = price.count, .question = question, .place = "商店", .reason = goods.what.name()}, send,
            bought);
    const std::string shortage = price.shortage();
    shortage.empty() ? confirmSpending(question, [=] { send(bought); }) : toast(shortage);
}
