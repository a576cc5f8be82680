#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

struct Feature;

// Inside the heroes' house: its keeper greets the player, and four doors lead to the hero pages. Several
// guides pass through here.
class VWHouse : public SlidingBoard {
public:
    static Ref<VWHouse> createFromCCB() { return loadView<VWHouse>("house.ccbi"); }
    static const ViewBindings<VWHouse> bindings;
    VWHouse() : SlidingBoard(-129) {}

    void exit() override;
    void onLoaded();
    void onEnter() override;

private:
    void startGuide();
    void go(const Feature& feature);
    void onMenuHeros();
    void onMenuFormation();
    void onMenuCollection();
    void onMenuCombination();

    Ref<UIMenuItemImage> m_pMenuItemHeros, m_pMenuItemFormation, m_pMenuItemCollection,
        m_pMenuItemCombination;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    Ref<Sprite> m_pSpriteKeeper;
    Ref<Node> m_pNodeGreeting;
    Guide m_guide;
};
