#pragma once

#include "Classes/Battle/Scene/BattleScreens.h"
#include "Classes/ViewBase/Guide.h"

class BattleScene;

// From a battle's outcome to the screen that tells it: the closing story, the stamp on a beaten boss, the
// result of its kind. The stage runs at its ordinary speed again from here on.
class BattleEnding : public Node {
public:
    // `isStageNew`: as it was before the battle.
    BattleEnding(BattleScene& scene, battleScreens::Result result, bool isStageNew);

    void showWon();
    // Gives the screen where it stays for another try.
    VWidget* showLost();

private:
    void enterNormalPrize();

    BattleScene& m_scene;  // Which owns this.
    battleScreens::Result m_result;
    bool m_isStageNew;
    Guide m_guide;
};
