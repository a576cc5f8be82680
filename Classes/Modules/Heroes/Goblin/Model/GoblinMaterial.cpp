/*
 * Answers questions about one material by passing them to the module that owns it, chosen by
 * `type`. `key` names a single spirit or piece of equipment but is already the id for items, so
 * element() and picture() translate it for the first two only. An empty slot has quality 0.
 */
#include "Classes/Modules/Heroes/Goblin/Model/GoblinMaterial.h"

#include <array>

#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"

int GoblinMaterial::quality() const {
    if (type == Element::Spirit) return MGoblin::qualityOfKey(key);
    if (type == Element::Equip) return MEquip::starnumOfKey(key);
    return type == Element::Item ? MItem::qualityOfId(key) : 0;
}

bool GoblinMaterial::isHeld() const {
    if (type == Element::Spirit) return MGoblin::isGoblinExist(key);
    return type == Element::Equip ? MEquip::isExist(key) : element().owned() > 0;
}

bool GoblinMaterial::isUsing() const {
    return (type == Element::Spirit && MGoblin::isUsing(key)) ||
           (type == Element::Equip && MEquip::isWorn(key));
}

int GoblinMaterial::autoQuality() const {
    using ByQuality = std::array<int, 5>;
    // One scale runs across the four tables, indexed by quality from 1: an ordinary item of
    // quality 1 ranks 0, equipment of 1 star ranks 1, spirit food of quality 1 ranks 2. A changed
    // number moves its material against those in the other tables too.
    constexpr ByQuality spiritFood{2, 5, 7, 9, 10}, otherItems{0, 3, 6, 8, 12};
    constexpr ByQuality equipment{1, 4, 11, 13, 14}, spirits{15, 15, 15, 15, 16};
    constexpr int last = 17;

    const int grade = quality();
    // Has to come before the lookups: with quality 0 or 6, grade - 1 would point outside the five
    // entries.
    if (grade < 1 || grade > std::ssize(spirits)) return last;
    if (type == Element::Spirit) return spirits[grade - 1];
    if (type == Element::Equip) return equipment[grade - 1];
    return (MItem::typeOfId(key) == MItem::SpiritMaterial ? spiritFood : otherItems)[grade - 1];
}

Element GoblinMaterial::element() const {
    const std::string id = type == Element::Spirit  ? MGoblin::idOfKey(key)
                           : type == Element::Equip ? MEquip::idOfKey(key)
                                                    : key;
    return {.type = type, .id = id, .count = count};
}

std::string GoblinMaterial::picture() const {
    if (type == Element::Spirit) return MGoblin::pathHeadOfId(MGoblin::idOfKey(key));
    if (type == Element::Equip) return MEquip::pictureOfId(MEquip::idOfKey(key));
    return type == Element::Item ? MItem::pictureOfId(key) : "";
}
