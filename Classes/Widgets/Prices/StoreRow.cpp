/*
 * Shows one offer of a store and sells as many of it as the stepper says. show() takes an offer,
 * fills the row and sets the stepper's range; each step then goes through showCount(), which
 * prices that many. onMenuBuy() reads the count back from the stepper and passes it to the offer's
 * `buy`. Lists ask for the offers anew whenever a row is filled, so show() has to tell a refreshed
 * offer from a different one.
 */
#include "Classes/Widgets/Prices/StoreRow.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Prices/PriceTag.h"
#include "engine/core/Bounds.h"
#include "libs/UI/UIHold.h"

const ViewBindings<StoreRow> StoreRow::bindings = {
    {"m_pPlate", &StoreRow::m_pPlate},
    {"m_pNodeRight", &StoreRow::m_pNodeRight},
    {"m_pNodeSale", &StoreRow::m_pNodeSale},
    {"m_pSoldOut", &StoreRow::m_pSoldOut},
    {"m_pNodeOther", &StoreRow::m_pNodeOther},
    {"m_pStrike", &StoreRow::m_pStrike},
    {"m_pGoods", &StoreRow::m_pGoods},
    {"m_pLabelName", &StoreRow::m_pLabelName},
    {"m_pLabelOwned", &StoreRow::m_pLabelOwned},
    {"m_pLabelLimit", &StoreRow::m_pLabelLimit},
    {"m_pLabelCount", &StoreRow::m_pLabelCount},
    {"m_pLabelOther", &StoreRow::m_pLabelOther},
    {"m_pMenuItemLess", &StoreRow::m_pMenuItemLess},
    {"m_pMenuItemMore", &StoreRow::m_pMenuItemMore},
    {"m_pMenuItemBuy", &StoreRow::m_pMenuItemBuy},
    {"m_pPrice", &StoreRow::m_pPrice},
    {"onMenuBuy", &StoreRow::onMenuBuy},
};

StoreRow::StoreRow() = default;
// Defined here because the header only declares PriceTag, UIStepper and VWElement, and releasing a
// Ref to them may need the whole type.
StoreRow::~StoreRow() = default;

Ref<StoreRow> StoreRow::create(float width) {
    const Ref<StoreRow> row = loadView<StoreRow>("store_row");
    // A row without its plate is handed out as it was loaded, with no width set.
    if (!row || !row->m_pPlate) return row;
    row->setSize({width, Height});
    row->m_pPlate->setSize({width, row->m_pPlate->size().height});
    // What hangs on this node keeps its distance from the right edge, however wide the row is.
    at(row->m_pNodeRight).place({width, 0});
    return row;
}

// Needs the two buttons bound already, and must run before show(), which uses m_stepper without a
// check.
void StoreRow::onLoaded() {
    m_stepper = UIStepper::create(m_pMenuItemLess, m_pMenuItemMore, UIStepper::Range{},
                                  [this](int count) { showCount(count); });
}

void StoreRow::show(Offer offer) {
    // Worked out before m_offer is replaced, because both tests compare the new offer with the old
    // one. A different offer starts at 1, as does one of which some was bought.
    const int count = isOffered(offer) && !isBought(offer) ? m_stepper->count() : 1;
    m_offer = std::move(offer);
    // The balance is noted as a number, since a later isBought() has to compare it with what the
    // player owns by then.
    m_owned = m_offer.goods.owned();
    const Element& goods = m_offer.goods;
    const bool isLimited = m_offer.stock != Offer::Endless, isSoldOut = isLimited && m_offer.stock <= 0;
    // A text from the store is kept; goods whose balance is negative, and so not counted, get no
    // text of their own.
    if (m_offer.owned.empty() && goods.owned() >= 0)
        m_offer.owned = MLanguage::getString("所持数 x%1%", {shortCount(goods.owned())});
    if (m_offer.limit.empty() && isLimited) m_offer.limit = MLanguage::getString("剩余 %1%", {m_offer.stock});

    if (m_pGoods) m_pGoods->setElement(goods), m_pGoods->setGray(isSoldOut);
    at(m_pLabelName).text(goods.name()).color(goods.fontColorOfName());
    at(m_pLabelOwned).text(m_offer.owned);
    at(m_pLabelLimit).text(m_offer.limit);
    at(m_pNodeSale).visible(!isSoldOut);
    at(m_pSoldOut).visible(isSoldOut);
    // Comes before showCount() below: a price tag on the button measures the caption to find its
    // own room and place.
    at(m_pMenuItemBuy, 0).text(MLanguage::getString(m_offer.caption));
    showOtherPrice();
    // With `most` at 0, a stock of 5 allows up to 5 and an endless one up to 99.
    m_stepper->setRange({.highest = m_offer.most > 0 ? m_offer.most : isLimited ? m_offer.stock : 99});
    m_stepper->setCount(count);
    // Called directly, as the price may have changed even where the count has not. The count is
    // read back from the stepper, which has the new range.
    showCount(m_stepper->count());
}

bool StoreRow::isOffered(const Offer& other) const {
    const auto isSame = [](const Element& one, const Element& another) {
        // Stock, texts and captions are left out, so an offer that differs only in these still
        // counts as the same.
        return one.type == another.type && one.id == another.id && one.count == another.count;
    };
    return isSame(m_offer.goods, other.goods) && isSame(m_offer.price, other.price);
}

// Since it was last shown.
bool StoreRow::isBought(const Offer& now) const {
    // A stock that went from 5 to 3 counts as bought, and so does a larger balance of the goods,
    // which covers endless stock.
    return now.stock < m_offer.stock || now.goods.owned() > m_owned;
}

void StoreRow::showCount(int count) {
    Element total = m_offer.price;
    // The offer's price is for one: at 30 each, a count of 4 shows 120.
    total.count = amountTimes(total.count, count);
    at(m_pLabelCount).text(count);
    showPrice(at(m_pPrice), total);
}

void StoreRow::showOtherPrice() {
    at(m_pNodeOther).visible(m_offer.otherPrice > 0);
    at(m_pLabelOther).text(MLanguage::getString(m_offer.otherCaption) + ' ' + exactCount(m_offer.otherPrice));
    if (!m_pStrike || !m_pLabelOther) return;
    m_pStrike->setVisible(m_offer.strikesOther);
    // The line is 8 wider than the text, so it is measured after the text is set.
    m_pStrike->setSize({m_pLabelOther->size().width + 8, 2});
}

void StoreRow::onMenuBuy() {
    const Offer offer = m_offer;  // A copy: buying may fill this row anew.
    const int count = m_stepper->count();
    const Amount total = amountTimes(offer.price.count, count);
    // The order decides what the player hears: a refusal comes before all else, and without a
    // question `buy` is called with no look at the balance.
    if (!offer.buy) return;
    if (!offer.refusal.empty()) return toast(offer.refusal);
    if (offer.question.empty()) return offer.buy(count);
    if (offer.price.owned() < total) return toast(offer.shortage);
    // Goods that come in fives, bought 4 times, are announced as 20; with a count of 0 they are
    // announced as 4.
    const Amount gained = amountTimes(std::max<Amount>(1, offer.goods.count), count);  // No count means one.
    // Offer and count are captured by value, so a yes buys what was asked about even if the row
    // shows something else by then.
    confirm(MLanguage::getString(offer.question, {total, gained, offer.goods.name()}),
            [=] { offer.buy(count); });
}

Ref<UITable> listOffers(Node* holder, std::function<int()> count, std::function<Offer(int row)> offerAt) {
    // Without a holder the width is 0 rather than a read through null.
    const float width = holder ? holder->size().width : 0;
    return listRows(holder, {.cell = {width, StoreRow::Height},
                             .count = std::move(count),
                             .make = [width] { return StoreRow::create(width); },
                             .fill = [=](At row, int index) { showOffer(row, offerAt(index)); }});
}
