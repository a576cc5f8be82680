#pragma once

#include <string>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"

class BattleDefendTop;
class BattleScene;
class BattteTopPannle;
class GiftItem;
class SwitchButton;
class UnitDisplay;

// The controls around a battle: rounds, speed, auto fight, pause, skip, the team skill, the elements'
// circle and the friend's banner. A table says which of them a kind of battle has, and which panel of its
// own stands among them.
class BattleTop : public Layer {
public:
    static Ref<BattleTop> createPannel(BattleScene& scene) {
        return loadView<BattleTop>("battle_top.ccbi", scene);
    }
    static const ViewBindings<BattleTop> bindings;

    explicit BattleTop(BattleScene& scene);
    ~BattleTop() override;
    void onLoaded();

    // BattleManager holds a new wave, and its field is about to be built.
    void onWaveCame();
    void setSkipEnable(bool enabled);
    void showFriend(const std::string& heroId);
    void disFriend();
    // The gift leaves the field after this call.
    void collectDropItem(const GiftItem& gift, double delay);
    UnitDisplay* bossDisplay() const;  // Null but in a guard.

private:
    void addSpeedSwitch(bool isOffered);
    void addAutoSwitch();
    void onCheckAutoBattle(bool isOn);
    void showRounds();
    void playWuxing(int attacker, int target);
    void onPause();
    void onSkipBattle();

    BattleScene& m_scene;  // Which owns this.
    Ref<Node> m_pNodeOwn;
    Ref<Sprite> m_pSpriteTitle;
    Ref<Node> m_RoundNode;
    Ref<BitmapLabel> m_RoundLabel;
    Ref<Node> m_speedMenu;
    Ref<Node> m_pNodeAuto;
    Ref<UIMenuItemImage> m_pauseMenu;
    Ref<UIMenuItemImage> m_SkipBattleMenu;
    Ref<Node> m_pNodeNatures;
    Ref<Node> m_pNodeTeamSkill;
    Ref<Node> m_pNodeFriend;

    Ref<SwitchButton> m_speed;
    Ref<SwitchButton> m_auto;
    Ref<BattteTopPannle> m_stage;
    Ref<BattleDefendTop> m_guard;
    BattleListener m_events{*this};
};
