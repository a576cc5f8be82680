/*
 * Shows the walk through one drift sub-area and paces its figure along the path. meet() takes in
 * an encounter, adds its steps to m_stepsOwed and hands over to catchUp(), which walks them off or
 * shows the encounter at once through the Kinds table. Timers and the tap layer of skipWith() work
 * as a pair: a tap stops the timers, so the skip action has to stand in for what they still had to
 * do. The leave buttons follow isHeld(), which is read afresh whenever setLeavable() runs.
 */
#include "Classes/Modules/Adventure/Drift/Walk/VDriftScene.h"

#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Town/Notification/MNotification.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/Tallies.h"
#include "Classes/Widgets/Adventure/Walker.h"
#include "Classes/Widgets/Bars/VWDriftHead.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"

namespace {
constexpr const char* StayForLesson = "先和小九讨伐完BOSS，再离开吧";
}

const ViewBindings<VDriftScene> VDriftScene::bindings = {
    {"m_pWDriftHead", &VDriftScene::m_pWDriftHead},
    {"m_pTallies", &VDriftScene::m_pTallies},
    {"m_pNodeBg", &VDriftScene::m_pNodeBg},
    {"m_pNodePath", &VDriftScene::m_pNodePath},
    {"m_pNodeCao", &VDriftScene::m_pNodeCao},
    {"m_pNodeSeal", &VDriftScene::m_pNodeSeal},
    {"m_pNodeShadow", &VDriftScene::m_pNodeShadow},
    {"m_pNodeStage", &VDriftScene::m_pNodeStage},
    {"m_pNodeDouble", &VDriftScene::m_pNodeDouble},
    {"m_pNodeTouch", &VDriftScene::m_pNodeTouch},
    {"m_pNodeTips", &VDriftScene::m_pNodeTips},
    {"m_pSpriteProgress", &VDriftScene::m_pSpriteProgress},
    {"m_pMenuItemBack", &VDriftScene::m_pMenuItemBack},
    {"onMenuBack", &VDriftScene::onMenuBack, PressSound{"higher.mp3"}},
};

// Defined here, where types that the header only forward-declares, such as Tallies and
// VWDriftHead, are complete for the Ref members.
VDriftScene::VDriftScene() = default;
VDriftScene::~VDriftScene() = default;

Ref<VDriftScene> VDriftScene::createFromCCB(const std::string& area, const std::string& subArea,
                                            const Encounter& first) {
    const Ref<VDriftScene> page = loadView<VDriftScene>("drift_scene.ccbi");
    if (!page) return page;
    // build() reads the area, the sub-area and the encounter, so they have to be set before it
    // runs.
    page->m_area = area;
    page->m_subArea = subArea;
    page->m_met = first;
    page->build();
    return page;
}

void VDriftScene::build() {
    // The flag stands one past the last step: with 10 steps it is at 11. An area award puts the
    // figure there straight away.
    const int flagStep = MDrift::countOfStepsOfSubArea(m_subArea) + 1;
    m_step = m_met.kind == Encounter::AreaAward ? flagStep : MDrift::stepOfSubArea(m_area, m_subArea);
    m_pNodeBg->addChild(makeBackground());
    MCondition::instance()->envEffectOfList(MDrift::pathOfBgNameOfDrift(m_area), m_pNodeBg);
    m_pNodePath->addChild(at(makeWavingFlag(1)).place(placeOfStep(flagStep) + Vec2{60, 0}).node());
    const Ref<Walker> walker = make<Walker>(0.75f);
    walker->setPosition(placeOfStep(m_step));
    m_pNodePath->addChild(walker, 1);
    // m_walker is weak. The local Ref keeps the figure alive until the path node owns it.
    m_walker = walker;
    // One sway skews out and back in 1.25 seconds, ending where it began. Three of them after a
    // wait of 5 make a cycle of 8.75 seconds.
    const act::Step sway = act::sequence({act::skewBy(0.5, 5, 0), act::skewBy(0.5, -5, 0), act::wait(0.25)});
    at(m_pNodeCao).run(act::forever(act::sequence({act::wait(5), act::repeat(3, sway)})));
    at(m_pNodeDouble).run(act::blink(1));
    showWhileHeld(m_pNodeTouch, m_pNodeTips);
    if (MDrift::isSPDrift(m_area)) m_pTallies->setCurrency(Element::Money);
    at(m_pSpriteProgress).percent(MDrift::feverOfArea(m_area));
    updateCounters(0);
    updateSeal();
}

void VDriftScene::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry() || m_area.empty()) return;
    PlayerSettings::setStringForKey(m_area, m_subArea);
    m_pWDriftHead->meterOfBP().setAutoUpdate(false);
    m_pWDriftHead->setEnableMenu(false);
    setLeavable(true);
}

void VDriftScene::onEnterFinished() {
    VScene::onEnterFinished();
    // The flag is set on the first call whatever follows, so a later entry neither repeats the
    // story nor makes meet() add the same steps again.
    if (std::exchange(m_hasBegun, true) || m_area.empty()) return;
    // The way shows what lies on it, and the lesson speaks, when the story is over.
    const auto begin = [](VDriftScene& page) { page.meet(Encounter(page.m_met)); };
    if (MDrift::isCompleted(m_area) || m_met.kind == Encounter::AreaAward) return begin(*this);
    // With two sub-areas completed this is 5, the opening words of the third. tellStory() calls
    // begin itself when there is nothing to tell, so the walk starts either way.
    tellStory(2 * MDrift::countOfCompleted(m_area) + 1, {this, begin});
}

void VDriftScene::onChildExit(View*, const JsonValue& result) {
    const std::string_view view = result["view"].textView();
    if (result["jump"].asBool()) return;
    if (view == "gain" && result["notification"].asBool())
        return MNotification::instance()->showView(JsonValue::object({{"box", false}}), this);
    // Only the end of these three views moves the walk on. A result with "jump" has already
    // returned above without touching it.
    if (view != "gain" && view != "notification" && view != "drift_task") return;
    if (result["notification"].asBool()) return;  // The inbox is open, and its end comes here too.
    updateCounters(0.2);
    go();
}

// Spreads the steps evenly between the start and the flag. With 10 steps, step 1 is at x = 150,
// step 6 at 150 + 980 * 5 / 10 = 640, and step 11 or beyond at 1130. The lower limit of 1 avoids a
// division by zero when the sub-area has no steps.
Vec2 VDriftScene::placeOfStep(int step) const {
    constexpr float First = 150, Flag = 1130, Ground = 96;
    const int steps = std::max(1, MDrift::countOfStepsOfSubArea(m_subArea));
    return {
        First + (Flag - First) * static_cast<float>(std::min(step - 1, steps)) / static_cast<float>(steps),
        Ground};
}

Ref<Node> VDriftScene::makeBackground() const {
    const Ref<Sprite> background = Sprite::create(MDrift::pathOfBgOfDrift(m_area));
    background->setPosition(SCREEN_CENTER());
    return background;
}

void VDriftScene::meet(const Encounter& encounter) {
    setRefused(false);
    m_met = encounter;
    // A reply counts for no less than 0 and no more than the length of the sub-area: 15 steps
    // become 10 if it has 10. They are added, since steps of earlier encounters may still be owed.
    m_stepsOwed += std::clamp(encounter.step, 0, std::max(0, MDrift::countOfStepsOfSubArea(m_subArea)));
    m_guide.stop();
    if (m_hint) m_hint->removeFromParent();
    if (m_object) m_object->setEnable(false);
    if (encounter.kind != Encounter::Award) updateFever();
    at(m_pNodeDouble).visible(MDrift::isSPDrift(m_area) && MSPBoss::isDoubleSPCoin());
    catchUp();
}

// A boss shows itself when the figure has arrived, all else as the last step begins.
void VDriftScene::catchUp() {
    // The tap layer goes before the encounter appears, so a late tap can't skip it. Kinds without
    // a show method display nothing.
    const auto show = [this] {
        skipWith(nullptr);
        if (const auto shown = Kinds[m_met.kind].show) (this->*shown)();
    };
    // Other kinds are shown at once and leave their steps in m_stepsOwed for the next kind that
    // walks.
    const bool walks =
        m_met.kind == Encounter::Walk || m_met.kind == Encounter::Boss || m_met.kind == Encounter::GoOnLater;
    // Taking the steps also clears the debt. With 3 owed, the first starts now and the others
    // after 1 and 2 seconds; a Walk is shown at 2, a Boss at 3.
    const int steps = walks ? std::exchange(m_stepsOwed, 0) : 0;
    if (steps == 0) return show();
    if (steps > 1) hurry(steps);
    goOn();
    for (int later = 1; later < steps; ++later)
        once(later, "step " + std::to_string(later), [this] { goOn(); });
    once(m_met.kind == Encounter::Boss ? steps : steps - 1, "show", show);
}

// A copy of the background that grows and fades gives the feeling of going forward.
void VDriftScene::goOn() {
    const Ref<Node> passing = makeBackground();
    passing->run(act::sequence(
        {act::together({act::scaleTo(0.8, 1.5f), act::sequence({act::wait(0.3), act::fadeOut(0.5)})}),
         act::remove()}));
    m_pNodeBg->addChild(passing, 1);
    // m_step is raised first, so during the walk it names the place the figure is heading for.
    m_walker->walk({{placeOfStep(++m_step), 1}});
}

void VDriftScene::hurry(int steps) {
    // A tap also cancels the pending "show" timer, so this has to carry on in its place. It is set
    // before the wind loads and works without it.
    skipWith([this] { m_met.kind == Encounter::GoOnLater ? go() : MDrift::showScene(m_area, m_subArea); });
    const Ref<Node> wind = SceneFile::load("drift_wind");
    if (!wind) return;
    EffectAnimation lines = lightAt("download/animates/drift/sudu", SCREEN_CENTER(), -1);
    lines.loops = true;
    playEffect(wind, lines);
    // One gust with its sound lasts a second, so the wind blows once for each step and then
    // removes itself.
    const act::Step gust =
        act::sequence({act::call([] { MSound::playSound("accelerate.mp3"); }), act::wait(1)});
    wind->run(act::sequence({act::repeat(steps, gust), act::remove()}));
    m_pNodeStage->addChild(wind, 10);
}

// Keeps at most one tap layer: the old one is removed first, and a null skip leaves none.
void VDriftScene::skipWith(std::function<void()> skip) {
    if (m_skipper) m_skipper->removeFromParent();
    if (!skip) return;
    m_skipper = blockTouches(*this, [this, skip] {
        const std::function<void()> kept = skip;  // This function goes with the skipper.
        // Timers stop before the skip action runs, or leftover steps would still fire after it.
        stopTimers();
        skipWith(nullptr);
        kept();
    });
}

void VDriftScene::updateCounters(double seconds) {
    m_pTallies->showCurrency(MSPBoss::SPCoin(), seconds);
    m_pTallies->showCoin(MPlayerData::coin(), seconds);
    m_pTallies->showExp(Tallies::Experience::ofPlayer(), seconds);
    m_pWDriftHead->updateBP(-1);
}

void VDriftScene::updateFever() {
    const float fever = MDrift::feverOfArea(m_area);
    fillBar(m_pSpriteProgress, fever, 100, m_met.kind == Encounter::FeverTime ? 1.19 : 0.2);
    // The sparkle lives as long as the fever is full. Going from 100 to 100 keeps the one already
    // there, and a drop to 40 removes it.
    if (fever < 100 && m_feverFull) m_feverFull->removeFromParent();
    if (fever < 100 || m_feverFull) return;
    EffectAnimation sparkle = lightAt("download/animates/drift/flicker_1", {1060, 36}, 5);
    sparkle.loops = true;
    m_feverFull = playEffect(this, sparkle);
}

void VDriftScene::updateSeal() {
    constexpr float Scale = 0.78f;
    const bool areAllThere = MDrift::isThereGame(m_area, m_subArea);
    // When the game is there, the whole row of seals is shown and beats; otherwise just as many as
    // the area has earned by countOfSeal().
    at(m_pNodeSeal).firstChildren(areAllThere ? m_pNodeSeal->childCount() : MDrift::countOfSeal(m_area));
    const act::Step beat =
        act::sequence({act::scaleTo(0.1, 0.85f), act::scaleTo(0.1, Scale), act::wait(0.8)});
    for (const Ref<Node>& seal : m_pNodeSeal->children()) {
        // An earlier beat is stopped and the scale reset, so repeated calls don't pile up endless
        // actions on a seal.
        at(seal).stop().scale(Scale);
        if (areAllThere) seal->run(act::forever(beat));
    }
}

void VDriftScene::dim(bool dimmed, double delay) {
    // Stopping the earlier fade keeps one that is still waiting out its delay from undoing this
    // one.
    at(m_pNodeShadow).stop().run(act::sequence({act::wait(delay), act::fadeTo(0.2, dimmed ? 128 : 0)}));
}

// In a first exploration each sub-area has words at its start, which are odd, and at its end. Each is told
// once.
void VDriftScene::tellStory(int progress, ForView<> ended) {
    const std::string setting = "dialog_" + m_area;
    if (MDrift::timesOfDrift(m_area) != 0 || PlayerSettings::getIntegerForKey(setting) >= progress)
        return ended();
    // Progress is stored before the words appear, so they aren't told again even if the player
    // leaves halfway. The comparison above also skips any lower progress.
    PlayerSettings::setIntegerForKey(setting, progress);
    MCondition::instance()->showPiaoliuStory(m_area, (progress + 1) / 2, progress % 2 == 1, parent(), ended);
}

// The lesson keeps the player until the boss has fallen. Who can't go on has to be able to leave.
bool VDriftScene::isHeld() const { return Lessons::Drift.isDue() && !m_isRefused; }

void VDriftScene::setRefused(bool refused) {
    // A change of refusal can change isHeld(), so the buttons are set again; an unchanged value
    // leaves them alone.
    if (std::exchange(m_isRefused, refused) != refused) setLeavable(true);
}

void VDriftScene::setLeavable(bool leavable) {
    // While the lesson holds the player, the back button stays enabled but not ready, so a tap
    // still reaches onMenuBack() and gets the reason.
    at(m_pMenuItemBack).enabled(leavable).ready(leavable && !isHeld());
    at(m_pWDriftHead->menu().cityButton()).enabled(leavable);
    m_pWDriftHead->menu().shutCity(isHeld() ? StayForLesson : "");
}

void VDriftScene::onMenuBack() { isHeld() ? toast(StayForLesson) : showMap(); }

void VDriftScene::showMap() {
    // Steps still waiting must not fire once the map has been asked for.
    stopTimers();
    MDrift::showMap(m_area, m_subArea, false);
}
