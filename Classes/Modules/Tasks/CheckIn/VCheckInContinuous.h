#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class DayStrip;

// The awards for seven days in a row, one day at a time; it opens on the last that is due.
// No page leads here.
class VCheckInContinuous : public VWidget {
public:
    static Ref<VCheckInContinuous> createFromCCB() { return loadView<VCheckInContinuous>("qiandao_1"); }
    static const ViewBindings<VCheckInContinuous> bindings;
    VCheckInContinuous() : VWidget(modalDialog()) {}

    void onLoaded();

private:
    void showDay();
    void onMenuLeft();
    void onMenuRight();
    void onMenuGet();
    void onMenuGetH();

    Ref<Node> m_pNodeDays, m_pNodeAwards, m_pNodeTaken;
    Ref<UIMenuItemImage> m_pUIMenuItemGet, m_pUIMenuItemNotYet;
    DayStrip* m_days = nullptr;  // Belongs to its holder.
};
