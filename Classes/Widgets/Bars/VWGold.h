#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The player's diamonds, counting after every change, and the button to buy more, which glitters until the
// player has paid once. It is 230 by 76 points and stands on its lower left corner.
class VWGold : public VWidget {
public:
    static Ref<VWGold> createFromCCB() { return loadView<VWGold>("gold.ccbi"); }
    static const ViewBindings<VWGold> bindings;

    void onLoaded();
    void onEnter() override;

private:
    void refresh();
    void showOffer(bool isShown);
    void onMenuPay();

    Ref<UIMenuItemImage> m_pMenuItemPay;
    Ref<Label> m_pLabelGold;
    bool m_showsOffer = false;
    Amount m_countsTo = 0;
};
