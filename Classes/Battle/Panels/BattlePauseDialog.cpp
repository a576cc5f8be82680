#include "Classes/Battle/Panels/BattlePauseDialog.h"

#include "Classes/Battle/Field/BattleManager.h"
#include "engine/Touch.h"

const ViewBindings<BattlePauseDialog> BattlePauseDialog::bindings = {
    {"m_pNodeBox", &BattlePauseDialog::m_pNodeBox},
    {"m_skipMenu", &BattlePauseDialog::m_skipMenu},
    {"m_pLabelHint", &BattlePauseDialog::m_pLabelHint},
    {"onResumeBattle", &BattlePauseDialog::onResumeBattle},
    {"onExitBattle", &BattlePauseDialog::onExitBattle},
    {"onSkipBattle", &BattlePauseDialog::onSkipBattle},
};

void BattlePauseDialog::onEnter() {
    VWidget::onEnter();
    const bool maySkip = BattleManager::sharedManager()->getBattlePattern() == Battle_Pattern::DriftBoss;
    at(m_skipMenu).visible(maySkip);
    at(m_pLabelHint).visible(!maySkip);
    if (isFirstEntry()) BattleEvent::Pause.post();
}

void BattlePauseDialog::touchEnded(Touch& touch) {
    if (!m_pNodeBox->worldBox().contains(touch.start())) onResumeBattle();
}

void BattlePauseDialog::close(std::initializer_list<BattleNews<>> wishes) {
    if (isLeaving()) return;
    for (const BattleNews<>& wish : wishes) wish.post();
    exit();
}
