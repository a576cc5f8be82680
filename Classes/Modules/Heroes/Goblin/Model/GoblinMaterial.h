#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"

// Something that a spirit can eat: another spirit or a piece of equipment by its key, or some items by their
// id. One of no type is an empty slot.
struct GoblinMaterial {
    int type = Element::None;
    std::string key;
    int count = 0;

    bool isEmpty() const { return type == Element::None; }
    bool isSameAs(const GoblinMaterial& other) const { return type == other.type && key == other.key; }
    int quality() const;
    bool isHeld() const;
    bool isUsing() const;  // A hero wears it.
    // How much the player would miss it: the automatic pick takes the lowest first.
    int autoQuality() const;
    Element element() const;      // Its kind, for name and colour.
    std::string picture() const;  // 119 points each way; empty for an empty slot.

    bool operator==(const GoblinMaterial&) const = default;
};

using GoblinMaterials = std::vector<GoblinMaterial>;
