/*
 * Shows a hero's potential bars and the number of potions owned in a dialog, and leads on to the
 * page where potential is trained. The key and the way back are stored at creation and read on
 * entering and on leaving. During the lesson a guide explains the bars and then points to the
 * button.
 */
#include "Classes/Modules/Heroes/Character/Potential/VWPotential.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

const ViewBindings<VWPotential> VWPotential::bindings = {
    {"m_pNodeTutorial", &VWPotential::m_pNodeTutorial},
    {"m_pHpBarBack", &VWPotential::m_pHpBarBack},
    {"m_pAttBarBack", &VWPotential::m_pAttBarBack},
    {"m_pDefBarBack", &VWPotential::m_pDefBarBack},
    {"m_Pot_hp", &VWPotential::m_Pot_hp},
    {"m_Pot_attack", &VWPotential::m_Pot_attack},
    {"m_Pot_defense", &VWPotential::m_Pot_defense},
    {"m_Potential_Num", &VWPotential::m_Potential_Num},
    {"m_pMenuItemGoPotential", &VWPotential::m_pMenuItemGoPotential},
    {"onMenuGoPotential", &VWPotential::onMenuGoPotential},
    {"onMenuClose", &VWPotential::exit},
};

Ref<VWPotential> VWPotential::createFromCCB(std::string_view key, const WayBack& heroPage) {
    const auto dialog = loadView<VWPotential>("char_potential.ccbi");
    if (!dialog) return nullptr;
    dialog->m_heroKey = key;
    dialog->m_heroPage = heroPage;
    return dialog;
}

void VWPotential::onEnter() {
    VWidget::onEnter();
    at(m_Potential_Num).text(MBag::countOfId(heroRules::Potion));
    updatePotentialNum(m_heroKey);
    if (!Lessons::Potential.isInPhase(Lessons::Begun)) return;
    const auto next = [this] { m_guide.next(); };
    // The second step has no way on but the button, whose handler stops the guide. The lesson's
    // phase stays Begun, and by that VHeroPotential knows to continue with its own steps.
    m_guide.start({
        {.lit = m_pNodeTutorial,
         .speech = guideSays("yd_qianneng_07",
                             {.text = VWTutorialNPC::POS_TEXT_MIDDLE_DOWN, .ok = {1040, 60}, .then = next})},
        {.lit = m_pMenuItemGoPotential,
         .clickable = true,
         .pointer = GuideStep::Down,
         .seat = 3,
         .speech = guideSays("yd_qianneng_02")},
    });
}

void VWPotential::onMenuGoPotential() {
    m_guide.stop();
    // The hero page goes along as the way back, so that the player can return there.
    MHero::instance()->showHeroPotentialOfKey(m_heroKey, m_heroPage);
}
