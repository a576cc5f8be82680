#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWButton;

// The player's dishes, and the recipe of the selected one. While one is in effect no other can be ordered.
class VFarmKitchen : public VScene {
public:
    static Ref<VFarmKitchen> createFromCCB() { return loadView<VFarmKitchen>("farm_kitchen.ccbi"); }
    static const ViewBindings<VFarmKitchen> bindings;

    void onEnter() override;
    std::string music() const override { return "farm.mp3"; }

private:
    void listDishes();
    void followClock();
    void revalidate();
    void showMaterials(const std::string& id);
    void fill(At cell, const std::string& id);
    void select(const std::string& id);
    void order(const std::string& id);
    void cook(const std::string& id, int expBefore, bool becameFull);
    void showGain(const std::string& id, int expBefore);
    void learnNewDishes(const std::vector<std::string>& known);
    void onMenuOrder();
    void onMenuRule();
    void onMenuBack();

    Ref<Node> m_pNodeTable, m_pNodeEmpty, m_pNodeRecipe, m_pNodeMaterials, m_pMenuItemOrder, m_pLabelPrompt;
    Ref<Sprite> m_pSpriteRecipeBg, m_pSpriteRecipe;
    Ref<Label> m_pLabelName, m_pLabelDesc, m_pLabelFarmpoint, m_pLabelCost;
    Ref<UITable> m_table;
    Weak<VWButton> m_glow;
    std::vector<std::string> m_dishes;
    std::string m_selected;     // Empty: there is none.
    bool m_isCooking = false;   // What the reply has brought is shown when the dish is served.
    bool m_isLearning = false;  // New dishes are listed when they are announced.
};
