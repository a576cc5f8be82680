#pragma once

#include <functional>
#include <string>

#include "Classes/Models/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class UIMenuItemImage;
class VWElement;

// Asks whether the player pays: shows the price, what they have and what will be left. The answer comes once,
// when the dialog has left. It refuses nothing: whoever hears a yes sees to the rest.
class VWCost : public VWidget {
public:
    using Answer = std::function<void(bool paid)>;

    void onEnter() override;

protected:
    explicit VWCost(const Manner& manner);
    void ask(const Element& cost, Answer answer);
    void onMenuCancel() { leave(false); }
    void onMenuPay() { leave(true); }

    static const ViewBindings<VWCost> bindings;

private:
    void leave(bool paid);

    Ref<Node> m_pNodeIcon;
    Ref<Label> m_pLabelValue;
    Ref<Label> m_pLabelFrom;
    Ref<Sprite> m_pSpriteTo;
    Ref<Label> m_pLabelTo;
    Ref<UIMenuItemImage> m_pMenuItemCancel;
    bool m_paid = false;
};

// For a task that wants so much of a currency or an item.
class VWSubmitCurrency : public VWCost {
public:
    static Ref<VWSubmitCurrency> createFromCCB(Answer answer, const Element& cost);

    VWSubmitCurrency();
    static const ViewBindings<VWSubmitCurrency> bindings;

private:
    Ref<UIMenuItemImage> m_pMenuItemDeliver;
};

// In exchange for something else.
class VWElementExchange : public VWCost {
public:
    // "兑换" stands on the button unless another text is given.
    static Ref<VWElementExchange> createFromCCB(Answer answer, const Element& target, const Element& cost,
                                                const std::string& buttonText = {});

    VWElementExchange();
    static const ViewBindings<VWElementExchange> bindings;

private:
    void onMenuHero();

    Ref<VWElement> m_pWElement;
    Ref<Label> m_pLabelName;
    Ref<Label> m_pLabelOwn;
    Ref<Label> m_pLabelDesc;
    Ref<UIMenuItemImage> m_pMenuItemBuy;
    Ref<UIMenuItemImage> m_pMenuItemBuy2;  // Beside the one that shows the hero.
    Ref<UIMenuItemImage> m_pMenuItemHero;
};
