#include "Classes/Battle/Panels/Guild/BattleVersusTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Modules/Guild/MGuild.h"

BattleVersusTop::BattleVersusTop() {
    if (!m_meters) return;
    addChild(m_meters);
    m_meters->showGuild(MGuild::name(), MGuild::GP());
    m_meters->updateBP(0);
    const BattleManager* battle = BattleManager::sharedManager();
    m_events.on(BattleEvent::TeamsCame, [=, this] { m_meters->setCombo(battle->getVersusCombo()); });
    m_events.on(BattleEvent::VersusPoints,
                [=, this](int points) { m_meters->climbTo(battle->getVersusCombo() + points); });
}
