#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Bars/VWHeadBP.h"
#include "Classes/Widgets/Bars/VWMenu.h"

// The top bar of the guild's own pages: the player's battle points, the guild's pool of them, and the menu.
class VWGuildHead : public VWidget {
public:
    static Ref<VWGuildHead> createFromCCB() { return loadView<VWGuildHead>("guild_head.ccbi"); }
    static const ViewBindings<VWGuildHead> bindings;

    void onLoaded();
    void setCityVisible(bool visible);

private:
    Ref<VWHeadBP> m_pHeadBP;
    Ref<VWMenu> m_pWMenu;
};
