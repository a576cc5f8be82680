/*
 * Ties the guild's meters to a duel: a new wave sets them from the battle's totals, and a gain
 * aims the counter at the battle's combo plus that gain, not at what it happens to show.
 */
#include "Classes/Battle/Panels/Guild/BattleVersusTop.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Modules/Guild/MGuild.h"

BattleVersusTop::BattleVersusTop() {
    addChild(m_meters);
    m_meters->placeMerits({880, 526});  // Five enemies reach up to where a lone boss leaves room.
    m_events.on(BattleEvent::VersusPoints,
                [this](int points) { m_meters->rushTo(theBattle().getVersusCombo() + points); });
}

void BattleVersusTop::onWaveCame() {
    BattleTop::onWaveCame();
    m_meters->showGuild(MGuild::name(), MGuild::GP());
    m_meters->updateBP(0);
    m_meters->setCombo(theBattle().getVersusCombo());
}
