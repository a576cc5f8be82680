#pragma once

#include <functional>
#include <string>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"

class PriceTag;
class UIStepper;
class UITable;
class VWElement;

// What a store has for sale.
struct Offer {
    static constexpr int Endless = -1;

    Element goods;
    Element price;  // Of one.
    int stock = Endless;
    int most = 0;  // At a time; 0: the whole stock, or 99 of an endless one.
    std::string caption = "兑换";
    std::string owned;  // In place of "所持数 x3".
    std::string limit;  // In place of "剩余 5".
    // A second price of one, as "原价" 120, which is struck out, or that of the next VIP level.
    std::string otherCaption;
    Amount otherPrice = 0;
    bool strikesOther = true;
    std::string refusal;   // Why it can't be had yet.
    std::string question;  // Asked before it buys, with the sum, how many, and of what.
    std::string shortage;  // Said instead to who has too little.
    // Without a question the store asks, or says so, in its own way.
    std::function<void(int count)> buy;
};

// A row of a store, 900 wide or more: the goods, how many the player has, a count to step through, and the
// button with the price of so many. Shown again, an offer keeps its count as long as there are so many, and
// until some of it is bought: the next purchase begins with one.
class StoreRow : public Node {
public:
    static constexpr float Height = 155;
    static Ref<StoreRow> create(float width);
    static const ViewBindings<StoreRow> bindings;
    StoreRow();
    ~StoreRow() override;

    void show(Offer offer);

    void onLoaded();

private:
    bool isOffered(const Offer& other) const;
    bool isBought(const Offer& now) const;
    void showCount(int count);
    void showOtherPrice();
    void onMenuBuy();

    Ref<Node> m_pPlate, m_pNodeRight, m_pNodeSale, m_pSoldOut, m_pNodeOther, m_pStrike;
    Ref<VWElement> m_pGoods;
    Ref<Label> m_pLabelName, m_pLabelOwned, m_pLabelLimit, m_pLabelCount, m_pLabelOther;
    Ref<UIMenuItemImage> m_pMenuItemLess, m_pMenuItemMore, m_pMenuItemBuy;
    Ref<PriceTag> m_pPrice;
    Ref<UIStepper> m_stepper;
    Offer m_offer;
    Amount m_owned = 0;
};

inline void showOffer(At row, Offer offer) {
    if (auto* shown = row.as<StoreRow>()) shown->show(std::move(offer));
}

// All that a store sells, in a list as large as its holder.
Ref<UITable> listOffers(Node* holder, std::function<int()> count, std::function<Offer(int row)> offerAt);
