/*
 * Shows a hero's skills, talents and combinations on tabs, for an owned hero, another player's or
 * a type. `onEnter` gathers the combinations, settles the first tab and builds the tab bar; from
 * then on both a chosen tab and a change of the model end in `updateSelIndex`, which refills the
 * panels from `m_skills`. Raising a skill sends the request through `HeroSkills` and leaves the
 * new figures to the model's change.
 */
#include "Classes/Modules/Heroes/Character/Skills/VWHeroSkill.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/Widgets/Heroes/VWCharacter.h"
#include "libs/richtext/RichText.h"

namespace {

enum SkillPanelTag { PanelName, PanelEffect, PanelLevel, PanelRaising, PanelIcon = 5 };
enum PanelRaisingTag { RaisingRefusal, RaisingOffer };
enum CombinationRowTag { CombinationHeads = 1, CombinationName, CombinationEffect };

// An empty id hides the icon and skips the picture, so that no path is asked for a skill that
// isn't there.
void showSkillIcon(At icon, const std::string& skill) {
    icon.visible(!skill.empty());
    if (!skill.empty()) icon.picture(MSkill::pathIconOfId(skill));
}

}  // namespace

// The sound of raising belongs to the button's press here, so `onMenuEnhance` plays none itself.
const ViewBindings<VWHeroSkill> VWHeroSkill::bindings = {
    {"m_pNodeTabs", &VWHeroSkill::m_pNodeTabs},
    {"m_pLeaderSkillBack", &VWHeroSkill::m_pLeaderSkillBack},
    {"m_pNodeSkills", &VWHeroSkill::m_pNodeSkills},
    {"m_pCombinationSkillBack", &VWHeroSkill::m_pCombinationSkillBack},
    {"onMenuEnhance", &VWHeroSkill::onMenuEnhance, PressSound{"skill_lvup.mp3"}},
    {"onMenuClose", &VWHeroSkill::exit},
};

Ref<VWHeroSkill> VWHeroSkill::create(HeroSkills skills) {
    const auto dialog = loadView<VWHeroSkill>("heroSkill.ccbi");
    // Must happen before the dialog is entered, since `onEnter` looks up the combinations by the
    // hero's type.
    if (dialog) dialog->m_skills = std::move(skills);
    return dialog;
}

void VWHeroSkill::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    m_combinations = MSkill::combinationsOfHero(m_skills.type());
    UITable::create({.size = {760, 470},
                     .cell = {760, 156},
                     .count = [this] { return m_combinations.size(); },
                     .file = "hero_combination_cell",
                     .fill = [this](At row, int index) { showCombination(row, m_combinations[index]); },
                     .bar = "ui/common/tdt.png"})
        ->addTo(m_pCombinationSkillBack);
    const int first = value()["type"].asInt();
    // The names stand in the order of `Tab`, whose numbers index them. Combinations come last, so
    // dropping them leaves the other numbers valid.
    std::vector<std::string> names = {"技能", "天赋", "组合技"};
    if (m_combinations.empty()) names.pop_back();
    // A tab that is absent falls back to the skills: a "type" of 2 without combinations meets only
    // two names. This call precedes the tab bar, which takes its current tab from `m_tab`.
    onMenuSel(first >= 0 && first < std::ssize(names) ? first : Skills);
    const auto tabs = Tabs::create(
        {.names = names, .step = {0, -84}, .current = m_tab, .chosen = [this](int tab) { onMenuSel(tab); }});
    if (m_pNodeTabs) m_pNodeTabs->addChild(tabs);
    // Follows with `updateSelIndex` rather than `onMenuSel`, which would repeat the popup about
    // missing talents at each change of the model.
    followModel([this] { updateSelIndex(); });
}

void VWHeroSkill::onMenuSel(int tab) {
    m_tab = tab;
    updateSelIndex();
    if (m_tab == Talents && m_skills.skill(HeroTypes::TalentOne).empty())
        VWPopup::showPopup(MLanguage::getString("该武将无天赋"), {}, 2);
}

void VWHeroSkill::updateSelIndex() {
    at(m_pCombinationSkillBack).visible(m_tab == Combinations);

    const At leader = at(m_pLeaderSkillBack).visible(m_tab == Skills);
    leader.child(PanelName).text(m_skills.leaderTitle());
    leader.child(PanelEffect).text(m_skills.leaderEffect());
    showSkillIcon(leader.child(PanelIcon), m_skills.leaderSkill());
    for (const auto slot : {HeroTypes::ActiveSkill, HeroTypes::TalentOne, HeroTypes::TalentTwo})
        showSkill(slot);
}

void VWHeroSkill::showSkill(HeroSkills::Slot slot) {
    const bool hasSkill = !m_skills.skill(slot).empty();
    // The active skill's panel stays on its tab even when the hero has none, with icon, level and
    // offer hidden; a missing talent's panel disappears altogether.
    const bool isShown = slot == HeroTypes::ActiveSkill ? m_tab == Skills : m_tab == Talents && hasSkill;
    const At panel = at(m_pNodeSkills, slot).visible(isShown);
    if (!isShown) return;
    const bool isLocked = m_skills.isLocked(slot), canRaise = m_skills.canRaise(slot);
    panel.child(PanelName).text(m_skills.title(slot));
    // For a type `level` is the highest, so its skill is described at full strength.
    RichText::inPlaceOf(panel.child(PanelEffect).as<Label>(),
                        m_skills.effect(slot, m_skills.level(slot), true));
    panel.child(PanelLevel)
        .visible(hasSkill)
        .text(m_skills.levelText(slot))
        .color(isLocked ? HeroSkills::LockedColor : Color{});
    showSkillIcon(panel.child(PanelIcon).color(isLocked ? Color{110, 110, 110} : Color{}),
                  m_skills.skill(slot));

    const At raising = panel.child(PanelRaising)
                           .visible(hasSkill && m_skills.isOwned())
                           .onlyChild(canRaise ? RaisingOffer : RaisingRefusal);
    // What can't be raised is either learned, and then at its top, or still locked or at level 0,
    // and then not acquired.
    const bool isLearned = !isLocked && m_skills.level(slot) > 0;
    raising.child(RaisingRefusal).text(MLanguage::getString(isLearned ? "已满级" : "未取得"));
    // The button's tag is the slot's number, which `onMenuEnhance` turns back into the slot.
    const At button = raising.child(RaisingOffer, slot);
    const int owned = HeroSkills::stonesOwned(), needed = m_skills.stonesFor(slot);
    button.ready(owned >= needed).child(0, 1).text(formatText("%1%/%2%", {owned, needed}));
}

void VWHeroSkill::showCombination(At row, const CombinationHero& combination) const {
    showCombinationHeads(row.child(CombinationHeads), combination.heroes, !m_skills.isStrangers());
    row.child(CombinationName).text(MSkill::nameOfId(combination.skill));
    // Told without any hero's stats and at level 1, so the text is the same whoever's hero is
    // shown.
    fitText(row.child(CombinationEffect), MSkill::skillDescOfvalue({}, combination.skill, 1, true, false),
            22);
}

void VWHeroSkill::onMenuEnhance(Node& button) {
    const auto slot = static_cast<HeroSkills::Slot>(button.tag());
    if (m_skills.raise(slot))
        playHeroEffect(at(m_pNodeSkills, slot, PanelIcon).node(), "common/skill_up", {48, 48});
}
