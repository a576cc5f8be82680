/*
 * Builds the dialog that offers one element for the price of another. createFromCCB loads the
 * scene, gives the cost and the answer to ask() of the base class, and then lets offer() fill in
 * what the player gets. The scene holds two buy buttons; offer() shows one of them, the second
 * together with the hero button, when the target is a hero card. Either buy button ends in
 * onMenuYes, which comes from the base.
 */
#include "Classes/Widgets/Prices/VWElementExchange.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "Classes/Widgets/Awards/VWElement.h"

namespace {

// The node that holds a button and its caption.
At groupOf(Node* item) { return at(item).parent(); }

}  // namespace

const ViewBindings<VWElementExchange> VWElementExchange::bindings = {
    VWCost::bindings,
    {{"m_pWElement", &VWElementExchange::m_pWElement},
     {"m_pLabelName", &VWElementExchange::m_pLabelName},
     {"m_pLabelOwn", &VWElementExchange::m_pLabelOwn},
     {"m_pLabelDesc", &VWElementExchange::m_pLabelDesc},
     {"m_pMenuItemBuy", &VWElementExchange::m_pMenuItemBuy},
     {"m_pMenuItemBuy2", &VWElementExchange::m_pMenuItemBuy2},
     {"m_pMenuItemHero", &VWElementExchange::m_pMenuItemHero},
     {"onMenuBuy", &VWElementExchange::onMenuYes},
     {"onMenuHero", &VWElementExchange::onMenuHero}}};

VWElementExchange::VWElementExchange() : VWCost(modalDialog()) {}

Ref<VWElementExchange> VWElementExchange::createFromCCB(Answer answer, const Element& target,
                                                        const Element& cost, const std::string& buttonText) {
    Ref<VWElementExchange> dialog = loadView<VWElementExchange>("element_exchange.ccbi");
    if (!dialog) return nullptr;
    dialog->ask(cost, std::move(answer));
    dialog->offer(target, captionOr(buttonText, "兑换"));
    return dialog;
}

// Runs once, after ask(). The element kept in m_pWElement here is what onMenuHero later reads
// back.
void VWElementExchange::offer(const Element& target, const std::string& buttonText) {
    if (m_pWElement) {
        m_pWElement->setElement(target);
        m_pWElement->setShowTips(false);
    }
    at(m_pLabelName).text(target.name());
    // A colour equal to Color{} counts as none, and the label then keeps the one it has.
    if (const Color color = target.fontColorOfName(); color != Color{}) at(m_pLabelName).color(color);
    at(m_pLabelOwn).text(target.owned());
    at(m_pLabelDesc).text(target.type == Element::Card ? MHero::descOfId(target.id) : target.desc());

    const bool isHero = target.type == Element::Card;
    const At buy = groupOf(m_pMenuItemBuy), buyBesideHero = groupOf(m_pMenuItemBuy2);
    buy.visible(!isHero);
    buyBesideHero.visible(isHero);
    groupOf(m_pMenuItemHero).visible(isHero);
    // Both groups get the caption, the hidden one too, so the text does not depend on which is
    // shown.
    for (const At& group : {buy, buyBesideHero}) setCaption(group.node(), buttonText);
}

void VWElementExchange::onMenuHero() {
    if (!m_pWElement) return;
    MHero::instance()->showHeroDetailOfId(m_pWElement->element().id,
                                          JsonValue::object({{"only_back", true}}));
}
