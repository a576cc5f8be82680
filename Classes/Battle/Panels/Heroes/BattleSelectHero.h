#pragma once

#include <functional>

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

// Rises over a hero's card between two waves and offers the two heroes of the back row in its place. A
// touch beside it closes it.
class BattleSelectHero : public Node {
public:
    static Ref<BattleSelectHero> createPannel(std::function<void(int backPos)> chosen);
    static const ViewBindings<BattleSelectHero> bindings;

    void dismiss();
    bool isLeaving() const { return !m_chosen; }

    void onEnterFinished() override;
    bool touchBegan(Touch& touch) override { return !isInside(touch); }
    void touchEnded(Touch&) override { dismiss(); }

private:
    void fill(int pos);
    void showGuideTip();
    void onSelectHeroIn(MenuItem& head);

    Ref<Node> m_pannel;  // Has a side for each position, by its tag.
    std::function<void(int)> m_chosen;
    Guide m_guide;
};
