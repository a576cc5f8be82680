#include "Classes/Modules/Items/Equip/Piece/EquipBench.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

void EquipBench::leaveFor(const std::string& key) {
    if (value()["sceneType"].textView() == "quick")
        return MHero::instance()->turnToHeroDetail(value()["hero"].asText(), value());
    EquipPages::enterEquipDetail(key, MEquip::getEquipsDetailArray());
}
