#pragma once

#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/Widgets/Heroes/HeroFigure.h"
#include "Classes/Widgets/Heroes/VWHeroTitle.h"

class VWMenu;

// A page that shows one hero in full: picture, moving figure, facts, story and lines. VHero adds what can be
// done to a hero; VHeroBaseDetail shows a type.
class VHeroSheet : public VHeroPage {
public:
    static const ViewBindings<VHeroSheet> bindings;
    ~VHeroSheet() override;

protected:
    static constexpr float PictureScale = 1.3f;

    VHeroSheet();
    static Ref<Node> largePictureOf(std::string_view id);
    // Figure, aura and story change only when it is a hero of another type than before.
    void showFacts(const HeroFacts& hero);
    void showSinglePicture();
    void startLinesAnew() { m_voice = {}; }  // Of another hero, perhaps of the same type.
    const std::string& shownType() const { return m_shownType; }

    Ref<Node> m_HeroPic;
    Ref<Node> m_pMenuItemTalk, m_pMenuItemDesc;
    Ref<VWMenu> m_pWMenu;
    Guide m_guide;

private:
    void onMenuswitchModels();
    void onMenuDesc() { at(m_pDescBack).visible(m_pDescBack && !m_pDescBack->isVisible()); }
    void onMenuTalk() { m_voice.talk(m_shownType); }

    Ref<VWHeroTitle> m_pTitle;
    Ref<VWHeroValues> m_pValues;
    Ref<HeroFigure> m_Hero_Animation;
    Ref<Node> m_pDescBack;
    Ref<Label> m_Hero_desc;
    HeroVoice m_voice;
    std::string m_shownType;
};
