#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The choice between two ways to pay. No channel of this build offers them: each button only closes it.
// No page leads here.
class VWPaySelect : public VWidget {
public:
    static const ViewBindings<VWPaySelect> bindings;
    VWPaySelect() : VWidget(modalDialog()) {}

    void setDropSprites(const JsonValue& itemIds);  // What comes with the purchase.

private:
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<Node> m_pNodeItems;
};
