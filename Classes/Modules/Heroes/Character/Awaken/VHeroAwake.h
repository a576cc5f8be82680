#pragma once

#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

class VWMenu;

// Awakens a hero with a copy of itself or a universal material: shows both and what would be gained, warns of
// waste, asks the server, and plays the result. It opens with a spare copy, where there is one.
class VHeroAwake : public VHeroPage {
public:
    enum Choice { Changeable, Fixed };  // Of the hero; a fixed one came from its own page.

    static Ref<VHeroAwake> createFromCCB(std::string_view key, Choice choice);
    // What the player is asked before this material is spent; null when nothing is lost by it.
    static const char* warningOf(std::string_view key, std::string_view material);

    VHeroAwake();
    ~VHeroAwake() override;
    void onEnter() override;
    static const ViewBindings<VHeroAwake> bindings;

private:
    struct Row {
        Label *value, *gain;
    };
    Row labelsOf(int row) const;  // By MHero::Prop, then the level cap.

    void showHero();
    void setMaterial(const std::string& key);
    void showGains();
    void awaken();
    double playAwakening(int levelBefore);  // Gives its seconds.
    void countUp();

    void onMenuBack();
    void onMenuHero();
    void onMenuMaterial();
    void onMenuAwake();

    Ref<VWHeroTitle> m_pTitle, m_pMaterialTitle;
    Ref<Sprite> m_pSpriteImage, m_pSpriteMaterialImage, m_pSpriteWheel;
    Ref<Node> m_pSpriteSelect, m_pSpriteMaterialBg;  // The hints to change the hero, and to pick a material.
    Ref<Label> m_pLabelHp, m_pLabelAttack, m_pLabelDefense, m_pLabelMaxLevel;
    Ref<Label> m_pLabelHpAdd, m_pLabelAttackAdd, m_pLabelDefenseAdd, m_pLabelMaxLevelAdd;
    Ref<UIMenuItemImage> m_pMenuItemHero;
    Ref<Node> m_pMenuAwake;
    Ref<VWMenu> m_pWMenu;
    Guide m_guide;
    std::string m_heroKey, m_materialKey;
    Choice m_choice = Fixed;
};
