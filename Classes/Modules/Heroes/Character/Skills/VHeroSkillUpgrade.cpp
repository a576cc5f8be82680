/*
 * Lists the skills of an owned hero that are learned and have more than one level, and lets the
 * player spend stones on them. `onEnter` picks the rows once, and the table fills each through
 * `showRow`. A press only sends the request and plays its effect; the new figures appear when the
 * model changes and the table is refreshed.
 */
#include "Classes/Modules/Heroes/Character/Skills/VHeroSkillUpgrade.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/VHeroPage.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/ViewBase/Pieces/Marks.h"

namespace {

enum UpgradeRowTag { RowIcon, RowName, RowLevel, RowEffect, RowRaising, RowTop };
enum RaisingTag { NextLevel, NextEffect, RaiseButton };

}  // namespace

const ViewBindings<VHeroSkillUpgrade> VHeroSkillUpgrade::bindings = {
    {"m_pNodeList", &VHeroSkillUpgrade::m_pNodeList},
    {"m_pNodeNone", &VHeroSkillUpgrade::m_pNodeNone},
    {"onMenuClose", &VHeroSkillUpgrade::exit},
};

void VHeroSkillUpgrade::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    m_skills = HeroSkills::ofKey(value()["hero_key"].textView());
    // A skill at its highest level is still listed: level 5 of 5 passes, since 5 is more than 1,
    // and `showRow` then shows the top mark instead of the offer.
    for (const auto slot : {MHero::ActiveSkill, MHero::TalentOne, MHero::TalentTwo})
        if (m_skills.isOwned() && m_skills.level(slot) > 0 &&
            MHero::skillLvMaxOfId(m_skills.type(), slot) > 1)
            m_rows.push_back(slot);
    at(m_pNodeNone).visible(m_rows.empty());
    m_table = UITable::create({.size = {980, 540},
                               .cell = {980, 180},
                               .count = [this] { return m_rows.size(); },
                               .file = "char_jnsj_cell",
                               .fill = [this](At row, int index) { showRow(row, m_rows[index]); }});
    m_table->addTo(m_pNodeList);
    // Only refills the rows. `m_rows` stays as it was picked, so a skill that reaches its top
    // keeps its place.
    followModel([this] { m_table->refresh(); });
}

void VHeroSkillUpgrade::showRow(At row, HeroSkills::Slot slot) {
    const std::string skill = m_skills.skill(slot);
    const SkillStats stats = MHero::skillStatsOfKey(value()["hero_key"].textView());
    const int level = m_skills.level(slot), owned = HeroSkills::stonesOwned(),
              needed = m_skills.stonesFor(slot);
    const std::string kind = MLanguage::getString(slot == MHero::ActiveSkill ? "必杀技：%s" : "天赋技：%s");
    row.child(RowIcon).picture(MSkill::pathIconOfId(skill));
    row.child(RowName).text(formatPrintf(kind, {MSkill::nameOfId(skill)}));
    row.child(RowLevel).text(level);
    fitText(row.child(RowEffect), MSkill::skillDescOfvalue(stats, skill, level, true, false), 20);
    row.child(RowTop).visible(!m_skills.canRaise(slot));

    // Exactly one of this node and the top mark is visible. The texts for the next level are
    // filled either way, and stay hidden with their parent at the top.
    const At raising = row.child(RowRaising).visible(m_skills.canRaise(slot));
    raising.child(NextLevel).text(level + 1);
    fitText(raising.child(NextEffect), MSkill::skillDescOfvalue(stats, skill, level + 1, true, false), 20);
    raising.child(RaiseButton, 0, 1).text(formatText("%1%/%2%", {owned, needed}));
    // The row and the slot are captured by value, because the press comes long after this call has
    // returned.
    raising.child(RaiseButton).ready(owned >= needed).pressed([=, this] { requestLevelUp(row, slot); });
}

void VHeroSkillUpgrade::requestLevelUp(At row, HeroSkills::Slot slot) {
    // When the stones don't suffice, `raise` has already told the player, so neither sound nor
    // effect follows.
    if (!m_skills.raise(slot)) return;
    MSound::playSound("skill_lvup.mp3");
    playHeroEffect(row.child(RowIcon).node(), "common/skill_up", {48, 48});
}
