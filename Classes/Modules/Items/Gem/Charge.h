#pragma once

#include "Classes/Modules/Items/Item/Gem.h"

// Materials being burnt for contract energy while the player holds the button, before the server hears of it.
struct Charge {
    ItemStacks pending;
    int energy = 0;
    int maximum = 0;
    ItemStacks used;

    bool isFull() const { return energy >= maximum; }
    bool isOver() const { return isFull() || pending.empty(); }
    int pendingEnergy() const;
    // One unit of the last material, unless it is over.
    void burnOne();
};
