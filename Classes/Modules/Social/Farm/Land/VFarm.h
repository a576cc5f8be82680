#pragma once

#include <array>

#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class FarmField;
class TownScroller;

// The farm's landscape, which the player pans: three areas, kitchen, shop, three fields and the expeditions'
// camp. The parameter "sub": "kitchen" opens the kitchen's door on arrival.
class VFarm : public VScene {
public:
    static Ref<VFarm> createFromCCB() { return loadView<VFarm>("farm.ccbi"); }
    static const ViewBindings<VFarm> bindings;

    VFarm();
    ~VFarm() override;
    void onEnter() override;
    void onExit() override;
    void onChildExit(View* child, const JsonValue& value) override;
    std::string music() const override { return "farm.mp3"; }

private:
    // --- What is shown (VFarm.cpp)
    void layOutLand();
    void revalidate();
    void countBalances();
    void showArea(MFarm::Area area);
    void showPot();
    void showCamp();
    bool teach();
    bool teachAt(float progress, std::string_view place, Node* lit);
    Node* areaNode(MFarm::Area area) const;

    // --- What the player does (VFarmWork.cpp)
    void tapField(int field);
    void pickSeed(int field);
    void askToRipen(int field);
    void harvest(int field);
    void gather(MFarm::Area area);
    // The tool swings there; then, or at a tap, `done`.
    void work(const std::string& tool, const std::vector<Node*>& places, std::function<void()> done);
    // The same, and then what it has brought.
    void bringIn(const std::string& tool, Node* place, const JsonValue& award);
    void showGain(const JsonValue& award);
    void onMenuWatering();
    void onMenuUpgrade();
    void onMenuKitchen();
    void onMenuStore();
    void onMenuTansuo();
    void onMenuHelp() { MFarm::getHelp(); }
    void onMenuBack();

    Ref<Node> m_pNodeLand, m_pNodeBack, m_pNodeMiddle, m_pNodeFront, m_pSpriteNight;
    Ref<Node> m_pNodeAreas, m_pNodeFields, m_pNodeByDay, m_pNodeByNight;
    Ref<Node> m_pMenuItemMineral, m_pMenuItemUpgrade, m_pMenuItemTansuo, m_pMenuItemHelp, m_pMenuItemWatering;
    Ref<Node> m_pNodePot, m_pSpritePotLight;
    Ref<Bar> m_pBarWater;
    Ref<Label> m_pLabelCoin, m_pLabelFarmPoint, m_pLabelWater, m_pLabelCamp;
    Ref<TownScroller> m_scroller;
    std::array<Ref<FarmField>, MFarm::Fields> m_fields;
    std::function<void()> m_endWork;
    bool m_isBringingIn = false;  // A crop stands until it is cut.
    Weak<View> m_gain;
    Guide m_guide;
};
