/*
 * Draws the town and keeps it in step with the hour, the gates and the commissions. refresh may be
 * called as often as one likes: the sky, the small animations and the owl are changed only when
 * their state differs from what is shown, while the locks are painted anew each time. Colours flow
 * from showSky through m_land and m_buildings to showLocks. onLoaded has to run before any
 * scrolling, since it makes the scroller, and revealSmithy takes the smithy's door out of the
 * hands of showLocks.
 */
#include "Classes/Modules/Town/City/CityTown.h"

#include <cmath>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/ViewBase/Pieces/TownScroller.h"
#include "engine/At.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

constexpr const char* TownAnimations = "download/animates/city/";
constexpr const char* ScrollSetting = "city_scroll_progress";
constexpr Color Dimmed{128, 128, 128};

// What the hour makes of the colours. Open buildings stay brighter than the land, and than locked ones.
struct Daylight {
    Color land, buildings;
};
// Indexed by m_dayTime, so the rows must keep the order of ServerClock::nowDayTime, from 0 to 3.
// The empty row is Color{}, which stands for undimmed throughout this code.
constexpr Daylight Daylights[] = {
    {{255, 238, 232}, {255, 244, 240}},  // Dawn.
    {},
    {{255, 224, 196}, {255, 234, 214}},  // Dusk.
    {{140, 150, 205}, {200, 202, 236}},  // Night.
};

// Mixes each channel by itself; part runs from 0 to 1, which keeps the result within a byte. The
// cast cuts off the fraction: halfway from 255 to 140 is 197.5 and becomes 197.
Color between(Color from, Color to, float part) {
    const auto mix = [part](float a, float b) { return static_cast<std::uint8_t>(std::lerp(a, b, part)); };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b)};
}

// With the gate as a template argument each gate gets a plain function of its own, which fits the
// pointer in TownLife::isSeen; a lambda that captures the gate would not.
template <const Gate& gate>
bool isPast() {
    return gate.isOpen();
}

bool isSpringOpen() { return Gates::Bathhouse.isOpen() && MBathhouse::isOpen(); }
bool hasCommissions() { return MDrift::countOfTask() != 0; }

// Something small that moves for ever.
struct TownLife {
    enum Layer { Middle, Front };
    enum Manner { Plain, Light, Staggered };  // Light adds to what lies behind; the last begins by chance.

    const char* name;
    Layer layer;
    Vec2 place;
    Manner manner = Plain;
    // Null means that it is seen at all times.
    bool (*isSeen)() = nullptr;
};

// A row's position gives its animation the tag, counted from 100, so forge_iron in the third row
// has 102. Names can't serve for that, as city_8 stands here three times.
constexpr TownLife TownLives[] = {
    {"city_1", TownLife::Middle, {540, 150}, TownLife::Light, isPast<Gates::Arena>},
    {"arena_city", TownLife::Middle, {540, 228}, TownLife::Staggered, isPast<Gates::Arena>},
    {"forge_iron", TownLife::Middle, {752, 0}, TownLife::Plain, CityTown::isSmithyAwake},
    {"smoke", TownLife::Middle, {835, 222}, TownLife::Plain, CityTown::isSmithyAwake},
    {"Forging_city", TownLife::Middle, {744, 196}, TownLife::Staggered, CityTown::isSmithyAwake},
    {"city_6", TownLife::Middle, {1373, 65}, TownLife::Light},
    {"battlefield_city", TownLife::Middle, {1374, 239}, TownLife::Staggered},
    {"arrows", TownLife::Middle, {1372, 320}, TownLife::Plain, MLevel::shouldTutorial},
    {"city_7", TownLife::Middle, {1656, 50}, TownLife::Light, isPast<Gates::Drift>},
    {"drifting_city", TownLife::Middle, {1630, 212}, TownLife::Staggered, isPast<Gates::Drift>},
    {"guild", TownLife::Front, {103, 468}, TownLife::Plain, isPast<Gates::Guild>},
    {"guild_city", TownLife::Front, {240, 352}, TownLife::Staggered, isPast<Gates::Guild>},
    {"steam", TownLife::Front, {815, 108}, TownLife::Plain, isSpringOpen},
    {"city_8", TownLife::Front, {682, -15}, TownLife::Staggered},
    {"city_8", TownLife::Front, {787, -30}, TownLife::Staggered},
    {"city_8", TownLife::Front, {1747, -20}, TownLife::Staggered},
    {"city_9", TownLife::Front, {1457, -115}},
    {"city_11", TownLife::Front, {1158, 176}, TownLife::Light},
    {"residence_city", TownLife::Front, {1160, 354}, TownLife::Staggered},
    {"city_3", TownLife::Front, {1370, 146}, TownLife::Light, hasCommissions},
    {"shop", TownLife::Front, {475, 76}},
    {"city_4", TownLife::Front, {2188, 250}, TownLife::Light},
    {"summon_city", TownLife::Front, {2188, 360}, TownLife::Staggered},
    {"city_5", TownLife::Front, {2530, 120}, TownLife::Light, isPast<Gates::Farm>},
};

void startLife(Node& layer, const TownLife& life, int tag) {
    const bool isLight = life.manner == TownLife::Light;
    // Lights lie together on top, to be drawn in one go.
    CCHierarchiesSprite* sprite = playEffect(&layer, {.folder = TownAnimations,
                                                      .name = life.name,
                                                      .place = life.place,
                                                      .blend = isLight ? LightBlend : Blend{},
                                                      .loops = true,
                                                      .z = isLight ? 2 : 1,
                                                      .tag = tag});
    // Animations added in one pass would all move in step. Starting these again after a random
    // wait sets them apart.
    if (sprite && life.manner == TownLife::Staggered)
        sprite->once(randomUnit(), "stagger", [sprite] { sprite->play("run", {.loops = true}); });
}

}  // namespace

// Ties the names in the layout to the members. onLoaded and refresh use several of them without a
// check, so they have to be filled by then.
const ViewBindings<CityTown> CityTown::bindings = {
    {"m_pNodeSky", &CityTown::m_pNodeSky},
    {"m_pLayerBack", &CityTown::m_pLayerBack},
    {"m_pLayerMiddle", &CityTown::m_pLayerMiddle},
    {"m_pLayerFront", &CityTown::m_pLayerFront},
    {"m_pNodeMiddle", &CityTown::m_pNodeMiddle},
    {"m_pNodeFront", &CityTown::m_pNodeFront},
    {"m_pNodeSmoke", &CityTown::m_pNodeSmoke},
    {"m_pMenuItemArena", &CityTown::m_pMenuItemArena},
    {"m_pMenuItemEquip", &CityTown::m_pMenuItemEquip},
    {"m_pMenuItemLevel", &CityTown::m_pMenuItemLevel},
    {"m_pMenuItemDrift", &CityTown::m_pMenuItemDrift},
    {"m_pMenuItemGuild", &CityTown::m_pMenuItemGuild},
    {"m_pMenuItemBathhouse", &CityTown::m_pMenuItemBathhouse},
    {"m_pMenuItemHouse", &CityTown::m_pMenuItemHouse},
    {"m_pMenuItemDriftTask", &CityTown::m_pMenuItemDriftTask},
    {"m_pMenuItemStore", &CityTown::m_pMenuItemStore},
    {"m_pMenuItemEgg", &CityTown::m_pMenuItemEgg},
    {"m_pMenuItemFarm", &CityTown::m_pMenuItemFarm},
    {"m_pSpriteArena", &CityTown::m_pSpriteArena},
    {"m_pSpriteEquip", &CityTown::m_pSpriteEquip},
    {"m_pSpriteDrift", &CityTown::m_pSpriteDrift},
    {"m_pSpriteGuild", &CityTown::m_pSpriteGuild},
    {"m_pSpriteDriftTask", &CityTown::m_pSpriteDriftTask},
    {"m_pSpriteBathhouse", &CityTown::m_pSpriteBathhouse},
    {"m_pSpriteFarm", &CityTown::m_pSpriteFarm},
};

void CityTown::onLoaded() {
    const auto scroller =
        make<TownScroller>(*m_pLayerFront, std::vector<Weak<Node>>{m_pLayerBack, m_pLayerMiddle});
    // Only a weak reference is kept; as a child of the town the scroller lives on after this
    // method.
    m_scroller = scroller;
    addChild(scroller);
    // Without a saved place the town opens at its middle.
    scrollTo(PlayerSettings::getFloatForKey(ScrollSetting, 0.5f));
    // Starts with run1, which fits m_hasCommissions being false; refresh changes both together.
    m_owl = playEffect(m_pNodeFront, {.folder = TownAnimations,
                                      .name = "owl",
                                      .place = {1370, 208},
                                      .animation = "run1",
                                      .loops = true,
                                      .z = 1});
    addBirds();
    waveFlags();
}

void CityTown::onExit() {
    Layer::onExit();
    // onLoaded reads this, so the next town opens where this one was left.
    PlayerSettings::setFloatForKey(ScrollSetting, m_scroller->getScrollProgressX());
}

Node* CityTown::buttonOf(Building building) const {
    // Indexed by the value of the enum, so the order here must be that of Building.
    Node* const buttons[] = {m_pMenuItemArena, m_pMenuItemEquip,     m_pMenuItemLevel, m_pMenuItemDrift,
                             m_pMenuItemGuild, m_pMenuItemBathhouse, m_pMenuItemHouse, m_pMenuItemDriftTask,
                             m_pMenuItemStore, m_pMenuItemEgg,       m_pMenuItemFarm};
    return buttons[static_cast<int>(building)];
}

void CityTown::setOnTap(const std::function<void(Building)>& tapped) {
    // Relies on Farm being the last value of Building and on the values having no gaps. A building
    // added after Farm would get no handler.
    for (int i = 0; i <= static_cast<int>(Building::Farm); ++i) {
        const auto building = static_cast<Building>(i);
        auto* button =
            at(buttonOf(building)).pressed([tapped, building] { tapped(building); }).as<UIMenuItemImage>();
        if (button) button->setSelectedScale(1.04f);
    }
}

void CityTown::scrollTo(float progress) { m_scroller->scrollTo(progress); }

void CityTown::setScrollable(bool scrollable) { m_scroller->enableScrollX(scrollable); }

void CityTown::refresh() {
    // The sky goes first, because it may change the colours with which showLocks paints.
    showSky();
    showLocks();
    addLife();
    // The exchange stores the new answer and yields the old one. Only a difference restarts the
    // owl; played at every refresh, its animation would begin again each time.
    if (m_owl && std::exchange(m_hasCommissions, hasCommissions()) != hasCommissions())
        m_owl->play(m_hasCommissions ? "run2" : "run1", {.loops = true});
}

void CityTown::showSky() {
    // m_dayTime starts at -1, which matches no hour, so the first call always goes on to make a
    // sky.
    const int before = std::exchange(m_dayTime, ServerClock::nowDayTime());
    if (m_dayTime == before) return;
    // Hours count from 0 and the pictures from 1: hour 2 shows zc8_3.png.
    const Ref<Sprite> sky = Sprite::create(formatText("ui/city/zc8_%1%.png", {m_dayTime + 1}));
    sky->setAnchor({});
    m_pNodeSky->addChild(sky);
    // The colours at the start are captured by value. Each call overwrites m_land and m_buildings,
    // so mixing from those would start from an already mixed colour and run ahead of the fade.
    const auto shine = [this, land = m_land, buildings = m_buildings](Node&, float part) {
        m_land = between(land, Daylights[m_dayTime].land, part);
        m_buildings = between(buildings, Daylights[m_dayTime].buildings, part);
        for (const Node* layer : {m_pLayerBack.get(), m_pLayerMiddle.get(), m_pLayerFront.get()})
            for (const int half : {0, 1}) at(layer->child(half)).color(m_land);
        // Hands the new m_buildings on to the open buildings and keeps the locked ones dim.
        showLocks();
    };
    // The first sky has nothing to fade from: it takes its full colours at once, and no old sky
    // has to be dropped.
    if (before < 0) return shine(*sky, 1);
    constexpr double Fade = 0.5;
    sky->setOpacity(0);
    // The old sky goes only when the new one covers it fully; removed earlier, it would leave a
    // gap behind the half-transparent picture.
    sky->run(act::sequence(
        {act::together({act::fadeIn(Fade), act::custom(Fade, shine)}), act::call([this] { dropOldSky(); })}));
}

// New skies are added behind the others in the list of children, so the one at the front is the
// oldest.
void CityTown::dropOldSky() { m_pNodeSky->removeChild(m_pNodeSky->children().front()); }

void CityTown::showLocks() {
    // An open building takes the light of the hour, a locked one is dimmed and loses its name.
    // Buildings without a name to hide pass null, which at has to accept.
    const auto show = [this](Node* building, bool isOpen, Node* name = nullptr) {
        at(building).color(isOpen ? m_buildings : Dimmed);
        at(name).visible(isOpen);
    };
    for (const Building neverLocked :
         {Building::Gate, Building::House, Building::Board, Building::Shop, Building::Altar})
        show(buttonOf(neverLocked), true);
    show(m_pMenuItemArena, Gates::Arena.isOpen(), m_pSpriteArena);
    show(m_pMenuItemDrift, Gates::Drift.isOpen(), m_pSpriteDrift);
    show(m_pMenuItemGuild, Gates::Guild.isOpen(), m_pSpriteGuild);
    show(m_pMenuItemFarm, Gates::Farm.isOpen());
    show(m_pMenuItemBathhouse, isSpringOpen());
    // These two keep their names, as dim as themselves.
    at(m_pSpriteFarm).color(Gates::Farm.isOpen() ? Color{} : Dimmed);
    at(m_pSpriteBathhouse).color(isSpringOpen() ? Color{} : Dimmed);
    at(m_pSpriteDriftTask).visible(Gates::Drift.isOpen());
    // Once revealSmithy has begun, the door's colour and name belong to it. A refresh in the
    // middle would paint over the flicker.
    if (!m_isSmithyRevealed) show(m_pMenuItemEquip, isSmithyAwake(), m_pSpriteEquip);
}

void CityTown::addLife() {
    at(m_pNodeSmoke).visible(isSmithyAwake());
    int tag = 100;
    for (const TownLife& life : TownLives) {
        Node& layer = life.layer == TownLife::Middle ? *m_pNodeMiddle : *m_pNodeFront;
        const bool isSeen = !life.isSeen || life.isSeen();
        // What was seen can end again, as when the last commission is done or the bathhouse
        // closes.
        if (!isSeen) layer.removeChild(tag);
        // The look for the tag keeps a repeated call from adding a second copy.
        if (isSeen && !layer.child(tag)) startLife(layer, life, tag);
        // Counts hidden rows too, so that each row keeps its tag whatever is open.
        ++tag;
    }
}

// A lesson that comes soon after the opening lights it before the player's eyes.
bool CityTown::isSmithyAwake() {
    // The smithy is kept dark for its lesson only up to three levels past its gate: with a gate at
    // level 10, up to level 13. From 14 on it counts as awake even if the lesson was never given.
    const bool isToBeLit = MPlayerData::level() <= Gates::EquipMerge.level() + 3 &&
                           Lessons::Forging.isDue() && PlayerSettings::getBoolForKey("EquipMergeOpen");
    return Gates::EquipMerge.isOpen() && !isToBeLit;
}

void CityTown::revealSmithy(double delay) {
    m_isSmithyRevealed = true;
    // Each wait counts from the change before it. With a delay of 0 the door is lit at 0.4
    // seconds, dark at 0.6, lit at 0.8, dark at 1.0 and lit for good at 1.5.
    const auto light = [this](Color color, double after) {
        return act::sequence(
            {act::wait(after), act::call([this, color] { m_pMenuItemEquip->setColor(color); })});
    };
    run(act::sequence({light({}, delay + 0.4), light(Dimmed, 0.2), light({}, 0.2), light(Dimmed, 0.2),
                       light({}, 0.5), act::call([this] {
                           // Cleared before addLife, which asks isSmithyAwake: while the setting
                           // is true and the lesson due, the smithy would still count as asleep
                           // and get no fire.
                           PlayerSettings::setBoolForKey("EquipMergeOpen", false);
                           m_pSpriteEquip->setVisible(true);
                           addLife();
                       })}));
}

void CityTown::addBirds() {
    const float width = m_pLayerBack->size().width;
    // The scaling takes no time and only turns the bird to face its way. A flight covers the
    // layer's width and 100 more: at a width of 1000 the first bird goes from 1050 to -50 and
    // back, and so turns out of sight at both ends.
    const auto flight = [width](float direction) {
        return act::sequence(
            {act::scaleTo(0, -direction, 1), act::moveBy(20, {direction * (width + 100), 0})});
    };
    for (const Vec2 start : {Vec2{width + 50, 540}, Vec2{width + 150, 560}}) {
        Node* bird = playEffect(m_pLayerBack, {.folder = TownAnimations,
                                               .name = "city_2",
                                               .place = start,
                                               .speed = 0.9 + 0.2 * randomUnit(),
                                               .loops = true});
        at(bird).run(act::forever(act::sequence({flight(-1), flight(1)})));
    }
}

void CityTown::waveFlags() {
    every(0.2, "flags", [this, frame = 0]() mutable {
        // The frame lives in the lambda from one call to the next and swaps between 0 and 1. The
        // flag with that number shows q1 and the other q2, so the two wave in opposition.
        frame = 1 - frame;
        for (const int flag : {0, 1})
            at(m_pNodeMiddle, flag).picture(flag == frame ? "ui/city/q1.png" : "ui/city/q2.png");
    });
}
