#pragma once

#include "Classes/Modules/Town/Raiders/MRaiders.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A page of the guide book, over its list of topics, with the buttons to turn it.
class VWRaiders : public VWidget {
public:
    static Ref<VWRaiders> createFromCCB(int topic);
    static const ViewBindings<VWRaiders> bindings;
    VWRaiders() : VWidget({.swallow = true}) {}

private:
    void setPage(MRaiders::Bookmark place);
    void onMenuLastPage() { setPage(MRaiders::previous(m_place)); }
    void onMenuNextPage() { setPage(MRaiders::next(m_place)); }
    void onMenuBackCity();

    Ref<Sprite> m_pSprite_gl;
    Ref<Label> m_pLabelTitle;
    Ref<Label> m_pLabelPage;
    Ref<UIMenuItemImage> m_pUIMenuItemLastPage, m_pUIMenuItemNextPage, m_pUIMenuItemMain;
    MRaiders::Bookmark m_place;
};
