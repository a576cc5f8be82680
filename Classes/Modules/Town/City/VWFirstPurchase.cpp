/*
 * Lists the awards of the first top-up, and closes itself before the payment view opens.
 */
#include "Classes/Modules/Town/City/VWFirstPurchase.h"

#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Widgets/Welfare/FirstChargeAwards.h"

const ViewBindings<VWFirstPurchase> VWFirstPurchase::bindings = {
    {"m_pNodeTable", &VWFirstPurchase::m_pNodeTable},
    {"m_pMenuItemClose", &VWFirstPurchase::m_pMenuItemClose},
    {"m_pMenuItemPay", &VWFirstPurchase::m_pMenuItemPay},
    {"onMenuClose", &VWFirstPurchase::exit},
    {"onMenuPay", &VWFirstPurchase::onMenuPay},
};

void VWFirstPurchase::onLoaded() { showFirstChargeAwards(m_pNodeTable); }

void VWFirstPurchase::onMenuPay() {
    if (isLeaving()) return;
    // Tied to the parent, since this widget is the one that leaves. It has to be registered before
    // exit() starts the leaving.
    tellWhenLeft(ForView<>(parent(), [](Node&) { MPayMentVip::instance()->showView(); }));
    exit();
}
