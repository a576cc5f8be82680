#pragma once

#include "Classes/Widgets/Prices/VWCost.h"

// Asks for so much of a currency or an item, for a task that wants it.
class VWSubmitCurrency : public VWCost {
public:
    static Ref<VWSubmitCurrency> createFromCCB(Answer answer, const Element& cost);

    VWSubmitCurrency();
    static const ViewBindings<VWSubmitCurrency> bindings;

private:
    Ref<UIMenuItemImage> m_pMenuItemDeliver;
};
