/*
 * Fills the page with the first top-up's awards once loaded, and hands the pay button on to the
 * hub's module.
 */
#include "Classes/Modules/Tasks/ExtraTask/LFirstPurchase.h"

#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Widgets/Welfare/FirstChargeAwards.h"

const ViewBindings<LFirstPurchase> LFirstPurchase::bindings = {
    {"m_pNodeTable", &LFirstPurchase::m_pNodeTable},
    {"onMenuPay", &LFirstPurchase::onMenuPay},
};

void LFirstPurchase::onLoaded() { showFirstChargeAwards(m_pNodeTable); }

void LFirstPurchase::onMenuPay() { MExtraTask::turnToCharge(*this); }
