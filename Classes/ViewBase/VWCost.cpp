/*
 * Builds two dialogs that put a price before the player and report a yes or a no. Each factory
 * loads its layout and hands the cost and the answer to ask(), which fills the shared labels and
 * registers the answer with tellWhenLeft(). The buttons end in leave(), which records the choice
 * and starts the exit; the answer runs only when the widget has gone. The exchange dialog also
 * shows what is to be gained and picks its buttons by whether that is a hero card.
 */
#include "Classes/ViewBase/VWCost.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/DialogParts.h"
#include "Classes/ViewBase/VWElement.h"
#include "engine/At.h"
#include "libs/UI/UIMenu.h"

namespace {

using Animation = VWidget::Animation;
constexpr VWidget::Manner Submitting{
    .swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true};
constexpr VWidget::Manner Exchanging{
    .swallow = true, .show = Animation::Scale, .hide = Animation::Scale, .modal = true};

// The node that holds a button's menu and its caption.
At groupOf(Node* item) { return at(item).parent().parent(); }

}  // namespace

// --- VWCost

const ViewBindings<VWCost> VWCost::bindings = {
    {"m_pNodeIcon", &VWCost::m_pNodeIcon},
    {"m_pLabelValue", &VWCost::m_pLabelValue},
    {"m_pLabelFrom", &VWCost::m_pLabelFrom},
    {"m_pSpriteTo", &VWCost::m_pSpriteTo},
    {"m_pLabelTo", &VWCost::m_pLabelTo},
    {"m_pMenuItemCancel", &VWCost::m_pMenuItemCancel},
    {"onMenuCancel", &VWCost::onMenuCancel, silent},
};

VWCost::VWCost(const Manner& manner) : VWidget(manner) {}

void VWCost::ask(const Element& cost, Answer answer) {
    const Ref<Sprite> icon = cost.iconSmall();
    // The price is pictured twice, so both places get the same icon. A place that is missing from
    // the layout is passed over.
    for (const int place : {0, 1}) {
        auto* sprite = at(m_pNodeIcon, place).as<Sprite>();
        if (!sprite || !icon) continue;
        sprite->setPictureOf(*icon);
        sprite->setScale(icon->scaleX());
    }
    const int owned = cost.owned();
    at(m_pLabelValue).text(cost.count);
    at(m_pLabelFrom).text(owned);
    // With 120 owned and a price of 50 this shows 70.
    at(m_pLabelTo).text(owned - cost.count);
    if (m_pLabelFrom && m_pSpriteTo && m_pLabelTo) {
        constexpr Vec2 Gap{25, 0};
        // Has to follow the text calls above, because the width depends on the number shown. A
        // label at x 100 that is 60 wide puts the sprite at 185 and the last label at 210.
        m_pSpriteTo->setPosition(m_pLabelFrom->position() + Vec2{m_pLabelFrom->size().width, 0} + Gap);
        m_pLabelTo->setPosition(m_pSpriteTo->position() + Gap);
    }
    // The widget itself keeps this closure, so `this` is still there when it runs. m_paid is read
    // at that moment and not now; it stays false if the dialog is removed without a button, which
    // counts as a no.
    tellWhenLeft([this, answer = std::move(answer)] {
        if (answer) answer(m_paid);
    });
}

void VWCost::onEnter() {
    VWidget::onEnter();
    // Both manners leave isHeard unset, so VWidget::onEnter() does not play this sound a second
    // time.
    MSound::playSound("dialogue.mp3");
}

void VWCost::leave(bool paid) {
    // The first press decides. Another one during the exit animation would change m_paid before
    // the answer has read it.
    if (isLeaving()) return;
    m_paid = paid;
    exit();
}

// --- VWSubmitCurrency

const ViewBindings<VWSubmitCurrency> VWSubmitCurrency::bindings = {
    VWCost::bindings,
    {{"m_pMenuItemDeliver", &VWSubmitCurrency::m_pMenuItemDeliver},
     {"onMenuDeliver", &VWSubmitCurrency::onMenuPay}}};

VWSubmitCurrency::VWSubmitCurrency() : VWCost(Submitting) {}

Ref<VWSubmitCurrency> VWSubmitCurrency::createFromCCB(Answer answer, const Element& cost) {
    Ref<VWSubmitCurrency> dialog = loadView<VWSubmitCurrency>("submit_currency.ccbi");
    if (dialog) dialog->ask(cost, std::move(answer));
    return dialog;
}

// --- VWElementExchange

const ViewBindings<VWElementExchange> VWElementExchange::bindings = {
    VWCost::bindings,
    {{"m_pWElement", &VWElementExchange::m_pWElement},
     {"m_pLabelName", &VWElementExchange::m_pLabelName},
     {"m_pLabelOwn", &VWElementExchange::m_pLabelOwn},
     {"m_pLabelDesc", &VWElementExchange::m_pLabelDesc},
     {"m_pMenuItemBuy", &VWElementExchange::m_pMenuItemBuy},
     {"m_pMenuItemBuy2", &VWElementExchange::m_pMenuItemBuy2},
     {"m_pMenuItemHero", &VWElementExchange::m_pMenuItemHero},
     {"onMenuBuy", &VWElementExchange::onMenuPay},
     {"onMenuHero", &VWElementExchange::onMenuHero}}};

VWElementExchange::VWElementExchange() : VWCost(Exchanging) {}

Ref<VWElementExchange> VWElementExchange::createFromCCB(Answer answer, const Element& target,
                                                        const Element& cost, const std::string& buttonText) {
    Ref<VWElementExchange> dialog = loadView<VWElementExchange>("element_exchange.ccbi");
    if (!dialog) return nullptr;
    dialog->ask(cost, std::move(answer));
    if (dialog->m_pWElement) {
        dialog->m_pWElement->setElement(target);
        dialog->m_pWElement->setShowTips(false);
    }
    at(dialog->m_pLabelName).text(target.name());
    // A default Color means that the element has none for its name; the label then keeps that of
    // the layout.
    if (const Color color = target.fontColorOfName(); color != Color{}) at(dialog->m_pLabelName).color(color);
    at(dialog->m_pLabelOwn).text(target.owned());
    const auto storyOf = ElementKind::of(target.type).storyOf;
    // Kinds that offer storyOf describe the thing by its id, the others fall back on desc().
    at(dialog->m_pLabelDesc).text(storyOf ? storyOf(target.id) : target.desc());

    const bool isHero = target.type == Element::Card;
    // The layout holds two buy buttons: one that stands alone and one with the hero button beside
    // it. A card shows the pair, anything else the single one. Both get the caption, so the
    // visible one is right in either case.
    const At buy = groupOf(dialog->m_pMenuItemBuy), buyBesideHero = groupOf(dialog->m_pMenuItemBuy2);
    buy.visible(!isHero);
    buyBesideHero.visible(isHero);
    groupOf(dialog->m_pMenuItemHero).visible(isHero);
    for (const At& group : {buy, buyBesideHero}) setCaption(group.node(), captionOr(buttonText, "兑换"));
    return dialog;
}

// Does not go through leave(): the dialog stays open behind the hero's page and still owes its
// answer.
void VWElementExchange::onMenuHero() {
    if (m_pWElement)
        openDoor(Door::HeroDetail,
                 JsonValue::object({{"id", m_pWElement->element().id}, {"only_back", true}}));
}
