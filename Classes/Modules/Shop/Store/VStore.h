/*
 * Declares the shop page, which draws the tab that MStore holds as chosen and keeps a copy of its
 * goods for the table.
 */
#pragma once

#include <vector>

#include "Classes/Modules/Shop/Store/MStore.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class Tabs;
class VWMenu;
struct Offer;

// The shop's four tabs: plain goods, reduced ones, the day's few, and those whose price falls with the VIP
// level.
class VStore : public VScene {
public:
    static Ref<VStore> createFromCCB() { return loadView<VStore>("store.ccbi"); }
    static const ViewBindings<VStore> bindings;

    void onEnter() override;

private:
    // The same numbers as MStore's tabs. The order counts: offerOf gives a stock to each tab from
    // Daily on.
    enum Tab { Plain = 1, Reduced, Daily, Vip };

    void makeTabs();
    void makeList();
    void askForGoods();
    void showGoods();
    void showNote();
    Offer offerOf(const MStore::Goods& goods);
    void buy(int tab, const MStore::Goods& goods, int count);

    Ref<Node> m_pNodeList, m_pMenuBase, m_pNodeEmpty, m_pNodeVip;
    Ref<Label> m_pLeftTime, m_pLabelCoin, m_labelCurVip, m_pLabelNote;
    Ref<UIMenuItemImage> m_pMenuItemBack;
    Ref<VWMenu> m_pWMenu;
    Weak<Tabs> m_tabs;
    Ref<UITable> m_table;
    std::vector<MStore::Goods> m_goods;
    // Whether this visit's own request has been answered; until then no goods are shown.
    bool m_isListed = false;
    int m_shownTab = 0;
    // The VIP level at the last request, to notice when the prices are out of date.
    int m_vipOfPrices = 0;
};
