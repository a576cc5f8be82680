#pragma once

#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "Classes/ViewBase/LoadView.h"

class Spiriter;

// Floats over an enemy: its hit points, element, position, buffs and spirit.
class HeroBar : public Node, public UnitDisplay {
public:
    static Ref<HeroBar> create() { return loadView<HeroBar>("hero_bar.ccbi"); }
    static const ViewBindings<HeroBar> bindings;
    // The small picture of an element.
    static std::string pictureOfNature(int style);

    HeroBar();
    ~HeroBar() override;

    // Stays below the top panel, and above the bars of those who stand in front.
    void standOver(Vec2 head);
    void updateNewHero(BattleHero& hero) override;
    void updateStatus() override;

private:
    Ref<Bar> m_HpSp;
    Ref<Bar> m_HpLost;  // Lags behind, so that the eye sees what a blow took.
    Ref<Sprite> m_WuxingSp;
    Ref<Label> m_TeamPosLabel;
    Ref<Node> m_BufBar;
    Ref<Node> m_spriterNode;
    Ref<Spiriter> m_spirit;
    Weak<BattleHero> m_hero;
};
