/*
 * Works out stats from the pieces in the server's answer, as another player's pieces can't be
 * looked up by key here.
 */
#include "Classes/Modules/Heroes/Character/Detail/LeaderEquipment.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

int LeaderEquipment::statOf(int slot, int prop) const { return MEquip::statOfPiece(piece(slot), prop); }

int LeaderEquipment::bonusOf(int prop) const {
    int sum = 0;
    // The hero's property is translated to the equipment's own numbering for each slot, and each
    // partial sum passes through bounded() before the next is added.
    for (int slot = 1; slot <= MHero::EquipSlotCount; ++slot)
        sum = bounded(sum + statOf(slot, MHero::equipPropOf(prop)));
    return sum;
}
