#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/Widgets/Heroes/HeroMarks.h"

// A new spirit steps out of the light and says its first words. It is pushed over the page that made it.
class VGoblinShow : public VScene {
public:
    static Ref<VGoblinShow> createFromCCB(const std::string& key);

    void onEnter() override;
    std::string music() const override { return Music::Spirits; }

    static const ViewBindings<VGoblinShow> bindings;

private:
    void showFacts();
    void burst();
    void showIntroduction();

    Ref<Sprite> m_pSpriteGoblin, m_pLightFlash1, m_pLightFlash2, m_pNodeNature, m_pNodeTemper;
    Ref<Label> m_pLabelName, m_pLabelIntroduction;
    Ref<HeroStars> m_pStars;
    Ref<Node> m_pNodeIntroduction, m_pNodeWhite;
    Ref<UIMenuItemImage> m_pMenuItemBack;
    std::string m_key;
};
