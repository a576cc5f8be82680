#pragma once

#include "Classes/Modules/Heroes/Character/Potential/PotentialBars.h"
#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

// Trains a hero's potential with potions, or erases it with blood beads, which gives potions back. The server
// decides by how much; the page checks what is owned and shows what came of it.
class VHeroPotential : public VHeroPage, public PotentialBars {
public:
    static Ref<VHeroPotential> createFromCCB(std::string_view key);

    void onEnter() override;
    static const ViewBindings<VHeroPotential> bindings;

private:
    enum Mode : int { Training, Erasing };
    static constexpr int LargeAction = 10;  // A button's tag: ten uses, or erasing all. The small one has 1.

    int itemsOwned() const;
    int potionsFor(int uses) const;
    int beadsFor(int action) const;
    void showHero();
    void showMode();
    void showPotential();
    void playChange(std::function<void()> then);
    void startLesson();
    void endLesson();

    void onMenuSwitchSel(int mode);
    void onMenuUse(Node& button);
    void onMenuForget(Node& button);
    void onMenuBack();
    void onMenuChoose();

    Ref<VWHeroTitle> m_pTitle;
    Ref<Sprite> m_HeroPic, m_pSpriteMed, m_pSpriteBlo;
    Ref<Node> m_pNodeTabs;
    Ref<Node> m_pSpriteSelect;                     // The hint that the hero can be changed.
    Ref<Node> m_pNodeTutorial, m_pNodeTutorial08;  // The bars, and the potions owned.
    Ref<UIMenuItemImage> m_pMenuItemUseOne, m_pMenuItemUseTen, m_pMenuItemForgetOne, m_pMenuItemForgetAll;
    Ref<UIMenuItemImage> m_pMenuItemChoose;
    Ref<Label> m_Hero_Ori_hp, m_Hero_Ori_attack, m_Hero_Ori_defense;
    Ref<Label> m_Hero_Pot_hp, m_Hero_Pot_attack, m_Hero_Pot_defense;
    Ref<Label> m_Pot_string, m_Potential_Num;
    Guide m_guide;
    std::string m_heroKey;
    bool m_isBusy = false;  // While the bars run.
    int m_mode = Training;
};
