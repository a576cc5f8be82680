#pragma once

#include "Classes/Widgets/Bars/VWMenu.h"

// The top bar of the main pages, to the right of x = 580 and above y = 630. Shows nothing of its own: it
// holds the player's meters and the menu bar, which look after themselves.
class VWHead : public VWidget {
public:
    static Ref<VWHead> createFromCCB() { return loadView<VWHead>("head.ccbi"); }
    static const ViewBindings<VWHead> bindings;

    void setCityVisible(bool visible) { m_pWMenu->setCityVisible(visible); }
    VWMenu& menu() const { return *m_pWMenu; }

private:
    Ref<VWMenu> m_pWMenu;
};
