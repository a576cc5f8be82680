#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"

// The hall's panel of the summon count: the same award for every so many summons, up to a ceiling.
class VWActivity_ten : public ActivityPanel {
public:
    static Ref<VWActivity_ten> createFromCCB() { return loadView<VWActivity_ten>("city_hd_ten"); }
    static const ViewBindings<VWActivity_ten> bindings;

private:
    void refresh() override;
    void onMenuGet();
    void onMenuGoto();

    Ref<Node> m_pNodeAwards;
    Ref<Bar> m_pBar;
    Ref<Label> m_pLabelProgress, m_pLabelEarned, m_pLabelLeft;
    Ref<UIMenuItemImage> m_pMenuItemGet, m_pMenuItemGoto;
};
