#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class VWHeadBP;
class VWMenu;

// The city's top bar: who the player is, their diamonds and coins, which count after each change, the ways to
// top-up and VIP, the guard's button and the menu bar.
class VWCityHead : public VWidget {
public:
    static Ref<VWCityHead> createFromCCB();
    static const ViewBindings<VWCityHead> bindings;

    void revalidate();

    void onLoaded();
    void onEnter() override;

private:
    void showPlayer();
    void showOffers();
    void onMenuCZ();
    void onMenuVIp_TM();

    Ref<Sprite> m_pSpriteLeader;
    Ref<Bar> m_pSpriteLevel;
    Ref<Label> m_pLabelLevel, m_pLabelName, m_pLableVip;
    Ref<Label> m_pLabelGold, m_pLabelCoin;
    Ref<UIMenuItemImage> m_pMenuItemVip, m_pMenuItemPay;
    Ref<VWHeadBP> m_pWHeadBP;
    Ref<VWMenu> m_pWMenu;
};
