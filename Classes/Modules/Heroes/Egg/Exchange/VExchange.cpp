/*
 * Runs the exchange page for hall and tower alike, with m_place choosing currency, texts and
 * buttons. The first entry fills in what stays fixed and starts the asking. Each answer lands in
 * showShop, which stores it in m_shop, redraws the time window and creates or revalidates the
 * table. The table reads m_shop through its callbacks and turns each row into an Offer, whose
 * purchase leads back through showExchanged to another request.
 */
#include "Classes/Modules/Heroes/Egg/Exchange/VExchange.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VExchange> VExchange::bindings = {
    {"m_pNodeEmpty", &VExchange::m_pNodeEmpty},
    {"m_pNodeList", &VExchange::m_pNodeList},
    {"m_pLabelTitle", &VExchange::m_pLabelTitle},
    {"m_pLeftTime", &VExchange::m_pLeftTime},
    {"m_pLabelDate", &VExchange::m_pLabelDate},
    {"m_pStoneNum", &VExchange::m_pStoneNum},
    {"m_pLabelTip", &VExchange::m_pLabelTip},
    {"m_pLabelTxt", &VExchange::m_pLabelTxt},
    {"m_pSpCost", &VExchange::m_pSpCost},
    {"m_pMenuTo", &VExchange::m_pMenuTo},
    {"onMenuBack", &VExchange::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuHeroSel", &VExchange::onMenuHeroSel},
};

Ref<VExchange> VExchange::createFromCCB(MEgg::Place place) {
    const Ref<VExchange> page = loadView<VExchange>("niudan_dh");
    // The place has to be set before the page enters, because onEnter already picks texts, icon
    // and currency by it.
    if (page) page->m_place = place;
    return page;
}

void VExchange::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    at(m_pLabelTitle).text(MLanguage::getString(isHall() ? "羁绊兑换" : "威望兑换"));
    at(m_pLabelTip).visible(isHall());
    at(m_pLabelTxt).visible(!isHall());
    at(m_pStoneNum).text(balance());
    showFitted(at(m_pSpCost), Element::pathOfType(currency()), 44);
    // The same button leads to the hero bag in the hall and to the tower's summons otherwise, so
    // the tower swaps its picture.
    if (!isHall() && m_pMenuTo) m_pMenuTo->setNormalImage(Sprite::create("text/an_txt_ww.png"));
    awaitList(m_pNodeEmpty);
    // The end is read from m_shop at the time of the call, so a newer answer also moves it.
    keepAsking(
        *this, [this] { askServer(); }, [this](long) { return m_shop.end; });
}

void VExchange::askServer() {
    MEgg::requestChangeInfo(m_place,
                            {this, [](VExchange& page, const MEgg::Shop& shop) { page.showShop(shop); }});
}

void VExchange::showShop(const MEgg::Shop& shop) {
    m_shop = shop;
    showWindow();
    at(m_pStoneNum).text(balance());
    showEmpty(m_pNodeEmpty, m_shop.offers.empty());
    // An existing table is kept: its callbacks read m_shop, which already holds the new offers.
    if (m_table) return m_table->revalidate(true);
    m_table = listOffers(
        m_pNodeList, [this] { return std::ssize(m_shop.offers); },
        [this](int row) { return offerOf(m_shop.offers[row]); });
    m_table->setStyle(0);
}

void VExchange::showWindow() {
    // The hall shows the time left, the tower its dates, which stay hidden while the end is 0.
    if (isHall())
        at(m_pLeftTime).text(m_shop.durationTime() + MLanguage::getString("结束"));
    else
        at(m_pLabelDate)
            .visible(m_shop.end > 0)
            .text(ServerClock::formatMonthDateHourWord(m_shop.begin) + " ~ " +
                  ServerClock::formatMonthDateHourWord(m_shop.end));
}

// Both bounds are clamped: stock never falls below 0 and most never below 1, even if nothing can
// be paid. With a balance of 50 and a cost of 80, limit carries the shortage text. The purchase
// copies place and id, since the next answer replaces the offers that exchange refers to.
Offer VExchange::offerOf(const MEgg::Offer& exchange) {
    const char* limit = isHall() ? "兑换不足" : "威望不足";
    const ForView<> exchanged{this, std::mem_fn(&VExchange::showExchanged)};
    return {
        .goods = exchange.goods,
        .price = {.type = currency(), .count = exchange.cost},
        .stock = std::max(0, exchange.left),
        .most = std::max(1, exchange.mostFor(balance())),
        .limit = balance() >= exchange.cost ? "" : MLanguage::getString(limit),
        .question = isHall() ? "消耗%1%个羁绊石兑换%2%个%3%是否继续？" : "消耗%1%威望兑换%2%个%3%是否继续？",
        .shortage = isHall() ? "羁绊石不足" : "所持威望不足",
        .buy = [=, place = m_place, id = exchange.id](int count) {
            MEgg::startChange(place, id, count, exchanged);
        }};
}

void VExchange::showExchanged() {
    toast("兑换成功");
    at(m_pStoneNum).text(balance());  // Also when the new list never comes.
    askServer();
}

void VExchange::onMenuBack() { goHome(isHall() ? "egg" : "arena"); }

void VExchange::onMenuHeroSel() {
    if (isHall()) return MHero::instance()->showHeroBagAndSell();
    MEgg::showSummon(MEgg::Place::Tower);
}
