/*
 * Declares the exchange page, whose private helpers derive currency and balance from the place, so
 * that both modes share one path from request to table.
 */
#pragma once

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Prices/StoreRow.h"

// Heroes and items for bond stones, or in the tower for prestige, as long as the offers last.
class VExchange : public VScene {
public:
    static Ref<VExchange> createFromCCB(MEgg::Place place);

    void onEnter() override;
    std::string music() const override { return Music::City; }

    static const ViewBindings<VExchange> bindings;

private:
    bool isHall() const { return m_place == MEgg::Place::Hall; }
    int currency() const { return isHall() ? Element::Fetter : Element::Prestige; }
    // Looked up at each call and not stored, so a redraw after a purchase shows what the player
    // then owns.
    Amount balance() const { return Element{.type = currency()}.owned(); }
    void askServer();
    void showShop(const MEgg::Shop& shop);
    void showWindow();
    Offer offerOf(const MEgg::Offer& exchange);
    void showExchanged();
    void onMenuBack();
    void onMenuHeroSel();

    Ref<Node> m_pNodeList, m_pNodeEmpty;
    Ref<Label> m_pLabelTitle, m_pLeftTime, m_pLabelDate, m_pStoneNum, m_pLabelTip, m_pLabelTxt;
    Ref<Sprite> m_pSpCost;
    Ref<UIMenuItemImage> m_pMenuTo;

    MEgg::Place m_place = MEgg::Place::Hall;
    // The last answer; the table's callbacks index into it, so it must be replaced before the
    // table is told to revalidate.
    MEgg::Shop m_shop;
    Ref<UITable> m_table;
};
