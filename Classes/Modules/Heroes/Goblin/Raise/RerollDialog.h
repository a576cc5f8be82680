#pragma once

#include <string>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What the two rerolls of a spirit share: a dialog for one key, which costs items.
class RerollDialog : public VWidget {
public:
    void setKey(const std::string& key) { m_key = key; }

    void onEnter() override;

    static const ViewBindings<RerollDialog> bindings;

protected:
    RerollDialog() : VWidget(heard(modalDialog())) {}

    const std::string& key() const { return m_key; }
    void updateCost();
    // From the answer until it has been shown.
    void setRolling(bool isRolling);

    virtual Element cost() const = 0;
    virtual void setUp() = 0;
    virtual void reroll() = 0;  // It can be paid.

    // Each dialog binds these two under names of its own.
    void onMenuReroll();
    Ref<UIMenuItemImage> m_pMenuItemReroll;

private:
    Ref<Sprite> m_pSpriteCost;
    Ref<Label> m_pLabelCost;
    std::string m_key;
};
