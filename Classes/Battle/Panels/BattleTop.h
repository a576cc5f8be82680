#pragma once

#include <string>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"

class BattleScene;
class GiftItem;
class SwitchButton;
class UnitDisplay;

// What the five panels around a battle share. The rounds, the speed and the elements' circle come from
// "battle_top.ccbi"; skip, auto fight and the team skill are there where a panel's own file has a place for
// them.
class BattleTop : public Layer {
public:
    static const ViewBindings<BattleTop> bindings;

    ~BattleTop() override;
    void onLoaded();

    // BattleManager holds a new wave, and its field is about to be built.
    virtual void onWaveCame();
    void setSkipEnable(bool enabled) { at(m_SkipBattleMenu).enabled(enabled); }

    virtual void showFriend(const std::string& /*heroId*/) {}
    virtual void disFriend() {}
    // The gift leaves the field after this call.
    virtual void collectDropItem(const GiftItem&, double /*delay*/) {}
    // Below this the field is free for what rises over the fighters.
    virtual float lowerEdge() const { return 582; }
    // Null unless the boss's bar is part of the panel.
    virtual UnitDisplay* bossDisplay() { return nullptr; }

protected:
    BattleTop();

    virtual bool isSpeedOffered() const;
    // Auto fight was switched on, perhaps while the battle waits for the player.
    virtual void onAutoChosen() {}
    void lockSpeed(bool isLocked);

private:
    static const ViewBindings<BattleTop> sharedBindings;

    void addSpeedSwitch();
    void addAutoSwitch();
    void onCheckAutoBattle(bool isOn);
    void showRounds();
    void playWuxing(int attacker, int target);
    void onSkipBattle();

    Ref<BitmapLabel> m_RoundLabel;
    Ref<Node> m_SpeedUpMenu;
    Ref<Sprite> m_FireSp, m_WaterSp, m_WoodSp;

    Ref<UIMenuItemImage> m_SkipBattleMenu;
    Ref<Node> m_pNodeAuto;
    Ref<Node> m_castMenuNode;

    Ref<SwitchButton> m_speed;
    Ref<SwitchButton> m_auto;
    BattleListener m_events{*this};
};

// For a kind of battle that has this panel.
template <class Panel>
Ref<BattleTop> topOf(BattleScene&) {
    return Panel::createPannel();
}
