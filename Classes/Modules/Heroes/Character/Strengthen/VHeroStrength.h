#pragma once

#include "Classes/Modules/Heroes/Character/Strengthen/LevelClimb.h"
#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

class VWMenu;

// Feeds up to five materials to a hero: shows what they would bring, asks the server, and plays the result.
// The main card and the materials are those that MHero holds.
class VHeroStrength : public VHeroPage {
public:
    static Ref<VHeroStrength> createFromCCB() { return loadView<VHeroStrength>("strength.ccbi"); }

    VHeroStrength();
    ~VHeroStrength() override;
    void onEnter() override;
    static const ViewBindings<VHeroStrength> bindings;

private:
    bool canChangeHero() const;
    void setInMotion();
    void showHero();
    void showLevels(int from, int to);
    void showPlaces();
    void showPreview();
    void followRoster();
    void startStren();

    // What follows the server's answer, in StrengthenShow.cpp.
    void afterStren(float luck);
    void stampResult(float luck);
    void climb(std::vector<LevelClimb::Step> steps);
    void endShow();

    void onButtonBack();
    void onMenuSelMain();
    void onMenuSelUsed(Node& button);
    void onMenuSelAllUsed();
    void onMenuOneKeySelect();
    void onMenuStartStren();
    void onMenuHero();

    Ref<VWHeroTitle> m_pTitle;
    Ref<Sprite> m_HeroPic, m_turntable_Circle, m_turntable_Fire_Back;
    Ref<Node> m_pSpriteSelect;  // The hint that the main card can be changed.
    // By place: 0 the caption, 1 the material, with 0 head, 1 career, 2 level, 3 nature, 4 "same nature".
    Ref<Node> m_cardBack;
    Ref<Node> m_pPropArea;
    Ref<Label> m_Hero_Old_hp, m_Hero_Old_attack, m_Hero_Old_defense;
    Ref<Label> m_Hero_New_hp, m_Hero_New_attack, m_Hero_New_defense;
    Ref<Node> m_eff_lightCircle, m_eff_success;
    Ref<Bar> m_pBarExp, m_pBarPreview;
    Ref<Label> m_Hero_Old_lv, m_Hero_New_lv, m_Exp_add, m_Gold_have, m_Gold_consume, m_pLabelOneKey;
    Ref<UIMenuItemImage> m_pMenuItemMidSel, m_pMenuItemStren, m_pMenuItemOneKeySelect;
    Ref<UIMenuItemImage> m_pMenuItemSelMain, m_pMenuHero;
    Ref<VWMenu> m_pWMenu;
    Guide m_guide;

    // The hero as the page has it: the roster is ahead while the result plays.
    HeroFacts m_shown;
    LevelClimb m_climb;
    Weak<Node> m_cover;  // Takes the touches meanwhile.
    bool m_endsLesson = false;
};
