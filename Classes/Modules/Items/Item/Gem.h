#pragma once

#include "engine/core/Bounds.h"

#include <string>
#include <vector>

// So many of one item, in one place of the bag.
struct ItemStack {
    std::string id;
    int count = 0;

    bool operator==(const ItemStack&) const = default;
};
using ItemStacks = std::vector<ItemStack>;

// Gems of the player: a stack of plain ones, or one that was contracted, in the bag or in a piece of
// equipment.
struct Gem {
    std::string id;
    int count = 1;
    std::string key;  // Only a contracted gem has one,
    int rate = 0;     // and gives so many per cent more.
    std::string equipKey;
    int hole = 0;

    bool isContracted() const { return !key.empty(); }
    bool isInlaid() const { return !equipKey.empty(); }
    // Of its stat: as the table has it, and with its rate.
    int baseValue() const;
    int value() const { return bounded(baseValue() * (100LL + rate) / 100); }
    // "攻击+50", or the name of its skill.
    std::string effect() const;

    bool operator==(const Gem&) const = default;
};
using Gems = std::vector<Gem>;
