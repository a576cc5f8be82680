/*
 * Ties the name m_pWMenu to the member of VWHead that receives it.
 */
#include "Classes/ViewBase/Pieces/VWHead.h"

const ViewBindings<VWHead> VWHead::bindings = {{"m_pWMenu", &VWHead::m_pWMenu}};
