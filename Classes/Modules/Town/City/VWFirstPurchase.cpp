#include "Classes/Modules/Town/City/VWFirstPurchase.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Widgets/Awards/VWElement.h"

const ViewBindings<VWFirstPurchase> VWFirstPurchase::bindings = {
    {"m_pNodeTable", &VWFirstPurchase::m_pNodeTable},
    {"m_pMenuItemClose", &VWFirstPurchase::m_pMenuItemClose},
    {"m_pMenuItemPay", &VWFirstPurchase::m_pMenuItemPay},
    {"onMenuClose", &VWFirstPurchase::exit},
    {"onMenuPay", &VWFirstPurchase::onMenuPay},
};

void VWFirstPurchase::onLoaded() {
    constexpr int Columns = 4, InSight = 8;
    const std::vector<Element> awards =
        Element::elementsOfData(GameTerms::valueOfConfig("first_pay")["detail"]);
    const int count = static_cast<int>(awards.size());
    const auto table = UITable::create(
        {.size = {430, 240},
         .cell = {107.5, 107.5},
         .columns = Columns,
         .count = [count] { return count; },
         .file = "first_pay_cell",
         .fill = [awards](At cell, int i) { cell.child(0).as<VWElement>()->setElement(awards[i]); }});
    table->enableScrollY(count > InSight);
    table->addTo(m_pNodeTable);
}

void VWFirstPurchase::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) MSound::playSound("dialogue.mp3", delay());
}

void VWFirstPurchase::onMenuPay() {
    if (isLeaving()) return;
    tellWhenLeft(ForView<>(parent(), [](Node&) { MPayMentVip::instance()->showView({}, nullptr); }));
    exit();
}
