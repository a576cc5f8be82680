#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Monsters/BossPortrait.h"

// A drift's boss has survived: the player may spend a trap to fight on at once. The battle closes it once
// that was granted. Its parameters are an Outcome.
class DriftDefeatFailDialog : public VWidget {
public:
    static Ref<DriftDefeatFailDialog> createDialog() {
        return loadView<DriftDefeatFailDialog>("piaoliu_taofa_fail.ccbi");
    }

    void onEnter() override;

    DriftDefeatFailDialog() : VWidget({.swallow = true, .modal = true}) {}
    static const ViewBindings<DriftDefeatFailDialog> bindings;

private:
    void onCostTooll();
    void onMenuGoOn();

    Ref<BossPortrait> m_pBoss;
    Ref<Node> m_pNodeTrap, m_HitTimes;
    Ref<Bar> m_pBarHealth;
    Ref<Label> m_pLabelHealth;
};
