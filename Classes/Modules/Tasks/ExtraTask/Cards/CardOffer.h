#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"

// One of the two cards that bring diamonds every day: its offer, or while it runs the day's claim.
class CardOffer : public View {
public:
    enum Card { Month, Quarter };

    static Ref<CardOffer> create() { return loadView<CardOffer>("card_offer.ccbi"); }
    static const ViewBindings<CardOffer> bindings;

    // `claimed` hears that the day's diamonds have come.
    void showCard(Card card, ForView<> claimed = {});

private:
    void onMenuRecv();
    void onMenuPay();

    Ref<Sprite> m_pSpriteCard;
    Ref<Node> m_pNodeDays, m_pNodeTaken;
    Ref<Label> m_pLabelName, m_pLableYuekaNum, m_pDayNum, m_pDesc;
    Ref<UIMenuItemImage> m_pMenuItemRecv, m_pMenuItemPay;
    Card m_card = Month;
    ForView<> m_claimed;
};
