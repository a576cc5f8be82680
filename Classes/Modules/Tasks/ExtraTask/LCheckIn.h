#pragma once

#include "Classes/ViewBase/LoadView.h"

// The hub's page of the month's sign-in. It signs in without a word.
class LCheckIn : public View {
public:
    static Ref<LCheckIn> createFromCCB() { return loadView<LCheckIn>("city_xdhd_checkIn.ccbi"); }
    static const ViewBindings<LCheckIn> bindings;

    void onEnter() override;

private:
    Ref<Node> m_pNodeTable;
    Ref<Label> m_pLabelCheckNum;
};
