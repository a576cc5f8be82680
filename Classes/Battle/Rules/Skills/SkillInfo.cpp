/*
 * Reads skills from their JSON records and keeps those of one owner in a fixed order. The order
 * matters because skills of a stage are tried one after the other. The getters hand out pointers
 * into the set, which must not outlive it.
 */
#include "Classes/Battle/Rules/Skills/SkillInfo.h"

#include <algorithm>

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

// Stored as stage 0, which is none of the named stages.
constexpr int stageOfUltimates = 99;
constexpr int idWithoutNumber = 1000;

// "fire_12" gives 12. Without an underscore, or with one only at the front, it is 1000.
int idOfName(std::string_view name) {
    const std::size_t last = name.rfind('_');
    return last == std::string_view::npos || last == 0 ? idWithoutNumber : leadingInt(name.substr(last + 1));
}

}  // namespace

SkillInfo SkillInfo::createSkill(const JsonValue& record, std::string_view name, int stage) {
    const JsonValue& when = record["samurai_condition"];
    const JsonValue& value = record["before_condition"];
    // A value of another type, such as a double, would read as 0, so the condition is dropped
    // along with it.
    const bool isValueReadable = value.isNull() || value.isInt() || value.isText();
    return {
        .name = std::string(name),
        .id = idOfName(name),
        .stage = stage == stageOfUltimates ? 0 : stage,
        .priority = record["sort"].asInt32(),
        .isBiSkill = !when["need_skill_size"].isNull(),
        .range = record["range"].asInt32(),
        .rangeProbability = when["skill_range"].asInt32(),
        .coolDown = when["skill_round"].asInt32(),
        .condition = when["skill_condition"].asInt32(),
        .parameter = when["skill_param"].asText(),
        .ultimateCondition = isValueReadable ? intOrText(record["before_condition_type"]) : 0,
        .ultimateValue = intOrText(value),
        .info = record,
    };
}

SkillSet::SkillSet(const JsonValue& stages, Owner owner) {
    for (const auto& [stage, records] : stages.members()) {
        for (const auto& [name, record] : records.members()) {
            SkillInfo skill = SkillInfo::createSkill(record, name, leadingInt(stage));
            // A unit's ultimate is marked in its record, a spirit's is its turn skill. Of several,
            // getBiSkill gives the last one read.
            if (owner == Owner::Unit ? skill.isBiSkill : skill.stage == turnStage) {
                skill.isBiSkill = true;
                m_ultimate = skill;
            }
            m_skills.push_back(std::move(skill));
        }
    }
    // Stable, as names without a number share one id and keep the order of the record.
    std::ranges::stable_sort(m_skills, {}, &SkillInfo::id);
}

const SkillInfo* SkillSet::getSkill(std::string_view name) const {
    const auto found = std::ranges::find(m_skills, name, &SkillInfo::name);
    return found == m_skills.end() ? nullptr : &*found;
}

// Equal priorities stay in order of id, since m_skills is sorted by it and this sort is stable.
std::vector<const SkillInfo*> SkillSet::getStageSkillList(int stage) const {
    std::vector<const SkillInfo*> skills;
    for (const SkillInfo& skill : m_skills)
        if (skill.stage == stage && !skill.isBiSkill) skills.push_back(&skill);
    std::ranges::stable_sort(skills, {}, &SkillInfo::priority);
    return skills;
}

}  // namespace rules
