/*
 * Binds the menu bar, the one child this bar speaks to.
 */
#include "Classes/Widgets/Bars/VWHead.h"

const ViewBindings<VWHead> VWHead::bindings = {{"m_pWMenu", &VWHead::m_pWMenu}};
