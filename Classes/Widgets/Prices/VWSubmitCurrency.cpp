/*
 * Asks for an amount of one element through VWCost: createFromCCB passes cost and answer to ask(),
 * and the deliver button is bound to the base's onMenuYes.
 */
#include "Classes/Widgets/Prices/VWSubmitCurrency.h"

const ViewBindings<VWSubmitCurrency> VWSubmitCurrency::bindings = {
    VWCost::bindings,
    {{"m_pMenuItemDeliver", &VWSubmitCurrency::m_pMenuItemDeliver},
     {"onMenuDeliver", &VWSubmitCurrency::onMenuYes}}};

VWSubmitCurrency::VWSubmitCurrency()
    : VWCost({.swallow = true, .show = Animation::Scale, .hide = Animation::Fade, .modal = true}) {}

Ref<VWSubmitCurrency> VWSubmitCurrency::createFromCCB(Answer answer, const Element& cost) {
    Ref<VWSubmitCurrency> dialog = loadView<VWSubmitCurrency>("submit_currency.ccbi");
    // A scene that fails to load gives the caller null, and the answer is then not stored.
    if (dialog) dialog->ask(cost, std::move(answer));
    return dialog;
}
