#pragma once

#include "Classes/ViewBase/LoadView.h"

// The day's activity: a bar and the three boxes along it. A box that is due opens at a tap; any other shows
// what it holds while it is pressed.
class ActivityBar : public Node {
public:
    // Until an award covers the page: so long the bar is seen to rise, or a box to open.
    static constexpr double ShowTime = 1;

    static Ref<ActivityBar> create() { return loadView<ActivityBar>("mission_activity.ccbi"); }
    static const ViewBindings<ActivityBar> bindings;

    void refresh();
    void onLoaded();

private:
    void showBox(int box);
    void preview(int box);
    void open(int box);

    Ref<Node> m_pNodeHuoyue;  // The boxes, by their numbers.
    Ref<Node> m_pNodePreview, m_pNodeAwards, m_pNodeGlow;
    Ref<Label> m_pLabelPoints;
    Ref<Sprite> m_pSpriteBar;
    Ref<Bar> m_bar;
    int m_percent = -1;  // As shown.
};
