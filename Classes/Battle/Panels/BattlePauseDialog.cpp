/*
 * Pauses the battle when the dialog first enters and resumes it however it closes; leaving and
 * skipping post their own event first.
 */
#include "Classes/Battle/Panels/BattlePauseDialog.h"

#include "Classes/Battle/Field/BattleManager.h"

const ViewBindings<BattlePauseDialog> BattlePauseDialog::bindings = {
    {"m_resumeMenu", &BattlePauseDialog::m_resumeMenu}, {"m_exitMenu", &BattlePauseDialog::m_exitMenu},
    {"m_skipMenu", &BattlePauseDialog::m_skipMenu},     {"onResumeBattle", &BattlePauseDialog::exit},
    {"onExitBattle", &BattlePauseDialog::onExitBattle}, {"onSkipBattle", &BattlePauseDialog::onSkipBattle},
};

void BattlePauseDialog::onLoaded() {
    at(m_skipMenu).visible(theBattle().getBattlePattern() == Battle_Pattern::DriftBoss);
}

void BattlePauseDialog::onEnter() {
    VWidget::onEnter();
    if (isFirstEntry()) BattleEvent::Pause.post();
}

void BattlePauseDialog::exit() {
    // A second call during the closing must not post Resume again.
    if (!isLeaving()) BattleEvent::Resume.post();
    VWidget::exit();
}

void BattlePauseDialog::closeWith(const BattleNews<>& wish) {
    if (isLeaving()) return;
    // Posted before exit(), so listeners hear the wish ahead of Resume.
    wish.post();
    exit();
}
