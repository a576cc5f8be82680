#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The comic between a new player's first two battles, with the leader they chose in its three frames. Its
// scene file's timeline plays it; then a button starts the second battle.
class ComicPannel : public VScene {
public:
    static Ref<ComicPannel> createPannel() { return loadView<ComicPannel>("StoryCartoon.ccbi"); }

    void onLoaded();

    static const ViewBindings<ComicPannel> bindings;

private:
    void onAnimationEnd();
    void clickMe();

    Ref<Node> m_StarBg;
    Ref<Sprite> m_Foot, m_Eye, m_Hero;
    Ref<MenuItem> m_pMenuItemNext;
};
