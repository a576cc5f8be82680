#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

// The kitchen's door: the cook greets, and offers a dish or the hot spring.
class VWFarmKitchenEntry : public SlidingBoard {
public:
    static Ref<VWFarmKitchenEntry> createFromCCB() {
        return loadView<VWFarmKitchenEntry>("farm_kitchen_entry.ccbi");
    }
    static const ViewBindings<VWFarmKitchenEntry> bindings;

    VWFarmKitchenEntry() : SlidingBoard(-129) {}
    void onEnter() override;

private:
    void onSlidIn() override;
    void onMenuFood();
    void onMenuBathhouse();
    void onMenuRule();

    Ref<Node> m_pMenuItemFood, m_pMenuItemBathhouse, m_pSpriteCook, m_pNodeGreeting;
    Guide m_guide;
};
