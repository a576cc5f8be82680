/*
 * Answers what a hero's skills are called, do and cost, for three kinds of hero: one owned, known
 * by key; a stranger's, known by record; and a bare type. The questions isStrangers() and
 * isOwned() choose the source, and the type fills in what a record leaves out. raise() is the one
 * method that changes something, by way of MSkill.
 */
#include "Classes/Modules/Heroes/Character/Skills/HeroSkills.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

std::string skillNameOrNone(const std::string& skill) {
    return skill.empty() ? MLanguage::getString("无") : MSkill::nameOfId(skill);
}

}  // namespace

HeroSkills HeroSkills::ofKey(std::string_view key) { return {key, MHero::idOfKey(key)}; }

HeroSkills HeroSkills::ofRecord(const JsonValue& hero) {
    HeroSkills skills = ofType(hero["sid"].textView());
    skills.m_record = hero;
    return skills;
}

// Somebody else's hero has what its record says.
std::string HeroSkills::skill(Slot slot) const {
    // Without a name in the record this is empty, and the type's own skill stands in.
    const std::string own = m_record["skill"][MHero::nameOfSkillSlot(slot)]["name"].asText();
    return own.empty() ? MHero::skillOfId(m_type, slot) : own;
}

std::string HeroSkills::leaderSkill() const {
    const std::string own = m_record["skill"]["leader_skill"].asText();
    return own.empty() ? MHero::leaderSkillIdOfId(m_type) : own;
}

// A stranger's skill counts as level 1 at least, and a bare type is shown at its highest level. An
// owned hero's level is passed on as it is.
int HeroSkills::level(Slot slot) const {
    if (isStrangers()) return std::max(m_record["skill"][MHero::nameOfSkillSlot(slot)]["level"].asInt(), 1);
    return isOwned() ? MHero::skillLvOfKey(m_key, slot) : MHero::skillLvMaxOfId(m_type, slot);
}

// A bare type is never locked. For a stranger the level or awake level decides: if 30 is needed,
// 29 is locked and 30 is open.
bool HeroSkills::isLocked(Slot slot) const {
    if (!isStrangers()) return isOwned() && !MHero::isSkillActive(m_key, slot);
    const auto [condition, needed] = MHero::unlockOfId(m_type, slot);
    return condition != MHero::Always &&
           m_record[condition == MHero::AtLevel ? "level" : "awake_lv"].asInt() < needed;
}

bool HeroSkills::canRaise(Slot slot) const {
    return isOwned() && level(slot) >= 1 && level(slot) < MHero::skillLvMaxOfId(m_type, slot);
}

std::string HeroSkills::leaderTitle() const {
    return MLanguage::getString("主将技: ") + skillNameOrNone(leaderSkill());
}

std::string HeroSkills::leaderEffect() const {
    if (isStrangers()) return MHero::skillDescOfIdAndSkill(m_type, leaderSkill(), 1);
    return isOwned() ? MHero::leaderSkillDescOfKey(m_key) : MHero::leaderSkillDescOfId(m_type);
}

std::string HeroSkills::title(Slot slot) const {
    return MLanguage::getString(slot == MHero::ActiveSkill ? "奥义技: " : "天赋技: ") +
           skillNameOrNone(skill(slot));
}

std::string HeroSkills::levelText(Slot slot) const {
    if (isLocked(slot)) {
        const auto [condition, needed] = MHero::unlockOfId(m_type, slot);
        return MLanguage::getString(condition == MHero::AtLevel ? "武将LV" : "觉醒LV") +
               std::to_string(needed) + MLanguage::getString("开启");
    }
    const bool isFixed = MHero::skillLvMaxOfId(m_type, slot) == 1;
    return MLanguage::getString("技能等级: ") +
           (isFixed ? MLanguage::getString("最大") : std::to_string(level(slot)));
}

std::string HeroSkills::effect(Slot slot, int levelOfType, bool richText) const {
    // levelOfType matters only here; an owned hero uses its own level.
    if (!isOwned()) return MHero::skillDescOfIdAndSkill(m_type, skill(slot), levelOfType);
    // One that isn't learned yet is told as it will be at first.
    return MSkill::skillDescOfvalue(MHero::skillStatsOfKey(m_key), skill(slot), std::max(1, level(slot)),
                                    !canRaise(slot), richText);
}

int HeroSkills::stonesOwned() { return MBag::countOfId(heroRules::SkillStone); }

// The cost grows with the level already reached: at level 3 and a factor of 2 it is 6 stones.
int HeroSkills::stonesFor(Slot slot) const {
    return boundedProduct(level(slot), MHero::skillFactorOfId(m_type));
}

// True means that the upgrade was asked for, not that the level has risen. Grade 0 is what a type
// missing from the table answers, hence the call to update.
bool HeroSkills::raise(Slot slot) const {
    if (MHero::gradeOfId(m_type) == 0) {
        toast(UpdateFirst);
        return false;
    }
    if (stonesOwned() < stonesFor(slot)) {
        toast("技能石不足");
        return false;
    }
    MSkill::instance()->upGrade(m_key, slot);
    return true;
}
