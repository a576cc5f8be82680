/*
 * Drives the expedition page as a small state machine. revalidate copies party and route from
 * MExploration, stateOfModel derives the state from them, and showState applies the matching row
 * of StateLooks before it refreshes the route and the countdown. Model changes, a tick each second
 * and the menu handlers lead back to revalidate. Once playResult has stored a result, revalidate
 * leaves the page alone until onMenuCollect drops that result, so the finished party and route
 * stay on view.
 */
#include "Classes/Modules/Social/Exploration/VExploration.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Social/Exploration/RouteSections.h"
#include "Classes/Modules/Social/Exploration/VWExploreRoute.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"

namespace {

using Motion = MHero::Animation_add_walk;

// Hidden takes a control off the page, NotNow shows it but not as ready or enabled, and Offered
// makes it usable.
enum ButtonLook { Hidden, NotNow, Offered };
struct StateLook {
    ButtonLook choosing, running, depart, collect;
    const char* status;  // Over the figure.
    Motion motion;
};
// Indexed directly by VExploration::State, so the rows must keep the order of that enum. In the
// TimeUp row, for example, `running` is NotNow: the panel stays visible while its speed-up and
// give-up buttons are disabled.
constexpr StateLook StateLooks[] = {
    {Offered, Hidden, NotNow, Hidden, "准备中...", Motion::Idle},   // Choosing
    {Offered, Hidden, Offered, Hidden, "准备中...", Motion::Idle},  // Ready
    {Hidden, Offered, Hidden, NotNow, "探索中...", Motion::Walk},   // UnderWay
    {Hidden, NotNow, Hidden, Offered, "", Motion::Skill},           // TimeUp
    {Hidden, Hidden, Hidden, Offered, "", Motion::Idle},            // Result
};

enum FindTag { FindTitle, FindVerdict, FindCells };
constexpr int PartySize = 5, MostFinds = 4;
constexpr float WalkLength = 190;
constexpr Vec2 WalkBegins{120, 226}, Resting{340, 226};

}  // namespace

// The strings are the names by which the scene file refers to these members and handlers, so a
// rename has to be made on both sides.
const ViewBindings<VExploration> VExploration::bindings = {
    {"m_pNodeWalker", &VExploration::m_pNodeWalker},
    {"m_pNodeFigure", &VExploration::m_pNodeFigure},
    {"m_pMenuItemLook", &VExploration::m_pMenuItemLook},
    {"m_pNodeParty", &VExploration::m_pNodeParty},
    {"m_pLabelNoParty", &VExploration::m_pLabelNoParty},
    {"m_pNodeSections", &VExploration::m_pNodeSections},
    {"m_pNodeNoRoute", &VExploration::m_pNodeNoRoute},
    {"m_pNodeChoosing", &VExploration::m_pNodeChoosing},
    {"m_pNodeRunning", &VExploration::m_pNodeRunning},
    {"m_pSelectRoute", &VExploration::m_pSelectRoute},
    {"m_pMenuItemRoute", &VExploration::m_pMenuItemRoute},
    {"m_pMenuJiasu", &VExploration::m_pMenuJiasu},
    {"m_pMenuGiveup", &VExploration::m_pMenuGiveup},
    {"m_pMenuItemDepart", &VExploration::m_pMenuItemDepart},
    {"m_pMenuItemCollect", &VExploration::m_pMenuItemCollect},
    {"m_pNodeResult", &VExploration::m_pNodeResult},
    {"m_pNodeAwards", &VExploration::m_pNodeAwards},
    {"m_pNodeNoAwards", &VExploration::m_pNodeNoAwards},
    {"m_pLabelHome", &VExploration::m_pLabelHome},
    {"m_pLabelStatus", &VExploration::m_pLabelStatus},
    {"m_pLabelRoute", &VExploration::m_pLabelRoute},
    {"m_pLabelPower", &VExploration::m_pLabelPower},
    {"m_pLabelZhandouli", &VExploration::m_pLabelZhandouli},
    {"m_pLabelDaojishi", &VExploration::m_pLabelDaojishi},
    {"m_pLabelTSditu", &VExploration::m_pLabelTSditu},
    {"onMenuAutomatic", &VExploration::onMenuAutomatic},
    {"onMenuHeroes", &VExploration::onMenuHeroes},
    {"onMenuRoute", &VExploration::onMenuRoute},
    {"onMenuDepart", &VExploration::onMenuDepart, PressSound{"enter.mp3"}},
    {"onMenuLook", &VExploration::onMenuLook},
    {"onMenuCollect", &VExploration::onMenuCollect},
    {"onMenuJiasu", &VExploration::onMenuJiasu},
    {"onMenuGiveup", &VExploration::onMenuGiveup},
    {"onMenuRule", &VExploration::onMenuRule},
    {"onMenuBack", &VExploration::onMenuBack, PressSound{"higher.mp3"}},
};

// Constructor and destructor are defined here, where CCHierarchiesSprite is a complete type; the
// header merely declares it for m_figure.
VExploration::VExploration() = default;
VExploration::~VExploration() = default;

void VExploration::onEnter() {
    VScene::onEnter();
    // Coming back to the page needs fresh data only. The figure, the glows, the model listener and
    // the timer from the first entry are still in place, and setting them up again would double
    // them.
    if (!isFirstEntry()) return revalidate();
    m_figure = MHero::frontOfId(MPlayerData::leader_card());
    if (m_figure) m_pNodeFigure->addChild(m_figure);
    m_partyGlow = VWButton::layOn(m_pSelectRoute, "start");
    m_departGlow = VWButton::layOn(m_pMenuItemDepart, "start");
    VWButton::layOn(m_pMenuItemCollect, "receive");
    m_pMenuItemLook->run(act::bob(0.5, {0, 5}));
    at(m_pNodeNoRoute, 1).run(act::blink(1));
    revalidate();
    followModel([this] { revalidate(); });
    everySecond(*this, [this] {
        // m_state is what the page shows, stateOfModel() what holds now. They part when the clock
        // runs out, and that calls for a full refresh; in other seconds the countdown text is
        // enough.
        const bool hasJustEnded = m_state == UnderWay && stateOfModel() == TimeUp;
        hasJustEnded ? revalidate() : showTime();
    });
    // The later lesson step needs both the page's "chosen" parameter and a party that is really
    // there, which revalidate has just loaded.
    const bool hasChosen = value()["chosen"].asBool() && !m_party.empty();
    Lesson::teach(hasChosen ? "party, chosen" : "party", this, m_guide);
}

// The order of the tests matters. A held result wins over whatever the model says, then a nonzero
// expedition time means that a party is out or back, and only without either do the chosen route
// and party decide between Choosing and Ready.
VExploration::State VExploration::stateOfModel() const {
    if (m_result) return Result;
    if (MExploration::get_explore_ex_time() != 0) return MExploration::isExploring() ? UnderWay : TimeUp;
    return m_route.empty() || m_party.empty() ? Choosing : Ready;
}

void VExploration::revalidate() {
    // While a result is on show, model changes must not replace the party and route it belongs to.
    if (m_result) return;
    const bool isAway = MExploration::get_explore_ex_time() != 0;
    // An expedition has its own party and route in the model, apart from the ones being picked for
    // the next departure.
    m_party = isAway ? MExploration::get_explore_samurai() : MExploration::get_m_hero_array();
    m_route = isAway ? MExploration::get_explore_ex_area() : MExploration::get_route_bendi();
    at(m_pLabelZhandouli).text(MExploration::get_strengthofheros());
    at(m_pLabelTSditu).text(MBag::countOfId(MExploration::Map));
    showParty();
    showState();
}

void VExploration::showState() {
    const State state = stateOfModel();
    const StateLook& look = StateLooks[state];
    at(m_pNodeChoosing).visible(look.choosing != Hidden);
    at(m_pNodeRunning).visible(look.running != Hidden);
    at(m_pMenuJiasu).enabled(look.running == Offered);
    at(m_pMenuGiveup).enabled(look.running == Offered);
    at(m_pMenuItemDepart).visible(look.depart != Hidden).ready(look.depart == Offered);
    at(m_pMenuItemCollect).visible(look.collect != Hidden).ready(look.collect == Offered);
    at(m_departGlow.get()).visible(state == Ready);
    at(m_pLabelHome).visible(state == Result);
    at(m_pLabelStatus).visible(*look.status).text(MLanguage::getString(look.status));
    at(m_pMenuItemLook).visible(state == TimeUp);
    at(m_pNodeWalker).visible(state != Result);
    at(m_pNodeResult).visible(state == Result);
    showRoute();
    showTime();
    // exchange stores the new state before moveFigure reads it. A refresh within the same state
    // leaves the walk running instead of starting it over; on the first call m_state is still
    // empty, so the figure is set going.
    if (std::exchange(m_state, state) != state) moveFigure();
}

void VExploration::showParty() {
    at(m_pLabelNoParty).visible(m_party.empty());
    // The glow invites a tap only if the party is empty and there is a hero who could join.
    at(m_partyGlow.get()).visible(m_party.empty() && !MHero::get_tansuo_CCArrayOf_myheros().empty());
    for (int i = 0; i < PartySize; ++i) {
        auto* hero = at(m_pNodeParty, i).visible(i < std::ssize(m_party)).as<VWHero>();
        // Places beyond the party's size were hidden above and keep their old hero; with three
        // heroes, places 3 and 4 are skipped here.
        if (hero && i < std::ssize(m_party)) hero->setHero(m_party[i]), hero->setEnable(false);
    }
}

void VExploration::showRoute() {
    at(m_pNodeNoRoute).visible(m_route.empty());
    at(m_pLabelRoute).text(MExploration::nameOfRoute(m_route));
    at(m_pLabelPower)
        .visible(!m_route.empty())
        .text(MLanguage::getString("推荐战斗力：") + MExploration::powerOfRoute(m_route));
    // With a result at hand the sections also show how far the party came; a null pointer leaves
    // those marks out.
    showRouteSections(at(m_pNodeSections).visible(!m_route.empty()), m_route,
                      m_result ? &*m_result : nullptr);
}

void VExploration::showTime() {
    // The time is asked for the model's expedition area, not for m_route, which may be a route
    // still being chosen. Zero and negative rests are both passed on as -1.
    const long left = MExploration::get_remained_time_int(MExploration::get_explore_ex_area());
    at(m_pLabelDaojishi)
        .text(MLanguage::getString("倒计时：") + MTool::toStringHourMinuteSecond(left > 0 ? left : -1));
}

// Under way it walks to and fro, with a little show at each turn.
void VExploration::moveFigure() {
    // The figure is missing if frontOfId gave none for the leader's card; the page then works
    // without it.
    if (!m_figure) return;
    const auto play = [this](Motion motion) { return MHero::animateOf_add_walk(m_figure, motion); };
    // Old actions have to stop before the position is set, or a walk in progress would go on
    // shifting the node from its new place.
    m_pNodeWalker->stopActions();
    m_pNodeWalker->setPosition(m_state == UnderWay ? WalkBegins : Resting);
    m_figure->stopActions();
    m_figure->setFlipX(false);
    m_figure->run(act::forever(play(StateLooks[*m_state].motion)));
    if (m_state != UnderWay) return;

    // Makes a step that swaps the figure's looping animation and its facing. It stops the actions
    // of the figure only; the sequence that calls it runs on m_pNodeWalker and so carries on.
    const auto loop = [=, this](Motion motion, bool isFlipped) {
        return act::call([=, this] {
            m_figure->stopActions();
            m_figure->setFlipX(isFlipped);
            m_figure->run(act::forever(play(motion)));
        });
    };
    // One round goes from x = 120 to 310, attacks there, walks back flipped and idles at 120. The
    // two moves cancel out, so endless rounds don't drift, and the last step restores the
    // unflipped walk with which the next round begins. The timed steps add up to 4 + 1.5 + 4 + 2 =
    // 11.5.
    m_pNodeWalker->run(act::forever(
        act::sequence({act::moveBy(4, {WalkLength, 0}), loop(Motion::Attack, false), act::wait(1.5),
                       loop(Motion::Walk, true), act::moveBy(4, {-WalkLength, 0}), loop(Motion::Idle, true),
                       act::wait(2), loop(Motion::Walk, false)})));
}

void VExploration::playResult(const ExplorationResult& result) {
    // Being beaten in the very first section counts as failure; a party beaten later still gets
    // the other sound and effect.
    const bool hasFailed = result.beatenIn == 1;
    // Stored before the effect starts, so that a model change during it finds revalidate switched
    // off. The page itself turns to the result only in `then`, through showState.
    m_result = result;
    at(m_pMenuItemLook).visible(false);
    MSound::playSound(hasFailed ? "explor_fail.mp3" : "explor_finsih.mp3");
    // Touches are blocked while the effect plays. The cover is held weakly and tested before
    // removal, since it may be gone by then.
    const Weak<Node> cover = blockTouches(*this);
    playEffect(this, {.folder = "download/animates/explore/",
                      .name = hasFailed ? "explore_failure" : "explore",
                      .place = Resting + Vec2{0, 110},
                      .then = [=, this] {
                          if (cover) cover->removeFromParent();
                          showAwards();
                          showState();
                      }});
}

// Needs m_result to be set; playResult sees to that. The table of an earlier expedition is removed
// first, as the page can show several results in its lifetime.
void VExploration::showAwards() {
    at(m_pNodeNoAwards).visible(m_result->awards.empty());
    m_pNodeAwards->removeAllChildren();
    // The rows work on their own copy of the result, and the count is copied too, so the table
    // doesn't depend on m_result after onMenuCollect has reset it.
    const auto fill = [result = *m_result](At row, int index) {
        // Rows count from 0 and sections from 1: row 0 shows the verdict of section 1 but the
        // finds in awards[0].
        const auto [verdict, isGood] = result.verdictOf(index + 1);
        row.child(FindTitle).text(nameAmong({"探索近郊获得", "探索中部获得", "探索远处获得"}, index));
        row.child(FindVerdict)
            .text(MLanguage::remarks1_Of_StringServer(verdict))
            .style(isGood ? "good" : "bad");
        std::vector<Element> finds = Element::elementsOfData(result.awards[index]);
        // A row has room for four: at a step of 96 they span 384 of its 432. Further finds are
        // left out of the display.
        if (std::ssize(finds) > MostFinds) finds.resize(MostFinds);
        row.child(FindCells).node()->removeAllChildren();
        addCells(row.child(FindCells).node(), finds, {.step = 96, .scale = 0.56f});
    };
    UITable::create({.size = m_pNodeAwards->size(),
                     .cell = {432, 124},
                     .count = [count = m_result->awards.size()] { return count; },
                     .file = "tansuo_cell",
                     .fill = fill,
                     .style = 1})
        ->addTo(m_pNodeAwards);
}

// Tells the player why nothing can be picked, so callers simply return on false.
bool VExploration::hasFreeHeroes() const {
    const bool hasAny = !MHero::get_tansuo_CCArrayOf_myheros().empty();
    if (!hasAny) toast("没有武将可进行探索（使用中武将无法探索）");
    return hasAny;
}

void VExploration::onMenuAutomatic() {
    m_guide.stop();
    if (!hasFreeHeroes()) return;
    MExploration::setDataFrom_zidong();
    // The automatic choice is made in the model; revalidate brings it onto the page before the
    // lesson points there.
    revalidate();
    Lesson::teach("party, chosen", this, m_guide);
}

void VExploration::onMenuHeroes() {
    if (hasFreeHeroes()) MHero::instance()->chooseForExpedition();
}

void VExploration::onMenuRoute() {
    m_guide.stop();
    // The dialog stores the chosen route in the model, so the page has to read it back before the
    // next lesson step.
    const auto chosen = [](VExploration& page) {
        page.revalidate();
        Lesson::teach("departure", &page, page.m_guide);
    };
    VWExploreRoute_Two::createFromCCB({this, chosen})->addTo(this);
}

// The checks run from what the player must choose to what the route demands, and the first that
// fails gives its message and ends the attempt. A route that needs 0 maps passes with none in the
// bag, since 0 < 0 is false.
void VExploration::onMenuDepart() {
    m_guide.stop();
    if (m_route.empty()) return toast("请您先选择线路");
    if (m_party.empty()) return toast("请您先选择武将");
    if (!MExploration::isKnown(m_route)) return toast(UpdateFirst);
    if (MBag::countOfId(MExploration::Map) < MExploration::mapsNeededFor(m_route))
        return toast("武将探索地图不足");
    MExploration::explore_go();
}

// Asks the model to finish the expedition; the result comes back through the callback and goes to
// playResult.
void VExploration::onMenuLook() {
    MExploration::explore_finish(
        {this, [](VExploration& page, const ExplorationResult& result) { page.playResult(result); }});
}

// Serves two steps with one button. Without a result the first tap fetches it, just as the look
// button does; with one, the next tap puts it away and returns the page to the model's state.
void VExploration::onMenuCollect() {
    if (m_state == UnderWay) return toast("探索尚未完成");
    if (!m_result) return onMenuLook();
    if (!m_result->awards.empty()) toast("探索奖励已发往邮箱");
    // Must come before revalidate, which does nothing as long as a result is held.
    m_result.reset();
    revalidate();
}

// The price is checked before the question and worked out anew after it, because time runs on
// while the dialog is open. The route is captured by value, so a change of m_route meanwhile can't
// alter what is paid for. The same `due` goes to the spending and to the model.
void VExploration::onMenuJiasu() {
    const int price = MExploration::get_need_money(m_route);
    if (!hasDiamonds(price)) return;
    confirmSpending(MLanguage::getString("您确定花费%1%钻石加速探索？", {price}), [route = m_route] {
        if (!MExploration::isExploring()) return toast("探索已完成，无需加速");
        const int due = MExploration::get_need_money(route);  // It may have fallen meanwhile.
        spendDiamonds({.price = due, .place = "探索", .reason = "探索加速"},
                      [due](ForView<> paid) { MExploration::explore_clear_cold(due, paid); });
    });
}

void VExploration::onMenuGiveup() {
    // Tested when the player confirms, not when the question appears, as the expedition may end in
    // between.
    confirm("您确定要放弃这次探索吗？",
            [] { MExploration::isExploring() ? MExploration::explore_give_up() : toast("探索已经完成了"); });
}

void VExploration::onMenuRule() {
    constexpr int ExpeditionRules = 1;
    VWRule::showRule(ExpeditionRules);
}

// A pushed page returns to the one beneath it; otherwise there is nothing to pop and the farm is
// opened.
void VExploration::onMenuBack() { isPushed() ? popScene() : MFarm::instance()->showView(); }
