#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Asks whether to buy the tokens that are missing. The analytics hear of it only where a reason is named.
void offerTokens(int missing, ForView<> bought = {}, const char* reason = nullptr);

// Buys as many tokens as the player has room for, or fewer.
class VWTowerBuy : public VWidget {
public:
    static Ref<VWTowerBuy> createFromCCB() { return loadView<VWTowerBuy>("tower_buy"); }
    VWTowerBuy() : VWidget(modalDialog()) {}
    static const ViewBindings<VWTowerBuy> bindings;

    void onLoaded();

private:
    void onMenuBuy();

    Ref<Node> m_pMenuItemReduce, m_pMenuItemAdd, m_pPrice;
    Ref<Label> m_pLabelNum, m_pLabelHeld;
    int m_count = 1;
};
