#pragma once

#include "Classes/Battle/Results/ResultPage.h"

// After a duel was won. In the arena it tells what became of the player's rank.
class BattlePvpPrize : public ResultPage {
public:
    static Ref<BattlePvpPrize> createPrize() { return loadView<BattlePvpPrize>("BattlePvpPrize.ccbi"); }

    static const ViewBindings<BattlePvpPrize> bindings;

private:
    void showResult() override;
    void bringHeroesForward();
    void nextScene() override { outcome().leave(); }

    Ref<Label> m_pLabelRank;
};
