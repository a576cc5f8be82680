#pragma once

#include <string>

#include "Classes/Widgets/Prices/VWCost.h"

class VWElement;

// Asks whether the player gives one thing in exchange for another.
class VWElementExchange : public VWCost {
public:
    // "兑换" stands on the button unless another text is given.
    static Ref<VWElementExchange> createFromCCB(Answer answer, const Element& target, const Element& cost,
                                                const std::string& buttonText = {});

    VWElementExchange();
    static const ViewBindings<VWElementExchange> bindings;

private:
    void offer(const Element& target, const std::string& buttonText);
    void onMenuHero();

    Ref<VWElement> m_pWElement;
    Ref<Label> m_pLabelName;
    Ref<Label> m_pLabelOwn;
    Ref<Label> m_pLabelDesc;
    Ref<UIMenuItemImage> m_pMenuItemBuy;
    Ref<UIMenuItemImage> m_pMenuItemBuy2;  // Beside the one that shows the hero.
    Ref<UIMenuItemImage> m_pMenuItemHero;
};
