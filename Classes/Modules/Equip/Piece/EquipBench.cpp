#include "Classes/Modules/Equip/Piece/EquipBench.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Equip/MEquip.h"

void EquipBench::onEnterFinished() {
    VScene::onEnterFinished();
    MSound::playBackgroundMusic("arena.mp3");
}

JsonValue EquipBench::chooserParameters() const {
    return value().has("from") ? JsonValue::object({{"from", value()["from"]}}) : JsonValue();
}

void EquipBench::leaveFor(const std::string& key) {
    if (isPushed()) return popScene();
    if (value()["sceneType"].textView() == "quick")
        return MHero::instance()->turnToHeroDetail(value()["hero"].asText(), value());
    MEquip::enterEquipDetail(key, MEquip::getEquipsDetailArray());
}
