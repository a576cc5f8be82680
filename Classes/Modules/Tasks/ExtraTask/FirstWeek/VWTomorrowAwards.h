#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The greeting of the first week: what logging in will bring tomorrow, and the hero who waits at its end.
class VWTomorrowAwards : public VWidget {
public:
    static Ref<VWTomorrowAwards> createFromCCB() { return loadView<VWTomorrowAwards>("city_hd_dls.ccbi"); }
    static const ViewBindings<VWTomorrowAwards> bindings;
    VWTomorrowAwards()
        : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

    void onLoaded();

private:
    void onMenuClick();
    void onMenuDetail();

    Ref<Node> m_pNodeLight, m_pNodeAwards;
    Ref<Sprite> m_pSpriteHero;
    Ref<Label> m_pLabelRemain;
};
