#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Raises the smithy by one level, which lets equipment be strengthened five levels further.
class VAnvil : public VWidget {
public:
    static Ref<VAnvil> createFromCCB() { return loadView<VAnvil>("equipment_5"); }
    // Why it can't be raised now; null when it can.
    static const char* obstacle();

    void onLoaded() {
        loadAnvilData();
        followModel([this] { loadAnvilData(); });
    }

    VAnvil() : VWidget(modalDialog()) {}
    static const ViewBindings<VAnvil> bindings;

private:
    void loadAnvilData();
    void onMenuExpan();
    void afterExpan();

    Ref<Label> m_EquipLv_Before, m_EquipLv_After, m_Equip_Max, m_PlayerLv_Need, m_User_money, m_Equip_consume;
    Ref<Node> m_pMenuItemRaise;
};
