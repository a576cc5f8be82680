#pragma once

#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "Classes/Battle/Panels/BattleTop.h"
#include "Classes/Battle/Panels/Guild/GuildMeters.h"
#include "Classes/Modules/Guild/MGuild.h"

// The top of a guard, in which one boss follows the other: the boss's bar and the guild's meters. Between
// two fights it offers the next for five minutes; in the guild's own guard that costs battle points.
class BattleDefendTop : public BattleTop, public UnitDisplay {
public:
    static Ref<BattleDefendTop> createPannel() { return loadView<BattleDefendTop>("battle_defend_top.ccbi"); }
    static const ViewBindings<BattleDefendTop> bindings;

    BattleDefendTop();
    void onLoaded();

    void onWaveCame() override;
    UnitDisplay* bossDisplay() override { return this; }
    void updateNewHero(BattleHero& boss) override;
    void updateStatus() override;

private:
    void showBossesBeaten(int count);
    void setClanRank(int rank);
    void onChecked(bool isWon);
    // Shows this button or note, and hides the others.
    void showChoice(const Node* shown);
    void tick();
    void onAutoChosen() override;
    // Where the player's points are too few, more are offered.
    bool checkBp();
    void onNextDefend();
    void onExitBattle();
    void onGuildMember();
    void onGuildRank();

    Ref<Label> m_BossNameLabel;
    Ref<Bar> m_BossHp;
    Ref<Sprite> m_WuXingNode;
    Ref<Node> m_BufPannel;
    Ref<Label> m_BeatBossLabel;
    Ref<UIMenuItemImage> m_GuildRankSp, m_MemberMenu;
    Ref<Node> m_ContinueNode;
    Ref<Label> m_pLabelOutcome, m_GuildTimeLabel, m_pLabelPrice;
    Ref<UIMenuItemImage> m_NextDefendBossMenu, m_NextDefendMenu;
    Ref<Sprite> m_AutoNextTip, m_AutoReviveTip;

    Ref<GuildMeters> m_meters = GuildMeters::create();
    const MGuild::Window m_guard = MGuild::dayTimeOfGuard();  // Whose ranking is shown, also after its end.
    Weak<BattleHero> m_boss;
    bool m_isBossBeaten = false;
    int m_secondsLeft = 0;
    BattleListener m_events{*this};
};
