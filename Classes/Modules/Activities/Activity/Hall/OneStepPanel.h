#pragma once

#include "Classes/Modules/Activities/Activity/Hall/ActivityPanel.h"

// An activity of one step: its picture and description, and its claim or its way onward.
class OneStepPanel : public ActivityPanel {
public:
    static const ViewBindings<OneStepPanel> bindings;

private:
    void refresh() override;
    void onMenuCompleteActivity() { claim(); }
    void onMenuGoto();

    Ref<Sprite> m_pSpriteEmblem;
    Ref<Node> m_pNodeText, m_pNodeTextAbove, m_pNodeAwards, m_pSeal;
    Ref<UIMenuItemImage> m_pMenuItemClaim, m_pMenuItemGoto;
    bool m_isDescribed = false;
};
