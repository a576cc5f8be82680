#pragma once

#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/ViewBase/LoadView.h"

class BattleScene;
class Spiriter;

// The card of one of the three heroes in front: portrait, hit points, energy, buffs and spirit. In a fight a
// touch orders the ultimate, or tells what it does; between waves the portrait can be dragged onto another
// card. It is hidden until it has a hero.
class BattleHeroPannel : public Node, public UnitDisplay {
public:
    static Ref<BattleHeroPannel> createPannel(BattleScene& scene, int pos) {
        return loadView<BattleHeroPannel>("battle_hero_pannel.ccbi", scene, pos);
    }
    static const ViewBindings<BattleHeroPannel> bindings;

    BattleHeroPannel(BattleScene& scene, int pos);
    ~BattleHeroPannel() override;
    void onLoaded();

    BattleHero* getBattleHero() const { return m_hero; }  // Null once its field has gone.
    // The button that opens the back row.
    void showChangeHeroMenu(bool shown);
    Node* changeHeroMenu() const { return m_ChangeHeroMenu; }
    // Of career or nature.
    Sprite* iconOf(BattleEvent::Pointer part) const;
    // In the two first battles a card orders nothing before this.
    void teachToCast();

    void updateNewHero(BattleHero& hero) override;
    void updateStatus() override;
    bool showBoones(const Number& number) override;
    void showHitTimes(int times) override;

    bool touchBegan(Touch& touch) override;

private:
    void showPortrait(const std::string& model);
    void showValues(double glide);
    void showReadyMark();
    bool mayOrder() const;
    void onCastTouch();
    void showSkillTip();
    void toastTip(const std::string& text);
    void onChangeHero();

    BattleScene& m_scene;  // Which owns this.
    int m_pos;
    Weak<BattleHero> m_hero;

    Ref<Node> m_pannel, m_ChangeAreaNode;
    Ref<Sprite> m_pSpritePortrait, m_pSpriteCareer, m_pSpriteNature;
    Ref<Bar> m_pBarHp, m_pBarEnergy;
    Ref<Label> m_pLabelName, m_HpLabel, m_pLabelReady;
    Ref<Node> m_BeSkillNode, m_BufPannel, m_pSpiriterNode, m_pNodeNumbers, m_TipNode;
    Ref<Sprite> m_BeSkillSp, m_BeSkillNullSp, m_LockSp, m_3TimesSp;
    Ref<Label> m_pLabelTip;
    Ref<UIMenuItemImage> m_ChangeHeroMenu;

    Ref<Spiriter> m_spirit;
    std::string m_shownModel;
    bool m_wasTaughtToCast = false;
    bool m_isFallen = false;
    BattleListener m_events{*this};
};
