/*
 * Shows the pool in the battle point bar once loaded, and passes the city button's visibility on
 * to the menu.
 */
#include "Classes/Modules/Guild/Shared/VWGuildHead.h"

const ViewBindings<VWGuildHead> VWGuildHead::bindings = {
    {"m_pHeadBP", &VWGuildHead::m_pHeadBP},
    {"m_pWMenu", &VWGuildHead::m_pWMenu},
};

void VWGuildHead::onLoaded() {
    if (m_pHeadBP) m_pHeadBP->setBPPoolShow(true);
}

void VWGuildHead::setCityVisible(bool visible) {
    if (m_pWMenu) m_pWMenu->setCityVisible(visible);
}
