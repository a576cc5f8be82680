#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

struct MenuEntry;

// Every feature that the player has reached, in six columns, marked where something can be collected. It
// grows out of the menu bar's corner, and stays open behind what it leads to.
class VWMenuPage : public VWidget {
public:
    static Ref<VWMenuPage> createFromCCB() { return loadView<VWMenuPage>("menu_page.ccbi"); }
    static const ViewBindings<VWMenuPage> bindings;
    VWMenuPage() : VWidget({.swallow = true, .modal = true}) {}

    static bool hasNew();  // Behind any of its entries.

    void exit() override;
    void onLoaded();
    void onEnter() override;

private:
    void leaveOutEquipment();
    void addEntry(Node& column, const MenuEntry& entry, int row);

    Ref<NineSlice> m_pSpriteBg;
    Ref<Node> m_pNodePlayer, m_pNodeHero, m_pNodeEquip, m_pNodeOwn, m_pNodeGain, m_pNodeMain;
    Ref<Node> m_pNodeEquipLine;
    Ref<UIMenuItemImage> m_pMenuItemClose;
    bool m_isClosing = false;
};
