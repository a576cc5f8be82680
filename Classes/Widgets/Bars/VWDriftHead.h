#pragma once

#include "Classes/Widgets/Bars/VWHeadBP.h"
#include "Classes/Widgets/Bars/VWMenu.h"

// The top bar of drift's pages and of some of the guild's, to the right of x = 580 and above y = 630: VWHead
// with drift's energy in place of stamina. A scene file says "VWDriftHead at=0,0".
class VWDriftHead : public VWidget {
public:
    static Ref<VWDriftHead> createFromCCB() { return loadView<VWDriftHead>("drift_head.ccbi"); }
    static const ViewBindings<VWDriftHead> bindings;

    void updateBP(int points) { m_pHeadBP->updateBP(points); }  // Below 0: the player's.
    void setEnableMenu(bool enabled);                           // False also closes its page.
    void setCityVisible(bool visible) { m_pWMenu->setCityVisible(visible); }

    VWMenu& menu() const { return *m_pWMenu; }
    VWHeadBP& meterOfBP() const { return *m_pHeadBP; }

private:
    Ref<VWMenu> m_pWMenu;
    Ref<VWHeadBP> m_pHeadBP;
};
