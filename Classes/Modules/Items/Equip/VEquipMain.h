#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The smithy in the city: the smith greets the player, beside the ways to equipment, recipes, the handbook
// and the spirits. The guides of all these pass through here.
class VEquipMain : public SlidingBoard {
public:
    static Ref<VEquipMain> createFromCCB() { return loadView<VEquipMain>("equipment_1"); }

    void onEnter() override;

    VEquipMain() : SlidingBoard(-129) {}
    static const ViewBindings<VEquipMain> bindings;

private:
    void onSlidIn() override;
    void onMenuEquMerge();
    void onMenuBag();
    void onMenuCollection();
    void onMenuGoblinBag();
    void onMenuGoblinExchange();

    Ref<Node> m_pNodeGreeting;
    Ref<UIMenuItemImage> m_pMenuItemEquMerge, m_pMenuItemBag, m_pMenuItemGoblinExchange, m_pMenuItemGoblinBag;
    Guide m_guide;
};
