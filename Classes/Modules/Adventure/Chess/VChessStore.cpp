/*
 * Fills the general exchange page with the goods that light points buy, turning each one into an
 * offer that sends its purchase through MChess.
 */
#include "Classes/Modules/Adventure/Chess/VChessStore.h"

#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/ViewBase/Home.h"

const ViewBindings<VChessStore> VChessStore::bindings = {
    ExchangePage::bindings, {{"onMenuBack", &VChessStore::onMenuBack, PressSound{"higher.mp3"}}}};

void VChessStore::onEnter() {
    ExchangePage::onEnter();
    if (isFirstEntry()) open(Element::Light);
}

const JsonValue& VChessStore::timeOfStore() const { return MChess::timeOfStore(); }

std::vector<Offer> VChessStore::offers() const {
    // A remainder below 0 is shown as a stock of 0. The item's id is copied into the callback,
    // because the list of goods is gone once the loop ends.
    std::vector<Offer> offers;
    for (const MChess::Good& good : MChess::goods())
        offers.push_back({.goods = good.item,
                          .price = {.type = Element::Light, .count = good.cost},
                          .stock = std::max(0, good.remain),
                          .buy = [id = good.item.id](int count) { MChess::buy(id, count); }});
    return offers;
}

void VChessStore::onMenuBack() {
    // Without an open period there are no boards to return to.
    if (!MChess::instance()->isAvailable()) return goHome("drift");
    leaveBy(wayBack().orElse([] { MChess::instance()->showView(); }));
}
