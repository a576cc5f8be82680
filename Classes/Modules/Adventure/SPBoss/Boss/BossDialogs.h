#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What the killed boss "boss_id" has brought the player, and why. It is claimed when the dialog has gone.
class VWSPBossAward : public VWidget {
public:
    static Ref<VWSPBossAward> createFromCCB(ForView<> taken);
    static const ViewBindings<VWSPBossAward> bindings;
    VWSPBossAward() : VWidget(modalDialog()) {}

    void onEnter() override;

private:
    void leaveTo(std::function<void()> then);
    void onMenuTake();
    void onMenuSituation();

    Ref<Node> m_pNodeTable;
    ForView<> m_taken;
};

// Who has attacked the boss "boss_id", how often and how hard.
class VWSPBossSituation : public VWidget {
public:
    static Ref<VWSPBossSituation> createFromCCB(std::function<void()> closed);
    static const ViewBindings<VWSPBossSituation> bindings;
    VWSPBossSituation() : VWidget(modalDialog()) {}

    void onEnter() override;

private:
    Ref<Node> m_pNodeTable;
};
