#include "Classes/Wiring/Wiring.h"

#include "Classes/ModuleBase/Above.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/Wiring/ManagerLists.h"

void wireFeatures() {
    Above::showHome = [](const std::string& sub) {
        MCity::instance()->showView(sub.empty() ? JsonValue() : JsonValue::object({{"sub", sub}}));
    };
    Above::isHomeShown = [] { return VScene::running<VCity>() != nullptr; };
    Above::nameOfHero = [](std::string_view id) { return MHero::orignalNameOfId(id); };
    Above::coins = MPlayerData::coin;
    Above::forgetPlayer = ManagerLists::logOut;
}
