#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The goals of the first week as a dialog of their own, which says goodbye when the week ends.
// No page leads here.
class VWSevenDay : public VWidget {
public:
    static Ref<VWSevenDay> createFromCCB() { return loadView<VWSevenDay>("city_7rrw"); }
    static const ViewBindings<VWSevenDay> bindings;
    VWSevenDay() : VWidget(modalDialog()) {}

    void onLoaded();

private:
    void leaveAfterWeek();

    Ref<Node> m_pNodeGoals;
};
