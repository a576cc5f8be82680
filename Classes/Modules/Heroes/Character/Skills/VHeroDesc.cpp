/*
 * Shows a hero's skills, talents or story on a board that unfolds from a row of tabs. Every change
 * goes through `showTab`, which keeps the tab and redraws the board from `m_skills`; closing, or
 * pressing the open tab again, leads there with `Folded`. Skills and talents share the same two
 * entries, so each switch must refill them.
 */
#include "Classes/Modules/Heroes/Character/Skills/VHeroDesc.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"

const ViewBindings<VHeroDesc> VHeroDesc::bindings = {
    {"m_pNodeTabs", &VHeroDesc::m_pNodeTabs},       {"m_board_back", &VHeroDesc::m_board_back},
    {"m_pNodeEntries", &VHeroDesc::m_pNodeEntries}, {"m_Hero_desc", &VHeroDesc::m_Hero_desc},
    {"onMenuSel", &VHeroDesc::onMenuSel},           {"onMenuClose", &VHeroDesc::onMenuClose},
};

Ref<VHeroDesc> VHeroDesc::create(HeroSkills skills) {
    const auto tabs = loadView<VHeroDesc>("heroDesc.ccbi");
    if (!tabs) return nullptr;
    tabs->m_skills = std::move(skills);
    tabs->showTab(Folded);
    return tabs;
}

void VHeroDesc::updateInfo(std::string_view keyOrId) {
    // The old skills decide how the argument is read, as a key or as a type's id, so they are
    // asked before they are replaced.
    m_skills = m_skills.isOwned() ? HeroSkills::ofKey(keyOrId) : HeroSkills::ofType(keyOrId);
    showTab(m_tab);
}

void VHeroDesc::showTab(int tab) {
    m_tab = tab;
    // `Folded` follows the real tabs and so ends the loop; when it is the current one, no tab is
    // lit.
    for (int each = 0; each < Folded; ++each)
        at(m_pNodeTabs, each).picture(each == tab ? "ui/kit/tab_on.png" : "ui/kit/tab.png");
    setSwallowsTouches(tab != Folded);
    at(m_board_back).visible(tab != Folded);
    at(m_pNodeEntries).visible(tab != Story);
    at(m_Hero_desc).visible(tab == Story).text(HeroTypes::descOfId(m_skills.type()));

    if (tab == Skills) {
        // The talents tab may have hidden this entry for a hero without a first talent, so it is
        // shown again.
        const At leader = at(m_pNodeEntries, 0).visible(true);
        leader.child(0).text(m_skills.leaderTitle());
        leader.child(1).text(m_skills.leaderEffect());
        leader.child(2).text("");
        showEntry(1, HeroTypes::ActiveSkill);
    } else if (tab == Talents) {
        showEntry(0, HeroTypes::TalentOne);
        showEntry(1, HeroTypes::TalentTwo);
        if (m_skills.skill(HeroTypes::TalentOne).empty())
            VWPopup::showPopup(MLanguage::getString("该武将无天赋"), {}, 2);
    }
}

void VHeroDesc::showEntry(int place, HeroSkills::Slot slot) {
    const At entry = at(m_pNodeEntries, place).visible(!m_skills.skill(slot).empty());
    entry.child(0).text(m_skills.title(slot));
    entry.child(1).text(m_skills.effect(slot, 1, false));
    entry.child(2)
        .text(m_skills.isOwned() ? m_skills.levelText(slot) : "")
        .color(m_skills.isLocked(slot) ? HeroSkills::LockedColor : Color{});
}
