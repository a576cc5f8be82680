/*
 * Runs the map page of one area, from laying it out to leaving it for the walk or the list of
 * areas. onEnter() lays the tiles with the marks the player saw last; once the page has come in,
 * updateStatus() fetches the present ones and the tiles play the difference. m_selected ties the
 * rest together: select() sets it, showSelected() fills the panel from it, and the buttons act on
 * that sub-area. Award views report back through onChildExit(), which either refreshes the map or
 * leaves it.
 */
#include "Classes/Modules/Adventure/Drift/Map/VDriftMap.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/Map/MapTile.h"
#include "Classes/Modules/Adventure/Drift/Map/VWDriftQuick.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/Walker.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UITool.h"
#include "libs/UI/UITutorial.h"

const ViewBindings<VDriftMap> VDriftMap::bindings = {
    {"m_pSpriteBg", &VDriftMap::m_pSpriteBg},
    {"m_pSpriteMap", &VDriftMap::m_pSpriteMap},
    {"m_pNodeMap", &VDriftMap::m_pNodeMap},
    {"m_pNodeTable", &VDriftMap::m_pNodeTable},
    {"m_pNodeInfo", &VDriftMap::m_pNodeInfo},
    {"m_pNodeSPInfo", &VDriftMap::m_pNodeSPInfo},
    {"m_pNodeCost", &VDriftMap::m_pNodeCost},
    {"m_pNodeChosen", &VDriftMap::m_pNodeChosen},
    {"m_pNodeChoose", &VDriftMap::m_pNodeChoose},
    {"m_pLabelName", &VDriftMap::m_pLabelName},
    {"m_pLabelDesc", &VDriftMap::m_pLabelDesc},
    {"m_pLabelProgress", &VDriftMap::m_pLabelProgress},
    {"m_pLabelBoss", &VDriftMap::m_pLabelBoss},
    {"m_pLabelEnergy", &VDriftMap::m_pLabelEnergy},
    {"m_pSpriteProgress", &VDriftMap::m_pSpriteProgress},
    {"m_pMenuItemGo", &VDriftMap::m_pMenuItemGo},
    {"m_pMenuItemQuick", &VDriftMap::m_pMenuItemQuick},
    {"m_pMenuItemEye", &VDriftMap::m_pMenuItemEye},
    {"onMenuGo", &VDriftMap::onMenuGo, PressSound{"enter.mp3"}},
    {"onMenuQuick", &VDriftMap::onMenuQuick},
    {"onMenuEye", &VDriftMap::onMenuEye},
    {"onMenuAbandon", &VDriftMap::onMenuAbandon},
    {"onMenuAward", &VDriftMap::onMenuAward},
    {"onMenuBack", &VDriftMap::showDrift, PressSound{"higher.mp3"}},
};

VDriftMap::VDriftMap() = default;
VDriftMap::~VDriftMap() = default;

void VDriftMap::onEnter() {
    VScene::onEnter();
    // The page can be entered again when something above it closes; tiles, table and timer must
    // not be made twice.
    if (!isFirstEntry()) return;
    m_area = value()["area"].asText();
    PlayerSettings::setStringForKey("drift", m_area);
    const bool isSpecial = MDrift::isSPDrift(m_area);
    at(m_pSpriteBg).picture(MDrift::pathOfBgOfDrift(m_area));
    at(m_pLabelName).text(MDrift::nameOfDrift(m_area));
    at(m_pLabelDesc).text(MDrift::descOfDrift(m_area));
    at(m_pNodeInfo).visible(!isSpecial);
    at(m_pMenuItemQuick).visible(!isSpecial);
    if (isSpecial)
        SuperBossBlock::addTo(m_pNodeSPInfo,
                              JsonValue::object({{"area", m_area}, {"subArea", value()["subArea"]}}));
    m_glow = VWButton::layOn(m_pMenuItemGo, "fighting");
    // Energy can recover while the page is open, so whether it suffices is checked anew every
    // second.
    everySecond(*this, [this] { showCost(); });
    layMap();
    listBosses();
    // A sub-area named by the caller goes before the remembered one, which is stored under the
    // area's own id.
    const std::string wanted = value()["subArea"].asText();
    select(MDrift::indexOfSubArea(m_area, wanted.empty() ? PlayerSettings::getStringForKey(m_area) : wanted),
           false);
    // There is one slot for this callback, so setting it replaces the one before. A found boss
    // refreshes the tiles first, since teach() may then point at the tile where it stands.
    MDrift::whenBossIsFound({this, [](VDriftMap& map) {
                                 map.updateStatus();
                                 if (Lessons::Drift.isDue()) MTutorial::finishTutorial("eye");
                                 map.teach();
                             }});
}

void VDriftMap::onEnterFinished() {
    VScene::onEnterFinished();
    // A login in the middle of the lesson blocks all touches until now.
    UITutorial::instance()->destroy(0);
    // Done here and not in onEnter(), so that the changes play when the page is already in view.
    updateStatus();
    MDrift::isPassed(m_area) ? showPassed() : teach();
}

// The gain of type DriftMap is the award for passing the area, after which nothing is left to do
// here. Closing another gain only refreshes the map.
void VDriftMap::onChildExit(View*, const JsonValue& result) {
    if (result["view"].textView() != "gain") return;
    result["type"].asInt() == VWGain::DriftMap ? showDrift() : updateStatus();
}

std::string VDriftMap::selected() const { return MDrift::subAreaAtIndex(m_area, m_selected); }

// Tiles are laid in the order of the marks, so a tile's place in m_tiles is also its sub-area's
// index. If one fails to load the loop ends instead of skipping it, which would shift the indices
// after it; m_tiles may thus be shorter than the marks, and loops over both check both sizes.
void VDriftMap::layMap() {
    constexpr Vec2 Start{140, 80};
    at(m_pSpriteMap).picture(MDrift::bgOfArea(m_area));
    for (const MDrift::Marks marks : MDrift::shownMarks(m_area)) {
        const int index = static_cast<int>(m_tiles.size());
        const Ref<MapTile> tile = MapTile::create(m_area, index, [this, index] { select(index, true); });
        if (!tile) break;
        tile->show(marks, 0);
        m_pNodeMap->addChild(tile, 1, index);
        m_tiles.push_back(tile);
    }
    // The walker waits at Start until select() gives it a place, and stays there if nothing is
    // chosen.
    const Ref<Walker> walker = make<Walker>(0.45f);
    walker->setPosition(Start);
    m_pNodeMap->addChild(walker, 2);
    m_walker = walker;
}

void VDriftMap::listBosses() {
    // refresh() in updateStatus() fills the cells again, which is how a boss beaten since then
    // turns half transparent and gets its mark.
    const auto fill = [this](At cell, int boss) {
        const bool isDead = MDrift::isBossDeadAtIndex(m_area, boss);
        auto* head = cell.child(0).as<VWCharacter>();
        if (head) head->setMonster(MDrift::bossAtIndex(m_area, boss));
        UITool::setOpacityWith(head, isDead ? 128 : 255);
        cell.child(1).visible(isDead);
    };
    m_bosses = UITable::create({.size = m_pNodeTable->size(),
                                .cell = {110, m_pNodeTable->size().height},
                                .columns = UITable::OneRow,
                                .count = [this] { return MDrift::countOfBossOfArea(m_area); },
                                .file = "drift_boss_cell",
                                .fill = fill});
    m_bosses->addTo(m_pNodeTable);
}

// Choosing the same tile again refreshes the panel but starts no walk. An index below 0 means
// nothing is chosen, and returns before a place is looked up.
void VDriftMap::select(int index, bool walks) {
    constexpr float Speed = 200;
    const bool isNew = index != std::exchange(m_selected, index);
    for (int i = 0; i < std::ssize(m_tiles); ++i) m_tiles[i]->setSelected(i == index);
    showSelected(walks ? 0.1 : 0);
    // While a lesson is running, choosing a tile is the step it waits for, and the explanation of
    // costs follows.
    if (m_guide.isRunning()) teachCosts();
    if (index < 0 || !isNew) return;
    const Vec2 place = MDrift::positionOfSubArea(selected()) + Vec2{-20, -44};
    // The walk takes its time from the distance: 300 at a speed of 200 is 1.5 seconds.
    if (walks)
        m_walker->walk({{place, (place - m_walker->position()).length() / Speed}});
    else
        m_walker->setPosition(place);
    if (m_glow) m_glow->highLight();
}

void VDriftMap::showSelected(double glide) {
    const std::string subArea = selected();
    at(m_pNodeChosen).visible(m_selected >= 0);
    at(m_pNodeChoose).visible(m_selected < 0);
    at(m_pMenuItemGo).ready(m_selected >= 0);
    at(m_pMenuItemQuick).ready(m_selected >= 0 && MDrift::timesOfDrift(m_area) > 0);
    const int steps = MDrift::countOfStepsOfSubArea(subArea), step = MDrift::stepOfSubArea(m_area, subArea);
    const bool isCompleted = MDrift::isCompleted(m_area, subArea);
    // The step counts from 1 and the walked ones from 0: of 10 steps, step 4 shows 3/10 and the
    // flag, step 11, shows 10/10. Step 1 of a completed sub-area shows 10/10 as well, not 0/10.
    const int walked = step == 1 && isCompleted ? steps : step - 1,
              boss = MDrift::bossIndexOfArea(m_area, subArea);
    at(m_pLabelProgress).text(std::to_string(walked) + '/' + std::to_string(steps));
    fillBar(m_pSpriteProgress, walked, steps, glide);
    // Without a living boss, a completed sub-area is known to have none; one not yet completed may
    // still hide one.
    at(m_pLabelBoss)
        .text(boss >= 0 ? MMonster::nameOfId(MDrift::bossAtIndex(m_area, boss))
                        : MLanguage::getString(isCompleted || subArea.empty() ? "无" : "未知"));
    showCost();
}

void VDriftMap::showCost() {
    showShortage(at(m_pLabelEnergy).text(MDrift::consumeOfSubArea(selected())),
                 !MDrift::canDrift(selected()));
}

void VDriftMap::updateStatus() {
    const std::vector<MDrift::Marks> now = MDrift::marksOf(m_area);
    // The new marks become the shown ones at once, so each change is played a single time.
    const std::vector<MDrift::Marks> before = std::exchange(MDrift::shownMarks(m_area), now);
    for (std::size_t i = 0; i < m_tiles.size() && i < now.size(); ++i) {
        m_tiles[i]->show(now[i], 1);
        // Looks up where this boss stood before. If boss 1 was on tile 2 and is now on tile 5,
        // from is 2 and tile 5 lets it jump over. A boss new to the map gives before.size(), which
        // is no tile's index while both lists are equally long.
        const std::size_t from =
            std::ranges::find(before, now[i].boss, &MDrift::Marks::boss) - before.begin();
        if (now[i].boss >= 0 && from != i && from < m_tiles.size()) m_tiles[i]->bringBossFrom(*m_tiles[from]);
    }
    m_bosses->refresh();
    showSelected(0);
}

// With an award, the way out leads through onChildExit() when the gain closes. Without one, or if
// its view does not load, a stamp is shown and the page leaves after 1.4 seconds; touches are
// blocked for 1.5, so nothing can be pressed in between.
void VDriftMap::showPassed() {
    const JsonValue award = MDrift::takePassAward(m_area);
    MDrift::clear(m_area);
    if (const Ref<VWGain> gain = award.isNull() ? nullptr : VWGain::createFromCCB(VWGain::DriftMap))
        return gain->addTo(this, award);
    blockTouchesFor(*this, 1.5);
    stampOn(*this, "text/qhcg_6.png", SCREEN_CENTER(), 50, true);
    once(1.4, "leave", [this] { showDrift(); });
}

void VDriftMap::showQuickGain(const JsonValue& award) {
    const Ref<VWGain> gain = award.isNull() ? nullptr : VWGain::createFromCCB(VWGain::QuickDrift);
    // With nothing to show, the map is refreshed now; otherwise that waits until the gain closes.
    if (!gain) return updateStatus();
    JsonValue parameters = award;
    parameters.set("area", m_area);
    parameters.set("subArea", selected());
    gain->addTo(this, parameters);
}

// The last boss can't be found while another is at large.
bool VDriftMap::isEyeOfUse() const {
    // Of three bosses with one shown, two are hidden and the eye helps. With two shown it helps
    // only if both are dead, and with all three shown there is nothing to find.
    const int shown = MDrift::countOfShowBoss(m_area), hidden = MDrift::countOfBossOfArea(m_area) - shown;
    return hidden > 1 || (hidden == 1 && MDrift::countOfDeadBoss(m_area) == shown);
}

// A boss in sight comes first, and only the first such tile is pointed at. The eye is taught only
// if using it would work and the player holds one.
void VDriftMap::teach() {
    if (!Lessons::Drift.isDue()) return;
    const std::vector<MDrift::Marks> marks = MDrift::marksOf(m_area);
    for (std::size_t i = 0; i < m_tiles.size() && i < marks.size(); ++i)
        if (marks[i].boss >= 0) return void(Lesson::teach("boss found", m_tiles[i]->button(), m_guide));
    if (MTutorial::isDriftEye() && MDrift::canUseEye(m_area) && isEyeOfUse() &&
        MBag::countOfId(MDrift::EyeItem) > 0)
        Lesson::teach("drift map", this, m_guide);
}

void VDriftMap::teachCosts() {
    const auto toStart = [this] { Lessons::Drift.show("drift start", this, m_guide); };
    m_guide.start({{.lit = m_pNodeCost,
                    .speech = guideSays("yd_pl_15", {.text = {620, 450}, .ok = {620, 300}, .then = toStart}),
                    .alsoLit = m_pNodeTable}});
}

void VDriftMap::showDrift() {
    MDrift::instance()->showView(
        JsonValue::object({{"SP", MDrift::isSPDrift(m_area)}, {"area", m_area}, {"mark", value()["mark"]}}),
        nullptr);
}

void VDriftMap::onMenuGo() {
    if (m_selected < 0) return toast("请点选择板块后出发");
    m_guide.stop();
    MDrift::showScene(m_area, selected());
}

// The checks go from what is missing to what is better done on foot: a boss to fight or an award
// to fetch leads to the scene through onMenuGo(), and only then is the dialog offered.
void VDriftMap::onMenuQuick() {
    if (m_selected < 0) return toast("请点选择板块后出发");
    if (MDrift::timesOfDrift(m_area) < 1) return toast("请先完成首次讨伐任务");
    const ForView<> walk{this, [](VDriftMap& map) { map.onMenuGo(); }};
    if (MDrift::canAttackBoss(m_area, selected())) return confirm("BOSS已出现，是否前往讨伐？", walk);
    if (MDrift::canTakeAward(m_area, selected()))
        return confirm("此区域有尚未领取的奖励，是否前往领取？", walk);
    const Ref<VWDriftQuick> dialog = VWDriftQuick::createFromCCB(
        m_area, selected(), {this, [](VDriftMap& map, const JsonValue& award) { map.showQuickGain(award); }});
    if (dialog) dialog->addTo(this);
}

void VDriftMap::onMenuEye() {
    // Has to be read before stop(), after which the guide no longer tells whether the player came
    // here by the lesson.
    const bool isGuided = m_guide.isRunning();
    m_guide.stop();  // Whatever the player is told has to be within reach.
    if (!MDrift::canUseEye(m_area)) return tell("本区域不能使用天眼");
    if (!isEyeOfUse()) return tell("无需使用天眼");
    Lessons::Drift.setPhase(isGuided ? Lessons::UsingEye : "");
    MBag::offerItem(MDrift::EyeItem, m_area);
}

void VDriftMap::onMenuAbandon() {
    const ForView<> leave{this, [](VDriftMap& map) { map.showDrift(); }};
    // The page is left only when cancelDrift() calls back, not on the confirmation itself.
    confirm("是否要放弃当前漂流任务？",
            {this, [leave](VDriftMap& map) { MDrift::cancelDrift(map.m_area, leave); }});
}
