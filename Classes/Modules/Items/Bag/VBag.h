#pragma once

#include "Classes/Widgets/Items/ItemGrid.h"

// The bag: all that the player holds, to be used, sold or made room for.
class VBag : public ItemGrid {
public:
    static Ref<VBag> createFromCCB() { return loadView<VBag>("bag"); }

    void onEnter() override;

    static const ViewBindings<VBag> bindings;

private:
    int list() override;
    int count() const override;
    ItemStack stackAt(int index) const override;
    void showSelected() override;

    void onMenuBack() override;
    void onMenuUse();
    void onMenuSell();
    void onMenuExpand();
    void showWhatWasUsed(const JsonValue& data);

    Ref<UIMenuItemImage> m_pMenuItemUse, m_pMenuItemSell;
};
