#include "Classes/Modules/City/MCity.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/CheckIn/MCheckIn.h"
#include "Classes/Modules/City/VWFirstPurchase.h"
#include "Classes/Modules/Egg/Preview/VEggPreview.h"
#include "Classes/Modules/Egg/Preview/VPreviewDetail.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Level/MLevel.h"
#include "Classes/Modules/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/Modules/PlayerData/VPlayerArrived.h"
#include "engine/core/Text.h"

MCity* MCity::instance() { return Session::manager<MCity>(); }

void MCity::showView(const JsonValue& parameters, View*) {
    if (const auto city = VPlayerArrived::create()) city->runScene(parameters);
}

void MCity::show(const std::string& sub) {
    instance()->showView(sub.empty() ? JsonValue() : JsonValue::object({{"sub", sub}}));
}

bool MCity::isShown() { return VScene::running<VPlayerArrived>(); }

void MCity::showLevels() {
    const std::string world = MLevel::currentWorld(), scene = MLevel::currentScene(world);
    // A scene that was never played is left for the player to find on the map.
    MLevel::instance()->showView(JsonValue::object(
        {{"type", 1}, {"world", world}, {"scene", MLevel::isSceneNew(scene) ? "" : scene}}));
}

void MCity::showFormation() { MFormation::instance()->showView({}, nullptr); }

void MCity::showCheckIn() { MCheckIn::instance()->showView({}, nullptr); }

void MCity::gotoCZ() {
    if (leadingInt(MPlayerData::vipOfStem()) == 1 || !MPlayerData::isFirstCZ())
        MPayMentVip::instance()->showView({}, nullptr);
    else if (const auto gift = VWFirstPurchase::createFromCCB())
        gift->show();
}

void MCity::getPacksByCode(const std::string& code, ForView<JsonValue> awarded) {
    MNetwork::request({"code.use_sn", code},
                      {.answered = [awarded](const JsonValue& reply) { awarded(reply["data"]["reward"]); }});
}

void MCity::showEgg() {
    if (const auto preview = isShown() ? VEggPreview::createFromCCB() : nullptr) preview->show();
}

void MCity::showEggHeroDetail(int index) {
    if (const auto detail = isShown() ? VPreviewDetail::createFromCCB(index) : nullptr) detail->show();
}

void MCity::showEquMergeGuide() {}
void MCity::showEquWearGuide() {}
void MCity::showEquStrenGuide() {}
void MCity::showStrenEndGuide() {}
void MCity::showExpGuide() {}
void MCity::setTitleTutorial() {}
void MCity::canMove() {}
void MCity::refreshMarks() {}
