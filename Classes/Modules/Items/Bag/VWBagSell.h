#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Sells some of an item: how many, what they bring, and a warning before rare ones go.
class VWBagSell : public VWidget {
public:
    static Ref<VWBagSell> createFromCCB(const std::string& id);

    VWBagSell() : VWidget(heard(modalDialog())) {}
    static const ViewBindings<VWBagSell> bindings;

private:
    void showItem();
    void showCount(int count);
    void onMenuSell();

    Ref<Sprite> m_pSpriteImage;
    Ref<Label> m_pLabelName, m_pLabelCount, m_pLabelCoin;
    Ref<UIMenuItemImage> m_pMenuItemSub, m_pMenuItemAdd;
    std::string m_id;
    int m_count = 1;
};
