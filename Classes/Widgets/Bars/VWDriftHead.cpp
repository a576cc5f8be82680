/*
 * Binds the bar's two children, and shuts the open feature page whenever the menu is disabled.
 */
#include "Classes/Widgets/Bars/VWDriftHead.h"

const ViewBindings<VWDriftHead> VWDriftHead::bindings = {
    {"m_pWMenu", &VWDriftHead::m_pWMenu},
    {"m_pHeadBP", &VWDriftHead::m_pHeadBP},
};

void VWDriftHead::setEnableMenu(bool enabled) {
    m_pWMenu->setEnable(enabled);
    if (!enabled) m_pWMenu->close();
}
