#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The smithy in the city: the smith greets the player, beside the ways to equipment, recipes, the handbook
// and the spirits. The guides of all these pass through here.
class VEquipMain : public VWidget {
public:
    static Ref<VEquipMain> createFromCCB() { return loadView<VEquipMain>("equipment_1"); }

    void onEnter() override;
    void exit() override;

    VEquipMain() : VWidget({.swallow = true, .priority = -129}) {}
    static const ViewBindings<VEquipMain> bindings;

private:
    void slideIn();
    void greet();
    void guide();
    void onMenuEquMerge();
    void onMenuBag();
    void onMenuCollection();
    void onMenuGoblinBag();
    void onMenuGoblinExchange();

    Ref<Node> m_pNodeShade, m_pNodeBody, m_pNodeGreeting;
    Ref<UIMenuItemImage> m_pMenuItemEquMerge, m_pMenuItemBag, m_pMenuItemGoblinExchange, m_pMenuItemGoblinBag;
    Guide m_guide;
    bool m_isClosing = false;
};
