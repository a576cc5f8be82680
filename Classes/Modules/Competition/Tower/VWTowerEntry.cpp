/*
 * Runs a board of doors that slides in and leads to the arena, the tower, its summons and the
 * rankings. On the first entry it sets up the doors and the greeting; once the board has slid in,
 * a lesson may take the greeting's place.
 */
#include "Classes/Modules/Competition/Tower/VWTowerEntry.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/RankList/MRankList.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/Widgets/Story/Greeting.h"

// The doors have the names of those in the drift's hub.
const ViewBindings<VWTowerEntry> VWTowerEntry::bindings = {
    {"m_pMenuItemDrift", &VWTowerEntry::m_pMenuItemDrift},
    {"m_pMenuItemSP", &VWTowerEntry::m_pMenuItemSP},
    {"m_pMenuItemSPExchange", &VWTowerEntry::m_pMenuItemSPExchange},
    {"m_pNodeGreeting", &VWTowerEntry::m_pNodeGreeting},
    {"onMenuDrift", &VWTowerEntry::onMenuDrift},
    {"onMenuSP", &VWTowerEntry::onMenuSP},
    {"onMenuSPExchange", &VWTowerEntry::onMenuSPExchange},
    {"onMenuChess", &VWTowerEntry::onMenuChess},
    {"onMenuRule", &VWTowerEntry::onMenuRule},
    {"onMenuClose", &VWTowerEntry::exit},
};

void VWTowerEntry::onEnter() {
    SlidingBoard::onEnter();
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    // A tower that is not open keeps its door, though not ready, while the exchange door
    // disappears when prestige cannot be spent.
    at(m_pMenuItemSP).ready(MTower::isTowerOpened());
    at(m_pMenuItemSPExchange).visible(MTower::canExchange());
    greet(m_pNodeGreeting, MConfig::greetingOfTower());
}

void VWTowerEntry::onSlidIn() {
    // The order counts: in the LinedUp phase of the arena lesson, teach is not called at all. The
    // greeting goes only if a lesson has begun.
    if (Lessons::Arena.isInPhase(Lessons::LinedUp) || !Lesson::teach("competition_hub", this, m_guide))
        return;
    at(m_pNodeGreeting).visible(false);
}

void VWTowerEntry::onMenuDrift() {
    // The guide is stopped before the arena opens.
    m_guide.stop();
    MArena::showArenaMain({});
}

void VWTowerEntry::onMenuSP() { MTower::instance()->showView(); }
void VWTowerEntry::onMenuSPExchange() { MTower::showEggView(); }
void VWTowerEntry::onMenuChess() { MRankList::instance()->showView(); }
void VWTowerEntry::onMenuRule() { VWRule::showRule(4, this); }
