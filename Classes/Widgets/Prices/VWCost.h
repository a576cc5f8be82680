#pragma once

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Dialogs/VWQuestion.h"
#include "Classes/ViewBase/LoadView.h"

// Asks whether the player pays: shows the price, what they have and what will be left. It refuses nothing:
// whoever hears a yes sees to the rest.
class VWCost : public VWQuestion {
protected:
    explicit VWCost(const Manner& manner) : VWQuestion(heard(manner)) {}
    void ask(const Element& cost, Answer answer);

    static const ViewBindings<VWCost> bindings;

private:
    Ref<Node> m_pNodeIcon;
    Ref<Label> m_pLabelValue;
    Ref<Label> m_pLabelFrom;
    Ref<Sprite> m_pSpriteTo;
    Ref<Label> m_pLabelTo;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
};
