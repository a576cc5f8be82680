/*
 * Draws one floor of the tower and animates the leader's way to the next. onLoaded starts the
 * lasting effects and notes where the leader stands; show() then sets the figures, labels and
 * signs for a floor as often as it is called. Each holder remembers the id of its figure, so
 * repeated calls leave a running animation alone. For a change of floor, walkOut darkens the
 * picture and walkIn lifts the curtain again, returning how long the arrival takes.
 */
#include "Classes/Modules/Competition/Tower/Floor/TowerStorey.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

using Gait = HeroTypes::Animation_add_walk;

constexpr const char* TowerEffects = "download/animates/tower/";
constexpr int FigureTag = 1;
// Both ways lead to the left. The leader leaves by moving 640 that way, and arrives from a start
// 480 to the right of the usual place.
constexpr Vec2 WayUpstairs{-640, 0}, WayFromStairs{-480, 0};

// Stops and restarts only the figure's own animation. Movement runs on the holder, so a change of
// gait does not interrupt a walk. Without a figure or a motion nothing changes.
void setGait(Node* holder, Gait gait) {
    auto* figure = holder ? holder->childAs<CCHierarchiesSprite>(FigureTag) : nullptr;
    const Ref<CCHierarchiesAnimate> motion = figure ? HeroTypes::animateOf_add_walk(figure, gait) : nullptr;
    if (motion) at(figure).stop().run(act::forever(motion));
}

// The empty id leaves the holder empty.
void showFigure(Node* holder, const std::string& id, Gait gait = Gait::Idle) {
    // The exchange stores the new id and compares the old one in a single step. The same id
    // returns early, so the gait passed in counts only when a new figure is made.
    if (!holder || std::exchange(holder->notes().text, id) == id) return;
    holder->removeChild(FigureTag);
    const Ref<CCHierarchiesSprite> figure = id.empty() ? nullptr : HeroTypes::frontOfId(id);
    if (!figure) return;
    holder->addChild(figure, 0, FigureTag);
    setGait(holder, gait);
}

// The guard goes 260 to the right in two seconds and back in two, ending each round where it
// began. A negative horizontal scale mirrors the figure for the way back; the size is taken from
// the vertical scale, which keeps its sign.
void patrol(Node* guard) {
    if (!guard) return;
    const float size = guard->scaleY();
    const auto turn = [=](float side) { return act::call([=] { guard->setScale(side * size, size); }); };
    guard->run(act::forever(
        act::sequence({turn(1), act::moveBy(2, {260, 0}), turn(-1), act::moveBy(2, {-260, 0})})));
}

}  // namespace

const ViewBindings<TowerStorey> TowerStorey::bindings = {
    {"m_pSpriteSky", &TowerStorey::m_pSpriteSky},
    {"m_pSpriteOldSky", &TowerStorey::m_pSpriteOldSky},
    {"m_pNodeHero", &TowerStorey::m_pNodeHero},
    {"m_pNodeGuardian", &TowerStorey::m_pNodeGuardian},
    {"m_pNodeLeader", &TowerStorey::m_pNodeLeader},
    {"m_pNodeGuard", &TowerStorey::m_pNodeGuard},
    {"m_pNodeOwn", &TowerStorey::m_pNodeOwn},
    {"m_pNodeShield", &TowerStorey::m_pNodeShield},
    {"m_pNodeTreasure", &TowerStorey::m_pNodeTreasure},
    {"m_pNodeBadges", &TowerStorey::m_pNodeBadges},
    {"m_pNodeCurtain", &TowerStorey::m_pNodeCurtain},
    {"m_pLabelLord", &TowerStorey::m_pLabelLord},
    {"m_pLabelProtection", &TowerStorey::m_pLabelProtection},
};

void TowerStorey::onLoaded() {
    m_badges = FloorBadges::createOn(m_pNodeBadges);
    // Noted before any walk moves the node, as walkIn measures from this place and returns to it.
    if (m_pNodeLeader) m_placeOfLeader = m_pNodeLeader->position();
    playEffect(m_pNodeShield,
               {.folder = TowerEffects, .name = "invincible", .blend = LightBlend, .loops = true});
    playEffect(m_pNodeTreasure, {.folder = TowerEffects, .name = "treasure", .loops = true});
    playEffect(at(m_pNodeOwn, 0).node(), {.folder = TowerEffects, .name = "street_signs", .loops = true});
    patrol(m_pNodeGuard);
    updateDayTime();
}

// Parts 0 to 3 use pictures 1 to 4, and an unchanged part costs nothing more. On the first call
// the former part is -1, so the sky is set without a fade; later the old picture is laid out at
// full opacity and fades within half a second.
void TowerStorey::updateDayTime() {
    const int part = std::clamp(ServerClock::nowDayTime(), 0, 3), before = std::exchange(m_dayPart, part);
    if (before == part) return;
    const auto skyOf = [](int dayPart) { return formatText("ui/city/zc8_%1%.png", {dayPart + 1}); };
    at(m_pSpriteSky).picture(skyOf(part));
    if (before >= 0)
        at(m_pSpriteOldSky)
            .picture(skyOf(before))
            .visible(true)
            .opacity(255)
            .run(act::sequence({act::fadeOut(0.5), act::hide()}));
}

// On the player's own floor the leader's holder is emptied, because showLord already draws the
// player as lord. A guardian appears only while the floor is in the guarded state.
void TowerStorey::show(int floor) {
    const bool isGuarded = MTower::stateOf(floor) == MTower::Guarded,
               isOwn = floor == MTower::get_occupy_floor();
    showLord(floor);
    showFigure(m_pNodeGuardian, isGuarded ? MTower::get_bossId_by_floor(floor) : "");
    // On their own floor the player stands as its lord, and a beast keeps watch.
    at(m_pNodeOwn).visible(isOwn);
    showFigure(m_pNodeGuard, isOwn ? "card_9283" : "", Gait::Walk);
    showFigure(m_pNodeLeader, isOwn ? "" : MPlayerData::leader_card());
}

void TowerStorey::showLord(int floor) {
    FloorLord lord = MTower::lordOf(floor);
    // Works on a copy of the lord: on the occupied floor a missing uid is filled with the player's
    // own, and the badges receive that completed copy too.
    if (lord.uid.empty() && floor == MTower::get_occupy_floor()) lord.uid = MPlayerData::UID();
    const bool hasLord = !lord.uid.empty(), isRobbingTime = MTower::isTowerRobbedTime();
    showFigure(m_pNodeHero, hasLord ? OtherPlayers::leaderOfUID(lord.uid) : "");
    at(m_pLabelLord).text(hasLord ? OtherPlayers::nameOfUID(lord.uid) : MLanguage::getString("虚位以待"));
    if (m_badges) m_badges->show(floor, lord);

    // Protection counts only with a lord and outside the time of robbery, while the treasure needs
    // a lord and that very time. The shield and the treasure therefore never show together.
    const long protection = hasLord && !isRobbingTime ? MTower::get_Tower_wudi_Time(floor) : 0;
    at(m_pNodeShield).visible(protection > 0);
    at(m_pLabelProtection)
        .visible(protection > 0)
        .text(MLanguage::getString("保护时间") + " " + MTool::toStringTime(protection));
    at(m_pNodeTreasure).visible(hasLord && isRobbingTime);
}

void TowerStorey::playArrival() {
    if (m_pNodeHero)
        playEffect(this, lightAt("download/animates/battle/skill/gw_appear", m_pNodeHero->position(), 2));
}

// The curtain closes in both cases. Through a channel, or without a figure, there is neither a
// sound nor a walk; otherwise the leader moves for the same two seconds as the curtain.
void TowerStorey::walkOut(bool byChannel) {
    at(m_pNodeCurtain).visible(true).run(act::fadeTo(WalkOutSeconds, 255));
    if (byChannel || !m_pNodeLeader || !m_pNodeLeader->child(FigureTag)) return;
    MSound::playSound("run.mp3");
    setGait(m_pNodeLeader, Gait::Walk);
    at(m_pNodeLeader).run(act::moveBy(WalkOutSeconds, WayUpstairs));
}

// Returns 1 second through a channel, 2.5 on foot and 0 when no leader is shown, as on the
// player's own floor.
double TowerStorey::walkIn(bool byChannel) {
    constexpr double ThroughPortal = 1, OnFoot = 2.5;
    // Ends a fade left from walkOut before starting the opposite one, so the two do not compete
    // for the opacity.
    at(m_pNodeCurtain).stop().run(act::sequence({act::fadeTo(1, 0), act::hide()}));
    // Stopping the holder also ends the walk out. On foot the start is the noted place minus
    // (-480, 0), thus 480 to its right.
    at(m_pNodeLeader).stop().place(byChannel ? m_placeOfLeader : m_placeOfLeader - WayFromStairs);
    // Even without a figure the holder returns to its place, ready for a floor where the leader
    // shows again.
    if (!m_pNodeLeader || !m_pNodeLeader->child(FigureTag))
        return at(m_pNodeLeader).place(m_placeOfLeader), 0;
    MSound::playSound(byChannel ? "gate.mp3" : "run.mp3");
    setGait(m_pNodeLeader, byChannel ? Gait::Idle : Gait::Walk);
    if (byChannel) {
        playEffect(this, lightAt(std::string(TowerEffects) + "portal", m_placeOfLeader, 2));
        return ThroughPortal;
    }
    // The move covers exactly the offset of the start, so the leader halts at the noted place and
    // only then turns idle.
    m_pNodeLeader->run(act::sequence(
        {act::moveBy(OnFoot, WayFromStairs), act::call([this] { setGait(m_pNodeLeader, Gait::Idle); })}));
    return OnFoot;
}
