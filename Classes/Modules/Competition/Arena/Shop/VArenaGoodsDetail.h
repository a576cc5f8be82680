#pragma once

#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

struct Element;

// One offer of the arena's shop. It buys what it shows or nothing, whatever the shelf holds by then.
class VArenaGoodsDetail : public VWidget {
public:
    static void showGoodsDetail(const ArenaGoods& goods);
    static Element elementOf(const ArenaGoods& goods);
    VArenaGoodsDetail() : VWidget(modalDialog()) {}
    static const ViewBindings<VArenaGoodsDetail> bindings;

private:
    void fill();
    void onMenuBuy();
    void onMenuHero();

    Ref<Node> m_pNodeSprite, m_pNodeNameBack, m_pNodeStarBack, m_pMenuItemHero, m_pPrice;
    Ref<Label> m_pLableName, m_pLabelChangeNums, m_pLabelNums, m_pLableDesc;
    ArenaGoods m_goods;
};
