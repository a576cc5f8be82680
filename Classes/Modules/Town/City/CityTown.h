#pragma once

#include <functional>

#include "Classes/Modules/Town/City/Building.h"
#include "Classes/ViewBase/LoadView.h"

class CCHierarchiesSprite;
class TownScroller;

// The town under the sky of the hour: three layers that follow the finger at their own speeds, the buildings,
// dimmed while they are locked, and all that moves there. What a building leads to is the city's business.
class CityTown : public Layer {
public:
    static Ref<CityTown> createFromCCB() { return loadView<CityTown>("city_town.ccbi"); }
    static const ViewBindings<CityTown> bindings;

    void setOnTap(const std::function<void(Building)>& tapped);
    void scrollTo(float progress);  // From 0, the left end, to 1.
    void setScrollable(bool scrollable);
    // Open, but for the moment in which its lesson wakes it.
    static bool isSmithyAwake();
    // Its door flickers and its fire is lit, from that moment on.
    void revealSmithy(double delay);
    void refresh();

    Node* buttonOf(Building building) const;

    void onLoaded();
    void onExit() override;

private:
    void showSky();
    void dropOldSky();
    void showLocks();
    void addLife();
    void addBirds();
    void waveFlags();

    Ref<Node> m_pNodeSky;
    Ref<Node> m_pLayerBack, m_pLayerMiddle, m_pLayerFront;
    Ref<Node> m_pNodeMiddle, m_pNodeFront;  // What stands on these layers.
    Ref<Node> m_pNodeSmoke;                 // The fire in the smithy.
    Ref<UIMenuItemImage> m_pMenuItemArena, m_pMenuItemEquip, m_pMenuItemLevel, m_pMenuItemDrift;
    Ref<UIMenuItemImage> m_pMenuItemGuild, m_pMenuItemBathhouse, m_pMenuItemHouse, m_pMenuItemDriftTask;
    Ref<UIMenuItemImage> m_pMenuItemStore, m_pMenuItemEgg, m_pMenuItemFarm;
    // Their names.
    Ref<Sprite> m_pSpriteArena, m_pSpriteEquip, m_pSpriteDrift, m_pSpriteGuild, m_pSpriteDriftTask;
    Ref<Sprite> m_pSpriteBathhouse, m_pSpriteFarm;
    Weak<TownScroller> m_scroller;
    Weak<CCHierarchiesSprite> m_owl;
    int m_dayTime = -1;
    Color m_land, m_buildings;  // As this hour has them, or on their way there.
    bool m_hasCommissions = false;
    bool m_isSmithyRevealed = false;
};
