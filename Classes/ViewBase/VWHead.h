#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The city's top bar. Shows nothing of its own: it holds the player's meters and the menu bar, which look
// after themselves.
class VWHead : public VWidget {
public:
    // What the menu bar, VWMenu, offers to the head.
    class MenuBar {
    public:
        virtual ~MenuBar() = default;
        virtual void setCityVisible(bool visible) = 0;
    };

    static Ref<VWHead> createFromCCB() { return loadView<VWHead>("head.ccbi"); }

    void setCityVisible(bool visible) {
        if (auto* menu = dynamic_cast<MenuBar*>(m_pWMenu.get())) menu->setCityVisible(visible);
    }

    static const ViewBindings<VWHead> bindings;

private:
    Ref<Node> m_pWMenu;
};
