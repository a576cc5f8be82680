/*
 * Reads a gem's stat from the item table; effect() shows it with the contract's rate, so 50 at
 * rate 20 reads as 60.
 */
#include "Classes/Modules/Items/Item/Gem.h"

#include "Classes/Modules/Items/Item/MItem.h"

int Gem::baseValue() const { return MItem::outputOfGem(id).value; }

std::string Gem::effect() const {
    const GemOutput output = MItem::outputOfGem(id);
    return EquipGem::propDescOfType(output.type, value(), output.valueText);
}
