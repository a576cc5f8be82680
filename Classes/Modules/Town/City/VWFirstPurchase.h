/*
 * A modal dialog whose binding table ties the names in its layout to the members and handlers; a
 * string there must match the layout, whatever the member is called.
 */
#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Shows what the first top-up brings, and leads to it.
class VWFirstPurchase : public VWidget {
public:
    static Ref<VWFirstPurchase> createFromCCB() { return loadView<VWFirstPurchase>("first_pay.ccbi"); }
    static const ViewBindings<VWFirstPurchase> bindings;
    VWFirstPurchase() : VWidget(heard(modalDialog(-129))) {}

    void onLoaded();

private:
    void onMenuPay();

    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<UIMenuItemImage> m_pMenuItemPay;
};
