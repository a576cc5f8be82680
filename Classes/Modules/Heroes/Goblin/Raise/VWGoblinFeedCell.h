#pragma once

#include <functional>

#include "Classes/Modules/Heroes/Goblin/Model/GoblinMaterial.h"
#include "Classes/ViewBase/LoadView.h"
#include "libs/UI/UIHold.h"

// One slot of a feeding, 430 × 145 points: what lies in it, and of an item how many.
class VWGoblinFeedCell : public Node {
public:
    struct Handlers {
        std::function<void()> tapped;
        std::function<void()> counted;  // The player has changed the count.
    };

    static Ref<VWGoblinFeedCell> createFromCCB(const GoblinMaterial& material, Handlers handlers);

    const GoblinMaterial& material() const { return m_material; }
    void playAnimate();  // It is eaten.

    static const ViewBindings<VWGoblinFeedCell> bindings;

private:
    void showMaterial();
    void onMenuSelect() { m_handlers.tapped(); }

    Ref<Sprite> m_pSpriteIcon, m_pSpriteSelection;
    Ref<Label> m_pLabelName, m_pLabelEmpty, m_pLabelCount;
    Ref<UIMenuItemImage> m_pMenuItemSelect, m_pMenuItemSub, m_pMenuItemAdd;
    Ref<Node> m_pNodeCount;

    GoblinMaterial m_material;
    Handlers m_handlers;
};
