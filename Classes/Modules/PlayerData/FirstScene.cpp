/*
 * Walks two ordered tables of conditions and scenes and takes the first row that applies. The
 * order of the rows is therefore part of the rules: a narrow condition has to stand above the
 * broader one that would swallow it. Guides win over notifications, and the check-in is considered
 * when neither table has an answer.
 */
#include "Classes/Modules/PlayerData/FirstScene.h"

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"
#include "Classes/Modules/PlayerData/VPlayerArrived.h"
#include "Classes/Modules/Tutorial/MTutorial.h"

namespace {

// A plain function pointer is enough because the lambdas capture nothing, which also lets the
// tables be constexpr.
struct SceneRule {
    bool (*applies)();
    FirstScene scene;
};

bool hasBathhouse() { return MPlayerData::roomOfBathhouse() != 0; }

// In each list the first that applies decides.
constexpr SceneRule WhereThePlayerLeft[] = {
    {[] { return MTutorial::step() == MTutorial::FirstStageStep; }, FirstScene::Stages},
    {MTutorial::isForcing, FirstScene::City},
    {[] { return MTutorial::isForcingDrift() && MTutorial::isDriftStart(); }, FirstScene::City},
    {[] { return MTutorial::isForcingDrift() && MTutorial::isDriftEye(); }, FirstScene::DriftMapWithEye},
    {MTutorial::isForcingDrift, FirstScene::DriftBoss},
    {MTutorial::isDriftEnding, FirstScene::Drift},
    {[] { return MTutorial::isForcingFarm() && MTutorial::isFarmStart(); }, FirstScene::City},
    {[] { return MTutorial::isForcingFarm() || MTutorial::isForcingSeed(); }, FirstScene::Farm},
    {[] { return hasBathhouse() && MTutorial::isInBathhouseGuide(); }, FirstScene::Kitchen},
    {[] { return MTutorial::isForcingGoblin() && !MTutorial::isGoblinExchange(); },
     FirstScene::SpiritExchange},
    {[] { return MPlayerData::timeOfBathhouse() > 0 && Gates::Bathhouse.isOpen() && hasBathhouse(); },
     FirstScene::Bathhouse},
};
// The row that asks for a guild stands before the bare isFromPushWar, which is left with the
// players who have none.
constexpr SceneRule WhatCalledThePlayer[] = {
    {[] { return MDevice::isFromPushWar() && !MPlayerData::myGuildId().empty(); }, FirstScene::GuildGuard},
    {MDevice::isFromPushWar, FirstScene::City},
    {MDevice::isFromPushTansuo, FirstScene::Expeditions},
    {[] { return MDevice::isFromPushVerify() || MDevice::isFromPushReward(); }, FirstScene::Tasks},
};

bool takeTodaysCheckIn() {
    Settings& device = Settings::device();
    const std::string lastShown = "current_accumulate_login" + MPlayerData::UID();
    // With 4 stored and 5 in the record the check-in is due and 5 is stored; asked again, 5 meets
    // 5 and the answer is no.
    if (device.getInt(lastShown) == MPlayerData::accumulate_login()) return false;
    device.set(lastShown, MPlayerData::accumulate_login());
    device.flush();
    return true;
}

}  // namespace

FirstScene chooseFirstScene() {
    for (const auto& [applies, scene] : WhereThePlayerLeft)
        if (applies()) return scene;
    for (const auto& [applies, scene] : WhatCalledThePlayer) {
        if (!applies()) continue;
        // Reached only when a notification decides the scene; a guide that takes precedence leaves
        // the notifications as they are.
        MDevice::cancelAllLocalNotifications();
        return scene;
    }
    return takeTodaysCheckIn() ? FirstScene::CheckIn : FirstScene::City;
}

void openFirstScene(FirstScene) {
    if (const auto page = VPlayerArrived::create()) page->runSceneSurely();
}
