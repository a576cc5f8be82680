/*
 * Plays a roll of the wheel as a chain of timed steps, on a page that otherwise mirrors the model.
 * onMenuTurn gets the roll, play stores it, and then spinToNextStop, land and fly pass control on
 * until no stop is left and endRoll closes the chain. A step that cannot do its part must still go
 * on to the next stop, since play has blocked touches and showCycle is what gives them back.
 * showCycle also takes the slot and the lit count from the model, and the steps move both on in
 * between.
 */
#include "Classes/Modules/Activities/Turnplate/VTurnplate.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"

namespace {

constexpr float SlotDegrees = 360.f / MTurnplate::Slots;
constexpr double LongToast = 3;
constexpr int UnlitOpacity = 128;
constexpr const char* AllWon = "殿下已经获得所有奖励了，请把心仪的奖励带走吧！";
// Values by which at() and child() find the parts of a prize cell, so they must agree with how the
// scene "turnplate_cell" is laid out.
enum PrizePart { PrizeCell, PrizeTake, PrizeLit, PrizeNeed };
enum Prompt { NothingLit, SomeLit, AllLit };

// The fixed parts add up to 180 + 2880 + 360 + 180 = 3600 degrees, ten whole turns, so the light
// ends exactly `way` further on. From slot 3 to slot 1 `way` is negative, but 2880 outweighs it
// and the light still runs forward. A spin takes 1 + 2 + 0.5 + 2 = 5.5 seconds.
act::Step spinOf(int from, int to) {
    const float way = static_cast<float>(to - from) * SlotDegrees;
    return act::sequence({act::rotateBy(1, 180)->ease(ease::in, 5), act::rotateBy(2, way + 2880),
                          act::rotateBy(0.5, 360), act::rotateBy(2, 180)->ease(ease::out, 1.5f)});
}

act::Step wobble() {
    return act::sequence({act::together({act::rotateBy(0.05, 5), act::scaleTo(0.1, 1.5f)}),
                          act::rotateBy(0.2, -10), act::rotateBy(0.05, 5)});
}

}  // namespace

const ViewBindings<VTurnplate> VTurnplate::bindings = {
    {"m_pNodePrompt", &VTurnplate::m_pNodePrompt},
    {"m_pNodeRotary", &VTurnplate::m_pNodeRotary},
    {"m_pNodePlate", &VTurnplate::m_pNodePlate},
    {"m_pNodeAward", &VTurnplate::m_pNodeAward},
    {"m_pNodeFree", &VTurnplate::m_pNodeFree},
    {"m_pNodeFlight", &VTurnplate::m_pNodeFlight},
    {"m_pLabelFree", &VTurnplate::m_pLabelFree},
    {"m_pLabelCost", &VTurnplate::m_pLabelCost},
    {"m_pSpriteLight", &VTurnplate::m_pSpriteLight},
    {"m_pMenuItemTurn", &VTurnplate::m_pMenuItemTurn},
    {"onMenuTurn", &VTurnplate::onMenuTurn},
    {"onMenuRule", &VTurnplate::onMenuRule, silent},
    {"onMenuBack", &VTurnplate::onMenuBack, PressSound{"higher.mp3"}},
};

void VTurnplate::onLoaded() {
    constexpr int Columns = 4;
    constexpr Vec2 Step{152, -232};
    for (int cell = 0; m_pNodeAward && cell < MTurnplate::Slots; ++cell) {
        const Ref<Node> prize = SceneFile::load("turnplate_cell");
        // Without the scene no cell can be made, so the grid ends here and the prompts below are
        // still set up.
        if (!prize) break;
        prize->setPosition(Step.x * static_cast<float>(cell % Columns),
                           Step.y * static_cast<float>(cell / Columns));
        // The tag is the cell's number, by which showPrize and fly find it again. Cell 5 stands in
        // column 1 of row 1, at (152, -232).
        m_pNodeAward->addChild(prize, 0, cell);
        at(prize, PrizeTake).pressed([=, this] { onMenuTake(cell); });
        at(prize, PrizeNeed).text(MLanguage::getString("%1%盏灯", {cell + 1}));
    }
    for (const Prompt prompt : {SomeLit, AllLit}) letShine(at(m_pNodePrompt, prompt));
}

void VTurnplate::onEnter() {
    VScene::onEnter();
    // Coming back to the page must not start a second round of repeated asking.
    if (!isFirstEntry()) return;
    showCycle();
    // A cycle without an end is one that is over.
    askAgain(
        *this, [this] { reload(); }, [](long) { return std::max(1L, MTurnplate::timeOfRefresh()); });
    if (!MTurnplate::hasShownRule()) once(0.3, "rule", MTurnplate::showRule);
}

// Slot and count are read first, because the light, the prizes and the price below are drawn from
// them.
void VTurnplate::showCycle() {
    m_stops.clear();
    m_slot = MTurnplate::position();
    m_lit = MTurnplate::countOfLighting();
    // Both are weak references and may have gone by themselves; taking the blocker away lets the
    // player touch the page again.
    for (Node* passing : {m_blocker.get(), m_rotary.get()})
        if (passing) passing->removeFromParent();
    if (m_pNodeFlight) m_pNodeFlight->removeAllChildren();
    // Stopping the light also drops the pending call of land, so an interrupted spin cannot go on
    // after the redraw.
    if (Node* light = at(m_pSpriteLight).stop().node())
        light->setRotation(static_cast<float>(m_slot) * SlotDegrees);
    // Lanterns go by slot, prizes by order: with three lit, prizes 0, 1 and 2 can be taken,
    // whichever slots were hit.
    for (int i = 0; i < MTurnplate::Slots; ++i) {
        at(m_pNodePlate, i).visible(!MTurnplate::isOpenAtIndex(i));
        showPrize(i, i < m_lit);
    }
    const bool isFull = m_lit >= MTurnplate::Slots;
    at(m_pNodePrompt).onlyChild(isFull ? AllLit : m_lit > 0 ? SomeLit : NothingLit);
    at(m_pMenuItemTurn).ready(!isFull);
    updateCost();
}

// Dimming depends on m_lit as well as on isLit, so m_lit must be up to date before the call.
void VTurnplate::showPrize(int cell, bool isLit) {
    const At prize = at(m_pNodeAward, cell);
    if (auto* shown = prize.child(PrizeCell).as<VWElement>()) {
        shown->setElement(MTurnplate::awardAtIndex(cell));
        // Only beside a lit one do the others look as if they were still to come.
        UITool::setOpacityWith(shown, isLit || m_lit == 0 ? 255 : UnlitOpacity);
    }
    prize.child(PrizeTake).visible(isLit);
    prize.child(PrizeLit).visible(isLit);
    prize.child(PrizeNeed).visible(!isLit);
}

// The price gives way to free turns, and is also hidden once everything is lit.
void VTurnplate::updateCost() {
    const int free = MTurnplate::timesForFree();
    at(m_pNodeFree).visible(free > 0);
    at(m_pLabelFree).text(free);
    at(m_pLabelCost)
        .visible(free <= 0 && m_lit < MTurnplate::Slots)
        .text(MLanguage::getString("消耗%1%钻石", {MTurnplate::costOfTurn()}));
}

void VTurnplate::reload() {
    MTurnplate::getData({this, [](VTurnplate& page) { page.showCycle(); }});
}

void VTurnplate::onMenuTurn() {
    if (m_lit >= MTurnplate::Slots) return VWPopup::showPopup(MLanguage::getString(AllWon), {}, LongToast);
    if (!hasDiamonds(MTurnplate::costOfTurn())) return;
    // A finished cycle is replaced by fresh data instead of being played on.
    if (MTurnplate::isCycleOver()) return reload();
    MTurnplate::turn({this, [](VTurnplate& page, const MTurnplate::Roll& roll) { page.play(roll); }});
}

// The roll is a mere reference while the chain runs for seconds, so its stops and its award are
// copied into members.
void VTurnplate::play(const MTurnplate::Roll& roll) {
    m_stops.assign(roll.stops.begin(), roll.stops.end());
    m_consolation = roll.award;
    // A blocker that is still there is kept, so that two never lie on top of each other.
    if (!m_blocker) m_blocker = blockTouches(*this);
    at(m_pMenuItemTurn).ready(false);
    spinToNextStop();
}

void VTurnplate::spinToNextStop() {
    constexpr double Rest = 0.5;
    // Without a light to turn there is nothing to play, but endRoll still shows the outcome.
    if (m_stops.empty() || !m_pSpriteLight) return endRoll();
    // m_slot names the goal from here on, while `from` keeps the place where the light starts.
    const int from = std::exchange(m_slot, m_stops.front());
    m_stops.pop_front();
    // The last spin left its ten turns in the angle. As rotateBy is relative, the plain angle is
    // set again before the next one.
    m_pSpriteLight->setRotation(static_cast<float>(from) * SlotDegrees);
    m_pSpriteLight->run(
        act::sequence({spinOf(from, m_slot), act::wait(Rest), act::call([this] { land(); })}));
    m_rotary = playEffect(m_pNodeRotary, lightAt("download/animates/turnplate/rotary_2", {}, 0));
    MSound::playSound("turn_plate.mp3");
}

// A hidden lantern means that the slot was reached before, so a stop there lights nothing. The
// check of m_lit keeps the cell number handed to fly within the prizes.
void VTurnplate::land() {
    Node* lantern = at(m_pNodePlate, m_slot).node();
    if (!lantern || !lantern->isVisible() || m_lit >= MTurnplate::Slots) return spinToNextStop();
    // The old count is the next prize's index: with two lit, the lantern goes to cell 2 and m_lit
    // becomes 3.
    fly(*lantern, m_lit++);
}

void VTurnplate::fly(Node& lantern, int cell) {
    const Node* prize = at(m_pNodeAward, cell, PrizeCell).node();
    if (!prize || !m_pNodeFlight) return spinToNextStop();
    // Lantern and prize have different parents, so both centres go through world coordinates into
    // those of m_pNodeFlight, where the flyer moves.
    const auto middleOf = [this](const Node& node) {
        return m_pNodeFlight->fromWorld(node.toWorld(Vec2{node.size().width / 2, node.size().height / 2}));
    };
    const Vec2 start = middleOf(lantern), end = middleOf(*prize), way = end - start;
    const auto arrive = [=, this] {
        // All prizes are drawn anew, since the first one lit also dims the others.
        for (int i = 0; i < MTurnplate::Slots; ++i) showPrize(i, i < m_lit);
        playEffect(m_pNodeFlight, lightAt("download/animates/turnplate/rotary_1", end, 1));
        MSound::playSound("bingo.mp3");
    };
    const Ref<Sprite> flyer = Sprite::create("ui/turnplate/lantern.png");
    flyer->setPosition(start);
    m_pNodeFlight->addChild(flyer);
    // Hiding it also marks the slot as reached, which land relies on.
    lantern.setVisible(false);
    // For a way of (300, 600) the curve is led by start + (0, 200) and about start + (200, 400):
    // the lantern leaves vertically and then bends over. The next spin begins 0.6 seconds after
    // arrival.
    flyer->run(act::sequence(
        {wobble(), act::curveTo(1, start + Vec2{0, way.y / 3}, start + way * 0.667f, end)->ease(ease::in, 5),
         act::call(arrive), act::fadeOut(0.1), act::wait(0.5), act::call([this] { spinToNextStop(); }),
         act::remove()}));
}

void VTurnplate::endRoll() {
    showCycle();
    const bool isConsoled = m_consolation.type != Element::None;
    if (isConsoled) {
        MSound::playSound("equip_fail.mp3");
        VWPopup::showPopup(MLanguage::getString("获得%1%%2%", {m_consolation.name(), m_consolation.count}),
                           {}, LongToast);
    }
    // After a consolation the last argument is 3 + 1 = 4, longer than that toast is given, so that
    // the two messages do not cover each other.
    if (m_lit >= MTurnplate::Slots)
        VWPopup::showPopup(MLanguage::getString(AllWon), {}, LongToast, isConsoled ? LongToast + 1 : 0);
}

// Asked first because taking one prize clears the rest and starts the wheel anew.
void VTurnplate::onMenuTake(int cell) {
    const Element prize = MTurnplate::awardAtIndex(cell);
    const std::string question =
        MLanguage::getString("是否确认领取 %1%?</Chr></Chr></Red领取后将清空奖励重新开始命运之轮>",
                             {prize.nameByRichText() + "x" + std::to_string(prize.count)});
    ask({.body = question, .ok = "确认领取"}, ForView<bool>(this, [cell](VTurnplate& page, bool yes) {
            if (yes) page.take(cell);
        }));
}

// The second check covers a new cycle that is already loaded: with m_lit back at 0, a yes to cell
// 2 must not take anything.
void VTurnplate::take(int cell) {
    // A new cycle may have begun while the player was asked.
    if (MTurnplate::isCycleOver() || cell >= m_lit) return reload();
    // The window is remembered in m_gain so that onChildExit can tell it from other children.
    MTurnplate::takeAward(cell, {this, [](VTurnplate& page, const JsonValue& award) {
                                     page.showCycle();
                                     const Ref<VWGain> gain = VWGain::createFromCCB(VWGain::Award);
                                     page.m_gain = gain.get();
                                     if (gain) gain->addTo(&page, award);
                                 }});
}

void VTurnplate::onChildExit(View* child, const JsonValue&) {
    if (child == m_gain.get() && isOnStage()) reload();
}

void VTurnplate::onMenuBack() { goHome(); }
