#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"

// A boss that keeps its wounds from one attempt to the next has survived this one. Its parameters are an
// Outcome.
class BattleSuperBossFailDialog : public VWidget {
public:
    static Ref<BattleSuperBossFailDialog> createDialog() {
        return loadView<BattleSuperBossFailDialog>("super_boss_fail.ccbi");
    }

    void onEnter() override;

    BattleSuperBossFailDialog() : VWidget({.swallow = true, .modal = true}) {}
    static const ViewBindings<BattleSuperBossFailDialog> bindings;

private:
    void onMenuGoOn();

    Ref<BossPortrait> m_pBoss;
    Ref<Node> m_pNodeEnergy;
    Ref<Bar> m_BossHpSprite;
    Ref<Label> m_BossHpLabel, m_DesLabel, m_ConfirmLabel1;
};
