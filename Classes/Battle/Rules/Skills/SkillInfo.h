#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

namespace rules {

constexpr int turnStage = 1;
constexpr int giftStage = 2;
constexpr int afterBlowStage = 4;

// When a skill may be cast. What it does is the formula script's business.
struct SkillInfo {
    enum Condition { AfterSkill = 1, HealthBelow, FromRound, AlliesDead };
    enum UltimateCondition { NeedsDeadAllies = 4, NeedsWoundedPlayer };

    static SkillInfo createSkill(const JsonValue& record, std::string_view name, int stage);

    std::string name;
    int id = 0;  // The number that ends the name. Only for the order.
    int stage = 0;
    int priority = 0;
    bool isBiSkill = false;  // An ultimate.
    int range = 0;
    int rangeProbability = 0;
    int coolDown = 0;  // Rounds.
    int condition = 0;
    std::string parameter;
    int ultimateCondition = 0;
    int ultimateValue = 0;
    JsonValue info;  // The whole record, for the script.
};

// The skills of a unit or a spirit, from the "skills" of its record.
class SkillSet {
public:
    enum class Owner { Unit, Spirit };

    SkillSet(const JsonValue& stages, Owner owner);

    // Each is null when there is none.
    const SkillInfo* getBiSkill() const { return m_ultimate ? &*m_ultimate : nullptr; }
    const SkillInfo* getSkill(std::string_view name) const;
    // By priority, without ultimates.
    std::vector<const SkillInfo*> getStageSkillList(int stage) const;

private:
    std::vector<SkillInfo> m_skills;  // By id.
    std::optional<SkillInfo> m_ultimate;
};

}  // namespace rules
