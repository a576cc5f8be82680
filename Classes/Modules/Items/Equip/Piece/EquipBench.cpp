/*
 * Takes the way back that was given, and only without one opens the piece's details, over the list
 * from MEquip::getEquipsDetailArray.
 */
#include "Classes/Modules/Items/Equip/Piece/EquipBench.h"

#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

void EquipBench::leaveFor(const std::string& key) {
    leaveBy(wayBack().orElse([key] { EquipPages::enterEquipDetail(key, MEquip::getEquipsDetailArray()); }));
}
