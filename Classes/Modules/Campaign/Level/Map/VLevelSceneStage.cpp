/*
 * Runs the page on which a player picks a scene from a table and then a stage from a map. The
 * first entry wires up the map, the timers and the observers, then loads either the normal scenes
 * or the limited ones, whose list comes from a request. Selecting a scene refreshes the rows and
 * the map; selecting a stage opens its details. The current mode, world and scene are shared by
 * the rows, the map and the visit handed to other pages, so they must be set before anything is
 * redrawn. The tutorial steers the same handlers by locking the table and lighting up one button
 * at a time.
 */
#include "Classes/Modules/Campaign/Level/Map/VLevelSceneStage.h"

#include <algorithm>

#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"
#include "Classes/Modules/Campaign/Level/Map/LimitEntry.h"
#include "Classes/Modules/Campaign/Level/Map/SceneRows.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelDetails.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/Notifications.h"
#include "engine/time/Actions.h"

namespace {

// Ordered by the activity's type, which counts from 1.
const char* const doublePictures[] = {"ui/stage/double_coin.png", "ui/stage/double_exp.png",
                                      "ui/stage/double_coin_exp.png"};

}  // namespace

// The visit is kept whole beside the copies of its fields. The copies follow the player's choices,
// while m_asked still tells which scene and stage were to be marked.
VLevelSceneStage::VLevelSceneStage(const StageVisit& visit)
    : m_asked(visit),
      m_isLimited(visit.isLimited),
      m_world(visit.world),
      m_scene(visit.scene),
      m_wantedStage(visit.stage) {}

void VLevelSceneStage::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;

    // Either the caller said that the page lies over another, or it was pushed there. Both lead to
    // the return button and hide the mode badge, and onMenuBack later pops the page.
    m_asked.liesOver |= isPushed();
    m_pMenuItemBack->setVisible(!m_asked.liesOver);
    m_pMenuItemReturn->setVisible(m_asked.liesOver);
    m_pNodeType->setVisible(!m_asked.liesOver);
    m_map.setUp({m_pSpriteMap, m_pNodePosition, m_pNodeStages},
                [this](const std::string& stage) { onMenuSelectStage(stage); });
    animateBadge();
    m_pSpriteDouble->run(act::blink(1));
    LimitEntry::show(m_pMenuItemLimit, m_pSpriteNew);
    if (LimitEntry::isGuideDue() && !m_isLimited)
        m_guide.start({LimitEntry::guideTo(m_pMenuItemLimit, m_pSpriteNew)});
    everySecond(*this, [this] {
        updateTime();
        showDouble();
    });
    // Rows and the limited entry can depend on the player's level. The table is tested because a
    // limited page has none until its scenes are listed.
    Notifications::observe(this, "level_up", [this](const std::string&) {
        LimitEntry::show(m_pMenuItemLimit, m_pSpriteNew);
        if (m_pTable) m_pTable->refresh();
    });

    // The mode is read when this runs, not when it is made, so a later call on a page that has
    // turned to normal asks for nothing.
    const auto listLimited = [this] {
        if (m_isLimited) MLevel::listLimitScenes({this, [](VLevelSceneStage& page) { page.loadLimit(); }});
    };
    askAgain(*this, listLimited);  // A new day gives new tries.
    // Sets title and buttons at once, as the limited list arrives later. loadNormal does it again,
    // because it may first have to find the world that the title names.
    showMode(m_isLimited);
    m_isLimited ? listLimited() : loadNormal();
}

// Nothing is marked on the pages that follow: the player has arrived, and there what is new blinks. They take
// this one's place, and so will this one theirs: over the same page as now.
StageVisit VLevelSceneStage::visitNow() const {
    return {.isLimited = m_isLimited,
            .world = m_world,
            .scene = m_scene,
            .liesOver = m_asked.liesOver,
            .team = m_asked.team};
}

void VLevelSceneStage::animateBadge() {
    at(m_pNodeType, 0).run(act::forever(act::rotateBy(0.8, -180)));
    at(m_pNodeType, 1).run(act::forever(act::rotateBy(1, 180)));
    for (const int face : {2, 3}) at(m_pNodeType, face, 0).run(act::blink(0.5, 0));
}

// The button of the mode that is on gets disabled, which leaves the other one to press;
// onMenuBadge picks its button by the same flag.
void VLevelSceneStage::showMode(bool isLimited) {
    m_isLimited = isLimited;
    m_pMenuItemNormal->setEnabled(isLimited);
    m_pMenuItemLimit->setEnabled(!isLimited);
    at(m_pNodeType, 2).visible(!isLimited);
    at(m_pNodeType, 3).visible(isLimited);
    // The limited background is faded in or out over the world's picture, so that picture can stay
    // in place.
    at(m_pNodeBg, 1).run(act::fadeTo(0.1, isLimited ? 255 : 0));
    at(m_pLabelTitle).text(isLimited ? MLanguage::getString("限时副本") : MLevel::nameOfWorld(m_world));
    updateTime();
    showDouble();
}

// Types 1 to 3 have a picture, so type 2 takes the entry at index 1. Anything outside that range
// hides the badge, as does the limited mode, which counts as 0.
void VLevelSceneStage::showDouble() {
    const int doubled = m_isLimited ? 0 : MLevel::doubleTypeOfLevel();
    m_pSpriteDouble->setVisible(doubled >= 1 && doubled <= std::ssize(doublePictures));
    if (m_pSpriteDouble->isVisible()) m_pSpriteDouble->setPicture(doublePictures[doubled - 1]);
}

// Builds a new table in place of the old one. The list is stored first because the table's count
// and fill callbacks read it. The mode is copied into the row maker, so a table goes on making
// rows of the kind it was built for.
void VLevelSceneStage::showScenes(std::vector<std::string> scenes, bool isAnimated) {
    m_scenes = std::move(scenes);
    if (m_pTable) m_pTable->removeFromParent();
    m_pTable = UITable::create({.size = {418, 480},
                                .cell = {418, 120},
                                .count = [this] { return m_scenes.size(); },
                                .make = [isLimited = m_isLimited] { return SceneRows::make(isLimited); },
                                .fill = [this](At row, int index) { fillRow(row, index); },
                                .style = isAnimated ? 1 : 0,
                                .bar = "ui/common/gundongtiao.png"});
    m_pTable->setEdgeWidth(0);
    m_pTable->addTo(m_pNodeTable);
    // A scene that isn't in the list, or none at all, leaves the table at its start.
    if (const auto selected = std::ranges::find(m_scenes, m_scene); selected != m_scenes.end())
        m_pTable->forceScroll(selected - m_scenes.begin(), 0, isAnimated);
}

// Called by the table for a row that is to show this index. In limited mode m_limitScenes must run
// parallel to m_scenes, as both are read at the same index. The handlers hold copies of the name
// and the index, since the row's fill ends before they are pressed.
void VLevelSceneStage::fillRow(At row, int index) {
    const std::string scene = m_scenes[index];
    if (m_isLimited) {
        SceneRows::fill(row, m_limitScenes[index]);
    } else {
        SceneRows::fill(row, scene);
        SceneRows::chestButtonOf(row).pressed([=, this] { onMenuChest(index); });
    }
    SceneRows::highlight(row, scene == m_scene, m_asked.isMarked && m_asked.scene == scene);
    SceneRows::buttonOf(row).as<MenuItem>()->setHandler([=, this](MenuItem&) { onMenuSelect(scene); });
}

StageMap::Showing VLevelSceneStage::showing() const {
    return {.scene = m_scene, .isMarking = m_asked.isMarked, .marked = m_asked.stage};
}

void VLevelSceneStage::openWantedStage() {
    // Taken out before use, so the stage a visit asked for opens once and not again at the next
    // change of scene. It is forgotten even when it isn't on this map.
    const std::string stage = std::exchange(m_wantedStage, {});
    if (m_map.buttonOf(stage)) onMenuSelectStage(stage);
}

// Fills in what the visit left open. Without a world the scene is dropped too, as it would belong
// to an unknown one, and the current scene is then asked of the world just found.
void VLevelSceneStage::loadNormal() {
    if (m_world.empty()) {
        m_world = MLevel::currentWorld();
        m_scene.clear();
    }
    if (m_scene.empty()) m_scene = MLevel::currentScene(m_world);
    // The guide has the player pick the scene.
    const bool isFirstVisit = StageGuide::isFirstVisit();
    // Has to come after the default above, which would otherwise put a scene back.
    if (isFirstVisit) m_scene.clear();

    at(m_pNodeBg, 0).picture(MLevel::groundOfWorld(m_world));
    showMode(false);
    std::vector<std::string> scenes;
    for (int i = 0; i < MLevel::countOfScene(m_world); ++i)
        scenes.push_back(MLevel::sceneAtIndex(m_world, i));
    showScenes(std::move(scenes), !isFirstVisit);
    // Must be set up before the stages are shown: a wanted stage opens its details right there,
    // and onMenuSelectStage cancels this timer by its name, so that no lesson starts behind the
    // dialog.
    once(0.2, "guide", [this] { showTutorial(); });
    updateStages();
}

void VLevelSceneStage::updateStages() {
    // While no scene is chosen the map still shows a landscape of this world.
    if (m_scene.empty()) return m_map.showEmpty(MLevel::sceneAtIndex(m_world, 0));
    m_map.showStages(showing());
    openWantedStage();
}

// On the first stage the lesson points at the last row and locks scrolling, so that the lit row
// stays where it is. A player who is just ending the tutorial is led straight to a stage instead.
void VLevelSceneStage::showTutorial() {
    if (m_isLimited) return;
    if (!StageGuide::isFirstStage()) {
        if (MLevel::isEndingTutorial()) tutorialStage();
        return;
    }
    m_pTable->enableScrollY(false);
    if (const At last = m_pTable->contentAt(std::ssize(m_scenes) - 1))
        m_guide.start({{.lit = SceneRows::buttonOf(last).node(),
                        .clickable = true,
                        .pointer = GuideStep::Up,
                        .seat = 9,
                        .speech = guideSays("yd_zc1_7", {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN,
                                                         .text = VWTutorialNPC::POS_TEXT_RIGHT_UP})}});
}

// Points at the last stage of the chosen scene, which must already stand on the map. If it
// doesn't, the guide is stopped, as it would have nothing to light up.
void VLevelSceneStage::tutorialStage() {
    Node* last = m_map.buttonOf(MLevel::stageAtIndex(m_scene, MLevel::countOfStage(m_scene) - 1));
    if (!last) return m_guide.stop();
    const char* text = StageGuide::isFirstStage() ? "yd_zc1_3" : "yd_zc1_9";
    m_guide.start(
        {{.lit = last,
          .clickable = true,
          .pointer = GuideStep::Right,
          .seat = 1,
          .delay = 0.2,
          .speech = guideSays(text, {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN, .text = {560, 450}})}});
}

// Tapping the selected scene again changes nothing on the map but still moves the lesson on. In
// limited mode it also asks once more for stages that are lacking.
void VLevelSceneStage::onMenuSelect(const std::string& scene) {
    const bool lacksStages = m_isLimited && m_map.isEmpty();  // The server has refused them.
    if (scene != m_scene || lacksStages) {
        MSound::playSound("stage_bot.MP3");
        // Normal scenes are held back by level here: one that needs 20 refuses a player of 19 and
        // leaves the selection as it was.
        if (const int level = MLevel::limitOfScene(scene); !m_isLimited && MPlayerData::level() < level) {
            m_guide.stop();  // It would let nothing else through.
            m_pTable->enableScrollY(true);
            return toast(MLanguage::getString("需要达到%1%级", {level}));
        }
        // Stored before the refresh, because fillRow compares each row with it to find the one to
        // highlight.
        m_scene = scene;
        m_pTable->refresh();
        if (m_isLimited)
            askLimitStages();
        else
            updateStages();
    }
    if (StageGuide::isFirstStage()) return tutorialStage();
    m_guide.stop();  // Whatever has ended the lesson meanwhile.
    m_pTable->enableScrollY(true);
}

// Ends any lesson, including one whose timer is still running. On a first visit the tap moves the
// tutorial to its ending phase; a tap during that phase finishes it and reports the event.
void VLevelSceneStage::onMenuSelectStage(const std::string& stage) {
    m_guide.stop();
    stopTimer("guide");
    if (StageGuide::isFirstVisit()) {
        MLevel::endingTutorial();
    } else if (MLevel::isEndingTutorial()) {
        MLevel::endTutorial();
        MAdjust::trackEvent("q7vzm2");
    }
    // Goes by the result, not the name: false means that no tries are left.
    if (m_isLimited && !MLevel::isTimeUsed(m_scene)) return toast("您的次数已用完!");

    // visitNow leaves the stage and the marking out, so the stage is added here.
    StageVisit chosen = visitNow();
    chosen.stage = stage;
    addDialog<VLevelDetails>(*this, {}, chosen);
}

void VLevelSceneStage::onMenuChest(int row) {
    MLevel::openChest(m_scenes[row], {this, [row](VLevelSceneStage& page, const JsonValue& award) {
                                          // The answer comes later, when the row may have scrolled
                                          // away or the page may have changed its mode. The chest
                                          // is opened on screen just when neither has happened;
                                          // the award is shown either way.
                                          if (const At shown = page.m_pTable->contentAt(row);
                                              shown && !page.m_isLimited)
                                              SceneRows::openChest(shown);
                                          if (award.isNull()) return;  // It is open, whatever was in it.
                                          VWGain::createFromCCB(VWGain::Chest)->show(award, {.delay = 1.5});
                                      }});
}

// Presses the button of the other mode in code, so the switch runs through that button's own
// handler.
void VLevelSceneStage::onMenuBadge() { (m_isLimited ? m_pMenuItemNormal : m_pMenuItemLimit)->activate(); }

void VLevelSceneStage::onMenuBack() { m_asked.liesOver ? popScene() : MLevel::showWorld(visitNow()); }

const ViewBindings<VLevelSceneStage> VLevelSceneStage::bindings = {
    {"m_pMenuItemBack", &VLevelSceneStage::m_pMenuItemBack},
    {"m_pMenuItemReturn", &VLevelSceneStage::m_pMenuItemReturn},
    {"m_pMenuItemNormal", &VLevelSceneStage::m_pMenuItemNormal},
    {"m_pMenuItemLimit", &VLevelSceneStage::m_pMenuItemLimit},
    {"m_pNodeType", &VLevelSceneStage::m_pNodeType},
    {"m_pNodeBg", &VLevelSceneStage::m_pNodeBg},
    {"m_pNodeTable", &VLevelSceneStage::m_pNodeTable},
    {"m_pNodeStages", &VLevelSceneStage::m_pNodeStages},
    {"m_pNodePosition", &VLevelSceneStage::m_pNodePosition},
    {"m_pSpriteNew", &VLevelSceneStage::m_pSpriteNew},
    {"m_pSpriteDouble", &VLevelSceneStage::m_pSpriteDouble},
    {"m_pSpriteMap", &VLevelSceneStage::m_pSpriteMap},
    {"m_pLabelTitle", &VLevelSceneStage::m_pLabelTitle},
    {"m_pLabelTime", &VLevelSceneStage::m_pLabelTime},
    {"onMenuBack", &VLevelSceneStage::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuNormal", &VLevelSceneStage::onMenuNormal, PressSound{"stage_bot.MP3"}},
    {"onMenuLimit", &VLevelSceneStage::onMenuLimit, silent},
    {"onMenuBadge", &VLevelSceneStage::onMenuBadge, silent},
};
