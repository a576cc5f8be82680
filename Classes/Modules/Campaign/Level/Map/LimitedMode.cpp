// The part of VLevelSceneStage that shows the limited-time scenes, and changes between them and the campaign.
#include <algorithm>

#include "Classes/Modules/Campaign/Level/Map/LimitEntry.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelSceneStage.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"

void VLevelSceneStage::onMenuLimit() {
    if (!LimitEntry::tryToEnter()) return;
    m_guide.stop();
    // Nothing changes before the list is here, so a request that fails leaves the campaign as it was.
    MLevel::listLimitScenes({this, [](VLevelSceneStage& page) { page.flipTo(true); }});
}

void VLevelSceneStage::onMenuNormal() { flipTo(false); }

void VLevelSceneStage::flipTo(bool isLimited) {
    m_scene.clear();
    m_wantedStage.clear();
    showScenes({}, false);
    m_map.showEmpty("");
    m_pMenuItemNormal->setEnabled(false);
    m_pMenuItemLimit->setEnabled(false);
    const auto turn = [=, this] {
        at(m_pNodeType, 2).visible(!isLimited);
        at(m_pNodeType, 3).visible(isLimited);
    };
    const auto load = [=, this] { isLimited ? loadLimit() : loadNormal(); };
    m_pNodeType->run(
        act::sequence({act::scaleTo(0.2, 0), act::call(turn), act::scaleTo(0.2, 1), act::call(load)}));
}

void VLevelSceneStage::loadLimit() {
    m_limitScenes = MLevel::openLimitScenes();
    std::vector<std::string> scenes;
    for (const MLevel::LimitScene& scene : m_limitScenes) scenes.push_back(scene.id);
    if (m_scene.empty() && !scenes.empty()) m_scene = scenes.front();
    if (std::ranges::find(scenes, m_scene) == scenes.end()) m_scene.clear();

    showMode(true);
    showScenes(std::move(scenes), true);
    askLimitStages();
}

void VLevelSceneStage::askLimitStages() {
    // Should no answer come, the stages of the scene before must not pass for this one's.
    m_map.showEmpty(m_scene);
    updateTime();
    if (!m_scene.empty() && !MLevel::isLimitSceneOpen(m_scene)) return toast("尚未开启!");
    MLevel::openLimitScene(m_scene, {this, [](VLevelSceneStage& page) { page.updateLimitStages(); }});
}

void VLevelSceneStage::updateLimitStages() {
    if (!m_isLimited) return;
    m_map.showLimitStages(showing());
    openWantedStage();
    if (!MTutorial::isForcingLimitLevel()) return;
    const auto understood = [this] {
        MTutorial::finishTutorial("activity_stage");
        m_guide.stop();
    };
    m_guide.start({{.delay = 0, .speech = guideSays("yd_hdfb_02", {.ok = {640, 450}, .then = understood})}});
}

void VLevelSceneStage::updateTime() {
    const std::string time = m_isLimited ? MLevel::remainTimeOfLimitScene(m_scene) : "";
    at(m_pLabelTime).text(time).parent().visible(!time.empty());
}
