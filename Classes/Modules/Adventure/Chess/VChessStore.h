/*
 * An exchange page priced in light points, which supplies its own period, offers and way back and
 * leaves the rest to ExchangePage.
 */
#pragma once

#include "Classes/Widgets/Adventure/ExchangePage.h"

// What light points buy.
class VChessStore : public ExchangePage {
public:
    static Ref<VChessStore> createFromCCB() { return loadView<VChessStore>("chess_store.ccbi"); }
    static const ViewBindings<VChessStore> bindings;

    void onEnter() override;

private:
    const JsonValue& timeOfStore() const override;
    std::vector<Offer> offers() const override;
    void onMenuBack();
};
