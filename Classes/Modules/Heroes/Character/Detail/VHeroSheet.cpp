/*
 * Holds what the pages of an owned hero and of a hero type have in common. showFacts is the entry
 * point: it records the type that the picture and the spoken lines go by, so it has to run before
 * them.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHeroSheet.h"

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"

// The story opens and closes by one toggle, so both of its buttons' names lead to onMenuDesc.
const ViewBindings<VHeroSheet> VHeroSheet::bindings = {
    {"m_HeroPic", &VHeroSheet::m_HeroPic},
    {"m_pTitle", &VHeroSheet::m_pTitle},
    {"m_pValues", &VHeroSheet::m_pValues},
    {"m_Hero_Animation", &VHeroSheet::m_Hero_Animation},
    {"m_pMenuItemTalk", &VHeroSheet::m_pMenuItemTalk},
    {"m_pMenuItemDesc", &VHeroSheet::m_pMenuItemDesc},
    {"m_pDescBack", &VHeroSheet::m_pDescBack},
    {"m_Hero_desc", &VHeroSheet::m_Hero_desc},
    {"m_pWMenu", &VHeroSheet::m_pWMenu},
    {"onMenuswitchModels", &VHeroSheet::onMenuswitchModels},
    {"onMenuDesc", &VHeroSheet::onMenuDesc},
    {"onMenuCloseDesc", &VHeroSheet::onMenuDesc},
    {"onMenuTalk", &VHeroSheet::onMenuTalk, silent},
};

// Defined here because the header only declares VWMenu, while this file has the full type that
// m_pWMenu refers to.
VHeroSheet::VHeroSheet() = default;
VHeroSheet::~VHeroSheet() = default;

Ref<Node> VHeroSheet::largePictureOf(std::string_view id) {
    const Ref<Sprite> picture = HeroPoses::imageOf(id, HeroPoses::Posing);
    picture->setAnchor({0, 0});
    picture->setScale(PictureScale);
    return picture;
}

void VHeroSheet::showFacts(const HeroFacts& hero) {
    if (m_pTitle) m_pTitle->setHero(hero);
    if (m_pValues) m_pValues->setHero(hero);
    // Stores the new type and compares the old one in a single step. Title and values are set
    // before it, as they can differ between two heroes of one type.
    if (std::exchange(m_shownType, hero.id) == hero.id) return;
    if (m_Hero_Animation) m_Hero_Animation->setHero(hero.id);
    showHeroAura(m_HeroPic, hero.id);
    fitLines(at(m_Hero_desc), HeroTypes::descOfId(hero.id));
    at(m_pMenuItemTalk).visible(HeroVoice::canTalk(hero.id));
}

// The fixed tag lets each call replace the picture of the call before instead of adding a second
// one.
void VHeroSheet::showSinglePicture() {
    constexpr int PictureTag = 1;
    if (!m_HeroPic || m_shownType.empty()) return;
    m_HeroPic->removeChild(PictureTag);
    m_HeroPic->addChild(largePictureOf(m_shownType), 1, PictureTag);
}

void VHeroSheet::onMenuswitchModels() {
    if (m_Hero_Animation) m_Hero_Animation->switchModels();
}
