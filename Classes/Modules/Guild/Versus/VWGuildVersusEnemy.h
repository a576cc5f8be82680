#pragma once

#include "Classes/Modules/Guild/Shared/GuildPage.h"
#include "engine/text/Label.h"

// The lineup of one of the enemy's defenders, and the challenge.
class VWGuildVersusEnemy : public GuildDialog {
public:
    static Ref<VWGuildVersusEnemy> createFromCCB() {
        return loadView<VWGuildVersusEnemy>("guild_versus_enemy.ccbi");
    }
    static const ViewBindings<VWGuildVersusEnemy> bindings;

private:
    void build() override;
    void onMenuChallenge();

    Ref<Label> m_pLabelName, m_pLabelCost;
    Ref<Node> m_pNodeFormation;
    Ref<MenuItem> m_pMenuItemChallenge;
};
