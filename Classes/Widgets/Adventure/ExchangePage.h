#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Prices/StoreRow.h"

// A store in which one currency buys goods of a limited stock, for a time. It refuses what is sold out or too
// dear, and asks before it buys.
class ExchangePage : public VScene {
public:
    static const ViewBindings<ExchangePage> bindings;

protected:
    struct Line {
        Element goods;
        int cost = 0, remain = 0;
        std::function<void(int count, ForView<> done)> buy;
        std::string refusal;  // Why it can't be had yet.
    };

    void open(int currency, const JsonValue& window);
    void list(bool keepsPlace);
    virtual std::vector<Line> lines() const = 0;

private:
    std::string music() const override { return Music::City; }
    void askToBuy(Line line, int count);

    Ref<Node> m_pNodeTable, m_pLabelNull;
    Ref<Sprite> m_pSpriteCurrency;
    Ref<Label> m_pLabelDate, m_pLabelBalance;
    Ref<UITable> m_table;
    std::vector<Line> m_lines;
    Element m_currency;
};
