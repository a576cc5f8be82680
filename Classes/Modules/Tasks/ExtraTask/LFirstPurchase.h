#pragma once

#include "Classes/ViewBase/LoadView.h"

// The hub's page of what the first top-up brings.
class LFirstPurchase : public View {
public:
    static Ref<LFirstPurchase> createFromCCB() {
        return loadView<LFirstPurchase>("city_xdhd_first_pay.ccbi");
    }
    static const ViewBindings<LFirstPurchase> bindings;

    void onLoaded();

private:
    void onMenuPay();

    Ref<Node> m_pNodeTable;
};
