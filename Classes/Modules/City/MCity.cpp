/*
 * Opens the city and passes calls on to it from elsewhere in the game. Some methods start a page
 * through its manager; others go through inCity, which acts only if the city is the running scene,
 * so such a call has no effect once the player has left. Each showView creates the city's scene
 * anew.
 */
#include "Classes/Modules/City/MCity.h"

#include "Classes/ModuleBase/MNetwork.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/CheckIn/MCheckIn.h"
#include "Classes/Modules/City/VCity.h"
#include "Classes/Modules/City/VWFirstPurchase.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/Level/Launch/LaunchTypes.h"
#include "Classes/Modules/Level/MLevel.h"
#include "Classes/Modules/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

template <class Action>
void inCity(Action action) {
    if (VCity* city = VScene::running<VCity>()) action(*city);
}

}  // namespace

MCity* MCity::instance() { return Session::manager<MCity>(); }

void MCity::showView(const JsonValue& parameters, View*) {
    if (const auto city = VCity::createFromCCB()) city->runScene(parameters);
}

// An empty sub becomes a parameter without content; otherwise the city gets it under "sub", such
// as "house".
void MCity::show(const std::string& sub) {
    instance()->showView(sub.empty() ? JsonValue() : JsonValue::object({{"sub", sub}}));
}

bool MCity::isShown() { return VScene::running<VCity>(); }

void MCity::showLevels() {
    // The scene is looked up from the world declared just before it, so the two must stay in this
    // order.
    const std::string world = MLevel::currentWorld(), scene = MLevel::currentScene(world);
    // A scene that was never played is left for the player to find on the map.
    MLevel::instance()->showView(JsonValue::object(
        {{"type", Launch::Stage}, {"world", world}, {"scene", MLevel::isSceneNew(scene) ? "" : scene}}));
}

void MCity::showFormation() { MFormation::instance()->showView({}, nullptr); }

void MCity::showCheckIn() { MCheckIn::instance()->showView({}, nullptr); }

// The first-purchase gift appears only while the VIP feature is not switched off and isFirstCZ
// still holds; otherwise the payment page opens.
void MCity::gotoCZ() {
    if (MPlayerData::isSwitchedOff(MPlayerData::vipOfStem()) || !MPlayerData::isFirstCZ())
        MPayMentVip::instance()->showView({}, nullptr);
    else if (const auto gift = VWFirstPurchase::createFromCCB())
        gift->show();
}

// Only the reward part of the reply is handed on.
void MCity::getPacksByCode(const std::string& code, ForView<JsonValue> awarded) {
    MNetwork::request({"code.use_sn", code},
                      {.answered = [awarded](const JsonValue& reply) { awarded(reply["data"]["reward"]); }});
}

void MCity::showEgg() {
    inCity([](VCity& city) { city.showEgg(); });
}

void MCity::showEggHeroDetail(int index) {
    inCity([index](VCity& city) { city.showEggHeroDetail(index); });
}

void MCity::showEquMergeGuide() {
    inCity([](VCity& city) { city.guide().showEquMergeGuide(); });
}

// The city is required but not used: the hero bag opens only if the city is running.
void MCity::showEquWearGuide() {
    inCity([](VCity&) { MHero::instance()->showHeroBag(); });
}

void MCity::showEquStrenGuide() {
    inCity([](VCity& city) { city.guide().showEquStrenGuide(); });
}

void MCity::showStrenEndGuide() {
    inCity([](VCity& city) { city.guide().showStrenEndGuide(); });
}

void MCity::showExpGuide() {
    inCity([](VCity& city) { city.guide().showExpGuide(); });
}

void MCity::setTitleTutorial() {
    inCity([](VCity& city) { city.startLessonOrArrive(); });
}

void MCity::canMove() {
    inCity([](VCity& city) { city.guide().stop(); });
}

void MCity::refreshMarks() {
    inCity([](VCity& city) { city.refresh(); });
}
