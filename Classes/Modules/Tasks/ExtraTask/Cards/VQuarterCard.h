#pragma once

#include "Classes/Modules/Tasks/ExtraTask/Cards/CardOffer.h"
#include "Classes/ViewBase/Pieces/Tabs.h"

// The hub's page of both cards, each under a tab. The tab is remembered, and a claim turns to the other.
class VQuarterCard : public View {
public:
    static Ref<VQuarterCard> createFromCCB() { return loadView<VQuarterCard>("city_xdhd_mooncardnew.ccbi"); }
    static const ViewBindings<VQuarterCard> bindings;

    void onLoaded();

private:
    void showChosenCard();

    Ref<Node> m_pNodeTabs, m_pNodeCard;
    Ref<Tabs> m_tabs;
    Ref<CardOffer> m_offer;
};
