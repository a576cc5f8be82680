#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"
#include "libs/UI/scrolling/UITable.h"

// The hall's panel of the consecutive recharge: a strip of days, and one award for all of them.
class VWActivity_qiwuge : public ActivityPanel {
public:
    static Ref<VWActivity_qiwuge> createFromCCB() { return loadView<VWActivity_qiwuge>("city_hd_lj_qiwuge"); }
    static const ViewBindings<VWActivity_qiwuge> bindings;

private:
    void refresh() override;
    void showDays();
    void onMenuGet_qiwuge();
    void onMenuBuy();

    Ref<Label> m_pLableMoney;
    Ref<Node> m_pNodeAwards, m_pNodeDays, m_pSeal;
    Ref<UIMenuItemImage> m_pMenuItem_qiwuge;
    Ref<UITable> m_days;
};
