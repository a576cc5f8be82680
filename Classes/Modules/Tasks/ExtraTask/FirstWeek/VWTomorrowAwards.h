#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The greeting of the first week: what logging in will bring tomorrow, and in how many days which hero, or
// else which award, waits at its end.
class VWTomorrowAwards : public VWidget {
public:
    static Ref<VWTomorrowAwards> createFromCCB() { return loadView<VWTomorrowAwards>("city_hd_dls.ccbi"); }
    static const ViewBindings<VWTomorrowAwards> bindings;
    VWTomorrowAwards()
        : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

    void onLoaded();

private:
    void showPrize(const Element& prize);
    void onMenuClick();
    void onMenuDetail();

    Ref<Node> m_pNodeHero, m_pNodeLight, m_pNodePromise, m_pNodeAwards;
    Ref<Sprite> m_pSpriteHero;
    Ref<Label> m_pLabelRemain, m_pLabelHero;
};
