/*
 * Checks the form, asks for consent to the price and founds the guild. onMenuRecruit() tests the
 * name and puts the question; found() tests the gold and hands the request to spendDiamonds(). A
 * player short of gold is offered a top-up instead. The form closes once the founding is answered,
 * or when the player declines either question.
 */
#include "Classes/Modules/Guild/Joining/VWGuildRecruit.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/core/Text.h"

const ViewBindings<VWGuildRecruit> VWGuildRecruit::bindings = {
    {"m_pEditBoxName", &VWGuildRecruit::m_pEditBoxName},
    {"m_pEditBoxSignature", &VWGuildRecruit::m_pEditBoxSignature},
    {"m_pMenuItemJoin", &VWGuildRecruit::m_pMenuItemJoin},
    {"m_pMenuItemRequest", &VWGuildRecruit::m_pMenuItemRequest},
    {"m_pMenuItemRecruit", &VWGuildRecruit::m_pMenuItemRecruit},
    {"m_pPrice", &VWGuildRecruit::m_pPrice},
    {"onMenuClose", &VWGuildRecruit::exit},
    {"onMenuRecruit", &VWGuildRecruit::onMenuRecruit},
};

void VWGuildRecruit::build() {
    m_choices.bind(*this, at(m_pMenuItemJoin), at(m_pMenuItemRequest));
    const auto showCost = [this] {
        showPrice(at(m_pPrice), {.type = Element::Gold, .count = GameTerms::costOfGuild()});
    };
    showCost();
    // Shown once at the start and again with each change of the model, so that the tag follows the
    // current cost.
    followModel(showCost);
}

void VWGuildRecruit::onMenuRecruit() {
    if (m_pEditBoxName->text().empty()) return toast("公会名不能为空");
    if (hasBlank(m_pEditBoxName->text())) return toast("公会名不能包含空格");
    const Amount cost = GameTerms::costOfGuild();
    // Nothing to pay means nothing to consent to, so the question is skipped.
    if (cost <= 0) return found();
    ask({.body =
             MLanguage::getString("是否花费 %1%%2% 建立公会?", {Element::signOfType(Element::Gold), cost})},
        ForView<bool>(this, [](VWGuildRecruit& form, bool agreed) { agreed ? form.found() : form.exit(); }));
}

void VWGuildRecruit::offerTopUp() {
    ask({.body = "钻石不足，是否去充值?"}, ForView<bool>(this, [](VWGuildRecruit& form, bool goes) {
            goes ? MPayMentVip::instance()->showView() : form.exit();
        }));
}

void VWGuildRecruit::found() {
    // The cost is read anew, as it may have changed while the question stood open. Owning exactly
    // the cost is enough: 100 of 100 passes, 99 leads to the top-up.
    if (MPlayerData::gold() < GameTerms::costOfGuild()) return offerTopUp();
    // The name and the charter are copied into the request, so later edits of the form don't alter
    // it.
    const MGuild::Charter charter{m_pEditBoxSignature->text(), m_choices.join(), m_choices.request()};
    spendDiamonds(
        {.price = GameTerms::costOfGuild(), .place = "公會", .reason = "創建公會"},
        [name = m_pEditBoxName->text(), charter](ForView<> paid) { MGuild::build(name, charter, paid); },
        {this, [](VWGuildRecruit& form) { form.exit(); }});
}
