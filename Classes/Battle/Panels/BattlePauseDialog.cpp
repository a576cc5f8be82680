#include "Classes/Battle/Panels/BattlePauseDialog.h"

#include "Classes/Battle/Field/BattleManager.h"

const ViewBindings<BattlePauseDialog> BattlePauseDialog::bindings = {
    {"m_resumeMenu", &BattlePauseDialog::m_resumeMenu},
    {"m_exitMenu", &BattlePauseDialog::m_exitMenu},
    {"m_skipMenu", &BattlePauseDialog::m_skipMenu},
    {"onResumeBattle", &BattlePauseDialog::onResumeBattle},
    {"onExitBattle", &BattlePauseDialog::onExitBattle},
    {"onSkipBattle", &BattlePauseDialog::onSkipBattle},
};

void BattlePauseDialog::onLoaded() {
    at(m_skipMenu).visible(theBattle().getBattlePattern() == Battle_Pattern::DriftBoss);
}

void BattlePauseDialog::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) BattleEvent::Pause.post();
}

void BattlePauseDialog::close(std::initializer_list<BattleNews<>> wishes) {
    if (isLeaving()) return;
    for (const BattleNews<>& wish : wishes) wish.post();
    exit();
}
