/*
 * Builds one tile of the drift map and animates changes to what stands on it. create() fills the
 * loaded layout once; from then on show() compares the new marks with the kept ones and passes
 * only the differences to showBoss() and showFlag(). bringBossFrom() moves the marker that show()
 * has just put up, so it has to come second.
 */
#include "Classes/Modules/Adventure/Drift/Map/MapTile.h"

#include "Classes/Widgets/Adventure/Walker.h"
#include "engine/Particles.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

void fadeAway(Node* node, double seconds) {
    if (!node) return;
    UITool::fadeOutWith(node, seconds);
    node->run(act::sequence({act::wait(seconds), act::remove()}));
}

}  // namespace

const ViewBindings<MapTile> MapTile::bindings = {
    {"m_pSpriteLand", &MapTile::m_pSpriteLand},         {"m_pSpriteSelected", &MapTile::m_pSpriteSelected},
    {"m_pLabelNumber", &MapTile::m_pLabelNumber},       {"m_pNodeClouds", &MapTile::m_pNodeClouds},
    {"m_pMenuItemSelect", &MapTile::m_pMenuItemSelect},
};

Ref<MapTile> MapTile::create(const std::string& area, int index, std::function<void()> tapped) {
    const Ref<MapTile> tile = loadView<MapTile>("drift_tile");
    if (!tile) return tile;
    const std::string subArea = MDrift::subAreaAtIndex(area, index);
    // The boss with the highest index has its own picture: of three bosses, index 2 gets
    // boss2_x.png.
    tile->m_lastBoss = MDrift::countOfBossOfArea(area) - 1;
    tile->setPosition(MDrift::positionOfSubArea(subArea));
    at(tile->m_pSpriteLand).picture(MDrift::imageOfSubArea(subArea, false));
    at(tile->m_pSpriteSelected).picture(MDrift::imageOfSubArea(subArea, true)).run(act::blink(0.5, 204));
    at(tile->m_pLabelNumber).text(index + 1);
    at(tile->m_pMenuItemSelect).pressed("choose.mp3", std::move(tapped));
    for (const Ref<Node>& cloud : tile->m_pNodeClouds->children())
        cloud->run(act::bob(randomInt(10, 18), {cloud->position().x < 0 ? 70.f : -70.f, 0}));
    return tile;
}

// m_marks starts as {-1, false}, so an untouched sub-area gets no marker and keeps its clouds.
// With 1 second the boss fades in over 0.3; the flag waits 0.5, then grows for 0.5.
void MapTile::show(MDrift::Marks marks, double seconds) {
    const MDrift::Marks before = std::exchange(m_marks, marks);
    if (marks.boss != before.boss) showBoss(marks.boss, seconds * 0.3);
    if (marks.isCompleted != before.isCompleted) showFlag(marks.isCompleted, seconds * 0.5);
    const int opacity = marks == MDrift::Marks{} ? 255 : 0;
    seconds > 0 ? UITool::fadeToWith(m_pNodeClouds, seconds, opacity)
                : UITool::setOpacityWith(m_pNodeClouds, opacity);
}

void MapTile::showBoss(int boss, double seconds) {
    // m_boss lets go of the old marker at once, which fades and removes itself while its successor
    // comes in.
    fadeAway(std::exchange(m_boss, nullptr), seconds);
    if (boss < 0) return;
    const Ref<Sprite> marker =
        Sprite::create(boss == m_lastBoss ? "ui/drift/boss2_x.png" : "ui/drift/boss_x.png");
    if (const Ref<Particles> sparks = Particles::create("particles/specialpoint.plist")) {
        at(sparks).scale(0.3f).place(marker->size().middle());
        marker->addChild(sparks, -1);
    }
    at(marker).place(MarkerPlace).run(act::fadeIn(seconds));
    addChild(marker, 2);
    m_boss = marker;
}

void MapTile::showFlag(bool completed, double seconds) {
    constexpr float Scale = 0.5f;
    fadeAway(std::exchange(m_flag, nullptr), seconds);
    if (!completed) return;
    const Ref<Sprite> flag = makeWavingFlag(seconds > 0 ? 0 : Scale);
    at(flag)
        .place(MarkerPlace + Vec2{26, -50})
        .run(act::sequence({act::wait(seconds), act::scaleTo(seconds, Scale)}));
    addChild(flag, 1);
    m_flag = flag;
}

void MapTile::bringBossFrom(const MapTile& other) {
    constexpr float Speed = 400;
    constexpr int BeforeAll = 3;  // It passes other islands and the leader.
    // The marker is a child of this tile, so the other tile's place is taken relative to it. A
    // distance of 400 means 1 second of flight, after the wait of 0.2.
    const Vec2 way = other.position() - position();
    setZ(BeforeAll);
    at(m_boss)
        .place(MarkerPlace + way)
        .run(act::sequence({act::wait(0.2), act::jumpTo(way.length() / Speed, MarkerPlace, 50, 1),
                            act::call([this] { setZ(1); })}));
}
