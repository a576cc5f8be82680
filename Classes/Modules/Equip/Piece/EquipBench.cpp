/*
 * Sends the player back to the hero's details after a "quick" visit, else to the details of the
 * piece under the key.
 */
#include "Classes/Modules/Equip/Piece/EquipBench.h"

#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Equip/MEquip.h"

void EquipBench::leaveFor(const std::string& key) {
    if (value()["sceneType"].textView() == "quick")
        return MHero::instance()->turnToHeroDetail(value()["hero"].asText(), value());
    MEquip::enterEquipDetail(key, MEquip::getEquipsDetailArray());
}
