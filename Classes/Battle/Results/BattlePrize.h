#pragma once

#include "Classes/Battle/Results/ResultPage.h"
#include "Classes/ViewBase/Guide.h"

// After a stage or a tower's boss was won: the stars, and the experience of heroes and player. A tap leads on
// to the new heroes, if there are any, then to the items, if there are any, and then back.
class BattlePrize : public ResultPage {
public:
    static Ref<BattlePrize> createPrize() { return loadView<BattlePrize>("battle_prize2.ccbi"); }

    void onEnterFinished() override;

    static const ViewBindings<BattlePrize> bindings;

private:
    void showResult() override;
    void decorate(Node& marker, const Outcome::Hero& hero) override;
    void nextScene() override;
    void showStars();
    void showCoinExp();
    void showLevel();
    void showStarGuide();
    void showGetItem();

    Ref<Node> m_pNodePanel, m_pNodeStars, m_CoinNode, m_ExpNode, m_FarmNode, m_pNodeTip, m_LeveUpLabel;
    Ref<Label> m_CoinLabel, m_ExpLabel, m_FarmLabel, m_ExpPerLabel, m_LvLabel, m_NextLvLabel;
    Ref<Bar> m_ProcessSp;
    Guide m_guide;
    bool m_isRevealing = false;
};
