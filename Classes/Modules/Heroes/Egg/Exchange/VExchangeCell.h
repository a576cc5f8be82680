#pragma once

#include <functional>

#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "libs/UI/UIHold.h"

// One offer of an exchange, with the number of times that the player wants it.
class VExchangeCell : public Node {
public:
    using Wanted = std::function<void(const MEgg::Offer& offer, int count)>;

    static Ref<VExchangeCell> createFromCCB(MEgg::Place place, Wanted wanted);

    void show(const MEgg::Offer& offer);  // The count starts at 1 again.

    static const ViewBindings<VExchangeCell> bindings;

private:
    void showCount(int count);
    void onMenuChange() { m_wanted(m_offer, m_stepper->count()); }

    Ref<VWElement> m_pGoods;
    Ref<Label> m_Name, m_OwnNum, m_Cost, m_ChangeNum;
    Ref<Node> m_SignBack;
    Ref<Sprite> m_pSpCost;
    Ref<UIMenuItemImage> m_pMenuItemDown, m_pMenuItemUp;

    MEgg::Place m_place = MEgg::Place::Hall;
    Wanted m_wanted;
    MEgg::Offer m_offer;
    Ref<UIStepper> m_stepper;
};
