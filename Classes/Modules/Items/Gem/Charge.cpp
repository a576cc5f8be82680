/*
 * Counts and burns the waiting materials unit by unit, from the last stack forward.
 */
#include "Classes/Modules/Items/Gem/Charge.h"

#include <algorithm>

#include "Classes/Modules/Items/Item/MItem.h"

int Charge::pendingEnergy() const {
    int sum = 0;
    for (const auto& [id, count] : pending)
        sum = bounded(sum + boundedProduct(count, MItem::jewelEnergyOfId(id)));
    return sum;
}

void Charge::burnOne() {
    if (isOver()) return;
    // Copied, since popping the emptied stack would destroy the original.
    const std::string id = pending.back().id;
    if (--pending.back().count <= 0) pending.pop_back();
    // Consecutive units of one material share a stack in used.
    if (used.empty() || used.back().id != id) used.push_back({id});
    ++used.back().count;
    // Energy beyond the maximum is lost.
    energy = std::min(maximum, energy + MItem::jewelEnergyOfId(id));
}
