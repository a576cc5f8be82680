/*
 * Shows one offer in a cell and lets the player step the count before asking for it. The place,
 * fixed at creation, decides the balance and the icon. Each show stores the offer and resets the
 * stepper, whose callback redraws count and total; the button then hands both to m_wanted.
 */
#include "Classes/Modules/Heroes/Egg/Exchange/VExchangeCell.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<VExchangeCell> VExchangeCell::bindings = {
    {"m_pGoods", &VExchangeCell::m_pGoods},           {"m_Name", &VExchangeCell::m_Name},
    {"m_OwnNum", &VExchangeCell::m_OwnNum},           {"m_Cost", &VExchangeCell::m_Cost},
    {"m_ChangeNum", &VExchangeCell::m_ChangeNum},     {"m_SignBack", &VExchangeCell::m_SignBack},
    {"m_pSpCost", &VExchangeCell::m_pSpCost},         {"m_pMenuItemDown", &VExchangeCell::m_pMenuItemDown},
    {"m_pMenuItemUp", &VExchangeCell::m_pMenuItemUp}, {"onMenuChange", &VExchangeCell::onMenuChange},
};

Ref<VExchangeCell> VExchangeCell::createFromCCB(MEgg::Place place, Wanted wanted) {
    const Ref<VExchangeCell> cell = loadView<VExchangeCell>("niudanExchange_cell");
    if (!cell) return nullptr;
    cell->m_place = place;
    cell->m_wanted = std::move(wanted);
    // The callback takes the cell by reference: a Ref held by the cell's own stepper would keep
    // the cell alive in a circle.
    cell->m_stepper = UIStepper::create(cell->m_pMenuItemDown, cell->m_pMenuItemUp, {},
                                        [&cell = *cell](int count) { cell.showCount(count); });
    showFitted(at(cell->m_pSpCost), MEgg::iconOf(place), 44);
    return cell;
}

void VExchangeCell::show(const MEgg::Offer& offer) {
    enum { Shortage, Left };
    constexpr int Exchange = 1;
    m_offer = offer;
    if (m_pGoods) m_pGoods->setElement(offer.goods);
    at(m_Name).text(offer.goods.name());
    at(m_OwnNum).text(MLanguage::getString("所持数") + std::to_string(offer.goods.owned()));

    const int balance = MEgg::balanceOf(m_place);
    const At sign = at(m_SignBack).onlyChild(balance >= offer.cost ? Left : Shortage);
    sign.child(Left).text(MLanguage::getString("剩余") + std::to_string(offer.left));
    sign.child(Shortage).text(MLanguage::getString(m_place == MEgg::Place::Hall ? "兑换不足" : "威望不足"));

    at(this, Exchange).ready(balance >= offer.cost && offer.left > 0);

    // The upper bound is at least 1, so the range stays valid when nothing can be paid; the button
    // is disabled then.
    m_stepper->setRange({.highest = std::max(1, offer.mostFor(balance))});
    m_stepper->setCount(1);
    showCount(1);
}

void VExchangeCell::showCount(int count) {
    at(m_ChangeNum).text(count);
    // Widened before multiplying: 3,000 times 1,000,000 gives 3,000,000,000, which a 32-bit int
    // cannot hold.
    at(m_Cost).text(1LL * count * m_offer.cost);
}
