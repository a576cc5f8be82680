/*
 * Shows the worlds as a carousel of islands and leads from the middle one to its scenes, or from a
 * separate button to the limited ones. The start is chosen from the visit or from the player's
 * progress. Carousel rows run opposite to world indexes, so each crossing between the two goes
 * through the same mirroring. The selected row is shared state: it decides which island can be
 * pressed, which arrows show and where the guide points, and it must be set before the first
 * island is made.
 */
#include "Classes/Modules/Campaign/Level/Map/VLevelWorld.h"

#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"
#include "Classes/Modules/Campaign/Level/Map/LimitEntry.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/scrolling/UISelector.h"

namespace {

enum IslandTag { IslandMenu, IslandName, IslandClouds };

// The carousel counts from the right, the worlds from the left; this turns either into the other.
int mirrored(int index) { return MLevel::countOfWorld() - 1 - index; }

// A wanted world is taken as it is, and an unknown one gives 0. Without a wish it is the first
// world not yet cleared, or the one before it if that is still locked: with worlds 0 and 1 clear,
// it is 2 when open and 1 otherwise. With everything clear it is the last.
int indexToBeginWith(const std::string& wanted) {
    for (int i = 0; i < MLevel::countOfWorld(); ++i) {
        const std::string world = MLevel::worldAtIndex(i);
        if (world == wanted) return i;
        if (wanted.empty() && !MLevel::isWorldClear(world))
            return MLevel::isWorldAvailable(world) ? i : std::max(i - 1, 0);
    }
    return wanted.empty() ? MLevel::countOfWorld() - 1 : 0;
}

At buttonOf(At cell) { return cell.child(0, IslandMenu, 0); }

}  // namespace

VLevelWorld::VLevelWorld(const StageVisit& visit) : m_visit(visit) {}
VLevelWorld::~VLevelWorld() = default;

void VLevelWorld::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;

    if (const Ref<Particles> sparks = Particles::create("particles/specialpoint.plist")) {
        sparks->setScale(0.7f);
        m_pNodeLimit->addChild(sparks, -1);
    }
    LimitEntry::show(m_pMenuItemLimit, m_pSpriteNew);
    m_pMenuItemLimit->parent()->setSwallowsTouches(true);  // Or the worlds behind it would move, too.
    m_pSpriteLimitEdge->setVisible(Gates::LimitedStages.isOpen());
    m_pSpriteLimitEdge->run(act::blink(0.5, 0));
    m_pButtonLeft->run(act::bob(0.2, {-5, 0}));
    m_pButtonRight->run(act::bob(0.2, {5, 0}));
    showCarousel();
    showGuide();
}

void VLevelWorld::showCarousel() {
    // With four worlds, world 2 sits in row 1. It is set before the carousel exists because
    // makeIsland compares its row with it. Islands shrink with distance from the middle: nearness
    // 1 gives full size, 0.5 gives 0.8 and 0 gives 0.6.
    m_nSelectedRow = mirrored(indexToBeginWith(m_visit.world));
    m_pSelector = UISelector::create({
        .size = {1280, 512},
        .cell = 530,
        .count = MLevel::countOfWorld,
        .make = [this](int row) { return makeIsland(row); },
        .moved = [](At cell, int, float nearness, bool) { cell.child(0).scale(0.6f + 0.4f * nearness); },
        .chosen = [this](int row) { showSelected(row); },
    });
    m_pSelector->setFactor(1.5f);
    m_pSelector->setAlbum(true);
    m_pSelector->addTo(m_pNodeWorlds);
    m_pSelector->select(m_nSelectedRow);
    // Sets arrows and buttons for the starting row as well.
    showSelected(m_nSelectedRow);
}

// Builds the island of a row, turning the row back into a world. A locked world keeps its clouds
// and is greyed, but its button still works in the middle, where onMenuSelect explains the
// refusal.
Ref<Node> VLevelWorld::makeIsland(int row) {
    const std::string world = MLevel::worldAtIndex(mirrored(row));
    const Ref<Node> cell = SceneFile::load("level_world_cell.ccbi");
    const At island = at(cell, 0);
    island.child(IslandName, 0).text(MLevel::nameOfWorld(world));

    MenuItem* button = buttonOf(cell.get()).as<MenuItem>();
    button->setFace(MenuItem::Normal, MLevel::normalSpriteOfWorld(world));
    at(button).pressed("stage_bot.MP3", [=, this] { onMenuSelect(world); });
    // Islands made later than the last call of showSelected get their state here.
    button->setEnabled(row == m_nSelectedRow);
    if (MLevel::isWorldAvailable(world)) {
        button->setFace(MenuItem::Selected, MLevel::selectedSpriteOfWorld(world));
        island.child(IslandClouds).visible(false);
    } else {
        button->setColor({128, 128, 128});
        playEffect(island.child(IslandClouds).node(),
                   {.folder = "download/animates/level/", .name = "checkpoint_yun", .loops = true, .z = -1});
    }
    return cell;
}

// Higher rows lie further left, so the left arrow shows until the last row and the right one from
// row 1 on. Rows without a cell are skipped.
void VLevelWorld::showSelected(int row) {
    m_nSelectedRow = row;
    m_pButtonLeft->setVisible(row < MLevel::countOfWorld() - 1);
    m_pButtonRight->setVisible(row > 0 && MLevel::countOfWorld() > 0);
    for (int each = 0; each < MLevel::countOfWorld(); ++each)
        if (const At cell = m_pSelector->cellAt(each)) buttonOf(cell).enabled(each == row);
}

// Needs the carousel in place, since it lights up the selected island's button. Scrolling is
// locked on a first visit so that this island stays in the middle. The guide to the limited stages
// has its turn when the first one doesn't apply.
void VLevelWorld::showGuide() {
    const At selected = m_pSelector->cellAt(m_nSelectedRow);
    if (StageGuide::isFirstVisit() && selected) {
        m_pSelector->enableScroll(false);
        m_guide.start({{.lit = buttonOf(selected).node(),
                        .clickable = true,
                        .light = GuideStep::Round,
                        .pointer = GuideStep::Right,
                        .seat = 1,
                        .speech = guideSays("yd_zc1_2",
                                            {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN, .text = {540, 84}})}});
    } else if (LimitEntry::isGuideDue()) {
        m_guide.start({LimitEntry::guideTo(m_pMenuItemLimit, m_pSpriteNew)});
    }
}

void VLevelWorld::onMenuSelect(const std::string& world) {
    m_guide.stop();
    if (!MLevel::isWorldAvailable(world)) return toast("尚未开启!");
    MLevel::showSceneStage({.world = world, .team = m_visit.team});
    // When the page is still here afterwards, the guide stopped above is worked out afresh.
    ifStillHere(*this, [this] { showGuide(); });
}

void VLevelWorld::onMenuLimit() {
    // A refused entry leaves a running guide as it is.
    if (!LimitEntry::tryToEnter()) return;
    m_guide.stop();
    MLevel::showSceneStage({.isLimited = true, .world = m_visit.world, .team = m_visit.team});
}

const ViewBindings<VLevelWorld> VLevelWorld::bindings = {
    {"m_pNodeLimit", &VLevelWorld::m_pNodeLimit},
    {"m_pMenuItemLimit", &VLevelWorld::m_pMenuItemLimit},
    {"m_pSpriteNew", &VLevelWorld::m_pSpriteNew},
    {"m_pSpriteLimitEdge", &VLevelWorld::m_pSpriteLimitEdge},
    {"m_pNodeWorlds", &VLevelWorld::m_pNodeWorlds},
    {"m_pButtonLeft", &VLevelWorld::m_pButtonLeft},
    {"m_pButtonRight", &VLevelWorld::m_pButtonRight},
    {"onMenuLimit", &VLevelWorld::onMenuLimit, silent},
};
