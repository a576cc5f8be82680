/*
 * Decides which skill takes the place of a unit's plain action, and whether its ultimate goes off.
 * For the first, the skills of the turn stage pass through condition, chance and cooldown in turn,
 * and the one chosen is written into the unit's skill record. Later rounds look back at that
 * record, both for the cooldown and for skills that follow another. Ultimates go a separate way,
 * by the kind of battle, the unit's order and the auto setting.
 */
#include "Classes/Battle/Rules/Skills/SkillChoice.h"

#include "Classes/Battle/Rules/Numbers.h"

namespace rules {
namespace {

constexpr int certainRange = 10000;

bool meetsCondition(Combat& combat, const Unit& unit, const SkillInfo& skill, int round) {
    const int number = leadingInt(skill.parameter);
    switch (skill.condition) {
        case SkillInfo::AfterSkill: {
            const std::string_view previous = unit.getRoundSkill(round - 1);
            combat.log(unit, " 判断上回合释放条件:上回合释放技能 ", previous, " 需要触发技能",
                       skill.parameter);
            if (previous != skill.parameter) combat.log(" 释放条件不满足,跳过技能", skill.name, "释放");
            return previous == skill.parameter;
        }
        case SkillInfo::HealthBelow: {
            // The parameter is in hundredths of a percent, and the division drops the rest: "3000"
            // and "3050" both give 30. A unit at exactly 30 percent doesn't qualify.
            const int limit = number / 100;
            const bool isBelow = unit.getHpPercent() < limit;
            combat.log(unit, " 判断武将血量低于XX释放条: 当前HP百分比 ", unit.getHpPercent(),
                       "% 目标低于HP百分比 ", limit, isBelow ? "% 触发条件" : "% 不触发条件");
            return isBelow;
        }
        case SkillInfo::FromRound:
            combat.log(" 判断经过 ", number, " 回合释放技能 ", skill.name);
            if (round < number) combat.log(" 当前回合小于目标回合 ", number, " 技能不触发");
            return round >= number;
        case SkillInfo::AlliesDead:
            return combat.teams.getDeadManCount(unit.team) >= number;
        // Without a condition, or with an unknown one, nothing stands in the way.
        default:
            return true;
    }
}

bool passesChance(Combat& combat, const SkillInfo& skill) {
    // A probability of 0 means certain, not impossible. Neither case draws a number. Otherwise a
    // probability of 3000 passes with a draw of 3000 and fails with 3001.
    if (skill.range > certainRange || skill.rangeProbability == 0) return true;
    const auto [number, isHit] = combat.random.roll(skill.rangeProbability);
    combat.log(skill.name, "触发技能概率 随机数", number, " 目标概率 ", skill.rangeProbability,
               isHit ? " 触发技能概率" : " 不触发技能概率");
    return isHit;
}

bool hasCooledDown(Combat& combat, const Unit& unit, const SkillInfo& skill, int round) {
    if (skill.coolDown <= 0) return true;
    // Both ends count. With a cooldown of 2, a skill cast in round 2 is held back in rounds 3 and
    // 4 and free in 5, where the search starts at 3. The current round is searched too.
    for (int earlier = std::max(round - skill.coolDown, 1); earlier <= round; ++earlier) {
        if (unit.getRoundSkill(earlier) != skill.name) continue;
        combat.log(" 第 ", earlier, " 回合 释放技能", skill.name, " 不满足技能需要间隔回合 ", skill.coolDown);
        combat.log("当前回合小于相差回合", skill.coolDown, " 不满足释放");
        return false;
    }
    combat.log("当前回合大于相差回合", skill.coolDown, "释放");
    return true;
}

bool isWorthCasting(Teams& teams, const Unit& unit, const SkillInfo& ultimate) {
    if (ultimate.ultimateCondition != SkillInfo::NeedsWoundedPlayer)
        return !lacksDeadAllies(teams, unit, ultimate);
    // The player's side, whoever casts.
    return std::ranges::any_of(teams.of(TeamType::Own), [&](const Unit& hero) {
        // Rounding up makes the limit strict: with a value of 30, a hero at 30.2 percent counts as
        // 31 and isn't wounded enough.
        return !hero.isDead && roundedUp(hero.getHpPercent()) <= ultimate.ultimateValue;
    });
}

}  // namespace

// Skills are tried by priority and the first that passes wins. Those behind it are not asked, so
// they draw no number. The pointer leads into the unit's own skill set.
const SkillInfo* getCanCastSkill(Combat& combat, Unit& unit, int round) {
    for (const SkillInfo* skill : unit.skills.getStageSkillList(turnStage)) {
        // In this order: a skill that is cooling down still draws its number.
        if (meetsCondition(combat, unit, *skill, round) && passesChance(combat, *skill) &&
            hasCooledDown(combat, unit, *skill, round)) {
            unit.skillRecord.emplace(round, skill->name);
            return skill;
        }
    }
    return nullptr;
}

bool isBiSkillCast(Combat& combat, const Unit& unit, bool isAuto) {
    if (!unit.isCastSkill()) return false;
    // Counts on isCastSkill being true only for units with an ultimate.
    const bool isWorthIt = isWorthCasting(combat.teams, unit, *unit.skills.getBiSkill());
    switch (combat.kind.ultimates) {
        case Ultimates::Automatic:
            return isWorthIt;
        case Ultimates::OrderedOrAuto:
            // An order goes through even when the cast isn't worth it; only the automatic choice
            // asks.
            return unit.isCastBiSkill || (isAuto && isWorthIt);
        case Ultimates::Ordered:
            return unit.isCastBiSkill;
        case Ultimates::Never:
            break;
    }
    return false;
}

// False for ultimates with another condition. With a value of 2, one dead ally is too few and two
// are enough.
bool lacksDeadAllies(Teams& teams, const Unit& unit, const SkillInfo& ultimate) {
    return ultimate.ultimateCondition == SkillInfo::NeedsDeadAllies &&
           teams.getDeadManCount(unit.team) < ultimate.ultimateValue;
}

}  // namespace rules
