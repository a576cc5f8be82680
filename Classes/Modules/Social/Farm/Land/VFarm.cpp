/*
 * Builds the farm's landscape and keeps it in step with the models. On the first entry layOutLand
 * makes the fields, effects and figures and gives the nodes that change with the light to
 * followDaylight. From then on a timer of one second and the model's changes both lead to
 * revalidate, which shows fields, areas, pot and camp anew. While m_isBringingIn is set, the
 * fields and balances are held back, so that the tool finishes before its result is seen. Lessons
 * start last, when what they light up exists.
 */
#include "Classes/Modules/Social/Farm/Land/VFarm.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"
#include "Classes/Modules/Social/Farm/FarmWater.h"
#include "Classes/Modules/Social/Farm/Land/FarmField.h"
#include "Classes/Modules/Social/Farm/Land/FarmLight.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Pieces/TownScroller.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/CCLabelCountTo.h"
#include "libs/UI/UIBar.h"

namespace {

// Keeps how far the land was panned, as a share from 0 to 1: onExit writes it, layOutLand reads
// it.
constexpr const char* ScrollSetting = "farm_scroll_progress";
enum LayerTag { LayerScenery };
enum AreaTag { AreaButton, AreaTime, AreaName };

struct Ambience {
    // The values index holders in layOutLand, so both must keep the same order.
    enum When { Always, ByDay, ByNight };
    const char* name;
    Vec2 place;
    When when;
};
constexpr Ambience Ambiences[] = {
    {"cooking", {1012, 500}, Ambience::Always},     {"waves", {640, 140}, Ambience::Always},
    {"sun", {900, 250}, Ambience::ByDay},           {"sun", {1900, 430}, Ambience::ByDay},
    {"tree_light", {560, 400}, Ambience::ByNight},  {"tree_light", {700, 150}, Ambience::ByNight},
    {"tree_light", {1500, 330}, Ambience::ByNight}, {"tree_light", {2150, 400}, Ambience::ByNight},
};

struct Dweller {
    const char* hero;
    Vec2 feet;
    float scale;
    bool looksLeft;
};
constexpr Dweller Dwellers[] = {{"card_1001", {1440, 240}, 0.5f, true},
                                {"card_9333", {1160, 206}, 0.4f, false}};

// Adds the figure only if it has an idle animation and there is scenery to stand on; otherwise the
// dweller is simply left out.
void settle(Node* scenery, const Dweller& dweller) {
    const Ref<CCHierarchiesSprite> figure = HeroTypes::frontOfId(dweller.hero);
    const auto idle = HeroTypes::animateOf(figure, HeroTypes::Animation::Idle);
    if (!scenery || !idle) return;
    figure->setPosition(dweller.feet);
    figure->setScale(dweller.scale);
    figure->setFlipX(dweller.looksLeft);
    figure->run(act::forever(idle));
    scenery->addChild(figure);
}

}  // namespace

const ViewBindings<VFarm> VFarm::bindings = {
    {"m_pNodeLand", &VFarm::m_pNodeLand},
    {"m_pNodeBack", &VFarm::m_pNodeBack},
    {"m_pNodeMiddle", &VFarm::m_pNodeMiddle},
    {"m_pNodeFront", &VFarm::m_pNodeFront},
    {"m_pSpriteNight", &VFarm::m_pSpriteNight},
    {"m_pNodeAreas", &VFarm::m_pNodeAreas},
    {"m_pNodeFields", &VFarm::m_pNodeFields},
    {"m_pNodeByDay", &VFarm::m_pNodeByDay},
    {"m_pNodeByNight", &VFarm::m_pNodeByNight},
    {"m_pMenuItemMineral", &VFarm::m_pMenuItemMineral},
    {"m_pMenuItemUpgrade", &VFarm::m_pMenuItemUpgrade},
    {"m_pMenuItemTansuo", &VFarm::m_pMenuItemTansuo},
    {"m_pMenuItemHelp", &VFarm::m_pMenuItemHelp},
    {"m_pMenuItemWatering", &VFarm::m_pMenuItemWatering},
    {"m_pNodePot", &VFarm::m_pNodePot},
    {"m_pSpritePotLight", &VFarm::m_pSpritePotLight},
    {"m_pBarWater", &VFarm::m_pBarWater},
    {"m_pLabelCoin", &VFarm::m_pLabelCoin},
    {"m_pLabelFarmPoint", &VFarm::m_pLabelFarmPoint},
    {"m_pLabelWater", &VFarm::m_pLabelWater},
    {"m_pLabelCamp", &VFarm::m_pLabelCamp},
    {"onMenuUpgrade", &VFarm::onMenuUpgrade},
    {"onMenuKitchen", &VFarm::onMenuKitchen},
    {"onMenuStore", &VFarm::onMenuStore},
    {"onMenuTansuo", &VFarm::onMenuTansuo},
    {"onMenuHelp", &VFarm::onMenuHelp, PressSound{"dialogue.mp3"}},
    {"onMenuWatering", &VFarm::onMenuWatering},
    {"onMenuBack", &VFarm::onMenuBack, PressSound{"higher.mp3"}},
};

// Defined here because the header only declares FarmField and TownScroller, while destroying the
// Refs to them needs the full types.
VFarm::VFarm() = default;
VFarm::~VFarm() = default;

void VFarm::onEnter() {
    VScene::onEnter();
    // All below is set up once; coming back to the page must not add a second set of fields,
    // effects and timers.
    if (!isFirstEntry()) return;
    layOutLand();
    // The first balances are written directly; later changes go through countBalances, which rolls
    // the numbers up or down.
    at(m_pLabelCoin).text(MPlayerData::coin());
    at(m_pLabelFarmPoint).text(MPlayerData::farmPoint());
    at(m_pSpritePotLight).run(act::blink(0.3, 0));
    if (FarmWater::canDoWater()) m_pMenuItemHelp->run(act::wiggle());
    // The countdowns of areas and camp come from the models' remaining seconds, so they need a new
    // look each second even when no data has changed.
    everySecond(*this, [this] { revalidate(); });
    followModel([this] {
        revalidate();
        // During a harvest or gathering the model has changed already, but bringIn counts the
        // balances itself once the tool has finished.
        if (!m_isBringingIn) countBalances();
    });
    askAgain(*this, [] { MFarm::checkWater(); });
    // A lesson that starts takes precedence: the kitchen's dialog would otherwise open over what
    // the lesson lights up.
    if (!teach() && value()["sub"].asText() == "kitchen") onMenuKitchen();
}

void VFarm::onExit() {
    VScene::onExit();
    PlayerSettings::setFloatForKey(ScrollSetting, m_scroller->getScrollProgressX());
}

void VFarm::layOutLand() {
    m_scroller =
        make<TownScroller>(*m_pNodeFront, std::vector<Weak<Node>>{m_pNodeBack.get(), m_pNodeMiddle.get()});
    m_pNodeLand->addChild(m_scroller);
    // Without a stored value the land opens in its middle, at 0.5; the clamp keeps a stray one
    // within the land.
    m_scroller->scrollTo(std::clamp(PlayerSettings::getFloatForKey(ScrollSetting, 0.5f), 0.f, 1.f));

    // The soil of each field is added in the loop below, so the list is complete only after it and
    // may be handed on only then.
    FarmLight light{.tinted = {m_pNodeBack.get(), m_pNodeMiddle.get(), m_pNodeFront->child(LayerScenery)},
                    .byDay = {m_pNodeByDay.get()},
                    .byNight = {m_pNodeByNight.get(), m_pSpriteNight.get()}};
    for (int field = 1; field <= MFarm::Fields; ++field) {
        // Fields are numbered from 1, as MFarm and the node tags have them, while m_fields starts
        // at 0: field 3 is m_fields[2].
        const Ref<FarmField>& made = m_fields[field - 1] = FarmField::create(
            field, {.tapped = [=, this] { tapField(field); }, .ripen = [=, this] { askToRipen(field); }});
        if (Node* const place = at(m_pNodeFields, field).node()) place->addChild(made);
        light.tinted.push_back(made->soil());
    }
    for (const MFarm::Area area : MFarm::Areas)
        at(areaNode(area), AreaButton).pressed([=, this] { gather(area); }).run(act::bob(0.5, {0, 10}));
    // In the order of Ambience::When: Always goes to the scenery, ByDay and ByNight to the nodes
    // that followDaylight fades, so those effects come and go with the light.
    Node* const holders[] = {m_pNodeFront->child(LayerScenery), m_pNodeByDay, m_pNodeByNight};
    for (const auto& [name, place, when] : Ambiences)
        playEffect(holders[when],
                   {.folder = "download/animates/farm/", .name = name, .place = place, .loops = true});
    for (const Dweller& dweller : Dwellers) settle(m_pNodeFront->child(LayerScenery), dweller);
    followDaylight(*this, std::move(light));
}

Node* VFarm::areaNode(MFarm::Area area) const { return at(m_pNodeAreas, area).node(); }

void VFarm::countBalances() {
    m_pLabelCoin->run(CCLabelCountTo::create(1, MPlayerData::coin()));
    m_pLabelFarmPoint->run(CCLabelCountTo::create(0.9, MPlayerData::farmPoint()));
}

// Runs each second and at every change of the model, so it only sets what is seen and may be
// repeated freely. Fields are skipped during bringIn: the model has already cleared the crop, yet
// it should stand until the sickle is done.
void VFarm::revalidate() {
    for (const Ref<FarmField>& field : m_fields)
        if (!m_isBringingIn) field->show();
    for (const MFarm::Area area : MFarm::Areas) showArea(area);
    showDot(m_pMenuItemUpgrade.get(), std::ranges::any_of(MFarm::Areas, MFarm::canUpgrade));
    showPot();
    showCamp();
}

// The button and the countdown exclude each other: at 0 seconds left the area can be tapped, above
// 0 it shows the time.
void VFarm::showArea(MFarm::Area area) {
    const At sign = areaNode(area);
    const long left = MFarm::secondsToGather(area);
    sign.child(AreaButton).visible(left == 0);
    sign.child(AreaTime).visible(left > 0).text(MTool::toStringHourMinuteSecond(left));
    sign.child(AreaName).text(MLanguage::getStringServer(MFarm::keyOf(area)) + " " +
                              MTool::toStringLevel(MFarm::levelOf(area)));
}

void VFarm::showPot() {
    at(m_pNodePot).visible(Gates::FirstField.isOpen());
    at(m_pSpritePotLight).visible(FarmWater::water() > 0);
    at(m_pLabelWater).text(formatText("%1%/%2%", {FarmWater::water(), FarmWater::maxOfWater()}));
    fillBar(m_pBarWater, FarmWater::water(), FarmWater::maxOfWater(), 0.5);
}

// The label shows only while an expedition's time is set. It then counts down, and once no seconds
// are left it changes its style and reports the end.
void VFarm::showCamp() {
    const long left = MExploration::get_remained_time_int(MExploration::get_explore_ex_area());
    at(m_pMenuItemTansuo).ready(Gates::Expeditions.isOpen());
    at(m_pLabelCamp)
        .visible(MExploration::get_explore_ex_time() != 0)
        .style(left > 0 ? "plain" : "good")
        .text(left > 0 ? MTool::toStringHourMinuteSecond(left) : MLanguage::getString("探索完成"));
}

// Starts at most one lesson and returns whether one began. The order matters: while Lessons::Farm
// is due, its result is final and no later lesson is tried. After it come the first field, the
// camp, and the pot, the last only in the ending phase of Lessons::Watering.
bool VFarm::teach() {
    if (Lessons::Farm.isDue()) return teachAt(0, "mine", this);
    if (teachAt(0.7f, "field", m_fields[0]->button())) {
        // Reached only if the field's lesson has really begun, so the tutorial's step is not
        // finished too early.
        if (MTutorial::isSeedStart()) MTutorial::finishTutorial("enter_farm2");
        return true;
    }
    return teachAt(1, "camp", this) ||
           (Lessons::Watering.isInPhase(Lessons::Ending) && teachAt(1, "pot", this));
}

// The land stands still meanwhile, or a drag would take away what is lit.
bool VFarm::teachAt(float progress, std::string_view place, Node* lit) {
    // Asked first, so that the land neither moves nor locks when there is no lesson to give.
    if (!Lesson::teach(place, lit, m_guide)) return false;
    m_scroller->scrollTo(progress);
    m_scroller->enableScrollX(false);
    // The guide can be stopped from several handlers, such as tapField, gather or onMenuTansuo.
    // Watching it each frame frees the land whichever of them ended it, and the timer then ends
    // itself.
    everyFrame("taught", [this](double) {
        if (m_guide.isRunning()) return;
        m_scroller->enableScrollX(true);
        stopTimer("taught");
    });
    return true;
}
