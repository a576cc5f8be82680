#pragma once

#include "Classes/ViewBase/LoadView.h"

// The hub's page that lists all goals of the first week.
class LNewBee : public View {
public:
    static Ref<LNewBee> createFromCCB() { return loadView<LNewBee>("city_xdhd_newbee.ccbi"); }
    static const ViewBindings<LNewBee> bindings;

    void onLoaded();

private:
    Ref<Node> m_pNodeTable;
    Ref<Label> m_pLabelDay;
};
