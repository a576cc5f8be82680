/*
 * Declares the view that requests the forecasts, has missing pictures fetched and then lays them
 * out in a pager.
 */
#pragma once

#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/View.h"
#include "libs/UI/scrolling/UIPageView.h"

// The hall's forecast: a page for each activity that is announced.
class VWActivity_show : public View {
public:
    static Ref<VWActivity_show> createFromCCB() { return loadView<VWActivity_show>("city_hd_yg"); }
    static const ViewBindings<VWActivity_show> bindings;

    void onEnter() override;

private:
    void fetchPictures();
    void init_ui();
    void onMenuLeft();
    void onMenuRight();

    Ref<Node> m_pNodePages, m_pNodeEmpty;
    Ref<UIMenuItemImage> m_pMenuItemLeft, m_pMenuItemRight;
    // Null until init_ui has built it; the model's callback reads that as no pages being shown
    // yet.
    Ref<UIPageView> m_pages;
};
