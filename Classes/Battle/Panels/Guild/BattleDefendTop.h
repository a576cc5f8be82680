#pragma once

#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "Classes/Battle/Panels/Guild/GuildMeters.h"
#include "Classes/Battle/Scene/BattleEvent.h"

// The top of a guard, in which one boss follows the other: the boss's bar and the guild's meters. Between
// two fights it offers the next for five minutes, and helps to find the battle points that it costs.
class BattleDefendTop : public Node, public UnitDisplay {
public:
    static Ref<BattleDefendTop> createPannel() { return loadView<BattleDefendTop>("battle_defend_top.ccbi"); }
    static const ViewBindings<BattleDefendTop> bindings;

    BattleDefendTop();
    void onLoaded();

    void onWaveCame();
    // Auto fight was switched on.
    void autoFightNextBoss();

    void updateNewHero(BattleHero& boss) override;
    void updateStatus() override;

private:
    void setClanRank(int rank);
    void onChecked(bool isWon);
    void showChoice(int tag);
    void tick();
    void onNextDefend();

    bool hasEnoughBp() const;
    int neededBp() const;
    void offerPool();
    void offerDrugs();
    void offerDrift();
    void goOnWithNewBp();

    void onExitBattle();
    void onGuildMember();
    void onGuildRank();

    Ref<Label> m_BossNameLabel;
    Ref<Bar> m_BossHp;
    Ref<Sprite> m_WuXingNode;
    Ref<Node> m_BufPannel;
    Ref<Label> m_BeatBossLabel;
    Ref<Sprite> m_GuildRankSp;
    Ref<UIMenuItemImage> m_MemberMenu;
    Ref<Node> m_ContinueNode;
    Ref<Node> m_pNodeChoices;
    Ref<Label> m_GuildTimeLabel;

    Ref<GuildMeters> m_meters = GuildMeters::create();
    Weak<BattleHero> m_boss;
    bool m_isBossBeaten = false;
    int m_secondsLeft = 0;
    BattleListener m_events{*this};
};
