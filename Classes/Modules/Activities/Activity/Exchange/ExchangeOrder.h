#pragma once

#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/core/JsonValue.h"

// What the player hands in for one exchange. Of each hero and piece of equipment among the costs they name
// one: the bags leave its key in the device's settings.
class ExchangeOrder {
public:
    explicit ExchangeOrder(const JsonValue& price) : m_costs(Element::elementsOfData(price)) {}

    const std::vector<Element>& costs() const { return m_costs; }
    static bool needsNaming(const Element& cost) {
        return cost.type == Element::Card || cost.type == Element::Equip;
    }
    static std::string namedKey(const Element& cost);  // Empty unless the player still has that one.
    void forgetNamed() const;

    const char* refusal() const;  // For the first cost that fails; null when none does.
    bool losesGems() const;
    JsonValue goods() const;  // For the request.

private:
    std::vector<Element> m_costs;
};
