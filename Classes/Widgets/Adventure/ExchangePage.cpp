#include "Classes/Widgets/Adventure/ExchangePage.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Period.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Bounds.h"

const ViewBindings<ExchangePage> ExchangePage::bindings = {
    {"m_pNodeTable", &ExchangePage::m_pNodeTable},           {"m_pLabelNull", &ExchangePage::m_pLabelNull},
    {"m_pSpriteCurrency", &ExchangePage::m_pSpriteCurrency}, {"m_pLabelDate", &ExchangePage::m_pLabelDate},
    {"m_pLabelBalance", &ExchangePage::m_pLabelBalance},
};

void ExchangePage::open(int currency, const JsonValue& window) {
    m_currency = {.type = currency};
    at(m_pLabelDate)
        .text(Period::isStanding(window) ? MLanguage::getString("长期开放") : Period::textOf(window));
    showFitted(at(m_pSpriteCurrency), Element::pathOfType(currency), 44);
    const float width = m_pNodeTable->size().width;
    const auto fill = [this](At row, int index) {
        const Line& line = m_lines[index];
        showOffer(row, {.goods = line.goods,
                        .price = {.type = m_currency.type, .count = line.cost},
                        .stock = std::max(line.remain, 0),
                        .buy = [this, line](int count) { askToBuy(line, count); }});
    };
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {width, StoreRow::Height},
                               .count = [this] { return m_lines.size(); },
                               .make = [width] { return StoreRow::create(width); },
                               .fill = fill,
                               .style = 1,
                               .bar = "ui/common/tdt.png"});
    m_table->addTo(m_pNodeTable);
    list(false);
}

void ExchangePage::list(bool keepsPlace) {
    const std::size_t before = m_lines.size();
    m_lines = lines();
    at(m_pLabelBalance).text(m_currency.owned());
    at(m_pLabelNull).visible(m_lines.empty());
    if (keepsPlace && m_lines.size() == before) return m_table->refresh();
    m_table->revalidate(keepsPlace);
}

void ExchangePage::askToBuy(Line line, int count) {
    const int total = boundedProduct(line.cost, count);
    if (!line.refusal.empty()) return toast(line.refusal);
    if (line.remain < 1) return toast("剩余数不足");
    if (m_currency.owned() < total) return toast(MLanguage::getString("%1%数量不足", {m_currency.name()}));
    const ForView<> bought{this, [](ExchangePage& page) { page.list(true); }};
    confirm(MLanguage::getString("是否消耗%1%购买%2%个%3%？",
                                 {std::to_string(total) + m_currency.name(), count, line.goods.name()}),
            [=] { line.buy(count, bought); });
}
