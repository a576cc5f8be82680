#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Prices/StoreRow.h"

// A store in which one currency buys goods of a limited stock, for a time.
class ExchangePage : public VScene {
public:
    static const ViewBindings<ExchangePage> bindings;

protected:
    void open(int currency);
    void list(bool keepsPlace);
    virtual const JsonValue& timeOfStore() const = 0;
    virtual std::vector<Offer> offers() const = 0;  // The page asks, in the same words for all.

private:
    std::string music() const override { return Music::City; }

    Ref<Node> m_pNodeTable, m_pLabelNull;
    Ref<Sprite> m_pSpriteCurrency;
    Ref<Label> m_pLabelDate, m_pLabelBalance;
    Ref<UITable> m_table;
    std::vector<Offer> m_offers;
    Element m_currency;
};
