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
    // One of the two halves.
    struct Side {
        int pos;
        MenuItem* head;
        Sprite *career, *nature;
        Node* facts;
        float outwards;  // -1 on the left.
    };

    Side sideOf(int pos) const;
    void fill(const Side& side);
    void showGuideTip();
    void onSelectHeroIn(MenuItem& head);

    Ref<Node> m_pannel;
    Ref<UIMenuItemImage> m_LeftHeroMenu, m_RightHeroMenu;  // Tagged with their positions.
    Ref<Sprite> m_LeftCareer, m_RightCareer, m_LeftWuxing, m_RightWuxing;
    std::function<void(int)> m_chosen;
    bool m_hasRisen = false;
    Guide m_guide;
};
