#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/core/JsonValue.h"

// What somebody met on a drift asks for, and promises. It is held from that moment on.
struct Commission {
    std::string id;
    JsonValue row;

    static Commission of(const std::string& id);

    std::string name() const { return row["corritor_name"].asText(); }
    std::string npc() const { return row["corritor_npc"].asText(); }
    std::string card() const { return row["card"].toText(); }  // The hero type that stands for them.
    std::string desc() const { return row["corritor_desc"].asText(); }
    std::vector<Element> request() const { return Element::elementsOfData(row["corritor_item"]); }
    std::vector<Element> definiteAward() const { return Element::elementsOfData(row["corritor_reward"]); }
    std::vector<Element> randomAwards() const;

    bool isHeld() const;
    bool isSatisfied() const;
    bool asksForCurrency() const;  // And for nothing else.
    bool asksForRarity() const;
    bool leadsToPlace() const;  // Its help is one place rather than a feature.
};
