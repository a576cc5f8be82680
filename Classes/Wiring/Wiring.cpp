/*
 * Fills the hooks through which the lower layers reach the features without including them:
 * storing files, lost resources, the home view, heroes' names, coins and logging out. The hooks
 * are static, so one call serves the whole process. The functions look up their managers when they
 * are called, not while being wired.
 */
#include "Classes/Wiring/Wiring.h"

#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/ModuleBase/Above.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Wiring/ManagerLists.h"
#include "engine/Director.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"

namespace {

// Not each time: something is stored every few seconds.
void tellOfFullDisk() {
    constexpr double Pause = 300;
    static double silentUntil = 0;
    // Without an overlay there is nowhere to put the toast. The pause isn't started then, so the
    // first failure after the overlay exists is still told. Told at second 1000, it stays silent
    // until 1300.
    if (Clock::steady() < silentUntil || !Director::instance().overlay()) return;
    silentUntil = Clock::steady() + Pause;
    toast("存储失败，请检查设备的剩余空间");
}

}  // namespace

void wireFeatures() {
    Files::tellUnkept = tellOfFullDisk;
    ResConfig::tellLostFiles = BattleSettings::forgetLostSounds;
    Above::showHome = [](const std::string& sub) {
        MCity::instance()->showView(sub.empty() ? JsonValue() : JsonValue::object({{"sub", sub}}));
    };
    Above::isHomeShown = [] { return VScene::running<VCity>() != nullptr; };
    Above::nameOfHero = [](std::string_view id) { return HeroTypes::orignalNameOfId(id); };
    Above::coins = MPlayerData::coin;
    Above::forgetPlayer = ManagerLists::logOut;
}
