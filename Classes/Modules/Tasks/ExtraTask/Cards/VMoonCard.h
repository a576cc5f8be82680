#pragma once

#include "Classes/ViewBase/LoadView.h"

// The hub's page of the monthly card alone.
class VMoonCard : public View {
public:
    static Ref<VMoonCard> createFromCCB() { return loadView<VMoonCard>("city_xdhd_mooncard.ccbi"); }
    static const ViewBindings<VMoonCard> bindings;

    void onLoaded();

private:
    Ref<Node> m_pNodeCard;
};
