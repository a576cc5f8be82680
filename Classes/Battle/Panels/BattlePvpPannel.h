#pragma once

#include "Classes/Battle/Panels/BattleTop.h"

// The top of a duel with another player's lineup: in the arena, on the tower or in the trial. All is cast
// unasked, and the outcome is known, so there is only the skip.
class BattlePvpPannel : public BattleTop {
public:
    static Ref<BattlePvpPannel> createPannel() { return loadView<BattlePvpPannel>("BattlePvpPannel.ccbi"); }
    static const ViewBindings<BattlePvpPannel> bindings;

    void onLoaded();
    float lowerEdge() const override { return 632; }

private:
    Ref<Node> m_pNodeTitles;  // One for each kind, by its tag.
};

// The same against a robber of the dice board.
class BattleChessRobberTop : public BattleTop {
public:
    static Ref<BattleChessRobberTop> createPannel() {
        return loadView<BattleChessRobberTop>("BattleChessRobber.ccbi");
    }
    float lowerEdge() const override { return 632; }
};
