#pragma once

#include "Classes/Battle/Results/ResultPage.h"

// After a fight of the guilds' war was won: what it scored, and how the two guilds stand.
class BattleVersusPrize : public ResultPage {
public:
    static Ref<BattleVersusPrize> createPrize() {
        return loadView<BattleVersusPrize>("guild_byz_prize.ccbi");
    }

    static const ViewBindings<BattleVersusPrize> bindings;

private:
    void showResult() override;
    void nextScene() override { outcome().leave(); }

    Ref<Label> m_pScoreLabel, m_pLabelGuildName, m_pLabelGuildNameEnemy, m_pLabelWin, m_pLabelWinEnemy;
    Ref<Bar> m_pSpriteProgress;
};
