/*
 * Shows a hero type instead of an owned hero, with facts taken from the type's id alone. The
 * factory fills in facts and picture before the page is entered; the parameters are then applied
 * on the first entry, and a guided visit takes precedence over opening the combination skills.
 */
#include "Classes/Modules/Heroes/Character/Detail/VHeroBaseDetail.h"

#include "Classes/Modules/Heroes/Character/Skills/VWHeroSkill.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

const ViewBindings<VHeroBaseDetail> VHeroBaseDetail::bindings = {
    VHeroSheet::bindings,
    {
        {"onButtonBack", &VHeroBaseDetail::fadeAndPop, PressSound{"higher.mp3"}},
        {"onMenuSkill", &VHeroBaseDetail::onMenuSkill},
    }};

Ref<VHeroBaseDetail> VHeroBaseDetail::createFromCCB(std::string_view id, bool isGuided) {
    const auto page = loadView<VHeroBaseDetail>("charBaseDetail.ccbi");
    if (!page) return nullptr;
    page->m_isGuided = isGuided;
    page->showFacts(HeroFacts::ofType(id));
    // Comes after showFacts, which stores the type; without a type no picture is added.
    page->showSinglePicture();
    return page;
}

void VHeroBaseDetail::onEnter() {
    VHeroSheet::onEnter();
    // A later entry must not start the speech or open the skills a second time.
    if (!isFirstEntry()) return;
    if (value()["only_back"].asBool() && m_pWMenu) {
        m_pWMenu->setCityVisible(false);
        m_pWMenu->setEnable(false);
    }
    if (value()["others"].asBool()) {
        HeroFacts hero = HeroFacts::ofType(shownType());
        hero.name = MHero::orignalNameOfId(shownType());  // Not the player's, who may have the same leader.
        // The type is unchanged, so this second call renews the title and values only; figure,
        // aura and story stay.
        showFacts(hero);
    }
    if (m_isGuided) {
        const auto speech = guideSays(
            "yd_050",
            {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN, .ok = {450, 300}, .then = [this] { m_guide.next(); }});
        m_guide.start({{.delay = 0.5, .speech = speech}});
    } else if (value()["combination"].asBool()) {
        showSkills(VWHeroSkill::Combinations);
    }
}

void VHeroBaseDetail::onMenuSkill() { showSkills(VWHeroSkill::Skills); }

void VHeroBaseDetail::showSkills(int tab) {
    VWHeroSkill::createFromCCBOfSID(shownType())
        ->addTo(this, JsonValue::object({{"type", tab}}), {.zOrder = 101});
}
