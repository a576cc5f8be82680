/*
 * Puts one card offer into its node, shows the monthly card at once and shows it anew when the
 * model changes.
 */
#include "Classes/Modules/Tasks/ExtraTask/Cards/VMoonCard.h"

#include "Classes/Modules/Tasks/ExtraTask/Cards/CardOffer.h"

const ViewBindings<VMoonCard> VMoonCard::bindings = {{"m_pNodeCard", &VMoonCard::m_pNodeCard}};

void VMoonCard::onLoaded() {
    const Ref<CardOffer> offer = CardOffer::create();
    m_pNodeCard->addChild(offer);
    offer->showCard(CardOffer::Month);
    followModel([offer] { offer->showCard(CardOffer::Month); });
}
