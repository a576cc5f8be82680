#pragma once

#include <string>

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

// The button of the team skill, in every kind of battle that has one: locked, counting down, ready, cast.
// A touch casts it where that is the player's to do, and otherwise tells how it stands.
class BattleCombineSkill : public Node {
public:
    static Ref<BattleCombineSkill> create() {
        return loadView<BattleCombineSkill>("battle_combine_skill.ccbi");
    }
    static const ViewBindings<BattleCombineSkill> bindings;

    BattleCombineSkill();
    void onLoaded() { show(Locked); }

private:
    enum State { Locked, Counting, Ready, Cast };

    void show(State state);
    void onCastCombinSkill();
    void tellState();
    void guideCombineSkill();

    Ref<UIMenuItemImage> m_castMenu;
    Ref<Node> m_partNode;
    Ref<Sprite> m_LockSp;
    Ref<BitmapLabel> m_TeamSkillCountDownLabel;
    Ref<Node> m_TeamSkillRoundBg;
    Ref<Label> m_TeamSkillNameLabel;
    Ref<Node> m_pNodeName;  // The plate below it.
    Ref<Node> m_TipNode;
    Ref<Label> m_TeamSkillTips;

    State m_state = Locked;
    int m_rounds = 0;
    std::string m_name;
    Guide m_guide;
    BattleListener m_events{*this};
};
