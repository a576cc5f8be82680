/*
 * Runs a store page for one currency, with the offers and the opening time supplied by a subclass.
 * open() builds the table, lists once and then lists again after each good reply of the model. The
 * table reads m_offers through callbacks, so list() replaces the offers before it touches the
 * table.
 */
#include "Classes/Widgets/Adventure/ExchangePage.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<ExchangePage> ExchangePage::bindings = {
    {"m_pNodeTable", &ExchangePage::m_pNodeTable},           {"m_pLabelNull", &ExchangePage::m_pLabelNull},
    {"m_pSpriteCurrency", &ExchangePage::m_pSpriteCurrency}, {"m_pLabelDate", &ExchangePage::m_pLabelDate},
    {"m_pLabelBalance", &ExchangePage::m_pLabelBalance},
};

void ExchangePage::open(int currency) {
    m_currency = {.type = currency};
    showFitted(at(m_pSpriteCurrency), Element::pathOfType(currency), 44);
    m_table = listOffers(
        m_pNodeTable, [this] { return std::ssize(m_offers); }, [this](int row) { return m_offers[row]; });
    // The first listing starts at the top; those after a reply keep the player's place.
    list(false);
    followModel([this] { list(true); });
}

void ExchangePage::list(bool keepsPlace) {
    const JsonValue& time = timeOfStore();
    at(m_pLabelDate).text(Period::isStanding(time) ? MLanguage::getString("长期开放") : Period::textOf(time));
    const std::size_t before = m_offers.size();
    m_offers = offers();
    for (Offer& offer : m_offers) {  // "120光点": the sum brings its currency along.
        // Each placeholder is replaced by itself, the first with the currency's name behind it, so
        // all three are still there to be filled in later.
        offer.question =
            MLanguage::getString("是否消耗%1%购买%2%个%3%？", {"%1%" + m_currency.name(), "%2%", "%3%"});
        offer.shortage = MLanguage::getString("%1%数量不足", {m_currency.name()});
    }
    at(m_pLabelBalance).text(m_currency.owned());
    at(m_pLabelNull).visible(m_offers.empty());
    // With as many rows as before, redrawing them is enough; another number makes the table count
    // again.
    if (keepsPlace && m_offers.size() == before) return m_table->refresh();
    m_table->revalidate(keepsPlace);
}
