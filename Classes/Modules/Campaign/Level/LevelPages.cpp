// The ways into the campaign's pages, and to those before every battle.
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/VLevelAssistant.h"
#include "Classes/Modules/Campaign/Level/Launch/VLevelConfirm.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelSceneStage.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelWorld.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MLevel::showWorld(const StageVisit& visit) { runPage<VLevelWorld>({}, visit); }

void MLevel::showSceneStage(const StageVisit& visit) {
    // Only the campaign needs a world; a limited visit without one goes straight on to its page.
    if (!visit.isLimited && visit.world.empty()) return showWorld(visit);
    // The visit is captured by value, because the answer comes after this call has returned.
    request(JsonValue::list({"Guanka.get_guanka_activity"}), [=](const JsonValue&) {
        visit.isPushed ? pushPage<VLevelSceneStage>({}, true, visit) : runPage<VLevelSceneStage>({}, visit);
    });
}

void MLevel::showAssistant(const BattleLaunch& launch) { runPage<VLevelAssistant>({}, launch); }

void MLevel::showAttack(const BattleLaunch& launch) { runPage<VLevelConfirm>({}, launch); }

void MLevel::openLimit(const Id& scene) {
    if (!Gates::LimitedStages.isOpen()) return toast(Gates::LimitedStages.prompt());
    if (scene.empty()) return showSceneStage({.isLimited = true});
    // The list has to be fetched first: isLimitSceneOpen judges by the stored records, which
    // askLimitScenes renews before it calls back.
    askLimitScenes([=] {
        // The explanation is looked up per scene: for scene "12" the key is "hd_12".
        if (!isLimitSceneOpen(scene)) return toast(MLanguage::getStringServer("hd_" + scene));
        showSceneStage({.isLimited = true, .scene = scene, .isMarked = true});
    });
}
