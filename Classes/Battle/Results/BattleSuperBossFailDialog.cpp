/*
 * Shows the boss that withstood the attempt and the health it has left. Each entry reads
 * everything afresh from the parameters, and the button builds the same Outcome again to leave the
 * battle with it.
 */
#include "Classes/Battle/Results/BattleSuperBossFailDialog.h"

#include "Classes/Battle/Results/Outcome.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"

void BattleSuperBossFailDialog::onEnter() {
    VWidget::onEnter();
    const Outcome lost(value());
    if (m_pBoss) m_pBoss->setBoss(lost.bossId());
    const auto [left, whole] = lost.bossHealth();
    // Text and bar share one pair, so 300 of 1200 reads "300/1200" above a bar for the same share.
    at(m_BossHpLabel).text(formatText("%1%/%2%", {left, whole}));
    at(m_BossHpSprite).percent(left, whole);
    // Kinds other than the two below keep the texts and the energy node as loaded.
    if (lost.kind() == Battle_Pattern::ChessBoss)
        at(m_DesLabel).text(MLanguage::getString("BOSS尚未击退，需要继续讨伐"));
    if (lost.kind() == Battle_Pattern::TrialSuperBoss) {
        at(m_DesLabel).text(MLanguage::getString("特殊漂流体验馆战败提示"));
        at(m_ConfirmLabel1).text(MLanguage::getString("确定"));
        at(m_pNodeEnergy).visible(false);  // Trials cost none.
    }
}

void BattleSuperBossFailDialog::onMenuGoOn() { Outcome(value()).leave(); }

const ViewBindings<BattleSuperBossFailDialog> BattleSuperBossFailDialog::bindings = {
    {"m_pBoss", &BattleSuperBossFailDialog::m_pBoss},
    {"m_BossHpSprite", &BattleSuperBossFailDialog::m_BossHpSprite},
    {"m_BossHpLabel", &BattleSuperBossFailDialog::m_BossHpLabel},
    {"m_pNodeEnergy", &BattleSuperBossFailDialog::m_pNodeEnergy},
    {"m_DesLabel", &BattleSuperBossFailDialog::m_DesLabel},
    {"m_ConfirmLabel1", &BattleSuperBossFailDialog::m_ConfirmLabel1},
    {"onMenuGoOn", &BattleSuperBossFailDialog::onMenuGoOn},
};
