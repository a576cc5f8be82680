#pragma once

#include <vector>

#include "Classes/Modules/Shop/PayMentVip/TopUpOffer.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class UIPageView;

// Top-up and VIP, over whatever page ran short of diamonds. Below the player's level and its bar stand either
// the products, or a page for each level with its privileges and its gift.
class VWPayMentVip : public VWidget {
public:
    static Ref<VWPayMentVip> createFromCCB() { return loadView<VWPayMentVip>("city_cz_cz.ccbi"); }
    static const ViewBindings<VWPayMentVip> bindings;
    VWPayMentVip();
    ~VWPayMentVip() override;

    void initTW_pay();  // The publisher's sale banner, in place of both.

    void onEnter() override;

private:
    enum class Shown { Products, Privileges, Sale };

    void switchTo(Shown shown);
    void refresh();
    void updateFirstLine();
    void initCZUITable();
    void fillProduct(At cell, const TopUpOffer& product);
    void initTQUIPageView();
    Ref<Node> makePrivileges(int level);
    void getVipReward(int level);
    void onMenuCZ();
    void onMenuLast();
    void onMenuNext();

    Ref<UIMenuItemImage> m_pMenuItemClose, m_pMenuItemCZ, m_pMenuItemLast, m_pMenuItemNext;
    Ref<Node> m_pNodeVip, m_pNodeNext, m_pNodeProducts, m_pNodeTableCZ, m_pNodePageTQ, m_pNodePrivileges,
        m_pNodeSale, m_pNodeGold;
    Ref<Label> m_pLabelTitle, m_pLabelGold, m_pLableVip, m_pLableVip_next, m_pLabelProgress, m_pLabelNeeded,
        m_pLabelHighest;
    Ref<Sprite> m_pSpriteBar;
    Ref<Bar> m_bar;
    Ref<UITable> m_table;
    Ref<UIPageView> m_pager;
    std::vector<TopUpOffer> m_products;
    Shown m_shown = Shown::Products;
    int m_page = 0;  // Of the privileges; the first is that of level 1.
    Amount m_shownPoints = -1;
};
