/*
 * Picks the first scene for a player who starts the game, and opens it. chooseFirstScene asks two
 * lists of rules in turn, first for guides and stays left unfinished, then for a notification that
 * called the player, and falls back to the day's check-in or the city. openFirstScene turns the
 * answer into a call on a manager. Choosing has effects of its own: it may cancel local
 * notifications or mark the check-in as shown, so a second call can give another answer.
 */
#include "Classes/Modules/Player/PlayerData/FirstScene.h"

#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"
#include "libs/UI/UITutorial.h"

namespace {

// Order is part of the rules: a narrow test has to stand above a wide one.
// MTutorial::isForcingDrift alone stands below the rows that join it with isDriftStart and
// isDriftEye, so it takes just the remaining cases to DriftBoss; moved up, it would hide them.
struct SceneRule {
    // A plain pointer, so the lambdas in the lists can't capture anything; that also lets the
    // lists be constexpr.
    bool (*applies)();
    FirstScene scene;
};

// In each list the first that applies decides.
constexpr SceneRule WhereThePlayerLeft[] = {
    {[] { return MTutorial::step() == MTutorial::FirstBattleStep; }, FirstScene::FirstBattle},
    {[] { return MTutorial::step() == MTutorial::SecondBattleStep; }, FirstScene::SecondBattle},
    {[] { return MTutorial::step() == MTutorial::FirstStageStep; }, FirstScene::Stages},
    {MTutorial::isForcing, FirstScene::City},
    {[] { return MTutorial::isForcingDrift() && MTutorial::isDriftStart(); }, FirstScene::City},
    {[] { return MTutorial::isForcingDrift() && MTutorial::isDriftEye(); }, FirstScene::DriftMapWithEye},
    {MTutorial::isForcingDrift, FirstScene::DriftBoss},
    {MTutorial::isDriftEnding, FirstScene::Drift},
    {[] { return MTutorial::isForcingFarm() && MTutorial::isFarmStart(); }, FirstScene::City},
    {[] { return MTutorial::isForcingFarm() || MFarm::isForcingSeed(); }, FirstScene::Farm},
    {[] { return MBathhouse::isOpen() && MTutorial::isInBathhouseGuide(); }, FirstScene::Kitchen},
    {[] { return MGoblin::isForcingGoblin() && !MTutorial::isGoblinExchange(); }, FirstScene::SpiritExchange},
    {[] { return MBathhouse::isStaying() && Gates::Bathhouse.isOpen() && MBathhouse::isOpen(); },
     FirstScene::Bathhouse},
};
// A player called to the war but without a guild fails the first row and gets the city from the
// second.
constexpr SceneRule WhatCalledThePlayer[] = {
    {[] { return MDevice::isFromPushWar() && MGuild::hasGuild(); }, FirstScene::GuildGuard},
    {MDevice::isFromPushWar, FirstScene::City},
    {MDevice::isFromPushTansuo, FirstScene::Expeditions},
    {[] { return MDevice::isFromPushVerify() || MDevice::isFromPushReward(); }, FirstScene::Tasks},
};

void showFirstStages() {
    const std::string world = MLevel::worldAtIndex(0);
    MLevel::showSceneStage({.world = world, .scene = MLevel::sceneAtIndex(world, 0)});
}

// Whoever left before is still to be shown the way there, on the map.
bool hasSetOutFor(const std::string& area, const std::string& part) {
    // Either sign is enough: with the step still at 1, the part stored under the area's key has to
    // be this one; from step 2 on, the setting doesn't matter.
    return MDrift::stepOfSubArea(area, part) > 1 || PlayerSettings::getStringForKey(area) == part;
}

// Takes the first part of the first area that has a boss and was set out for. If no part fits, or
// there are none, the area's map is shown.
void showDriftBoss() {
    const std::string area = MDrift::areaAtIndex(0);
    for (int i = 0; i < MDrift::countOfArea(area); ++i)
        if (const std::string part = MDrift::subAreaAtIndex(area, i);
            MDrift::isThereBoss(area, part) && hasSetOutFor(area, part))
            return MDrift::showScene(area, part);
    MDrift::showMap(area, "", false);
}

// Asks and marks in one go: the first call of a day gives true, the next false.
bool takeTodaysCheckIn() {
    const bool isDue = !MCheckIn::isShownToday(MCheckIn::CheckInShown);
    if (isDue) MCheckIn::markShownToday(MCheckIn::CheckInShown);
    return isDue;
}

}  // namespace

FirstScene chooseFirstScene() {
    // Leaving here touches neither the notifications nor the check-in, which stays due for a later
    // start.
    for (const auto& [applies, scene] : WhereThePlayerLeft)
        if (applies()) return scene;
    for (const auto& [applies, scene] : WhatCalledThePlayer) {
        if (!applies()) continue;
        MDevice::cancelAllLocalNotifications();
        return scene;
    }
    return takeTodaysCheckIn() ? FirstScene::CheckIn : FirstScene::City;
}

// There is no default case: a new FirstScene without a case of its own would open nothing.
void openFirstScene(FirstScene scene) {
    switch (scene) {
        case FirstScene::FirstBattle:
            return MBattle::instance()->reqFirstBattle(MTutorial::FirstBattle);
        case FirstScene::SecondBattle:
            return MBattle::instance()->reqFirstBattle(MTutorial::SecondBattle);
        case FirstScene::City:
            return goHome();
        case FirstScene::Stages:
            return showFirstStages();
        case FirstScene::DriftMapWithEye:
            UITutorial::instance()->show(0);
            MDrift::showMap(MDrift::areaAtIndex(0), "", false);
            return;
        case FirstScene::DriftBoss:
            return showDriftBoss();
        case FirstScene::Drift:
            return MDrift::instance()->showView();
        case FirstScene::Farm:
            // This calls show, not enter: the gate isn't asked here, so what matters has to be
            // tested in the rules above, as the bathhouse's row does.
            return Features::Farm.show();
        case FirstScene::Kitchen:
            return Features::Kitchen.show();
        case FirstScene::SpiritExchange:
            return Features::SpiritExchange.show();
        case FirstScene::Bathhouse:
            return Features::Bathhouse.show();
        case FirstScene::GuildGuard:
            return MGuild::showGuard(true);
        case FirstScene::Expeditions:
            return Features::Expeditions.show();
        case FirstScene::Tasks:
            return Features::Tasks.show();
        case FirstScene::CheckIn:
            return MCity::showCheckIn();
    }
}
