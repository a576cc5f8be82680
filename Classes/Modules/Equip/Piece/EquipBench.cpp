#include "Classes/Modules/Equip/Piece/EquipBench.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Equip/MEquip.h"

void EquipBench::onEnterFinished() {
    VScene::onEnterFinished();
    MSound::playBackgroundMusic("arena.mp3");
}

void EquipBench::leaveFor(const std::string& key) {
    if (value()["sceneType"].textView() == "quick")
        return MHero::instance()->turnToHeroDetail(value()["hero"].asText(), value());
    MEquip::enterEquipDetail(key, MEquip::getEquipsDetailArray());
}
