/*
 * Looks up what a gem yields, for its base value and its effect text.
 */
#include "Classes/Modules/Item/Gem.h"

#include "Classes/Modules/Item/MItem.h"

int Gem::baseValue() const { return MItem::outputOfGem(id).value; }

std::string Gem::effect() const {
    const GemOutput output = MItem::outputOfGem(id);
    return EquipGem::propDescOfType(output.type, value(), output.valueText);
}
