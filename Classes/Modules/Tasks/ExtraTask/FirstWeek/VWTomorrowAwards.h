#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The greeting of the first week: what logging in will bring tomorrow, and the hero, if any, who waits at its
// end.
class VWTomorrowAwards : public VWidget {
public:
    static Ref<VWTomorrowAwards> createFromCCB() { return loadView<VWTomorrowAwards>("city_hd_dls.ccbi"); }
    static const ViewBindings<VWTomorrowAwards> bindings;
    VWTomorrowAwards()
        : VWidget({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

    void onLoaded();

private:
    void showHero(const std::string& id);
    void onMenuClick();
    void onMenuDetail();

    Ref<Node> m_pNodeHero, m_pNodeLight, m_pNodePromise, m_pNodeAwards;
    Ref<Sprite> m_pSpriteHero;
    Ref<Label> m_pLabelRemain, m_pLabelHero;
};
