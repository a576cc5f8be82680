#include "Classes/Battle/Panels/Guild/GuardPrice.h"

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

namespace guardPrice {

namespace {

// Where the drift is still locked the player is told so, and the guard waits on.
void goDrifting() {
    const std::string area = PlayerSettings::getStringForKey("drift");
    if (!area.empty() && MDrift::isAvailable(area) && MDrift::isOpen(area))
        MDrift::showMap(area, "", false);
    else
        MDrift::instance()->showView(nullptr, nullptr);
}

void offerDrift(const ForView<>& gained) {
    ask({.body = "当前战力不足", .ok = "前往漂流"}, [gained](bool goes) {
        if (!gained.isGone()) goes ? goDrifting() : BattleEvent::Exit.post();
    });
}

void offerDrugs(const ForView<>& gained) {
    if (!MBag::hasBPDrug()) return offerDrift(gained);
    VScene* battle = VScene::running<VScene>();
    MBag::offerMore(Pool::BP, {.used = {battle, [gained](VScene&, const auto&...) { gained(); }},
                               .canceled = {battle, [](VScene&) { BattleEvent::Exit.post(); }}});
}

}  // namespace

int after(bool isBossBeaten) {
    return isBossBeaten ? GameTerms::DefendNextBossBP() : GameTerms::costOfLeagueBattle();
}

void offerMore(int price, ForView<> gained) {
    if (price > PlayerPoints::BP() + MGuild::BPPool()) return offerDrugs(gained);
    ask({.body = "当前战力不足，是否领取公共战力？"}, [gained](bool takes) {
        if (!gained.isGone()) takes ? MGuild::getBPPool(gained) : offerDrugs(gained);
    });
}

}  // namespace guardPrice
