#pragma once

#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/View.h"

// The hall's forecast: a page to swipe for each activity that is announced.
class VWActivity_show : public View {
public:
    static Ref<VWActivity_show> createFromCCB() { return loadView<VWActivity_show>("city_hd_yg"); }
    static const ViewBindings<VWActivity_show> bindings;

    void onEnter() override;

private:
    void fetchPictures();
    void init_ui();

    Ref<Node> m_pNodePages, m_pNodeEmpty;
    Ref<Sprite> m_pSpriteLeft, m_pSpriteRight;
};
