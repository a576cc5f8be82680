/*
 * Declares the store page, which keeps its own list of offers and the table that draws them.
 */
#pragma once

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "Classes/Widgets/Prices/StoreRow.h"
#include "engine/text/Label.h"

// Heroes and items for the guild's coin.
class VGuildStore : public GuildPage {
public:
    static Ref<VGuildStore> createFromCCB() { return loadView<VGuildStore>("guildStore.ccbi"); }
    static const ViewBindings<VGuildStore> bindings;

private:
    void build() override;
    void showBalance();
    Offer offerOf(const MGuild::Exchange& exchange);

    Ref<Label> m_pStoneNum, m_pLabelPrompt;
    Ref<Node> m_pNodeList, m_pNodeEmpty;
    // Empty until the first reply. The table reads it by row, so revalidate the table after each
    // change.
    std::vector<MGuild::Exchange> m_offers;
    Ref<UITable> m_table;
};
