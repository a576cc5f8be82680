#pragma once

#include "libs/UI/UITouchableItem.h"

struct TipsManner {
    double fade = 0.2;
    int z = 0;
    std::function<Vec2(Vec2 place)> place;  // Where on the page it goes, from where its home has it.
    std::function<bool()> isWanted;         // Asked at each press; always, if not given.
    std::function<void()> tapped;
};

// Shows a panel above the whole page while its picture is held. Otherwise the panel lies hidden in its home,
// the node that it was laid out in. Whoever stays to read presses no button below. UIHold.h has the short way
// for what lies in a scene file: showWhileHeld().
class UITouchTips : public UITouchableItem {
public:
    // A panel that has no place of its own yet lies in this node.
    UITouchTips(Ref<Node> picture, Ref<Node> panel, TipsManner manner);
    static Ref<UITouchTips> create(Ref<Node> picture, Ref<Node> panel, TipsManner manner = {}) {
        return make<UITouchTips>(picture, panel, std::move(manner));
    }
    static Ref<UITouchTips> createArea(Size size, Ref<Node> panel, TipsManner manner = {}) {
        return create(areaOf(size), panel, std::move(manner));
    }

    void onExit() override;

private:
    void show();
    void hide();
    void restore();

    Ref<Node> m_panel;
    Weak<Node> m_home;
    Vec2 m_place;
    TipsManner m_manner;
};
