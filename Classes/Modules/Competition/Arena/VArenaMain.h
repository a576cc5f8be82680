/*
 * Declares the arena's page, which sets itself up on its first entry and renews its contents on
 * every one. ask leads to loadFighterData once the answer is here, while loadUIData redraws from
 * what the model already holds and can be called at any time.
 */
#pragma once

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// The arena's own page: the player's standing, the day's challenges, five opponents, and the ways to all
// else.
class VArenaMain : public VScene {
public:
    static Ref<VArenaMain> createFromCCB() { return loadView<VArenaMain>("battle_arena"); }
    static const ViewBindings<VArenaMain> bindings;

    void onEnter() override;

private:
    std::string music() const override { return Music::City; }

    void open();
    void ask();
    void loadFighterData();
    void loadUIData();
    void showCooldown();
    // Called twice per round, with false on entry and with true once m_fighters is filled; true
    // requires the table to exist.
    void teach(bool knowsFighters);

    void onMenuBack();
    void onMenuRank();
    void onMenuRecord();
    void onMenuChange();
    void onMenuReset();
    void onMenuBuy();
    void onMenuTeam();
    void onMenuBoss();
    void onMenuRule();
    void onMenuAward();
    void onMenuTrial();

    Ref<Label> m_Player_Lv, m_Player_Rank, m_Player_Score, m_Player_Diamond;
    Ref<Label> m_Challenge_LeftTimes, m_Challenge_CooldownTime, m_Challenge_Already;
    Ref<Node> m_pNodeList, m_pNodeEmpty, m_pNodeBuy, m_pNodeCd, m_pNodeGlow, m_pMenuItemBoss, m_pMenuItemTeam,
        m_pSpriteTrialArenaLight;
    // Null until the first answer with opponents, then kept and revalidated.
    Ref<UITable> m_fighters;
    Guide m_guide;
};
